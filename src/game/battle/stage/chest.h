#pragma once
#include "game/battle/stage/chest_info.h"

// Breaks at the first hit of a player's unit, and holds what its table gives.
class Chest : public Component {
public:
    void init(ChestInfo& chestInfo) { m_ChestInfo = &chestInfo; }

private:
    Ref<ChestInfo> m_ChestInfo;

    DESCRIBED(Chest, Component)
};
