#pragma once
#include "game/battle/units/actions/action.h"
#include "game/tables/skills/attack_hit_info.h"

// Staggers, is thrown, lies and gets up again, as the hit says.
class ActionBeingHit : public Action {
public:
    using Action::Action;
    void reinit(const AttackHitData& hitData, const Vector3& direction);

    void onPendingAction() override;
    void onUpdate() override;
    bool isFinish() const override { return isEndingAnimation && Action::isFinish(); }
    void onEnd() override;
    void onCancel() override { onEnd(); }
    std::string getAnimationName() const override;
    int getSubStep() const override { return isEndingAnimation; }
    bool canSufferDamage() const override;
    NLPendingActionSnapShot GetActionSnapShot() const override;

    AttackHitData attackHitData;
    Vector3 impactDirection{0, 0, 0};

private:
    bool isEndingAnimation = false;
    bool hitGroundEffectPlayed = false;
};

// Falls, bursts once it lies on the ground, and stays there until somebody raises it.
class ActionDie : public Action {
public:
    static constexpr float LYING_TIME = 3;

    using Action::Action;
    void reinit(const Vector3& direction);

    void onPendingAction() override;
    void onUpdate() override;
    bool isFinish() const override { return false; }
    int getSubStep() const override { return dyingFinishTime >= LYING_TIME; }
    bool canSufferDamage() const override { return false; }

    Vector3 impactDirection{0, 0, 0};

private:
    float dyingFinishTime = 0; // seconds on the ground
    bool hitGroundEffectPlayed = false;
};
