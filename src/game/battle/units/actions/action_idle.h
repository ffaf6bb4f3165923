#pragma once
#include "game/battle/units/actions/action.h"

class ActionIdle : public Action {
public:
    using Action::Action;
    void onStart() override { drawSpecialIdleTime(); }
    void onUpdate() override;
    bool isFinish() const override { return false; }
    float curPlaySpeed() const override;

private:
    void drawSpecialIdleTime();

    double specialIdleTime = 0; // time of the next special idle animation
};

// A special idle animation, such as stretching. Any action may interrupt it.
class ActionSpecialIdle : public Action {
public:
    using Action::Action;
    bool isAcceptingAction() const override { return true; }
    void onPendingAction() override;
};

// A hard landing.
class ActionLanding : public Action {
public:
    using Action::Action;
    void onPendingAction() override;
};
