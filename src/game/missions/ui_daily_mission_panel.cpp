/*
 * Shows today's missions as a list, with a bar of boxes that open at certain numbers of claimed
 * missions. SetupPanel rebuilds everything from the mission table: it runs when the page is
 * enabled, when the daily mission group changes and when a listed meal begins or ends. It counts
 * the claimed missions into m_CurrentFinished, which then drives the bar in SetupBonus and the
 * popup where the boxes are claimed.
 */
#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/missions/ui_daily_mission_slot.h"
#include "game/net/commands/event_commands.h"
#include "game/prizes/claim_row.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/UIText.h"

using Mission = Ref<DailyMissionInfo>;

// The boxes for finished missions of today, by the number they need.
static std::vector<Mission> boxes()
{
    // Sorted from least to most, as SetupBonus takes the last one as the full length of the bar.
    // Boxes with equal numbers keep the order of the table.
    std::vector<Mission> found;
    for (const Mission& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
        if (mission->missionType == DailyMissionType::DAILY_FINISH_COUNT) found.push_back(mission);
    stableSort(found, [](const Mission& a, const Mission& b) { return a->reqCount < b->reqCount; });
    return found;
}

// ---- a box, opened by a number of finished missions

class UIDailyMissionRewardBox : public ClaimRow {
public:
    void SetupBox(const Mission& box, int finished)
    {
        m_DailyInfo = box;
        m_CurCount = finished;
        ShowTitle(say(UIText::ACTIVITY_POINTS, box->reqCount));
        std::vector<ResourceData> prizes;
        for (const ResourceDataSlim& prize : box->rewardItemArray) prizes.push_back(ResourceData::ConvertToRD(prize));
        ShowPrizes(std::move(prizes));
        ShowState(finished >= box->reqCount, isClaimed(*box));
    }
    void OnGetBtnPress() override
    {
        // Checked again at the press, with the count from the last SetupBox. The lambda copies the
        // reference to the box, so it marks the right one even if the row has been set up for
        // another in the meantime.
        if (m_CurCount < m_DailyInfo->reqCount || isClaimed(*m_DailyInfo)) return;
        Claim(Sending<CmdFinishDailyMission>{{.MissionId = m_DailyInfo->missionId}},
              [box = m_DailyInfo] { markClaimed(*box); });
    }

private:
    Mission m_DailyInfo;
    int m_CurCount = 0;

    DESCRIBED(UIDailyMissionRewardBox, ClaimRow)
};
DESCRIBE(UIDailyMissionRewardBox) {}

class UIDailyMissionRewardPopup : public Component {
public:
    void SetupPopup(int finished)
    {
        m_DailyMissionRewardList->Fill<UIDailyMissionRewardBox>(
            boxes(), [=](UIDailyMissionRewardBox& row, const Mission& box) { row.SetupBox(box, finished); });
    }
    void Close() { object().getAbove<UIPopupFadePanel>()->FadeOutPanel(); }

private:
    Ref<RowList> m_DailyMissionRewardList;

    DESCRIBED(UIDailyMissionRewardPopup, Component)
};
DESCRIBE(UIDailyMissionRewardPopup)
{
    FIELDS(m_DailyMissionRewardList);
    OPERATIONS(Close);
}

// ---- the page. Each claimed mission of today adds a point to the bar.

class UIDailyMissionPanel : public Component {
public:
    // A box on the bar, placed by the points it needs.
    struct Box {
        Ref<SceneObject> place, shut, open, dot;
        Ref<UILabel> count;
        DESCRIBED(Box)
    };

    void SetupPanel();
    void OnBonusBtnPress()
    {
        m_RewardPopup->object().getAbove<UIPopupFadePanel>()->FadeInPanel();
        m_RewardPopup->SetupPopup(m_CurrentFinished);
    }

protected:
    void created() override { follow(this, &UIDailyMissionPanel::SetupPanel, account().dailyMissionGroup); }
    void enabled() override
    {
        SetupPanel();
        start(RefreshTimeCountDown());
    }

private:
    void SetupBonus();
    Task RefreshTimeCountDown()
    {
        for (;; co_await seconds(1)) {
            const Span left = state().NextResetTimeSpan;
            m_RefreshMissionTimer->setText(
                format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
            // At its turn a meal has to be drawn anew. SetupPanel then sets a later turn or none,
            // so this doesn't repeat each second. For a meal from 12:00 to 14:00 the turn is first
            // 12:00, then 14:00, and after that the begin of the next unclaimed meal.
            if (m_MealTurn && serverTime() >= *m_MealTurn) SetupPanel();
        }
    }

    int m_CurrentFinished = 0;      // of today's missions
    std::optional<Date> m_MealTurn; // when the listed meal begins or, once it has, ends

    // ---- authored
    Ref<RowList> m_DailyMissionList;
    Ref<UIScrollView> m_ScrollGrid;
    Ref<SceneObject> m_Nothing; // to be read when all is done
    Ref<UILabel> m_RefreshMissionTimer, m_ClearMissionCount;
    Ref<UIImage> m_BonusBar;
    std::vector<Box> m_Boxes;
    Ref<UIDailyMissionRewardPopup> m_RewardPopup;

    DESCRIBED(UIDailyMissionPanel, Component)
};
DESCRIBE(UIDailyMissionPanel::Box) { FIELDS(place, shut, open, dot, count); }
DESCRIBE(UIDailyMissionPanel)
{
    FIELDS(m_DailyMissionList, m_ScrollGrid, m_Nothing, m_RefreshMissionTimer, m_ClearMissionCount, m_BonusBar, m_Boxes,
           m_RewardPopup);
    OPERATIONS(OnBonusBtnPress);
}

void UIDailyMissionPanel::SetupPanel()
{
    m_CurrentFinished = 0;
    std::vector<Mission> missions;
    m_MealTurn = {};
    for (const Mission& mission : StaticResManager::GetInfoList<DailyMissionInfo>()) {
        const bool isMeal = mission->missionType == DailyMissionType::ENERGY_CHECK_IN;
        // Boxes are left out before the count below; otherwise opening one would add a point to
        // the bar.
        if (mission->missionType == DailyMissionType::DAILY_FINISH_COUNT) continue;
        if (!isMeal && mission->missionResetType == MissionResetType::RANK_TITLE) continue;
        // Tested before the meal's hours, so that a claimed meal adds its point even after it has
        // ended and doesn't take the one place for a meal.
        if (isClaimed(*mission)) {
            ++m_CurrentFinished;
            continue;
        }
        if (isMeal) { // only the next meal is listed
            const CheckInTime time = checkInTime(mission->reqCount, serverTime());
            // A set m_MealTurn means that a meal is already in the list. The first in table order
            // that is unclaimed and not over gets the place.
            if (m_MealTurn || serverTime() >= time.end) continue;
            m_MealTurn = serverTime() < time.begin ? time.begin : time.end;
        }
        missions.push_back(mission);
    }
    const auto order = [](const Mission& mission) {
        // Tuples compare from the left and false comes before true: finished missions come first,
        // then the higher sortOrder, then the lower id. A finished one with sortOrder 1 stands
        // above an unfinished one with 9.
        return std::tuple(!isDone(*mission), -mission->sortOrder, mission->missionId);
    };
    stableSort(missions, [&](const Mission& a, const Mission& b) { return order(a) < order(b); });
    m_DailyMissionList->Fill<UIDailyMissionSlot>(
        missions, [](UIDailyMissionSlot& row, const Mission& mission) { row.SetupSlot(mission); });
    m_Nothing->setOn(missions.empty());
    ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    write(m_ClearMissionCount, m_CurrentFinished);
    SetupBonus();
    if (m_RewardPopup->isActiveAndEnabled()) m_RewardPopup->SetupPopup(m_CurrentFinished);
}

void UIDailyMissionPanel::SetupBonus()
{
    const std::vector<Mission> boxes = ::boxes();
    const int most = boxes.empty() ? 0 : boxes.back()->reqCount;
    // The bar and the boxes share one scale. With a greatest box of 100, 25 points fill a quarter
    // and a box for 50 stands in the middle, so the bar reaches a box just when it can be opened.
    m_BonusBar->setAmount(most > 0 ? float(m_CurrentFinished) / float(most) : 0);
    for (size_t i = 0; i < m_Boxes.size(); ++i) {
        const Box& shown = m_Boxes[i];
        // Places left over when the table has fewer boxes are hidden.
        shown.place->setOn(i < boxes.size());
        if (i >= boxes.size()) continue;
        const int wanted = boxes[i]->reqCount;
        const bool isTaken = isClaimed(*boxes[i]);
        shown.open->setOn(isTaken);
        shown.shut->setOn(!isTaken);
        shown.dot->setOn(!isTaken && m_CurrentFinished >= wanted);
        write(shown.count, wanted);
        const float share = most > 0 ? float(wanted) / float(most) : 1;
        UIRect::of(*shown.place)->setAnchors({share, 0.5f}, {share, 0.5f});
    }
}
