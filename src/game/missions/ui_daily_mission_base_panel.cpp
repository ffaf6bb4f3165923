/*
 * Runs a tabbed screen of missions, where a tab's number, the page's value and the index of a
 * title are one and the same. A tab press and enabled() both end in UpdatePage, which sets the
 * title, opens the tab and renews the dots. The dots are also renewed when the account's mission
 * groups change. Rows send their presses to OnGoBtnPressFunction, which looks up the way in
 * m_MissionGoFunction and checks the player's level before calling it.
 */
#include "game/missions/ui_daily_mission_base_panel.h"

#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/core/config/game_config.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

DESCRIBE(UIDailyMissionBasePanel::MissionGoBtnFunction) { FIELDS(m_Type, m_Function); }
DESCRIBE(UIDailyMissionBasePanel)
{
    FIELDS(m_Tabs, m_MissionGoFunction);
    OPERATIONS(OpenTitlePage);
}

using Page = DAILY_MISSION_PANEL_TYPE;

void UIDailyMissionBasePanel::created()
{
    using Title = PanelTitleText;
    // The callback casts the tab's number straight to a page, so these names have to stay in the
    // order of the page values.
    m_Tabs->Name({say(Title::DAILY_MISSIONS), say(Title::MAIN_MISSIONS), say(Title::TITLE_MISSIONS)},
                 {this, [this](int tab) { UpdatePage(Page(tab)); }});
    follow(this, &UIDailyMissionBasePanel::CheckNewMissionUpdate, account().mainMissionGroup,
           account().dailyMissionGroup);
}

// Comes back to the page that was open last.
void UIDailyMissionBasePanel::enabled() { UpdatePage(m_PanelType()); }

Page UIDailyMissionBasePanel::m_PanelType() const { return Page(m_Tabs->OpenTab()); }

UIToggleButton* UIDailyMissionBasePanel::GetToggleBtn(Page type) const
{
    // A negative type turns into a huge size_t, so the one comparison covers both ends of the
    // range.
    const auto& buttons = m_Tabs->Buttons();
    return size_t(type) < buttons.size() ? buttons[size_t(type)].get() : nullptr;
}

void UIDailyMissionBasePanel::UpdatePage(Page type)
{
    // Indexed by the page's value without a check: the empty fourth entry keeps LIMITED_MISSIONS
    // at index 4, and a new page needs its entry here.
    constexpr TextName<> TITLES[] = {PanelTitleText::DAILY_MISSIONS,
                                     PanelTitleText::MAIN_MISSIONS,
                                     PanelTitleText::TITLE_MISSIONS,
                                     {},
                                     PanelTitleText::LIMITED_MISSIONS};
    UIMiddlePanel::ShowPanelTitle(true, say(TITLES[size_t(type)]));
    m_Tabs->Open(int(type)); // the page fills itself
    CheckNewMissionUpdate();
}

void UIDailyMissionBasePanel::CheckNewMissionUpdate()
{
    const auto& chains = StaticResManager::GetInfoList<MainMissionInfo>();
    m_Tabs->ShowDot(int(Page::Main), std::ranges::any_of(chains, [](const auto& chain) { return canClaim(*chain); }));
    // Both dots come from the one DailyMissionInfo table, told apart by the reset type.
    for (const auto& [page, kind] :
         {std::pair(Page::Daily, MissionResetType::DAILY), {Page::Rank, MissionResetType::RANK_TITLE}})
        m_Tabs->ShowDot(int(page), std::ranges::any_of(StaticResManager::GetInfoList<DailyMissionInfo>(),
                                                       [kind](const Ref<DailyMissionInfo>& mission) {
                                                           return mission->missionResetType == kind &&
                                                                  canClaim(*mission);
                                                       }));
}

// ---- the way there

int UIDailyMissionBasePanel::LevelFor(DailyMissionSubType type)
{
    using enum DailyMissionSubType;
    switch (type) {
    case Clear_EventStage:
        // Two kinds of event stage share this way, so it opens with the earlier one: limits of 12
        // and 20 would give 12.
        return std::min(GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL, GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL);
    case Clear_PVPBattle: return GameConfig::PVP_LV_LIMIT;
    case Clear_StarWar: return GameConfig::STAR_WAR_LV_LIMIT;
    case Clear_FortressReset: return GameConfig::FORTRESS_LV_LIMIT;
    case Clear_Faction_War: return GameConfig::FACTION_WAR_LV_LIMIT;
    default: return 0;
    }
}

void UIDailyMissionBasePanel::OnGoBtnPressFunction(DailyMissionSubType type, int para)
{
    const auto way = std::ranges::find(m_MissionGoFunction, type, &MissionGoBtnFunction::m_Type);
    // A type without an entry does nothing, not even the level notice.
    if (way == m_MissionGoFunction.end()) return;
    if (player().Level < LevelFor(type))
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, LevelFor(type)));
    else
        (*way->m_Function)(para);
}
