#pragma once
#include "engine/data/ordered_map.h"
#include "engine/object/scene_object.h"
#include "game/core/text/game_text.h"

class Camera;
class UIButton;
class UIFadePanel;
class UILabel;
enum class RankingType;

// The bar over every screen but the home screen.
class UIPanelTitleBar : public Component {
public:
    void InitTitle(const std::string& titleText);
    void OnBackBtnPress();

private:
    Ref<UIButton> m_BackBtn;
    Ref<UILabel> m_TitleText;

    DESCRIBED(UIPanelTitleBar, Component)
};

// Beside a screen's own component: names the screen whenever it comes. `PanelTitle: {says: PanelTitleText.DOCKS}`
class PanelTitle : public Component {
protected:
    void enabled() override;

private:
    LayoutText m_Title;

    DESCRIBED(PanelTitle, Component)
};

// A screen that may stand on the way back several times, each time with something else.
class IReturning {
public:
    virtual ~IReturning() = default;
    virtual std::function<void()> Remember() = 0; // answers what brings back what it shows now
};

// Leads from screen to screen in the hub. The screens stand below it, each with a UIFadePanel; one is shown at a time,
// and the way back is remembered:
//
//     UIMiddlePanel::Instance()->ShowPanel(m_ShopPanel);
//
// A request is refused, and changes nothing, while the present screen still fades in and for one that still fades out.
class UIMiddlePanel : public Component {
public:
    static UIMiddlePanel* Instance(); // none outside the hub

    void ShowPanel(UIFadePanel* targetPanel);
    void ShowPanelWithCleanStack(UIFadePanel* targetPanel); // from there one goes back home
    void BackToLastPanel();
    // For a screen that finds out while it comes that it cannot stay: goes back once, as soon as that is possible.
    void LeavePanel(UIFadePanel* panel);

    // Screens name themselves when they come; the bar goes with them.
    void ShowPanelTitle(bool isShow, const std::string& titleStr = {});
    static void HideMainBg(bool isHide);       // the home screen stands in the world
    static void SwitchHandBg(bool IsHandMode); // night or day

    void ShowFadePanelByName(const std::string& fadePanelName);
    // A screen, and what it is to open there if it can: "ShopPanel.OpenPvpShop", "EventStageDetail.SetupPanel 3". Such
    // operations stand on direct children of the screen; without a number of its own one that wants it gets 0.
    void GoTo(const std::string& way);
    void ShowPrivateFriendMessage(int friendCode);
    void ShowRankingPanel(RankingType rankType);

    UIFadePanel* ShowingPanel() const { return m_ShowingPanel.get(); }
    UIFadePanel* IndexPanel() const { return m_IndexPanel.get(); }

    // Once, when a battle has asked for a screen; see UITransitionManager.
    Event<> m_ReadyEvent;

protected:
    void created() override;
    void started() override;
    void destroyed() override;

private:
    Task InitAllDisablePanel();
    Task Leave(Ref<UIFadePanel> panel);
    bool CanShow(const UIFadePanel* target) const;
    void Go(UIFadePanel* target);
    UIFadePanel* find(const std::string& name) const;

    Ref<UIFadePanel> m_IndexPanel;
    Ref<SceneObject> m_MainBg, m_NormalBg, m_HardBg;
    Ref<Camera> m_3DCamera;
    Ref<SceneObject> m_3DTeamPreview;
    Ref<UIPanelTitleBar> m_TitleBar;

    Ref<UIFadePanel> m_ShowingPanel;
    struct Left {
        Ref<UIFadePanel> panel;
        std::function<void()> bringBack;
    };
    std::vector<Left> m_MenuStack;
    OrderedMap<std::string, Ref<UIFadePanel>> m_FadePanelDict;

    DESCRIBED(UIMiddlePanel, Component)
};

// Two screens can be opened on a page of theirs.
class IPrivateChat {
public:
    virtual ~IPrivateChat() = default;
    virtual void ShowPrivateChat(int friendCode) = 0;
};
class IRankingPages {
public:
    virtual ~IRankingPages() = default;
    virtual void ChangeRankingPage(RankingType rankType) = 0;
};
