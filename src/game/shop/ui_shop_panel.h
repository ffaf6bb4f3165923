#pragma once
#include "game/ui/framework/ui_transition_manager.h"

class UIButton;

// Shows one of several panels by name, each with a button that leads there. The layout binds the buttons:
// `onClick: ShowPanel(Coins)`.
class UIShopPanel : public TransitionController {
public:
    struct UIShopSubPanel {
        std::string m_PanelName;
        Ref<UIButton> m_SubBtn;
        Ref<SceneObject> m_SubPanel;

        DESCRIBED(UIShopSubPanel)
    };
    struct TransitionParamShop : TransitionParamString {
        using TransitionParamString::TransitionParamString;
        bool m_PopupGift = false;
    };

    void ShowPanel(const std::string& name);

protected:
    void created() override;
    void enabled() override;

private:
    std::vector<UIShopSubPanel> m_SubPanelArray;

    DESCRIBED(UIShopPanel, TransitionController)
};
