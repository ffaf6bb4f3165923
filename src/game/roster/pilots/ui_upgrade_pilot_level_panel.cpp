/*
 * Compares a pilot at his present level with the same pilot one level higher, and carries out the
 * raise that the base tab asks for. ShowPilot has to come first: CashCost, Name and Raise all read
 * the pilot that it stores. Raise sends the old and the new level, and plays the animation on the
 * card only if the command was not refused.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/level_up_tab.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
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

DESCRIBE(UIUpgradePilotLevelPanel) {}

void UIUpgradePilotLevelPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card)
{
    m_CurAttrib = pilot;
    m_CardPanel = &card;
    // The preview works on a copy, so the record of the account keeps its level. At level 12 the
    // copy becomes 13, and its attributes and battle points are computed from that.
    NetPilotInfo next = *pilot;
    ++next.Level;
    const auto strengthOf = [](const NetPilotInfo& of) {
        return Strength{of.Level, of.GetUnitAttrib(nullptr), of.GetBattlePoint()};
    };
    ShowLevels(strengthOf(*pilot), strengthOf(next));
}

Task UIUpgradePilotLevelPanel::Raise(int level, int cost)
{
    Sending<CmdUpgradePilot> up{{.Type = UpgradePilotData::UpgradeType::Level,
                                 .PilotInfoId = m_CurAttrib->PilotInfoId,
                                 .FromValue = m_CurAttrib->Level,
                                 .ToValue = level}};
    // The lambda may capture by reference, because the coroutine with its parameters stays alive
    // until the await is over.
    co_await up.send([&] {
        Alone::Pay(cost);
        Alone::Change(account().pilotGroup, m_CurAttrib->PilotInfoId,
                      [&](NetPilotInfo& pilot) { pilot.Level = level; });
    });
    if (up.refused()) co_return;
    m_CardPanel->PlayLevelUpAnimation();
}
