#pragma once
#include "engine/ui/control.h"

// Calls whoever listens when it is clicked.
class UIButton : public UIControl, public IPointerClick, public ISubmit {
public:
    // Its own, or one that several buttons share; never none. It can be raised whatever state the button is in.
    std::shared_ptr<Event<>> onClick = std::make_shared<Event<>>();

    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit(KeyEvent& event) override;

private:
    DESCRIBED(UIButton, UIControl)
};
