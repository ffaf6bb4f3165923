/*
 * Moves the player between full screens and remembers the way back. InitAllDisablePanel()
 * registers the screens by name once the account is loaded, then opens the first one. After that
 * ShowPanel(), ShowPanelWithCleanStack() and BackToLastPanel() each ask CanShow(), update
 * m_MenuStack and leave the change itself to Go(). The title and background functions work on the
 * live instance and do nothing without one. The functions at the end find a screen by its object's
 * name.
 */
#include "game/ui/framework/ui_middle_panel.h"

#include "engine/device/log.h"
#include "engine/object/single.h"
#include "engine/render/camera.h"
#include "engine/text/number.h"
#include "engine/ui/button.h"
#include "engine/ui/group.h"
#include "engine/ui/label.h"
#include "game/account/inventory_net.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/fade.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_transition_manager.h"

DESCRIBE(UIPanelTitleBar)
{
    FIELDS(m_BackBtn, m_TitleText);
    OPERATIONS(OnBackBtnPress);
}
DESCRIBE(PanelTitle) { FIELD_NAMED(says, m_Title); }
DESCRIBE(UIMiddlePanel)
{
    FIELDS(m_IndexPanel, m_MainBg, m_NormalBg, m_HardBg, m_3DCamera, m_3DTeamPreview, m_TitleBar);
    OPERATIONS(BackToLastPanel, ShowFadePanelByName, GoTo);
}

void UIPanelTitleBar::InitTitle(const std::string& titleText) { m_TitleText->setText(titleText); }

void UIPanelTitleBar::OnBackBtnPress()
{
    if (UIMiddlePanel* screens = UIMiddlePanel::Instance()) screens->BackToLastPanel();
}

void PanelTitle::enabled()
{
    UIMiddlePanel::ShowPanelTitle(
        true, TextResLang::get(m_Title.group.value_or(TextResGroupEnum::PanelTitleText), m_Title.number));
}

UIMiddlePanel* UIMiddlePanel::Instance() { return Single<UIMiddlePanel>::live(); }

// Not in started(): screens that are active from the beginning use Instance() earlier.
void UIMiddlePanel::created() { Single<UIMiddlePanel>::claim(this); }
void UIMiddlePanel::destroyed() { Single<UIMiddlePanel>::release(this); }
void UIMiddlePanel::started() { start(InitAllDisablePanel()); }

Task UIMiddlePanel::InitAllDisablePanel()
{
    const std::vector<UIFadePanel*> panels = object().getBelow<UIFadePanel>();
    while (!InventoryNet::I() || !account().loadFinished) co_await nextFrame();
    for (UIFadePanel* panel : panels) {
        panel->object().setOn(false);
        // The names are the keys that find() uses, so they must be unique among the screens.
        if (!m_FadePanelDict.add(panel->object().name(), panel))
            Log::error("Two screens are called " + panel->object().name());
    }
    // A screen that was requested before is now switched off.
    m_ShowingPanel = nullptr;
    m_MenuStack.clear();
    co_await nextFrame();

    // A reference, so setting it to null clears the shared request itself and it can't be carried
    // out again later. That happens after m_ReadyEvent(), while listeners can still read it.
    UITransitionManager::Request& wanted = *UITransitionManager::m_TransitionParam;
    if (UITutorSystem::InTutorMode) wanted = nullptr;
    if (wanted) m_ReadyEvent();
    wanted = nullptr;
    // A listener of m_ReadyEvent() has already opened a screen; the index must not replace it.
    if (m_ShowingPanel) co_return;
    // CanShow() refuses a target that is active, so the index has to be off before it can be
    // shown.
    m_IndexPanel->object().setOn(false);
    ShowPanelWithCleanStack(m_IndexPanel.get());
}

// ---- from screen to screen

bool UIMiddlePanel::CanShow(const UIFadePanel* target) const
{
    // Null means "show nothing" and is refused only if nothing is shown already or the current
    // screen still fades. A target that is still active, for example because it is fading out, is
    // refused as well.
    if (target == m_ShowingPanel.get()) return false;
    if (m_ShowingPanel && !m_ShowingPanel->IsReadyFade()) return false;
    return !target || !target->object().isActive();
}

void UIMiddlePanel::Go(UIFadePanel* target)
{
    // Only the index shows the hangar. Other screens start on the normal background, so one that
    // wants m_HardBg has to ask for it after this point.
    if (target == m_IndexPanel.get())
        HideMainBg(true);
    else
        SwitchHandBg(false);
    if (m_ShowingPanel) {
        // Must come before the new screen fades in: its PanelTitle shows the new title when
        // enabled, and hiding afterwards would remove it.
        ShowPanelTitle(false);
        m_ShowingPanel->FadeOutPanel();
    }
    m_ShowingPanel = target;
    if (target) target->FadeInPanel();
}

static std::function<void()> memoryOf(const UIFadePanel& panel)
{
    // The result is a function that restores the screen's state later, or null if the screen has
    // nothing that implements IReturning.
    auto* screen = panel.object().getFirstBelow<IReturning>();
    return screen ? screen->Remember() : nullptr;
}

void UIMiddlePanel::ShowPanel(UIFadePanel* targetPanel)
{
    if (!CanShow(targetPanel)) return;
    // From the index to A and then to B, the stack holds index, A; going back twice leads to A,
    // then to the index. Opening the index directly empties the stack, as there is nothing to go
    // back to from it.
    if (targetPanel == m_IndexPanel.get())
        m_MenuStack.clear();
    else if (m_ShowingPanel)
        m_MenuStack.push_back({m_ShowingPanel, memoryOf(*m_ShowingPanel)});
    Go(targetPanel);
}

