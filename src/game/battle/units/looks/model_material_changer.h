#pragma once
#include "engine/object/component.h"

class Material;
class SkinnedRenderer;

// Paints a mesh anew, for the events of clips and features.
class ModelMaterialChanger : public Component {
public:
    Ref<SkinnedRenderer> m_TargetRenderer;

    void ChangeModelMaterial(const Ref<Material>& passMaterial);

    DESCRIBED(ModelMaterialChanger, Component)
};
