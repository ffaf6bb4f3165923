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

// Beside a screen's own component: shows the screen's title whenever it opens.
//
//     PanelTitle: {says: PanelTitleText.DOCKS}
class PanelTitle : public Component {
protected:
    void enabled() override;

private:
    LayoutText m_Title;

    DESCRIBED(PanelTitle, Component)
};

// A screen that can be left and come back to several times, each time with other content, such as another machine.
class IReturning {
public:
    virtual ~IReturning() = default;
    virtual std::function<void()> Remember() = 0; // returns a function that restores the present content
};

// Leads from screen to screen in the hub. The screens stand below it, each with a UIFadePanel; one is shown at a time,
// and the way back is remembered:
//
//     UIMiddlePanel::Instance()->ShowPanel(m_ShopPanel);
//
// A request is refused, and changes nothing, while the present screen still fades in and for one that still fades out.
class UIMiddlePanel : public Component {
public:
    static UIMiddlePanel* Instance(); // null outside the hub

    void ShowPanel(UIFadePanel* targetPanel);
    void ShowPanelWithCleanStack(UIFadePanel* targetPanel); // from there the back button leads to the home screen
    void BackToLastPanel();
    // For a screen that must close while it is still opening: goes back as soon as that is possible. Nothing outside
    // the hub.
    static void LeavePanel(UIFadePanel* panel);

    // Screens call it when they open. The bar is hidden when they close.
    static void ShowPanelTitle(bool isShow, const std::string& titleStr = {}); // nothing outside the hub
    static void HideMainBg(bool isHide);       // true shows the 3D hangar instead; for the home screen
    static void SwitchHandBg(bool IsHandMode); // the background for night stages, or the usual one

    void ShowFadePanelByName(const std::string& fadePanelName);
    // Opens a screen, and may call an operation of one of its direct children: "ShopPanel.OpenPvpShop",
    // "EventStageDetail.SetupPanel 3". An operation that needs a number gets 0 if none is given.
    void GoTo(const std::string& way);
    void ShowPrivateFriendMessage(int friendCode);
    void ShowRankingPanel(RankingType rankType);

    UIFadePanel* ShowingPanel() const { return m_ShowingPanel.get(); }
    UIFadePanel* IndexPanel() const { return m_IndexPanel.get(); }

    // Raised once, if a battle has asked for a screen; see UITransitionManager.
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

// Two screens that can be opened on a certain page.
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
