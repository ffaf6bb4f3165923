#pragma once
#include "engine/event/event.h"
#include "game/missions/ui_daily_mission_slot.h"

class TabBar;
class UIToggleButton;

// The missions screen: today's missions, the long chains and those for the next title, each on a page of its own. The
// "Go there" buttons of all rows call OnGoBtnPressFunction.
class UIDailyMissionBasePanel : public Component {
public:
    struct MissionGoBtnFunction {
        DailyMissionSubType m_Type = DailyMissionSubType::Clear_Mission;
        std::shared_ptr<Event<int>> m_Function; // gets the mission's parameter, such as the stage to win
        DESCRIBED(MissionGoBtnFunction)
    };

    DAILY_MISSION_PANEL_TYPE m_PanelType() const;
    void UpdatePage(DAILY_MISSION_PANEL_TYPE type);
    void OpenTitlePage() { UpdatePage(DAILY_MISSION_PANEL_TYPE::Rank); }
    UIToggleButton* GetToggleBtn(DAILY_MISSION_PANEL_TYPE type) const; // none for the page without a tab
    static int LevelFor(DailyMissionSubType type);                     // from which one may go there
    void OnGoBtnPressFunction(DailyMissionSubType type, int para);

protected:
    void created() override;
    void enabled() override;

private:
    void CheckNewMissionUpdate();

    Ref<TabBar> m_Tabs;
    std::vector<MissionGoBtnFunction> m_MissionGoFunction;

    DESCRIBED(UIDailyMissionBasePanel, Component)
};
