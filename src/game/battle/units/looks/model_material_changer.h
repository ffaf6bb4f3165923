#pragma once
#include "engine/object/component.h"

class Material;
class SkinnedRenderer;

// Exchanges the material of a mesh. Animation clips and model features call it.
class ModelMaterialChanger : public Component {
public:
    Ref<SkinnedRenderer> m_TargetRenderer;

    void ChangeModelMaterial(const Ref<Material>& passMaterial);

    DESCRIBED(ModelMaterialChanger, Component)
};
