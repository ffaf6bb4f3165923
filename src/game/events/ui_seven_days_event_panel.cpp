/*
 * Shows the missions of a player's first week, sorted by day and by three kinds, and lets the
 * player claim a prize or go to where a mission is done. The missions come from the static tables,
 * while progress and claims are looked up again at each redraw. Both tab bars lead to
 * SetupPanel(), which stores the choice before UpdateDisplay() filters the missions by it and
 * fills the rows. today().ResetCount is the number of the current day, compared throughout with a
 * mission's dayGroup. A row passes its go button up to the panel, which checks the event and the
 * level before it calls the configured way.
 */
#include "game/events/ui_seven_days_event_panel.h"

#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/event_commands.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_card_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "game/ui/widgets/way_button.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

DESCRIBE(UISevenDaysEventSlot)
{
    FIELDS(m_GoToBtn, m_BestIcon);
    OPERATIONS(OnGoToBtnPressed);
}
DESCRIBE(UISevenDaysEventPanel::MissionGoBtnFunction) { FIELDS(m_Type, m_Function); }
DESCRIBE(UISevenDaysEventPanel)
{
    FIELDS(m_DayTab, m_SevenDayPanelTab, m_EventSlotList, m_Nothing, m_ListPos, m_Goal, m_GoalDay, m_GoalPrize,
           m_MissionGoFunction);
    OPERATIONS(SetDefaultDay);
}

using Mission = Ref<NewbieDailyMissionInfo>;
using Page = UISevenDaysEventPanel::SevenDaysPanelType;
using enum WeekMissionType;

// Days count from 1 to this number, while tabs count from 0, hence the +1 and -1 wherever one
// becomes the other.
static constexpr int DAYS = 7;

// The result also serves as a tab number and as an index into canClaimOn, so the enum, the tab
// names and that array must keep the same order and size. A type without a case lands on the daily
// page.
static Page pageOf(WeekMissionType type)
{
    switch (type) {
    case CHAR_LEVELUP_COUNT:
    case CHAR_QUALITYUP_COUNT:
    case CHAR_STARUP_COUNT:
    case CHAR_UNLOCK_COUNT: return Page::Tarvex;
    case STAGE_NORMAL_COUNT:
    case STAGE_HARD_COUNT:
    case STAGE_EVENT_COUNT: return Page::Mission;
    default: return Page::Daily;
    }
}

// 0 means that no level is needed. The go button's label and the check in OnGoBtnPressFunction()
// both use this, so they agree for the types named here.
static int levelFor(WeekMissionType type)
{
    return type == SPECIAL_EVENT_STAGE_COUNT ? GameConfig::EVENT_BATTLE_FRONT_LV_LIMIT
           : type == PVP_FIGHT_COUNT         ? GameConfig::PVP_LV_LIMIT
                                             : 0;
}

// ---- a mission

void UISevenDaysEventSlot::created()
{
    // Copies the star onto each prize slot once, in slot order, so that star i belongs to prize i
    // whenever SetupSlot() switches them.
    for (const Ref<UIInvItemSlot>& prize : prizeSlots())
        m_BestIcons.push_back(&SceneObject::copy(*m_BestIcon, prize->object()));
}

static bool isAmongTheBest(const ResourceDataSlim& prize)
{
    using enum ResourceDataEnum;
    return prize.ResourceType == PIBOCOIN || prize.ResourceType == CHAR_SHARD || prize.ResourceType == PILOT_SHARD ||
           prize.ResourceId == GameConfig::GCoinTicket_ItemID || prize.ResourceId == GameConfig::PiboCoinTicket_ItemID;
}

