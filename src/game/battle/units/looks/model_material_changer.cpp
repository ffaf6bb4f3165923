#include "engine/object/component.h"
#include "engine/render/mesh_renderer.h"

// Exchanges the material of a mesh. Animation clips and model features call it.
class ModelMaterialChanger : public Component {
public:
    Ref<SkinnedRenderer> m_TargetRenderer;

    void ChangeModelMaterial(const Ref<Material>& passMaterial);

    DESCRIBED(ModelMaterialChanger, Component)
};

DESCRIBE(ModelMaterialChanger)
{
    FIELDS(m_TargetRenderer);
    OPERATIONS(ChangeModelMaterial);
}

void ModelMaterialChanger::ChangeModelMaterial(const Ref<Material>& passMaterial)
{
    if (m_TargetRenderer) m_TargetRenderer->setMaterial(passMaterial);
}
