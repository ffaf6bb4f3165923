#pragma once
#include "game/battle/units/actions/action.h"

// Walks at the speed that the controller gives.
class ActionMove : public Action {
public:
    using Action::Action;
    void reinit(const Vector3& newVelocity) { velocity = newVelocity; }

    void onStart() override;
    void onUpdate() override;
    bool isFinish() const override { return false; }
    void onCancel() override;
    float curPlaySpeed() const override;
    NLPendingActionSnapShot GetActionSnapShot() const override;

    Vector3 velocity{0, 0, 0};
    float moveAnimationSpeed = 0; // speed that the clip was made for; 0 plays it unchanged

protected:
    virtual Vector3 updateMoveVelocity() { return velocity; }
    virtual void setVernierOnStart() {}
    virtual void setVernierOnCancel();
    virtual void setVernierOnUpdate();
};

// Runs: accelerates and drifts in curves.
class ActionDriftMove : public ActionMove {
public:
    using ActionMove::ActionMove;
    void onStart() override;
    void onUpdate() override;

protected:
    Vector3 updateMoveVelocity() override;
    void setVernierOnStart() override;
    void setVernierOnUpdate() override {}

private:
    float initBoostRemainTime = 0;
};
