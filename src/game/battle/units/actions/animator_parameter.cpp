/*
 * Translates battle state into animator parameters: numbers and flags that select an animation,
 * triggers that start it, and weights that blend aiming and strafing. Values belong before the
 * trigger, since the animator chooses by them. Starting an action withdraws a waiting hit and a
 * hit withdraws a waiting action, so that a stale trigger does not fire later. The functions keep
 * no state of their own; everything lives in the animator passed in.
 */
#include "game/battle/units/actions/animator_parameter.h"

#include "engine/animation/animator.h"
#include "engine/math/numbers.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/core/util/vector3b.h"

namespace {

constexpr float FULL_AIM_PITCH = 22.5f;

constexpr float TOO_SHORT = 0.001f; // to have a horizontal direction

// Angle between a hit and the unit's front, from 0 to 180 on both sides; 0 without a horizontal direction.
int hitDirection(const Vector3& impactLocalDir)
{
    // The push is reversed to point back at where it came from. A push of (0, 0, -1) thus comes
    // from the front and gives 0, and (0, 0, 1) gives 180. A purely vertical one, as a landing
    // passes, gives 0.
    return int(std::abs(Vector3B::EulerY(-impactLocalDir, 0, TOO_SHORT)));
}

}

void AnimatorParameter::SetActionEnum(Animator* body, ActionEnum action)
{
    if (body) body->setInt(ACTION_ENUM, int(action));
}

void AnimatorParameter::TriggerSkill(Animator* body)
{
    if (!body) return;
    body->resetTrigger(TRIGGER_BEING_HIT);
    body->setTrigger(TRIGGER_ACTION);
}

// Raises the action trigger itself but, unlike TriggerSkill, leaves a waiting hit trigger alone.
void AnimatorParameter::SetNormalAttackParameters(Animator* body, int normalAttackSeq, bool aiming)
{
    if (!body) return;
    body->setInt(NORMAL_ATTACK_SEQ, normalAttackSeq);
    body->setBool(AIMING, aiming);
    body->setTrigger(TRIGGER_ACTION);
}

// Sets no trigger, so the caller must raise it afterwards, as ActionSkillAttack does through its
// base class.
void AnimatorParameter::SetSkillAttackParameters(Animator* body, int skillIndex, bool aiming)
{
    if (!body) return;
    body->setInt(SKILL_INDEX, skillIndex);
    body->setBool(AIMING, aiming);
}

void AnimatorParameter::SetOnAir(Animator* body, bool isOnAir)
{
    if (body) body->setBool(AIR, isOnAir);
}

void AnimatorParameter::TriggerBeingHit(Animator* body, int hittedLevel, const Vector3& impactLocalDir)
{
    if (!body) return;
    body->resetTrigger(TRIGGER_ACTION);
    TriggerFlinch(body, hittedLevel, impactLocalDir);
}

void AnimatorParameter::TriggerFlinch(Animator* body, int hittedLevel, const Vector3& impactLocalDir)
{
    if (!body) return;
    body->setInt(HITTED_LEVEL, hittedLevel);
    body->setInt(HITTED_ABS_DIR, hitDirection(impactLocalDir));
    body->setTrigger(TRIGGER_BEING_HIT);
}

// Withdraws both triggers and raises none, so neither a waiting action nor a waiting hit starts
// over the death.
void AnimatorParameter::SetDead(Animator* body, const Vector3& impactLocalDir)
{
    if (!body) return;
    body->setInt(HITTED_ABS_DIR, hitDirection(impactLocalDir));
    body->resetTrigger(TRIGGER_ACTION);
    body->resetTrigger(TRIGGER_BEING_HIT);
}

void AnimatorParameter::SetAimEulerAngles(Animator* body, const Vector3& localEulerAngles)
{
    if (!body) return;
    body->setFloat(AIM_EULER_X, localEulerAngles.x);
    body->setFloat(AIM_EULER_Y, localEulerAngles.y);
    // Positive pitch aims down, negative up, and one of the two weights is always 0. A pitch of
    // 11.25 gives 0.5 down; -45 gives 1 up.
    body->setFloat(AIM_DOWN_WEIGHT, clamp01(localEulerAngles.x / FULL_AIM_PITCH));
    body->setFloat(AIM_UP_WEIGHT, clamp01(-localEulerAngles.x / FULL_AIM_PITCH));
}

void AnimatorParameter::SetStrafeWeight(Animator* body, const Vector3& localVelocity, bool lowerWalkEnable)
{
    if (!body) return;
    // Each axis is split into two weights, since a weight cannot be negative. (-0.5, 0, 0.8) gives
    // 0.8 forward, 0.5 left and 0 for the other two.
    body->setFloat(STRAFE_FORWARD_WEIGHT, clamp01(localVelocity.z));
    body->setFloat(STRAFE_BACKWARD_WEIGHT, clamp01(-localVelocity.z));
    body->setFloat(STRAFE_LEFT_WEIGHT, clamp01(-localVelocity.x));
    body->setFloat(STRAFE_RIGHT_WEIGHT, clamp01(localVelocity.x));
    // Standing still switches the leg walk off even where it is allowed.
    body->setBool(LOWER_WALK, lowerWalkEnable && (localVelocity.x != 0 || localVelocity.z != 0));
}

void AnimatorParameter::SetSpeedY(Animator* body, float speedY)
{
    if (body) body->setFloat(SPEED_Y, speedY);
}

void AnimatorParameter::CopyParameters(Animator* body, const Animator* source)
{
    // The two triggers are not copied, so one still waiting on the source does not pass to the new
    // body.
    if (!body || !source) return;
    for (AnimationId name : {ACTION_ENUM, NORMAL_ATTACK_SEQ}) body->setInt(name, source->getInt(name));
    body->setBool(AIMING, source->getBool(AIMING));
    body->setInt(SKILL_INDEX, source->getInt(SKILL_INDEX));
    body->setBool(AIR, source->getBool(AIR));
    body->setInt(HITTED_LEVEL, source->getInt(HITTED_LEVEL));
    for (AnimationId name : {AIM_EULER_X, AIM_EULER_Y, AIM_DOWN_WEIGHT, AIM_UP_WEIGHT, STRAFE_FORWARD_WEIGHT,
                             STRAFE_BACKWARD_WEIGHT, STRAFE_LEFT_WEIGHT, STRAFE_RIGHT_WEIGHT, SPEED_Y})
        body->setFloat(name, source->getFloat(name));
}

void AnimatorParameter::ClearTransition(Animator* body)
{
    if (body) body->finishTransition();
}
