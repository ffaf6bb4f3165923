/*
 * Declares the pilot version of the level tab: the base class supplies the flow, while the
 * overrides supply cost, name and the raise itself, all based on the pilot last given to
 * ShowPilot.
 */
#pragma once
#include "game/roster/level_up_tab.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/tables/units/pilot_info.h"

// Raises the level of a pilot for cash.
class UIUpgradePilotLevelPanel : public LevelUpTab, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;

protected:
    int CashCost(int level) const override { return m_CurAttrib->pilotInfo()->GetLevelUpCashCost(level); }
    std::string Name() const override { return m_CurAttrib->pilotInfo()->DisplayName(); }
    Task Raise(int level, int cost) override;

private:
    NetPilot m_CurAttrib;
    Ref<UIPilotCardPanel> m_CardPanel;

    DESCRIBED(UIUpgradePilotLevelPanel, LevelUpTab)
};
