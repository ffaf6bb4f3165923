/*
 * Runs a skill from queueing to its end: it triggers the animation, fires timed events, moves the
 * unit and undoes temporary changes. reinit_skill prepares the object, onPendingAction may start
 * the animation early, onStart sets up facing, limits and model, and updates then move first and
 * run events second. The main animation is followed by an ending phase, and both a normal end and
 * a cancel go through finish. Subclasses add combo numbers, costs, and a wind-up that buffers the
 * real attack.
 */
#include "game/battle/units/actions/action_skill.h"

#include "engine/animation/animator.h"
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/weapon_on_hand.h"

namespace {

constexpr float FACING_TOLERANCE = 0.5f; // degrees

bool isAttack(SkillEventEnum type)
{
    return type == SkillEventEnum::DAMAGE_SINGLE || type == SkillEventEnum::DAMAGE_MULTIPLE ||
           type == SkillEventEnum::FIRE_BULLET;
}

}

// Clears what an earlier use of this object left behind. Until onStart closes it, the accepting
// flag has the default of the action's type.
void ActionSkill::reinit_skill(SkillInfo* newSkill, float newEulerAngleY, int newSkilllevel)
{
    skillInfo = newSkill;
    skillEventInfo = newSkill ? newSkill->getEventInfo() : nullptr;
    eulerAngleY = newEulerAngleY;
    skilllevel = newSkilllevel;
    lastEventTime = skillEventInfo ? skillEventInfo->lastEventTime() : 0;
    nextSkillEventTime = 0;
    isAcceptingActionFlag = ActionEnumInfo::of(actionEnum).isAcceptingAction;
    isEndingAnimation = false;
    nextAttackEvent = nullptr;
    backupDisplayModeType = UnitDisplayModelType::Normal;
    animatorTriggered = false;
}

// nextAttackEvent points into the events of skillEventInfo, so it must be dropped together with
// that reference.
void ActionSkill::release()
{
    skillInfo = nullptr;
    skillEventInfo = nullptr;
    nextAttackEvent = nullptr;
}

// The animation begins already now if the body for it is sure to be there, else with the action.
void ActionSkill::onPendingAction()
{
    Action::onPendingAction();
    const UnitDisplayModelType shown = srcUnit.CurUnitDisplayModelType();
    bool isBodyThere;
    if (skillInfo->changeDisplayModel != DisplayModelChangeMode::Unchange) {
        // The skill asks for a certain model, so an early start is right only if that model is
        // already shown.
        isBodyThere = shown == skillInfo->displayModel;
    } else {
        // The skill takes whatever model it finds. A running action must therefore confirm that it
        // restores a model, and that model must be the one shown now; otherwise the trigger waits
        // for onStart.
        UnitDisplayModelType next = shown;
        isBodyThere = !srcUnit.CurAction() || (srcUnit.CurAction()->willRestoreDisplayModel(next) && next == shown);
    }
    if (isBodyThere) setSkillAnimatorParameters();
}

void ActionSkill::setSkillAnimatorParameters()
{
    Animator* body = srcUnit.TargetAnimatorComponent();
    AnimatorParameter::ClearTransition(body);
    AnimatorParameter::SetActionEnum(body, actionEnum);
    AnimatorParameter::TriggerSkill(body);
    animatorTriggered = true;
}

