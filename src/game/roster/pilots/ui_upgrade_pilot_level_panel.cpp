#include "game/roster/pilots/ui_upgrade_pilot_level_panel.h"

#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"

DESCRIBE(UIUpgradePilotLevelPanel) {}

void UIUpgradePilotLevelPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card)
{
    m_CurAttrib = pilot;
    m_CardPanel = &card;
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
    co_await up.send([&] {
        Alone::Pay(cost);
        Alone::Change(account().pilotGroup, m_CurAttrib->PilotInfoId,
                      [&](NetPilotInfo& pilot) { pilot.Level = level; });
    });
    if (up.refused()) co_return;
    m_CardPanel->PlayLevelUpAnimation();
}
