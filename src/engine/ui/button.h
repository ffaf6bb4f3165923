#pragma once
#include "engine/ui/control.h"

// Raises an event when it is clicked.
class UIButton : public UIControl, public IPointerClick, public ISubmit {
public:
    // Several buttons may share one; there always is one. Code may raise it whatever the button's state.
    std::shared_ptr<Event<>> onClick = std::make_shared<Event<>>();

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(KeyEvent& event) override;

private:
    DESCRIBED(UIButton, UIControl)
};