void ActionSkill::onStart()
{
    // Lies before an event at time 0, so the first runEvents passes a range that begins ahead of
    // it.
    nextSkillEventTime = -1;
    isAcceptingActionFlag = false;
    isEndingAnimation = false;
    nextAttackEvent = getNextAttackEvent(0);
    srcUnit.setBuffering(skillInfo->initAcceptingBufferedAction ? Unit::Buffering::WAITS : Unit::Buffering::CLOSED);

    SceneObject& object = srcUnit.object();
    Vector3 angles = anglesOf(object.rotation());
    // Only the turn about the vertical axis is replaced. With a wish of 90 degrees, a unit at 90.3
    // stays as it is and one at 91 is turned.
    if (std::abs(angleDifference(angles.y, eulerAngleY)) > FACING_TOLERANCE) {
        angles.y = eulerAngleY;
        object.setRotation(rotationFromAngles(angles));
    }

    StrafeTurnLimit& limits = srcUnit.CurActionAllowMove();
    // Reset first, so that no limit of the previous action survives into this skill.
    limits.reset();
    limits.allowStrafe = skillInfo->allowMove;
    limits.strafeVelocityLimit = StrafeTurnLimit::UNLIMITED_VECTOR3;

    // Must be read before the switch below, or finish would take the skill's own model for the one
    // to restore.
    backupDisplayModeType = srcUnit.CurUnitDisplayModelType();
    if (skillInfo->changeDisplayModel != DisplayModelChangeMode::Unchange &&
        skillInfo->displayModel != backupDisplayModeType)
        srcUnit.switchDisplayModel(skillInfo->displayModel);
    // Comes after the switch, so that the trigger goes to the animator of the model now shown.
    // Skipped if onPendingAction has already triggered it.
    if (!animatorTriggered) setSkillAnimatorParameters();
    if (skillInfo->weaponPlayAnimation && srcUnit.MeleeWeapon()) srcUnit.MeleeWeapon()->startSwing();
}

void ActionSkill::onUpdate()
{
    if (!skillInfo) return;
    const float played = srcUnit.CurActionPlayedTime();
    move(played, srcUnit.CurActionPlayedDeltaTime());
    runEvents();
    // Running the events calls into the unit, which may release this action, so skillInfo is
    // tested again. The rest happens once, when the main animation is over.
    if (!skillInfo || isEndingAnimation || !Action::isFinish()) return;
    isEndingAnimation = true;
    if (!skillInfo->endAnimationName.empty()) srcUnit.playOn(skillInfo->endAnimationName);
    // The end is given on the action's own clock: at 1.2 played seconds, an ending of 0.5 lasts
    // until 1.7.
    if (skillInfo->endAnimationLength > 0) srcUnit.endAnimationAt(played + skillInfo->endAnimationLength);
}

// Adds up push, strafing and the skill's curves, and hands the controller one move. The animator's
// strafe weights are set before the controller is tested, so they are updated even without one.
void ActionSkill::move(float played, float playedDelta)
{
    SceneObject& object = srcUnit.object();
    const float seconds = float(clocks().step());
    Vector3 velocity = srcUnit.ImpactVelocity();

    const StrafeTurnLimit& limits = srcUnit.CurActionAllowMove();
    Vector3 strafe(0);
    if (limits.allowStrafe) {
        // The limits apply to the unit's own axes, so the velocity is turned into its space,
        // clamped there and turned back. With limits (2, 0, 3), a local (5, 0, 1) becomes (2, 0,
        // 1).
        strafe = inverse(object.rotation()) * srcUnit.MoveVelocity();
        strafe = glm::clamp(strafe, -limits.strafeVelocityLimit, limits.strafeVelocityLimit);
        velocity += object.rotation() * strafe;
    }
    AnimatorParameter::SetStrafeWeight(srcUnit.TargetAnimatorComponent(),
                                       limitLength(strafe * Unit::STRAFE_FULL_DEGREE_SPEED_RCP, 1),
                                       limits.allowStrafe && limits.lowerLayerEnable);

    Vector3 way(0); // along the curves of the skill
    bool isLifted = false, isHeld = false;
    if (skillEventInfo && skillEventInfo->locomotionEnable && playedDelta > 0) {
        // The curve gives positions, so this step's way is the difference of two of them. A curve
        // at z 1.0 before and 1.3 now moves the unit 0.3 forwards, times its share.
        const Vector3 reached = skillEventInfo->locomotion(played);
        way = object.rotation() *
              ((reached - skillEventInfo->locomotion(played - playedDelta)) * srcUnit.locomotionShare(*skillInfo));
        isLifted = true;
        // While the curve is above its zero height it carries the unit, and gravity is left out.
        isHeld = reached.y > 0;
    }

    CharacterController* controller = srcUnit.characterController.get();
    if (!controller || !controller->isEnabled()) return;
    // The simple move takes a velocity, the other one a distance. That is why velocity is
    // multiplied by the step below while way, already a distance, is not.
    if (!isLifted && srcUnit.IsGrounded()) {
        srcUnit.characterControllerBoundedSimpleMove(velocity);
    } else {
        // Keeps a fall going but drops upward speed, so a rise made by the curve does not go on as
        // a jump.
        if (!isHeld)
            velocity += Vector3(0, std::min(controller->velocity().y, 0.0f), 0) + physics().gravity() * seconds;
        srcUnit.characterControllerBoundedMove(way + velocity * seconds);
    }
    srcUnit.onAfterCharacterMove();
    srcUnit.setWalkGiven();
}

