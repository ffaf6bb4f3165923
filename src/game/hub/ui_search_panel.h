#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/hub/game_modes.h"

class UIButton;
class UIFadePanel;
class UILabel;
class UIScrollView;

// The way to everything that one can play beside the story.
class UISearchPanel : public Component {
public:
    // A mode, and the lock that is shown instead while it is closed.
    struct Row {
        GameMode::Kind mode = GameMode::BATTLE;
        Ref<SceneObject> button, lock, dot;
        Ref<UILabel> lockText;
        DESCRIBED(Row)
    };

    // ---- bound to the buttons, with the screen that each leads to
    void OnBattleBtnPress(Ref<UIFadePanel> panel) { Open(GameMode::BATTLE, panel); }
    void OnLadderBtnPress(Ref<UIFadePanel> panel) { Open(GameMode::LADDER, panel); }
    void OnEventStageBtnPress(Ref<UIFadePanel> panel) { Open(GameMode::EVENT_STAGE, panel); }
    void OnStarWarBtnPress(Ref<UIFadePanel> panel);
    void OnFactionWarBtnPress(Ref<UIFadePanel> panel) { Open(GameMode::FACTION_WAR, panel); }
    void OnNetworkModeBtnPress(Ref<UIFadePanel> panel);
    void OnChallengeBtnPress();
    void OnLockBtnPress();
    void OnScrollListValueChange(const Vector2& position);
    void OnLeftBtnPress();
    void OnRightBtnPress();

protected:
    void enabled() override;

private:
    void SetupPanel();
    bool Refuses(GameMode::Kind mode, const Ref<UIFadePanel>& panel);
    void Open(GameMode::Kind mode, const Ref<UIFadePanel>& panel);

    std::vector<Row> m_Modes;
    Ref<UIScrollView> m_PanelScrollList;
    Ref<UIButton> m_LeftBtn, m_RightBtn;
    std::shared_ptr<Event<>> m_OnStarWarLockFriend;      // leads to where one finds friends
    std::shared_ptr<Event<int>> OpenChallengePanelEvent; // with the page

    DESCRIBED(UISearchPanel, Component)
};
