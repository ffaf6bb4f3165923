#pragma once
#include "engine/object/component.h"

class RowList;
class UILabel;
class UIPlayerRankUpPopup;
class UIScrollView;

// Missions that raise RankExp, for the next title. Each opens at a certain RankExp and stays until it is claimed. All
// begin anew at NextRankRaiseTime.
class UIRankMissionPanel : public Component {
public:
    void SetupPanel();
    // Announces a new title. While another popup is open it does nothing, and the next call tries again.
    void CheckRankUp();

protected:
    void created() override;
    void enabled() override;

private:
    Task RefreshTimeCountDown();

    Ref<RowList> m_DailyMissionList;
    Ref<UIScrollView> m_ScrollGrid;
    Ref<SceneObject> m_Nothing;
    Ref<UILabel> m_RefreshMissionTimer;
    Ref<UIPlayerRankUpPopup> m_PlayerRankUpPanel;

    DESCRIBED(UIRankMissionPanel, Component)
};
