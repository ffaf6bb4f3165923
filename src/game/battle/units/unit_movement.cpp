/*
 * Moves a unit through its character controller and foresees where moves and skills will take it.
 * Pushes and gravity gather in impactVelocity, which updateImpactVelocity() applies in steps where
 * the action hasn't moved the unit itself. After such a move, onAfterCharacterMove() ages the
 * floor contact and testLandingAction() may request a landing. The functions at the end move
 * nothing; they read the skill's events and the current action.
 */
#include "game/battle/units/unit_movement.h"

#include "engine/animation/animator.h"
#include "engine/navigation/ground.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"
#include "game/battle/units/actions/action_move.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/skills/attack_range.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_floor_detect.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/weapon_on_hand.h"

// The cast is unchecked: this class works only as a base of Unit.
Unit& UnitMovement::unit() { return static_cast<Unit&>(*this); }
const Unit& UnitMovement::unit() const { return static_cast<const Unit&>(*this); }

float UnitMovement::CurMoveSpeedW() const
{
    return float(unit().attrib().CurMoveSpeed()) * moveSpeedRatio + moveSpeedAdd;
}

// Replaces the former gain instead of adding to it. A share of 0.2 and 5 points turn a speed of
// 100 into 100 * 1.2 + 5 * 3 = 135, times MOVE_SPEED_RATIO; the share doesn't raise the points.
void UnitMovement::setMoveSpeedGain(float share, float points)
{
    constexpr float EACH_POINT = 3;
    moveSpeedRatio = MOVE_SPEED_RATIO * (share + 1);
    moveSpeedAdd = points * EACH_POINT * MOVE_SPEED_RATIO;
}

Vector3 UnitMovement::MoveActionVelocity() const
{
    const Action* latest = unit().LatestAction();
    return isMove(unit().LatestActionEnum()) ? static_cast<const ActionMove*>(latest)->velocity : Vector3(0);
}

bool UnitMovement::IsSkillAllowMove() const
{
    const StrafeTurnLimit& limits = curActionAllowMove;
    return limits.allowStrafe || limits.turningToTarget || limits.lowerLayerEnable || limits.turningLimit != Vector3(0);
}

// ---- steps

void UnitMovement::characterControllerBoundedMove(const Vector3& displacement)
{
    // Without a move isGrounded keeps its last value. The displacement is the way for this step,
    // whereas the simple move below takes a velocity.
    if (unit().ControlDisabled() || !characterController || !characterController->isEnabled()) return;
    characterController->move(displacement);
    isGrounded = characterController->isGrounded();
}

void UnitMovement::characterControllerBoundedSimpleMove(const Vector3& velocity)
{
    if (unit().ControlDisabled() || !characterController || !characterController->isEnabled()) return;
    characterController->walk(velocity);
    isGrounded = characterController->isGrounded();
}

void UnitMovement::onAfterCharacterMove()
{
    UnitFloorDetect* floor = unitFloorDetectComponent.get();
    if (!floor) return;
    // A contact sets the count to -1, so the move that made it ends at 0. Two moves without
    // contact give 1 and 2; the third gives 3 and the unit is in the air.
    if (floor->isGround && ++floor->leaveAreaCheck > UnitFloorDetect::MOVES_WITHOUT_FLOOR) floor->isGround = false;
    Animator* body = unit().TargetAnimatorComponent();
    AnimatorParameter::SetOnAir(body, !floor->isGround);
    AnimatorParameter::SetSpeedY(body, isGrounded || !characterController ? 0 : characterController->velocity().y);
}

bool UnitMovement::testLandingAction(bool wasGrounded, const Vector3& velocityBefore)
{
    // Landing is the change from air to ground, and both the character controller and the floor
    // detection must agree on it.
    if (wasGrounded || !isGrounded || !unitFloorDetectComponent || !unitFloorDetectComponent->isGround) return false;
    const Vector3& gravity = physics().gravity();
    // Both sides contain the length of gravity, so this compares the falling speed with
    // LANDING_SPEED. With gravity 10 and a fall of 6, it is 60 against 10 * LANDING_SPEED.
    if (glm::dot(velocityBefore, gravity) <= glm::length(gravity) * LANDING_SPEED || !unit().isAcceptingAction())
        return false;
    unit().setPendingAction(ActionEnum::LANDING);
    return true;
}

void UnitMovement::push(const Vector3& velocity)
{
    const float speed = glm::length(impactVelocity);
    // Below this speed there is no usable direction to divide by.
    if (speed <= 0.00001f) {
        impactVelocity = velocity;
        return;
    }
    // Pushes in the same direction don't add up: the stronger one counts.
    const Vector3 way = impactVelocity / speed;
    // With (4, 0, 0) present, a push of (3, 0, 2) gives (4, 0, 2): the stronger part along the
    // way, plus the part across it. A push of (-3, 0, 0) is simply added and leaves (1, 0, 0).
    const float along = glm::dot(velocity, way);
    impactVelocity = along > 0 ? way * std::max(along, speed) + (velocity - way * along) : impactVelocity + velocity;
}

void UnitMovement::updateImpactVelocity()
{
    // Reading the flag clears it, so an action that moves the unit must set it again in each step.
    if (std::exchange(walkGiven, false)) {
        impactVelocity = Vector3(0); // already included in the action's movement
        return;
    }
    if (!characterController || !characterController->isEnabled()) return;
    const float seconds = float(clocks().step());
    const bool wasGrounded = isGrounded;
    const Vector3 before = impactVelocity;
    characterControllerBoundedMove(impactVelocity * seconds);
    onAfterCharacterMove();
    testLandingAction(wasGrounded, before);
    if (isGrounded) {
        impactVelocity = moveTowards(impactVelocity, Vector3(0), IMPACT_GROUND_DECELERATION * seconds);
        // Drops the falling speed on the ground, else gravity would add up while the unit stands.
        impactVelocity.y = std::max(impactVelocity.y, 0.0f);
    }
    // Also added on the ground: with gravity 10 and steps of 0.02 seconds, a standing unit enters
    // the next step with -0.2, which presses it to the floor and keeps it grounded.
    impactVelocity += physics().gravity() * seconds;
}

