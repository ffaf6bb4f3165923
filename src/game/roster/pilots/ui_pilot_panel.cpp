/*
 * Lists the pilots that the player has unlocked, strongest first, and shows the chosen one.
 * ShowMember checks his record and his table entry, sets the dots on the tabs and fills the card.
 * FillTab looks the record up again and hands it, with that same card, to the IPilotTab on the
 * tab's body.
 */
#include "game/roster/pilots/ui_pilot_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/text/say.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/tables/units/pilot_info.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIPilotPanel)
{
    FIELDS(m_PilotCardPanel);
    OPERATIONS(SetSelectedPilotInfo);
}

std::vector<int> UIPilotPanel::OwnList() const
{
    // A locked pilot, or one without a table entry, gives an empty key. The id is negated so that
    // at equal strength the lower one wins: -7 ranks above -12.
    return rankedIds(account().pilotGroup.GetNetObjectList(), [](const NetPilotInfo& pilot) {
        const PilotInfo* info = pilot.isUnlocked() ? pilot.pilotInfo() : nullptr;
        if (!info) return std::vector<int>();
        return std::vector{pilot.GetBattlePoint(), pilot.Star, info->initUnitAttrib.GetTotalBattlePoint(),
                           info->initStar, -pilot.PilotInfoId};
    });
}

// ---- showing

std::vector<UIPilotPanel::Tab> UIPilotPanel::Tabs() const
{
    // The order must match UPGRADE_PILOT_PANEL_TYPE, since OpenPanel passes that value as the
    // tab's index.
    return {{say(PanelTitleText::TAB_DETAILS), say(PanelTitleText::PILOT)},
            {say(PanelTitleText::TAB_LEVEL), say(PanelTitleText::PILOT_LEVEL)},
            {say(PanelTitleText::TAB_STARS), say(PanelTitleText::PILOT_STARS)},
            {say(PanelTitleText::TAB_SKILLS), say(PanelTitleText::PILOT_SKILLS)}};
}

bool UIPilotPanel::ShowMember(int id)
{
    const NetPilot pilot = account().GetPilotInfo(id);
    if (!pilot || !pilot->pilotInfo()) return false;
    // Shards left over at the highest star also light the dot on the stars tab.
    const bool hasSpareShards = pilot->Star >= pilot->pilotInfo()->maxStar && pilot->ShardCount > 0;
    ShowDot(LEVEL_UP, Improvements::CanLevelUp(*pilot));
    ShowDot(STAR_UP, Improvements::CanStarUp(*pilot) || hasSpareShards);
    m_PilotCardPanel->SetCardDetail(*pilot);
    return true;
}

void UIPilotPanel::FillTab(int tab, bool)
{
    TabBody(tab).get<IPilotTab>()->ShowPilot(account().GetPilotInfo(SelectedId()), *m_PilotCardPanel);
}
