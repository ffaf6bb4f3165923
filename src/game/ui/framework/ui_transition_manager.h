#pragma once
#include "engine/object/component.h"
#include "engine/object/static.h"
#include "engine/scene/content.h"

#include <memory>

class UIFadePanel;
class UIMiddlePanel;

// Which screen of the hub a battle wants to come back to, and perhaps what it shall show.
struct TransitionParam {
    std::string m_FadePanelName; // in any letters
    virtual ~TransitionParam() = default;
};
struct TransitionParamString : TransitionParam {
    std::string m_Param;
    TransitionParamString(std::string panel = {}, std::string param = {}) : m_Param(std::move(param))
    {
        m_FadePanelName = std::move(panel);
    }
};

// The screens that listen derive from this, read it when they are shown, and clear it.
class TransitionController : public Component {
public:
    std::shared_ptr<TransitionParam> m_TransitionParam;
    // The argument, if this is one with an argument.
    static std::string paramOf(const std::shared_ptr<TransitionParam>& request);

private:
    DESCRIBED(TransitionController, Component)
};

// Opens the screen that was asked for before the hub:
//
//     UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("StagePanel", "NextStage");
class UITransitionManager : public Component, public IAuthoredCheck {
public:
    using Request = std::shared_ptr<TransitionParam>;
    static Static<Request> m_TransitionParam; // outlives the scenes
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
