#pragma once
#include "engine/object/component.h"

class UICharModelRTLoader;

// The studio in which a team is filmed for a screen, a place for each seat. It is open while the screen is there.
class UITeamSlot3DModelCam : public Component {
public:
    std::vector<Ref<UICharModelRTLoader>> m_TeamSlotModel;

private:
    DESCRIBED(UITeamSlot3DModelCam, Component)
};