void UIMiddlePanel::ShowPanelWithCleanStack(UIFadePanel* targetPanel)
{
    if (!CanShow(targetPanel)) return;
    m_MenuStack.clear();
    Go(targetPanel);
}

void UIMiddlePanel::BackToLastPanel()
{
    // An empty stack leads to the index. On the index itself CanShow() then refuses, since the
    // target is the screen already shown.
    UIFadePanel* last = m_MenuStack.empty() ? m_IndexPanel.get() : m_MenuStack.back().panel.get();
    if (!CanShow(last)) return;
    if (!m_MenuStack.empty()) {
        // Runs only once the change is certain, so a refused attempt keeps its entry. The state is
        // restored before Go() fades the screen in.
        if (m_MenuStack.back().bringBack) m_MenuStack.back().bringBack();
        m_MenuStack.pop_back();
    }
    Go(last);
}

void UIMiddlePanel::LeavePanel(UIFadePanel* panel)
{
    if (UIMiddlePanel* screens = Instance()) screens->start(screens->Leave(panel));
}

Task UIMiddlePanel::Leave(Ref<UIFadePanel> panel)
{
    // Tries once a frame. If the player has gone elsewhere meanwhile, it ends without going back a
    // second time.
    while (panel && panel == m_ShowingPanel) {
        BackToLastPanel(); // refused while one of the two screens still fades
        if (panel == m_ShowingPanel) co_await nextFrame();
    }
}

// ---- title and background

void UIMiddlePanel::ShowPanelTitle(bool isShow, const std::string& titleStr)
{
    const UIMiddlePanel* screens = Instance();
    if (!screens) return;
    screens->m_TitleBar->object().setOn(isShow);
    if (isShow) screens->m_TitleBar->InitTitle(titleStr);
}

// Shows the hangar until the background of the other screens covers it.
static Task closeHangar(Ref<Camera> eye, Ref<UIGroup> ground)
{
    while (ground->alpha() < 1) co_await nextFrame();
    eye->setEnabled(false);
}

void UIMiddlePanel::HideMainBg(bool isHide)
{
    UIMiddlePanel* screens = Instance();
    if (!screens) return;
    UIGroup& ground = *screens->m_MainBg->need<UIGroup>();
    screens->m_3DTeamPreview->setOn(!isHide);
    if (isHide) {
        screens->m_3DCamera->setEnabled(true);
        Fade::out(ground, Fade::DEFAULT_SPEED);
    } else if (screens->m_3DCamera->isEnabled()) {
        Fade::in(ground, Fade::DEFAULT_SPEED);
        ground.start(closeHangar(screens->m_3DCamera, &ground));
    }
}

void UIMiddlePanel::SwitchHandBg(bool IsHandMode)
{
    UIMiddlePanel* screens = Instance();
    if (!screens) return;
    HideMainBg(false);
    screens->m_NormalBg->setOn(!IsHandMode);
    screens->m_HardBg->setOn(IsHandMode);
}

// ---- by name

UIFadePanel* UIMiddlePanel::find(const std::string& name) const
{
    const Ref<UIFadePanel>* panel = m_FadePanelDict.find(name);
    return panel ? panel->get() : nullptr;
}

void UIMiddlePanel::ShowFadePanelByName(const std::string& fadePanelName)
{
    if (UIFadePanel* panel = find(fadePanelName)) ShowPanel(panel);
}

void UIMiddlePanel::GoTo(const std::string& way)
{
    // "A.Open 2" has its dot at 1 and its blank at 6, which gives screen "A", operation "Open" (6
    // - 1 - 1 = 4 characters) and page 2. Without a blank the operation runs to the end.
    const size_t dot = way.find('.'), blank = way.find(' ');
    const std::string screen = way.substr(0, dot);
    ShowFadePanelByName(screen);
    // The operation is sent even if the screen was already open, but not if the change to it was
    // refused.
    if (dot == std::string::npos || !m_ShowingPanel || m_ShowingPanel->object().name() != screen) return;
    const std::string operation = way.substr(dot + 1, blank - dot - 1);
    const std::optional<int> page = blank == std::string::npos ? std::nullopt : readNumber<int>(way.substr(blank + 1));
    SceneObject& shown = m_ShowingPanel->object();
    // Without a page the operation is first sent without an argument, and again with 0 if that
    // returns false.
    if (page || !shown.sendToChildren(operation)) shown.sendToChildren(operation, page.value_or(0));
}

void UIMiddlePanel::ShowPrivateFriendMessage(int friendCode)
{
    UIFadePanel* panel = find("ChatRoomPanel");
    IPrivateChat* chat = panel ? panel->object().getFirstBelow<IPrivateChat>() : nullptr;
    if (!chat) return;
    // The chat is set up before the screen fades in. If the screen is already shown, ShowPanel()
    // refuses, but the chat has still switched to this friend.
    chat->ShowPrivateChat(friendCode);
    ShowPanel(panel);
}

void UIMiddlePanel::ShowRankingPanel(RankingType rankType)
{
    UIFadePanel* panel = find("RankingPanel");
    IRankingPages* pages = panel ? panel->object().getFirstBelow<IRankingPages>() : nullptr;
    if (!pages) return;
    // As with the chat, the page changes even when ShowPanel() then refuses.
    pages->ChangeRankingPage(rankType);
    ShowPanel(panel);
}
