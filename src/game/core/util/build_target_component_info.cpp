/*
 * Goes through its list once, at creation, and applies the entries whose target is that of the
 * running game.
 */
#include "game/core/util/build_target_component_info.h"

#include "engine/object/scene_object.h"

DESCRIBE(BuildTargetComponentInfo::ComponentInfo)
{
    FIELDS(m_BuildTarget, m_Component, m_Enabled);
    OPTIONAL_FIELDS(m_ExtraParam);
}

DESCRIBE(BuildTargetComponentInfo) { FIELDS(m_ComponentInfoArray); }

void BuildTargetComponentInfo::created()
{
    for (const ComponentInfo& info : m_ComponentInfoArray) {
        if (info.m_BuildTarget != GameConfig::GameBuildTarget) continue;
        info.m_Component->setEnabled(info.m_Enabled);
        // This works whatever m_Enabled says, and no later entry turns the object on again.
        if (info.m_ExtraParam == "Inactive") info.m_Component->object().setOn(false);
    }
}
