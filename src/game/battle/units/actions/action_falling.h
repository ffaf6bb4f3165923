#pragma once
#include "game/battle/units/actions/action.h"
#include "game/tables/skills/attack_hit_info.h"

// Reaction to a hit: staggering, or falling and getting up. The hit's data tells which.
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

// Death: the unit falls, explodes on the ground, and lies there until it is revived.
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
