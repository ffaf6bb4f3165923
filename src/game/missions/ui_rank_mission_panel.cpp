/*
 * Builds the page of rank missions, runs its countdown and announces a change of title. The list
 * is made from the mission table, filtered by the player's RankExp and by what is claimed, and is
 * rebuilt when the page is enabled as well as through the tie to dailyMissionGroup. The countdown
 * only writes its label and never touches the list. The announcement compares the current title
 * with a saved one, so it needs the account to be loaded first.
 */
#include "game/missions/ui_rank_mission_panel.h"

#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config_manager.h"
#include "game/missions/ui_daily_mission_slot.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/player_popups.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/UIText.h"

DESCRIBE(UIRankMissionPanel)
{
    FIELDS(m_DailyMissionList, m_ScrollGrid, m_Nothing, m_RefreshMissionTimer, m_PlayerRankUpPanel);
}

using Mission = Ref<DailyMissionInfo>;

void UIRankMissionPanel::created() { follow(this, &UIRankMissionPanel::SetupPanel, account().dailyMissionGroup); }

void UIRankMissionPanel::enabled()
{
    SetupPanel();
    start(RefreshTimeCountDown());
}

void UIRankMissionPanel::SetupPanel()
{
    std::vector<Mission> missions;
    // The RankExp bound is inclusive: a mission that asks for 100 is listed at exactly 100. A
    // mission that is done but not claimed stays, since its row is where the prize is claimed.
    for (const Mission& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
        if (mission->missionResetType == MissionResetType::RANK_TITLE && !isClaimed(*mission) &&
            player().RankExp >= mission->minRankExpReq)
            missions.push_back(mission);
    // Done missions lead whatever else they hold: a done one with a decay of 0 stands before an
    // open one with a decay of 50. Among the rest of equals, the larger decay and then the higher
    // sortOrder come first, with missionId as the last tie-break.
    const auto order = [](const Mission& mission) {
        return std::tuple(!isDone(*mission), -mission->rankExpFailDecay, -mission->sortOrder, mission->missionId);
    };
    stableSort(missions, [&](const Mission& a, const Mission& b) { return order(a) < order(b); });
    m_DailyMissionList->Fill<UIDailyMissionSlot>(
        missions, [](UIDailyMissionSlot& row, const Mission& mission) { row.SetupSlot(mission); });
    m_Nothing->setOn(missions.empty());
    ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
}

Task UIRankMissionPanel::RefreshTimeCountDown()
{
    // The text is set before the first wait, so the label is right at once and not a second late.
    for (;; co_await seconds(1)) {
        const Span left = player().dtNextRankRaiseTime - serverTime();
        // With 2 days and 5 hours left only the days are told, as "02" and the word for days.
        // Below one day it reads like "05:03:09", exactly zero is still "00:00:00", and a time
        // already past gives dashes.
        m_RefreshMissionTimer->setText(
            left.days() >= 1 ? format("{0:D2}{1}", left.days(), say(UIText::DAYS_AFTER))
            : left >= Span() ? format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds())
                             : "---");
    }
}

void UIRankMissionPanel::CheckRankUp()
{
    if (!account().loadFinished) return;
    // A reference, so the assignment at the end changes the saved value itself.
    GCValue<int>& told = GameConfigManager::I()->SavedRankTitle;
    const int before = told, now = player().RankTitle();
    if (before == now) return;
    // A negative saved title means that none has been noted yet: the current one is stored without
    // a popup. Returning while another popup is open leaves the saved title as it was, which is
    // what lets a later call try again. A jump from 3 to 5 is told once, as 3 to 5.
    if (before >= 0) {
        if (popups().IsAnyPopupDispay()) return;
        m_PlayerRankUpPanel->object().setOn(true);
        m_PlayerRankUpPanel->SetupPanel(before, now);
    }
    told = now;
}
