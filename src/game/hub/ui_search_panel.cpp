/*
 * Shows a row of game modes, open or locked, and leads from a pressed button to the screen of its
 * mode. SetupPanel sets the rows from GameMode when the panel is enabled and again at intervals. A
 * press takes another path: it goes through Refuses, which checks anew and tells the player why he
 * may not enter, and then to UIMiddlePanel. Star war and network add a condition of their own
 * after that check, and the challenge leaves through an event instead of a screen.
 */
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/hub/game_modes.h"
#include "game/net/renew_every.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

// The way to everything that one can play beside the story.
class UISearchPanel : public Component {
public:
    // A mode, and the lock that is shown instead while it is closed.
    struct Row {
        GameMode::Kind mode = GameMode::BATTLE;
        // SetupPanel turns on either the button or the lock, not both. The dot follows hasDot
        // alone, whether the mode is open or not.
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
    // Not a plain question: when it returns true the player has already been shown the reason in a
    // popup, so the caller just leaves.
    bool Refuses(GameMode::Kind mode, const Ref<UIFadePanel>& panel);
    void Open(GameMode::Kind mode, const Ref<UIFadePanel>& panel);

    std::vector<Row> m_Modes;
    Ref<UIScrollView> m_PanelScrollList;
    Ref<UIButton> m_LeftBtn, m_RightBtn;
    std::shared_ptr<Event<>> m_OnStarWarLockFriend;      // leads to where one finds friends
    std::shared_ptr<Event<int>> OpenChallengePanelEvent; // with the page

    DESCRIBED(UISearchPanel, Component)
};

ENUM_NAMES(GameMode::Kind, BATTLE, LADDER, EVENT_STAGE, STAR_WAR, FACTION_WAR, NETWORK, CHALLENGE, COUNT)

DESCRIBE(UISearchPanel)
{
    FIELDS(m_Modes, m_PanelScrollList, m_LeftBtn, m_RightBtn);
    // Both may stay unbound, which is why they are tested before they are called.
    OPTIONAL_FIELDS(m_OnStarWarLockFriend, OpenChallengePanelEvent);
    OPERATIONS(OnBattleBtnPress, OnLadderBtnPress, OnEventStageBtnPress, OnStarWarBtnPress, OnFactionWarBtnPress,
               OnNetworkModeBtnPress, OnChallengeBtnPress, OnLockBtnPress, OnScrollListValueChange, OnLeftBtnPress,
               OnRightBtnPress);
}
DESCRIBE_AS(UISearchPanel::Row, "UISearchPanel.Row", __COUNTER__) { FIELDS(mode, button, lock, dot, lockText); }

void UISearchPanel::enabled()
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::BATTLE));
    // x is 0 at the left end and 1 at the right, so the panel starts at the left each time it is
    // enabled.
    m_PanelScrollList->setPosition({0, 1});
    SetupPanel();
    // The renewal runs the whole of SetupPanel, so a mode that opens while the player is looking
    // loses its lock as well.
    start(renewEvery(60, {this, &UISearchPanel::SetupPanel})); // the dots go by the clock
}

void UISearchPanel::SetupPanel()
{
    for (const Row& row : m_Modes) {
        const GameMode& mode = GameMode::of(row.mode);
        const bool isChallenge = row.mode == GameMode::CHALLENGE;
        // The challenge has a test of its own instead of GameMode's, and for the same reason its
        // lock text names no level.
        const bool isOpen = isChallenge ? isChallengeOpen() : mode.isOpen();
        row.button->setOn(isOpen);
        row.lock->setOn(!isOpen);
        row.dot->setOn(mode.hasDot());
        row.lockText->setText(isChallenge ? say(PopupText::CHALLENGE_SOON)
                                          : say(PopupText::OPENS_AT_LEVEL, mode.level));
    }
}

// ---- ways in

bool UISearchPanel::Refuses(GameMode::Kind mode, const Ref<UIFadePanel>& panel)
{
    // The missing screen is tested first: a mode without one is announced as not open yet, even to
    // a player whose level would do.
    if (!panel)
        popups().Confirm(say(PopupText::NOT_OPEN_YET));
    else if (!GameMode::of(mode).isOpen())
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameMode::of(mode).level));
    else
        return false;
    return true;
}

void UISearchPanel::Open(GameMode::Kind mode, const Ref<UIFadePanel>& panel)
{
    if (!Refuses(mode, panel)) UIMiddlePanel::Instance()->ShowPanel(panel.get());
}

void UISearchPanel::OnStarWarBtnPress(Ref<UIFadePanel> panel)
{
    constexpr int FRIENDS = 2;
    if (Refuses(GameMode::STAR_WAR, panel)) return;
    // Counts the entries of the friend group: with one friend the player is sent to find more,
    // with two he goes in.
    if (account().friendInfoGroup.GetNetObjectCount() >= FRIENDS)
        return UIMiddlePanel::Instance()->ShowPanel(panel.get());
    popups().ConfirmOk(say(PopupText::SORTIE_FIND_FRIENDS), {this, [this] {
                                                                 if (m_OnStarWarLockFriend) (*m_OnStarWarLockFriend)();
                                                             }});
}

void UISearchPanel::OnNetworkModeBtnPress(Ref<UIFadePanel> panel)
{
    if (Refuses(GameMode::NETWORK, panel)) return;
    // Asked after the level, so a player who is too low hears about his level and not about the
    // event.
    if (state().CoopBattleEventData)
        UIMiddlePanel::Instance()->ShowPanel(panel.get());
    else
        popups().Confirm(say(PopupText::COOP_NO_EVENT));
}

void UISearchPanel::OnChallengeBtnPress()
{
    constexpr int CHALLENGE_PAGE = 3;
    // The listener gets page 3 and opens the panel itself; with nothing bound the press has no
    // effect.
    if (OpenChallengePanelEvent) (*OpenChallengePanelEvent)(CHALLENGE_PAGE);
}

void UISearchPanel::OnLockBtnPress() { popups().Confirm(say(PopupText::NOT_OPEN_YET)); }

// ---- the row

void UISearchPanel::OnScrollListValueChange(const Vector2& position)
{
    // An arrow shows while there is something left on its side: at 0 just the right one, at 0.4
    // both, at 1 just the left one.
    show(m_LeftBtn, position.x > 0);
    show(m_RightBtn, position.x < 1);
}

// Both arrows jump to the very end of the row rather than by one entry, and keep the height as it
// is.
void UISearchPanel::OnLeftBtnPress() { m_PanelScrollList->setPosition({0, m_PanelScrollList->position().y}); }
void UISearchPanel::OnRightBtnPress() { m_PanelScrollList->setPosition({1, m_PanelScrollList->position().y}); }
