#pragma once
#include "engine/object/component.h"
#include "game/core/config/game_config.h"

// Switches components of its scene on or off for single stores.
class BuildTargetComponentInfo : public Component {
public:
    struct ComponentInfo {
        GameConfig::BuildTarget m_BuildTarget = GameConfig::BuildTarget::DEBUG;
        Ref<Component> m_Component;
        bool m_Enabled = false;
        std::string m_ExtraParam; // "Inactive" hides the whole object as well
        DESCRIBED(ComponentInfo)
    };

protected:
    void created() override;

private:
    std::vector<ComponentInfo> m_ComponentInfoArray;

    DESCRIBED(BuildTargetComponentInfo, Component)
};
