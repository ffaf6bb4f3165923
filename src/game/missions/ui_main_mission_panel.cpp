// Two simple pages of the missions screen: the long chains, and missions for a limited time.
#include "engine/data/stable_sort.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/mission_progress.h"
#include "game/missions/ui_daily_mission_slot.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/scroll_rect_extensions.h"

// The current step of each chain.
class UIMainMissionPanel : public Component {
public:
    // Collects the missions afresh on each call, so a step that advances or a chain that ends
    // needs no bookkeeping of its own.
    void SetupPanel()
    {
        std::vector<MissionSlotData> missions;
        // A chain gives one row at most. Once its current step equals the number of its
        // sub-missions it is past the last one and gives none: with 5 of them, steps 0 to 4 are
        // shown and step 5 is not.
        for (const Ref<MainMissionInfo>& chain : StaticResManager::GetInfoList<MainMissionInfo>())
            if (const int step = currentStep(*chain); step < int(chain->subMissionInfo.size()))
                missions.push_back({chain, step, GetCurrentCount(*chain, step)});
        // The smallest tuple comes first. `!isClear()` is false for a clear mission, so those
        // lead; then the higher sortOrder wins, as it is negated, and the lower missionGroupId
        // settles ties.
        const auto order = [](const MissionSlotData& mission) {
            return std::tuple(!mission.isClear(), -mission.m_MainInfo->sortOrder, mission.m_MainInfo->missionGroupId);
        };
        stableSort(missions, [&](const MissionSlotData& a, const MissionSlotData& b) { return order(a) < order(b); });
        m_DailyMissionList->Fill<UIDailyMissionSlot>(
            missions, [](UIDailyMissionSlot& row, const MissionSlotData& mission) { row.SetupSlot(mission); });
        m_Nothing->setOn(missions.empty());
        // New rows may stand in another order, so the view returns to the top, where the clear
        // missions are.
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

protected:
    void created() override { follow(this, &UIMainMissionPanel::SetupPanel, account().mainMissionGroup); }
    void enabled() override { SetupPanel(); }

private:
    Ref<RowList> m_DailyMissionList;
    Ref<UIScrollView> m_ScrollGrid;
    Ref<SceneObject> m_Nothing;

    DESCRIBED(UIMainMissionPanel, Component)
};
DESCRIBE(UIMainMissionPanel) { FIELDS(m_DailyMissionList, m_ScrollGrid, m_Nothing); }

class UILimitedMissionPanel : public Component {
protected:
    void enabled() override
    {
        // Only the length of the array matters: the rows ignore its values and become two
        // placeholders.
        m_DailyMissionList->Fill<UIDailyMissionSlot>(std::array{0, 1},
                                                     [](UIDailyMissionSlot& row, int) { row.SetupSlot(); });
    }

private:
    Ref<RowList> m_DailyMissionList;

    DESCRIBED(UILimitedMissionPanel, Component)
};
DESCRIBE(UILimitedMissionPanel) { FIELDS(m_DailyMissionList); }
