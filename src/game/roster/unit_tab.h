#pragma once
#include "game/team/member_records.h"

class UICardPanel;

// One tab of the screen of machines.
struct IUnitTab {
    virtual ~IUnitTab() = default;
    // `byAccount`: called because the account has changed, not because the player chose this unit.
    virtual void ShowUnit(const NetUnit& unit, UICardPanel& card, bool byAccount) = 0;
};
