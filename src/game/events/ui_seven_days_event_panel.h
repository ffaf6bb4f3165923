#pragma once
#include "engine/event/event.h"
#include "game/prizes/claim_row.h"
#include "game/tables/mission_info.h"

class TabBar;
class RowList;
class UICardPanel;
class UIInvItemSlot;
class UIScrollView;

using WeekMissionType = NewbieDailyMissionInfo::NewbieDailyMissionType;

// A mission of the player's first week.
class UISevenDaysEventSlot : public ClaimRow {
public:
    void SetupSlot(const Ref<NewbieDailyMissionInfo>& mission);
    void OnGetBtnPress() override;
    void OnGoToBtnPressed();

protected:
    void created() override;

private:
    Ref<NewbieDailyMissionInfo> m_MissionInfo;
    std::vector<Ref<SceneObject>> m_BestIcons; // on each prize

    Ref<SceneObject> m_GoToBtn, m_BestIcon; // a star that marks the best prizes

    DESCRIBED(UISevenDaysEventSlot, ClaimRow)
};

// A player's first seven days: each has missions of its own on three pages, and they pay on that day only.
class UISevenDaysEventPanel : public Component {
public:
    enum class SevenDaysPanelType { Daily, Tarvex, Mission };
    struct MissionGoBtnFunction {
        WeekMissionType m_Type{};
        std::shared_ptr<Event<int>> m_Function;
        DESCRIBED(MissionGoBtnFunction)
    };

    int m_DefaultDay = 0; // the earliest day to open on, once; lessons set it
    void SetDefaultDay(int day) { m_DefaultDay = day; }
    void SetupPanel(int day, SevenDaysPanelType type);
    void OnGoBtnPressFunction(WeekMissionType type, int para);

protected:
    void created() override;
    void enabled() override;

private:
    void UpdateDisplay();
    void ShowGoal();

    int m_SelectDay = 1;
    SevenDaysPanelType m_PanelType = SevenDaysPanelType::Daily;

    Ref<TabBar> m_DayTab, m_SevenDayPanelTab;
    Ref<RowList> m_EventSlotList;
    Ref<SceneObject> m_Nothing; // shown when the day has no missions of this kind
    Ref<UIScrollView> m_ListPos;
    Ref<UICardPanel> m_Goal; // the machine to which the week leads
    Ref<UILabel> m_GoalDay;
    Ref<UIInvItemSlot> m_GoalPrize;
    std::vector<MissionGoBtnFunction> m_MissionGoFunction;

    DESCRIBED(UISevenDaysEventPanel, Component)
};
