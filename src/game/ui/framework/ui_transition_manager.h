#pragma once
#include "engine/object/component.h"
#include "engine/object/static.h"
#include "engine/scene/content.h"

#include <memory>

class UIFadePanel;
class UIMiddlePanel;

// The screen of the hub that opens after a battle.
struct TransitionParam {
    std::string m_FadePanelName; // upper and lower case don't matter
    virtual ~TransitionParam() = default;
};
struct TransitionParamString : TransitionParam {
    std::string m_Param;
    TransitionParamString(std::string panel = {}, std::string param = {}) : m_Param(std::move(param))
    {
        m_FadePanelName = std::move(panel);
    }
};

// Screens that need the request derive from this. They read it when they are shown, and clear it.
class TransitionController : public Component {
public:
    std::shared_ptr<TransitionParam> m_TransitionParam;
    // The text of a TransitionParamString; empty for others.
    static std::string paramOf(const std::shared_ptr<TransitionParam>& request);

private:
    DESCRIBED(TransitionController, Component)
};

// Opens the screen that was requested before the hub was loaded:
//
//     UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("StagePanel", "NextStage");
class UITransitionManager : public Component, public IAuthoredCheck {
public:
    using Request = std::shared_ptr<TransitionParam>;
    static Static<Request> m_TransitionParam; // kept from scene to scene
    static UITransitionManager* Instance();

    void OnSceneReady();
    void ShowPanel(const Request& param);
    std::string whatIsWrong() const override;

protected:
    void created() override;
    void destroyed() override;
    void enabled() override;
    void disabled() override;

private:
    UIFadePanel* GetUIFadePanel(std::string_view panelName) const;

    Ref<UIMiddlePanel> m_MiddlePanel;
    std::vector<Ref<UIFadePanel>> m_FadePanelList;

    DESCRIBED(UITransitionManager, Component)
};
