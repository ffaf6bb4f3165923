#include "game/battle/units/looks/model_material_changer.h"

#include "engine/render/mesh_renderer.h"

DESCRIBE(ModelMaterialChanger)
{
    FIELDS(m_TargetRenderer);
    OPERATIONS(ChangeModelMaterial);
}

void ModelMaterialChanger::ChangeModelMaterial(const Ref<Material>& passMaterial)
{
    if (m_TargetRenderer) m_TargetRenderer->setMaterial(passMaterial);
}
