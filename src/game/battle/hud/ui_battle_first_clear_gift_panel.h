#pragma once
#include "engine/object/component.h"
#include "game/account/resource_data.h"

#include <vector>

// What the first victory on a stage brings, before the rewards of every victory.
class UIBattleFirstClearGiftPanel : public Component {
public:
    void ShowPanel(const std::vector<ResourceData>&) {}

    DESCRIBED(UIBattleFirstClearGiftPanel, Component)
};
