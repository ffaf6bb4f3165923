#include "game/roster/pilots/ui_upgrade_pilot_level_panel.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/improving.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"

DESCRIBE(UIUpgradePilotLevelPanel) {}

void UIUpgradePilotLevelPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card)
{
    m_CurAttrib = pilot;
    m_CardPanel = &card;
    NetPilotInfo next = *pilot;
    ++next.Level;
    const auto strengthOf = [](const NetPilotInfo& of) { return Strength{of.Level, of.GetUnitAttrib(nullptr), of.GetBattlePoint()}; };
    ShowLevels(strengthOf(*pilot), strengthOf(next));
}

Task UIUpgradePilotLevelPanel::Raise(int level, int cost)
{
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradePilot> up;
        up->Type = UpgradePilotData::UpgradeType::Level;
        up->PilotInfoId = m_CurAttrib->PilotInfoId;
        up->FromValue = m_CurAttrib->Level;
        up->ToValue = level;
        co_await up.send();
        if (Improving::IsRefused(up)) co_return;
    } else {
        Improving::Pay(cost);
        Improving::Change(account().pilotGroup, m_CurAttrib->PilotInfoId, [&](NetPilotInfo& pilot) { pilot.Level = level; });
    }
    m_CardPanel->PlayLevelUpAnimation();
}
