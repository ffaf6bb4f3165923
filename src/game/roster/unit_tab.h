#pragma once
#include "game/team/member_records.h"

class UICardPanel;

// One tab of the screen of machines.
struct IUnitTab {
    virtual ~IUnitTab() = default;
    // `byAccount`: the player has pressed nothing, something has changed.
    virtual void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) = 0;
};
