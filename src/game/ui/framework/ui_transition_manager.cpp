/*
 * Carries a request for a screen across the loading of the hub and opens that screen once the hub
 * is ready. The request waits in a static, since it is set before this manager's scene exists.
 * When the middle panel raises m_ReadyEvent, the name is looked up in m_FadePanelList, the request
 * is handed to the screen's TransitionController, if it has one, and the middle panel shows the
 * screen.
 */
#include "game/ui/framework/ui_transition_manager.h"

#include "engine/object/scene_object.h"
#include "engine/object/single.h"
#include "engine/text/unicode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"

DESCRIBE(TransitionController) {}
DESCRIBE(UITransitionManager)
{
    FIELDS(m_FadePanelList);
    OPTIONAL_FIELDS(m_MiddlePanel);
}

Static<UITransitionManager::Request> UITransitionManager::m_TransitionParam;

std::string TransitionController::paramOf(const std::shared_ptr<TransitionParam>& request)
{
    // The cast gives null for an absent request as well as for one of another type, so both yield
    // an empty text.
    const auto* withText = dynamic_cast<const TransitionParamString*>(request.get());
    return withText ? withText->m_Param : std::string();
}

// The screens to which battles return.
std::string UITransitionManager::whatIsWrong() const
{
    for (const char* name :
         {"NetworkLobbyAutoPanel", "GuildPanel", "StagePanel", "EventStagePanel", "FortressPanel", "EventStageDetail",
          "TarvexListPanel", "PilotListPanel", "EventBattleFrontPanel", "StarWarPanel", "WorldBossPanel",
          "ServerBossPanel", "FactionWarPanel", "ColiseumPanel", "GuildWarPanel", "ExpeditionPanel"})
        if (!GetUIFadePanel(name)) return std::string("m_FadePanelList has no ") + name;
    return {};
}

UITransitionManager* UITransitionManager::Instance() { return Single<UITransitionManager>::live(); }

void UITransitionManager::created() { Single<UITransitionManager>::claim(this); }
void UITransitionManager::destroyed() { Single<UITransitionManager>::release(this); }

void UITransitionManager::enabled()
{
    if (m_MiddlePanel) m_MiddlePanel->m_ReadyEvent.add(this, &UITransitionManager::OnSceneReady);
}

void UITransitionManager::disabled()
{
    if (m_MiddlePanel) m_MiddlePanel->m_ReadyEvent.remove(this, &UITransitionManager::OnSceneReady);
}

void UITransitionManager::OnSceneReady()
{
    if (*m_TransitionParam) ShowPanel(*m_TransitionParam);
    // Cleared even if no screen was found, or the next return to the hub would ask for it again.
    m_TransitionParam = Request();
}

// The request must not be null; OnSceneReady tests that before it calls.
void UITransitionManager::ShowPanel(const Request& param)
{
    UIFadePanel* target = m_MiddlePanel ? GetUIFadePanel(param->m_FadePanelName) : nullptr;
    if (!target) return;
    if (TransitionController* screen = target->object().getFirstBelow<TransitionController>())
        screen->m_TransitionParam = param;
    m_MiddlePanel->ShowPanelWithCleanStack(target);
}

UIFadePanel* UITransitionManager::GetUIFadePanel(std::string_view panelName) const
{
    // Empty entries are skipped and the first match wins: "stagepanel" finds "StagePanel".
    for (const Ref<UIFadePanel>& panel : m_FadePanelList)
        if (panel && equalIgnoringCase(panel->object().name(), panelName)) return panel.get();
    return nullptr;
}
