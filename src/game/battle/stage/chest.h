#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/stage/chest_info.h"

// Breaks at the first hit of a player's unit, and holds what its table gives.
class Chest : public Component {
public:
    static LayerMask& allChestsLayerMask(); // where chests of this battle stand
    void init(ChestInfo& chestInfo) { m_ChestInfo = &chestInfo; }

private:
    Ref<ChestInfo> m_ChestInfo;

    DESCRIBED(Chest, Component)
};
