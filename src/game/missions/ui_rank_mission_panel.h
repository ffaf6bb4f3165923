#pragma once
#include "engine/object/component.h"

class RowList;
class UILabel;
class UIPlayerRankUpPopup;
class UIScrollView;

// Missions that raise the player's standing, for the next title. Each opens at a standing and is there until it is
// claimed; all come back when titles are judged.
class UIRankMissionPanel : public Component {
public:
    void SetupPanel();
    // Tells of a new title, unless something else is told just now; then whoever looks next does.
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
