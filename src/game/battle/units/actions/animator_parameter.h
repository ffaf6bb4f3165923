#pragma once
#include "engine/animation/animation_id.h"
#include "engine/math/vector.h"

class Animator;
enum class ActionEnum;

// Sets all animator parameters that battles use. A missing animator, or one that lacks the parameter, is
// ignored.
class AnimatorParameter {
public:
    static constexpr AnimationId ACTION_ENUM{"action"};
    static constexpr AnimationId TRIGGER_ACTION{"triggerAction"};
    static constexpr AnimationId NORMAL_ATTACK_SEQ{"normalAttackSeq"};
    static constexpr AnimationId AIMING{"aiming"};
    static constexpr AnimationId SKILL_INDEX{"skillIndex"};
    static constexpr AnimationId AIR{"air"};
    static constexpr AnimationId HITTED_LEVEL{"hittedLevel"};
    static constexpr AnimationId TRIGGER_BEING_HIT{"triggerBeingHit"};
    static constexpr AnimationId HITTED_ABS_DIR{"hittedAbsDir"};
    static constexpr AnimationId AIM_EULER_X{"aimEulerX"};
    static constexpr AnimationId AIM_EULER_Y{"aimEulerY"};
    static constexpr AnimationId AIM_DOWN_WEIGHT{"aimDownWeight"};
    static constexpr AnimationId AIM_UP_WEIGHT{"aimUpWeight"};
    static constexpr AnimationId STRAFE_FORWARD_WEIGHT{"strafeForwardWeight"};
    static constexpr AnimationId STRAFE_BACKWARD_WEIGHT{"strafeBackwardWeight"};
    static constexpr AnimationId STRAFE_LEFT_WEIGHT{"strafeLeftWeight"};
    static constexpr AnimationId STRAFE_RIGHT_WEIGHT{"strafeRightWeight"};
    static constexpr AnimationId LOWER_WALK{"lowerWalk"};
    static constexpr AnimationId SPEED_Y{"speedY"};

    static void SetActionEnum(Animator* body, ActionEnum action);
    static void TriggerSkill(Animator* body);
    static void SetNormalAttackParameters(Animator* body, int normalAttackSeq, bool aiming);
    static void SetSkillAttackParameters(Animator* body, int skillIndex, bool aiming);
    static void SetOnAir(Animator* body, bool isOnAir);
    // `impactLocalDir` is the direction of the push, as the unit sees it.
    static void TriggerBeingHit(Animator* body, int hittedLevel, const Vector3& impactLocalDir);
    // The same without interrupting the present action.
    static void TriggerFlinch(Animator* body, int hittedLevel, const Vector3& impactLocalDir);
    static void SetDead(Animator* body, const Vector3& impactLocalDir);
    static void SetAimEulerAngles(Animator* body, const Vector3& localEulerAngles);
    static void SetStrafeWeight(Animator* body, const Vector3& localVelocity, bool lowerWalkEnable);
    static void SetSpeedY(Animator* body, float speedY);
    // Takes over the parameters of another model's animator.
    static void CopyParameters(Animator* body, const Animator* source);
    // Finishes a running transition at once, so that the next one starts from a definite state.
    static void ClearTransition(Animator* body);
};

// Animator states of units, for tools.
struct AnimatorStateNameHash {
    static constexpr AnimationId IDLE{"Idle"}, DIE{"Die"}, HITTED{"Hitted"}, GET_UP{"Getup"}, DOWN{"Down"},
        WALK{"Walk"}, FLY{"Fly"};
    static constexpr AnimationId NORMAL_ATTACKS[] = {"Melee_A", "Melee_B", "Melee_C", "Melee_D"};
    static constexpr AnimationId SKILL_ATTACKS[] = {"Skill1", "Skill2", "Skill3"};
    static constexpr AnimationId AIMING{"Aiming"}, DASH{"Dash"}, READY{"Ready"}, TRANSFORM{"Transform"};
};