void UISevenDaysEventSlot::SetupSlot(const Mission& mission)
{
    m_MissionInfo = mission;
    const int count = GetCurrentCount(*mission);
    // Reaching the count isn't enough to claim, as the day must match too. On day 2, a day 3
    // mission at 5 of 5 is reached but not claimable; it has no go button either and shows its day
    // number instead.
    const bool isReached = count >= mission->reqCount, isToday = mission->dayGroup == today().ResetCount;
    ShowTitle(mission->DisplayName(), format("({0}/{1})", count, mission->reqCount));
    std::vector<ResourceData> prizes;
    for (const ResourceDataSlim& prize : mission->rewardItemArray) prizes.push_back(ResourceData::ConvertToRD(prize));
    ShowPrizes(std::move(prizes));
    // Bounded by the shorter of the two lists, since a mission may have fewer prizes than the row
    // has slots, or more.
    for (size_t i = 0; i < std::min(m_BestIcons.size(), mission->rewardItemArray.size()); ++i)
        m_BestIcons[i]->setOn(isAmongTheBest(mission->rewardItemArray[i]));
    // A login mission never gets the button, as there is nowhere to go for it. The day plays no
    // part, so an unfinished mission of a later day can be started early.
    const bool canGo = !isReached && mission->missionType != LOGIN_BONUS && !isClaimed(*mission);
    ShowState(isReached && isToday, isClaimed(*mission), canGo ? " " : say(UIText::DAY_NUMBER, mission->dayGroup));
    m_GoToBtn->setOn(canGo);
    const bool isRun = mission->missionType == STAGE_EVENT_COUNT; // their page opens earlier, with both of them locked
    nameWay(*m_GoToBtn, isRun ? GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL : levelFor(mission->missionType));
}

void UISevenDaysEventSlot::OnGetBtnPress()
{
    if (m_MissionInfo && GetCurrentCount(*m_MissionInfo) >= m_MissionInfo->reqCount)
        Claim(Sending<CmdFinishNewbieDailyMission>{{.MissionId = m_MissionInfo->missionId}},
              [mission = m_MissionInfo] { markClaimed(*mission); });
}

void UISevenDaysEventSlot::OnGoToBtnPressed()
{
    if (m_MissionInfo)
        object().getAbove<UISevenDaysEventPanel>()->OnGoBtnPressFunction(m_MissionInfo->missionType,
                                                                         m_MissionInfo->reqCount);
}

// ---- the week

void UISevenDaysEventPanel::created()
{
    std::vector<std::string> days;
    for (int day = 1; day <= DAYS; ++day) days.push_back(say(UIText::DAY_NUMBER, day));
    // Each bar changes one half of the choice and keeps the other, read at the moment of the
    // press.
    m_DayTab->Name(days, {this, [this](int tab) { SetupPanel(tab + 1, m_PanelType); }});
    m_SevenDayPanelTab->Name({say(UILabelText::EVERY_DAY), say(UILabelText::MACHINES), say(UILabelText::STAGES)},
                             {this, [this](int tab) { SetupPanel(m_SelectDay, Page(tab)); }});
    // Redraws by itself when the player or the missions change, so a claim needs no refresh from
    // the row.
    follow(this, &UISevenDaysEventPanel::UpdateDisplay, player(), account().newbieDailyMissionGroup);
}

void UISevenDaysEventPanel::enabled()
{
    // Takes the later of today and the wished day, kept within the week: today 3 with a wish for 5
    // opens day 5, today 9 opens day 7, and 0 for both opens day 1. The wish must be set before
    // the page is enabled.
    SetupPanel(std::clamp(std::max(today().ResetCount, m_DefaultDay), 1, DAYS), Page::Daily);
    m_DefaultDay = 0;
    ShowGoal();
}

