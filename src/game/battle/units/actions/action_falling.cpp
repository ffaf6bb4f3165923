/*
 * Plays the reactions of a unit that is hit or dies, both of which may throw it off its feet. Each
 * action is prepared by reinit, starts its animation when queued, and then waits in onUpdate for
 * the unit to be on the ground. Landing effects appear once per action, after
 * HIT_GROUND_EFFECT_TIME at the earliest; a death can add an explosion.
 */
#include "game/battle/units/actions/action_falling.h"

#include "engine/animation/animator.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/time/clocks.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"

namespace {

// Converts a world direction into the unit's own frame, so that a push along its forward axis
// reads as forward whichever way it faces.
Vector3 seenFrom(const Unit& unit, const Vector3& direction) { return inverse(unit.object().rotation()) * direction; }

// Dust and scrap where it hits the ground.
void hitGround(Unit& unit)
{
    const SceneObject& object = unit.object();
    if (unit.hitGroundEffectPrefab)
        SceneObject::copy(*unit.hitGroundEffectPrefab, object.position(), object.rotation());
    if (unit.junkEffectPrefabArray.empty()) return;
    const auto& junk = unit.junkEffectPrefabArray[size_t(chance().whole(0, int(unit.junkEffectPrefabArray.size())))];
    // An entry of the array may be null; then this landing leaves no scrap.
    if (junk) SceneObject::copy(*junk, object.position(), object.rotation());
}

}

// The object is reused, so both flags must be reset; otherwise a second hit would begin in its end
// animation and without a ground effect.
void ActionBeingHit::reinit(const AttackHitData& hitData, const Vector3& direction)
{
    attackHitData = hitData;
    impactDirection = direction;
    isEndingAnimation = false;
    hitGroundEffectPlayed = false;
}

void ActionBeingHit::onPendingAction()
{
    Action::onPendingAction();
    AnimatorParameter::TriggerBeingHit(srcUnit.TargetAnimatorComponent(), attackHitData.beingHitLevel,
                                       seenFrom(srcUnit, impactDirection));
}

void ActionBeingHit::onUpdate()
{
    const float played = srcUnit.CurActionPlayedTime();
    // Three conditions must meet: the animation is over, the unit stands, and the minimum time has
    // passed. With an animation of 0.8 s and a minimum of 1.5 s, a unit that lands at 1.0 s waits
    // until 1.5 s.
    if (!isEndingAnimation && Action::isFinish() && srcUnit.IsGrounded() &&
        played >= attackHitData.minEndAnimStartTime) {
        // From now on getAnimationName returns the end animation, and this branch is not entered
        // again.
        isEndingAnimation = true;
        if (!attackHitData.endAnimName.empty()) srcUnit.playOn(attackHitData.endAnimName);
    }
    if (attackHitData.playHitGroundEffect && !hitGroundEffectPlayed && played >= Unit::HIT_GROUND_EFFECT_TIME &&
        srcUnit.IsGrounded()) {
        hitGroundEffectPlayed = true;
        hitGround(srcUnit);
    }
}

void ActionBeingHit::onEnd() { srcUnit.addProtectFurtherDamageExtend(attackHitData); }

std::string ActionBeingHit::getAnimationName() const
{
    return isEndingAnimation ? attackHitData.endAnimName : attackHitData.beingHitAnimName;
}

// Only a player is spared, and only by hits that ask for it.
bool ActionBeingHit::canSufferDamage() const { return !attackHitData.protectPlayerAction || !srcUnit.isPlayer(); }

NLPendingActionSnapShot ActionBeingHit::GetActionSnapShot() const
{
    NLPendingActionSnapShot snapShot = Action::GetActionSnapShot();
    snapShot.setActionVector(impactDirection);
    return snapShot;
}

void ActionDie::reinit(const Vector3& direction)
{
    impactDirection = direction;
    dyingFinishTime = 0;
    hitGroundEffectPlayed = false;
}

void ActionDie::onPendingAction()
{
    Action::onPendingAction();
    AnimatorParameter::SetDead(srcUnit.TargetAnimatorComponent(), seenFrom(srcUnit, impactDirection));
}

void ActionDie::onUpdate()
{
    // Counts the time on the ground without interruption: after 0.3 s, a bounce into the air sets
    // it back to 0.
    dyingFinishTime = srcUnit.IsGrounded() ? dyingFinishTime + float(clocks().step()) : 0;
    if (hitGroundEffectPlayed || srcUnit.CurActionPlayedTime() < Unit::HIT_GROUND_EFFECT_TIME || !srcUnit.IsGrounded())
        return;
    hitGroundEffectPlayed = true;
    // Collision ends only after landing and only if the unit is dead; the effects below don't
    // depend on that.
    if (srcUnit.unitAttribComponent && srcUnit.attrib().IsDead()) {
        if (srcUnit.characterController) srcUnit.characterController->setEnabled(false);
        if (Body* body = srcUnit.object().get<Body>()) body->sleep();
    }
    hitGround(srcUnit);
    if (!srcUnit.explosionEffectPrefab) return;
    const SceneObject& object = srcUnit.object();
    SceneObject& explosion = SceneObject::copy(*srcUnit.explosionEffectPrefab, object.position(), object.rotation());
    // A bodyRadius of 1.5 makes the explosion one and a half times as large; without charInfo it
    // keeps the prefab's size.
    if (const CharBaseInfo* info = srcUnit.charInfo())
        explosion.setLocalScale(explosion.localScale() * info->bodyRadius);
}
