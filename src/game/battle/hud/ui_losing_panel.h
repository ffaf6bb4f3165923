#pragma once
#include "engine/object/component.h"

// Defeat, and the ways out of it. Lessons have none.
class UILosingPanel : public Component {
public:
    void ShowPanel();

protected:
    void created() override;

private:
    DESCRIBED(UILosingPanel, Component)
};
