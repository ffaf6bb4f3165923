#include "game/roster/pilots/ui_pilot_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/text/say.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "texts/PanelTitleText.h"

#include <algorithm>

DESCRIBE(UIPilotPanel)
{
    FIELDS(m_PilotCardPanel);
    OPERATIONS(SetSelectedPilotInfo);
}

static InventoryNet& account() { return *InventoryNet::I(); }

// ---- who can be browsed

static std::vector<int> orderOf(const NetPilotInfo& pilot)
{
    const PilotInfo& info = *pilot.pilotInfo();
    return {pilot.GetBattlePoint(), pilot.Star, info.initUnitAttrib.GetTotalBattlePoint(), info.initStar, -pilot.PilotInfoId};
}

std::vector<int> UIPilotPanel::OwnList() const
{
    std::vector<std::vector<int>> places;
    for (const NetPilot& pilot : account().pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked() && pilot->pilotInfo()) places.push_back(orderOf(*pilot));
    std::ranges::sort(places, std::ranges::greater());
    std::vector<int> ids;
    for (const std::vector<int>& place : places) ids.push_back(-place.back());
    return ids;
}

// ---- showing

std::vector<UIPilotPanel::Tab> UIPilotPanel::Tabs() const
{
    return {{say(PanelTitleText::TAB_DETAILS), say(PanelTitleText::PILOT)},
            {say(PanelTitleText::TAB_LEVEL), say(PanelTitleText::PILOT_LEVEL)},
            {say(PanelTitleText::TAB_STARS), say(PanelTitleText::PILOT_STARS)},
            {say(PanelTitleText::TAB_SKILLS), say(PanelTitleText::PILOT_SKILLS)}};
}

bool UIPilotPanel::ShowMember(int id)
{
    const NetPilot pilot = account().GetPilotInfo(id);
    if (!pilot || !pilot->pilotInfo()) return false;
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

// Cash, skill points and machines count on its tabs, too.
void UIPilotPanel::enabled()
{
    InventoryNet& all = account();
    for (Event<>* event : {&all.pilotGroup.infoUpdated, &all.unitGroup.infoUpdated, &all.itemGroup.infoUpdated, &all.playerInfo.infoUpdated})
        event->add(this, &UIPilotPanel::OnAccountChanged);
    MemberScreen::enabled();
}

void UIPilotPanel::disabled()
{
    if (InventoryNet::IsDestroy()) return;
    InventoryNet& all = account();
    for (Event<>* event : {&all.pilotGroup.infoUpdated, &all.unitGroup.infoUpdated, &all.itemGroup.infoUpdated, &all.playerInfo.infoUpdated})
        event->remove(this, &UIPilotPanel::OnAccountChanged);
}