void ActionSkill::runEvents()
{
    const float played = srcUnit.CurActionPlayedTime();
    // The returned time is the gate for the next call: until the played time reaches it, no events
    // are run.
    if (nextSkillEventTime <= played)
        nextSkillEventTime = srcUnit.executeSkillEvent(skillInfo.get(), skilllevel, skillEventInfo.get(), true,
                                                       nextSkillEventTime, played);
    // Done after the events, so the search starts from the time just returned and not from the old
    // one.
    if (nextAttackEvent && nextAttackEvent->eventTime <= played)
        nextAttackEvent = getNextAttackEvent(nextSkillEventTime);
}

bool ActionSkill::isFinish() const
{
    if (!skillInfo) return Action::isFinish();
    // Such a skill ends without waiting for its animation. With no event data lastEventTime is 0,
    // so it ends at once.
    if (skillInfo->endAfterLastEventTime && srcUnit.CurActionPlayedTime() >= lastEventTime) return true;
    return isEndingAnimation && Action::isFinish();
}

// Events that came due since the last update still run here. A cancelled skill goes straight to
// finish and loses them.
void ActionSkill::onEnd()
{
    if (skillInfo) runEvents();
    finish();
}

void ActionSkill::finish()
{
    if (!skillInfo) return;
    if (skillInfo->weaponPlayAnimation && srcUnit.MeleeWeapon()) srcUnit.MeleeWeapon()->stopSwing();
    // Ends the events before the repairs below, which bring back visibility and the former model.
    srcUnit.endSkillEvent();
    // If the skill is interrupted while the unit is hidden, it must be shown again.
    if (srcUnit.isRendererHidden() && skillEventInfo)
        for (const SkillEvent& event : skillEventInfo->events)
            if (event.skillEventType == SkillEventEnum::SHOW_RENDERER && event.eventTime >= nextSkillEventTime) {
                srcUnit.setRendererDisplay(true);
                break;
            }
    if (skillInfo->changeDisplayModel == DisplayModelChangeMode::ChangeRestore &&
        backupDisplayModeType != srcUnit.CurUnitDisplayModelType())
        srcUnit.switchDisplayModel(backupDisplayModeType);
}

std::string ActionSkill::getAnimationName() const
{
    if (!skillInfo) return Action::getAnimationName();
    return isEndingAnimation ? skillInfo->endAnimationName : skillInfo->animationName;
}

float ActionSkill::curPlaySpeed() const { return srcUnit.CurAtkSpeedScale(); }

// The backup is written even when the answer is false, so callers must test the result before
// using it.
bool ActionSkill::willRestoreDisplayModel(UnitDisplayModelType& backup) const
{
    backup = backupDisplayModeType;
    return skillInfo && skillInfo->changeDisplayModel == DisplayModelChangeMode::ChangeRestore;
}

// The events need not be sorted by time, so the whole list is searched for the earliest match.
// With attacks at 0.8 and 0.3, a minTime of 0.5 finds the one at 0.8. Of two at the same time the
// first in the list wins.
const SkillEvent* ActionSkill::getNextAttackEvent(float minTime) const
{
    const SkillEvent* next = nullptr;
    if (skillInfo && skillEventInfo)
        for (const SkillEvent& event : skillEventInfo->events)
            if (event.eventTime >= minTime && isAttack(event.skillEventType) &&
                (!next || event.eventTime < next->eventTime))
                next = &event;
    return next;
}