// Returns true if an edge of the navigable ground cuts the way; newMoveVector is then the
// shortened or sliding move. Without ground near the start it returns false and leaves the move as
// it was. Needs a character controller.
bool UnitMovement::characterControllerBoundedCheck(const Vector3& startPos, const Vector3& moveVector,
                                                   const Vector3& terminateDir, Vector3& newMoveVector,
                                                   int recurDepth) const
{
    constexpr float REACH_BEYOND_BODY = 32;
    constexpr int MOST_SLIDES = 1;
    const float reach = std::max(Vector3B::HMagnitude(moveVector),
                                 characterController->radius() + characterController->height() + REACH_BEYOND_BODY);
    newMoveVector = moveVector;
    Vector3 start;
    if (!Ground::nearest(startPos, reach, start, allUnitsNavLayerMask)) return false;
    // Takes just the height from the ground found, so that the check begins under the unit and not
    // beside it.
    start = {startPos.x, start.y, startPos.z};
    const Vector3 end = start + moveVector;
    Vector3 groundAtEnd;
    const bool hasGroundAtEnd = Ground::nearest(end, reach, groundAtEnd, allUnitsNavLayerMask);

    Vector3 stop, edge;
    if (!Ground::isCut(start, end, stop, edge, allUnitsNavLayerMask)) {
        // Lifts the move to rising ground but doesn't lower it: ground 0.3 higher raises a level
        // move by 0.3, ground 0.3 lower leaves it level.
        if (hasGroundAtEnd) newMoveVector.y = std::max(moveVector.y, groundAtEnd.y - startPos.y);
        return false;
    }
    // Slides only along an edge that faces against terminateDir. Counted from 0, depths 0 and 1
    // may slide; at depth 2 the move ends at the edge.
    if (recurDepth <= MOST_SLIDES && Vector3B::HDotProduct(edge, terminateDir) < 0) {
        const Vector3 normal = Vector3B::HNormalized({edge.x, 0, edge.z});
        // The way to the edge is kept and the rest is turned along it. If (4, 0, 2) is stopped at
        // (2, 0, 1) by an edge with normal (-1, 0, 0), the rest (2, 0, 1) becomes (0, 0, 1) and
        // the slide (2, 0, 2). The new way is checked from startPos again, as it may cross another
        // edge.
        const Vector3 slide = (stop - startPos) + inPlane(startPos + moveVector - stop, normal);
        characterControllerBoundedCheck(startPos, {slide.x, moveVector.y, slide.z}, terminateDir, newMoveVector,
                                        recurDepth + 1);
        return true;
    }
    newMoveVector = stop - startPos;
    newMoveVector.y = std::max(moveVector.y, stop.y - startPos.y);
    return true;
}

// ---- what a mind foresees

float UnitMovement::calcNormalAttackRange(bool& isBulletRange, float& normalAttackDelay) const
{
    // Set before the early returns, so that a unit without a usable attack reports range 0 and no
    // delay. Only the first attack of the sequence is looked at.
    isBulletRange = false;
    normalAttackDelay = 0;
    const WeaponOnHandCategory* motion = unit().MeleeWeaponMotion();
    if (!motion || motion->normalAttackSeq.empty() || !motion->normalAttackSeq[0]) return 0;
    const SkillEventInfo* events = motion->normalAttackSeq[0]->getEventInfo();
    return events ? calcAttackRange(*events, isBulletRange, normalAttackDelay) : 0;
}

float UnitMovement::locomotionShare(const SkillInfo& skillInfo) const
{
    const Body* body = unit().object().get<Body>();
    // A body of mass 2 is carried half as far by its skill; skills on oneself ignore the mass.
    return skillInfo.targetMask == SkillTargetEnum::SELF || !body ? 1 : 1 / body->mass();
}

Vector3 UnitMovement::calcSkillEndPosition(float& skillEndDelay) const
{
    const SceneObject& object = unit().object();
    const SkillEventInfo* events = unit().CurActionSkillEventInfo();
    skillEndDelay = 0;
    if (!events || !events->locomotionEnable) return object.position();
    const float played = unit().CurActionPlayedTime(), length = unit().CurActionAnimationLength();
    skillEndDelay = length - played;
    // Only what is left of the skill counts. If its curve ends at 5 and stands at 2 now, a unit of
    // mass 2 still moves 1.5, turned from its own axes into the world.
    const Vector3 way =
        (events->locomotion(length) - events->locomotion(played)) * locomotionShare(*unit().CurActionSkillInfo());
    return object.position() + object.rotation() * way;
}

// The result is along the unit's own axes, not yet turned into the world as in
// calcSkillEndPosition(). It is zero outside melee attacks and for a time already played.
Vector3 UnitMovement::getLocomotionDelta(float eventTime) const
{
    const Action* action = unit().CurAction();
    if (!action || action->actionEnum != ActionEnum::MELEE_ATTACK || eventTime <= unit().CurActionPlayedTime())
        return Vector3(0);
    const SkillEventInfo* events = unit().CurActionSkillEventInfo();
    if (!events || !events->locomotionEnable) return Vector3(0);
    return (events->locomotion(eventTime) - events->locomotion(unit().CurActionPlayedTime())) *
           locomotionShare(*unit().CurActionSkillInfo());
}