// What the last day pays for coming stands beside the missions all week, if it belongs to a machine.
void UISevenDaysEventPanel::ShowGoal()
{
    const auto& missions = StaticResManager::GetInfoList<NewbieDailyMissionInfo>();
    // The first match in table order counts, and of its prizes only the first.
    const auto last = std::ranges::find_if(missions, [](const Mission& mission) {
        return mission->dayGroup == DAYS && mission->missionType == LOGIN_BONUS && !mission->rewardItemArray.empty();
    });
    const ResourceDataSlim prize = last == missions.end() ? ResourceDataSlim() : (*last)->rewardItemArray.front();
    const bool isMachine =
        prize.ResourceType == ResourceDataEnum::CHAR || prize.ResourceType == ResourceDataEnum::CHAR_SHARD;
    // For shards too the id is looked up as a machine, so the card shows the whole machine while
    // m_GoalPrize shows what is really paid. If none is found, the goal stays hidden.
    const CharInfo* machine = isMachine ? StaticResManager::GetInfoByID<CharInfo>(prize.ResourceId) : nullptr;
    show(m_Goal, machine);
    if (!machine) return;
    m_Goal->SetCardDetail(*machine);
    write(m_GoalDay, say(UIText::DAY_NUMBER, DAYS));
    const ResourceData shown = ResourceData::ConvertToRD(prize);
    m_GoalPrize->SetItemInfo(&shown, true);
}

// Days that are over can't be opened again.
void UISevenDaysEventPanel::SetupPanel(int day, SevenDaysPanelType type)
{
    m_SelectDay = day;
    m_PanelType = type;
    m_DayTab->Open(day - 1);
    m_SevenDayPanelTab->Open(int(type));
    // On day 3 the tabs of days 1 and 2 are shut and those of days 3 to 7 open. Past day 7 all are
    // shut, and the page stays on the last day.
    for (int tab = 0; tab < DAYS; ++tab)
        m_DayTab->Buttons()[size_t(tab)]->get<UIToggle>()->setInteractable(tab + 1 >= today().ResetCount);
    UpdateDisplay();
    // Done here and not in UpdateDisplay(), so a redraw after a claim leaves the list where the
    // player had scrolled it.
    ScrollRectExtensions::ScrollToTop(*m_ListPos);
}

void UISevenDaysEventPanel::UpdateDisplay()
{
    std::vector<Mission> missions;
    // Gathered over the missions of the whole table in the same pass that picks the rows, because
    // the dots also concern pages that aren't open.
    std::array<bool, 3> canClaimOn{};
    for (const Mission& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>()) {
        const Page page = pageOf(mission->missionType);
        if (page == m_PanelType && mission->dayGroup == m_SelectDay) missions.push_back(mission);
        canClaimOn[size_t(page)] |= canClaim(*mission);
    }
    // Page dots appear only while today is selected, whereas the dot on today's tab shows
    // whichever day is open.
    for (int page = 0; page < 3; ++page)
        m_SevenDayPanelTab->ShowDot(page, canClaimOn[size_t(page)] && m_SelectDay == today().ResetCount);
    for (int tab = 0; tab < DAYS; ++tab)
        m_DayTab->ShowDot(tab, tab + 1 == today().ResetCount && std::ranges::count(canClaimOn, true) > 0);
    // False sorts before true, so missions ready to claim come first, then unfinished ones, then
    // claimed ones, each group by id. With 1 claimed, 2 unfinished and 3 ready, the order is 3, 2,
    // 1.
    const auto order = [](const Mission& mission) {
        return std::tuple(isClaimed(*mission), GetCurrentCount(*mission) < mission->reqCount, mission->missionId);
    };
    stableSort(missions, [&](const Mission& a, const Mission& b) { return order(a) < order(b); });
    m_EventSlotList->Fill(missions, &UISevenDaysEventSlot::SetupSlot);
    show(m_Nothing, missions.empty());
}

void UISevenDaysEventPanel::OnGoBtnPressFunction(WeekMissionType type, int para)
{
    const auto way = std::ranges::find(m_MissionGoFunction, type, &MissionGoBtnFunction::m_Type);
    // A type without a configured way does nothing. An entry that is found must have its
    // m_Function set, as it is called below without a test.
    if (way == m_MissionGoFunction.end()) return;
    const auto& event = state().SpecialEventStageData;
    // Without event data this check is passed over, and only the level decides.
    if (type == SPECIAL_EVENT_STAGE_COUNT && event && event->isEventOpen(serverTime()) != WINDOW_OPEN) {
        popups().Confirm(say(PopupText::EVENT_OVER));
        return;
    }
    if (player().Level < levelFor(type))
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, levelFor(type)));
    else
        (*way->m_Function)(para);
}
