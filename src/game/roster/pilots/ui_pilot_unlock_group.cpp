#include "game/roster/pilots/ui_pilot_unlock_group.h"

#include "game/account/inventory_net.h"
#include "game/core/text/say.h"
#include "game/roster/attribute_table.h"
#include "game/roster/pilots/pilot_records.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/roster/pilots/ui_pilot_proficiency.h"
#include "game/roster/pilots/ui_pilot_unlock_panel.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "texts/PanelTitleText.h"

#include <algorithm>

DESCRIBE(UIPilotUnlockGroup)
{
    FIELDS(m_CardPanel, m_UnlockPanel, m_PilotStarBar, m_Attributes, m_SlotList, m_ProficiencyPopup);
    OPERATIONS(ShowPopup);
}

std::vector<int> UIPilotUnlockGroup::OwnList() const
{
    std::vector<std::array<int, 3>> places;
    for (const Ref<PilotInfo>& pilot : StaticResManager::GetInfoList<PilotInfo>()) {
        const NetPilot record = pilot ? InventoryNet::I()->GetPilotInfo(pilot->pilotInfoId) : nullptr;
        if (pilot && !(record && record->isUnlocked())) places.push_back({pilot->initUnitAttrib.GetTotalBattlePoint(), pilot->initStar, -pilot->pilotInfoId});
    }
    std::ranges::sort(places, std::ranges::greater());
    std::vector<int> ids;
    for (const auto& place : places) ids.push_back(-place.back());
    return ids;
}

void UIPilotUnlockGroup::ShowSelected(bool)
{
    if (UIMiddlePanel* screens = UIMiddlePanel::Instance()) screens->ShowPanelTitle(true, say(PanelTitleText::NEW_PILOT));
    PilotInfo* pilot = StaticResManager::GetInfoByID<PilotInfo>(SelectedId());
    if (!pilot) return;
    m_ProficiencyPopup->object().setOn(false);
    m_CardPanel->SetCardDetail(*pilot);
    m_UnlockPanel->SetSelectedCharInfo(*pilot, *m_CardPanel);
    m_PilotStarBar->setMaxRareStar(pilot->maxStar);
    m_PilotStarBar->setRareStar(pilot->initStar);
    m_Attributes->Show(freshPilot(*pilot).GetUnitAttrib(nullptr));
    SetupList(*pilot);
}

void UIPilotUnlockGroup::SetupList(const PilotInfo& pilot)
{
    std::vector<std::vector<PilotSkilledInfo>> groups; // who is known equally well stands together
    for (const PilotSkilledInfo& skilled : pilot.skilledInfo) {
        const auto group = std::ranges::find_if(groups, [&](const auto& others) { return others[0].displayPercent == skilled.displayPercent; });
        group == groups.end() ? groups.push_back({skilled}) : group->push_back(skilled);
    }
    m_SlotList->Fill<UIPilotProficiencySlot>(groups, [](UIPilotProficiencySlot& slot, const auto& group) { slot.SetupSlot(group[0].displayPercent, group); });
}

void UIPilotUnlockGroup::ShowPopup()
{
    const PilotInfo* pilot = StaticResManager::GetInfoByID<PilotInfo>(SelectedId());
    if (!pilot) return;
    m_ProficiencyPopup->object().setOn(true);
    m_ProficiencyPopup->SetupList(*pilot);
}