// The meaning of para depends on the subclass: the blow's number in the combo, the skill's index,
// or a plain 0 for a dash.
NLPendingActionSnapShot ActionSkill::facingSnapShot(int para) const
{
    NLPendingActionSnapShot snapShot = Action::GetActionSnapShot();
    snapShot.actionPara = para;
    snapShot.actionAngleY = eulerAngleY;
    return snapShot;
}

// ---- the combo

void ActionMeleeAttack::setSkillAnimatorParameters()
{
    ActionSkill::setSkillAnimatorParameters();
    // This call raises the action trigger again itself, once the combo number is set.
    AnimatorParameter::SetNormalAttackParameters(srcUnit.TargetAnimatorComponent(), normalAttackSeq,
                                                 skillInfo->IsAimingAnimation());
}

// ---- what costs points

void ActionPaidSkill::onPendingAction()
{
    ActionSkill::onPendingAction();
    const float step = float(clocks().fixedLength());
    if (srcUnit.isPlayer())
        srcUnit.addProtectFurtherDamage(step);
    else
        srcUnit.addPainlessTime(step);
}

bool ActionPaidSkill::canPaySkillCost()
{
    // Without a skill the answer is false, and the attributes are not asked.
    return skillInfo && srcUnit.attrib().canPaySkillCost(charSkillId, skillInfo.get(), skilllevel);
}

void ActionPaidSkill::paySkillCost() { srcUnit.attrib().paySkillCost(charSkillId, skillInfo.get(), skilllevel); }

void ActionSkillAttack::reinit(int newCharSkillId)
{
    charSkillId = newCharSkillId;
    actionPlaySpeed = srcUnit.CurAtkSpeedScale();
}

void ActionSkillAttack::onPendingAction()
{
    // The speed is fixed when the attack is queued, so a later change of attack speed does not
    // alter a running one. Other skills read the unit's present value each time.
    actionPlaySpeed = srcUnit.CurAtkSpeedScale();
    ActionPaidSkill::onPendingAction();
}

void ActionSkillAttack::setSkillAnimatorParameters()
{
    // Before the trigger, which chooses the animation by them.
    AnimatorParameter::SetSkillAttackParameters(srcUnit.TargetAnimatorComponent(), charSkillId,
                                                skillInfo->IsAimingAnimation());
    ActionSkill::setSkillAnimatorParameters();
}

// ---- the wind-up

void ActionSkillAttackAI::reinit(SkillInfo* attack, int newCharSkillId, int attackLevel)
{
    attackSkillInfo = attack;
    charSkillId = newCharSkillId;
    attackSkilllevel = attackLevel;
}

void ActionSkillAttackAI::release()
{
    ActionSkill::release();
    attackSkillInfo = nullptr;
}

void ActionSkillAttackAI::onStart()
{
    // Comes first because it sets the unit's buffering mode; the announced attack is put into the
    // buffer after that.
    ActionSkill::onStart();
    srcUnit.setBufferedAction(ActionEnum::SKILL_ATTACK, attackSkillInfo.get(), eulerAngleY, charSkillId,
                              attackSkilllevel);
}

float ActionSkillAttackAI::attackTime() const
{
    // Takes the first such event in list order; 0 means that there is none, or that it is right at
    // the start.
    if (skillEventInfo)
        for (const SkillEvent& event : skillEventInfo->events)
            if (event.skillEventType == SkillEventEnum::PEND_BUFFER_ACTION) return event.eventTime;
    return 0;
}

// The announced attack keeps the effects of the wind-up; any other action ends them.
void ActionSkillAttackAI::onCancel()
{
    // The unit may have turned during the wind-up, so the attack gets the present facing in place
    // of the angle stored when it was buffered.
    Action* next = srcUnit.PendingAction();
    if (next && next->actionEnum == ActionEnum::SKILL_ATTACK)
        next->setEulerAngleY(anglesOf(srcUnit.object().rotation()).y);
    else
        finish();
}
