#pragma once
#include "game/account/roster/net_unit_info.h"

class UICardPanel;
using NetUnit = std::shared_ptr<NetUnitInfo>;

// One tab of the screen of machines.
struct IUnitTab {
    virtual ~IUnitTab() = default;
    // `byAccount`: the player has pressed nothing, something has changed.
    virtual void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) = 0;
};
