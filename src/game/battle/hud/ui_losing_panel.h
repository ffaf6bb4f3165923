#pragma once
#include "engine/object/component.h"

// Appears after a defeat and offers what to do next. Lessons don't show it.
class UILosingPanel : public Component {
public:
    void ShowPanel();

protected:
    void created() override;

private:
    DESCRIBED(UILosingPanel, Component)
};
