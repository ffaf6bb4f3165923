/*
 * Keeps one background command and turns it into a step, a turn on the spot or a target whenever
 * onUpdateCommand runs. setBackgroundCommand drops the previous command, then enters the unit in
 * the referer lists of its targets, and clearBackgroundCommand takes it out again. The walking
 * commands do nothing while the unit accepts no action. walkTo may replace the straight way by a
 * detour or a path, and setExpectMove notes each straight step so that a blocked one is noticed
 * later.
 */
#include "engine/math/random.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

// Commands that the AI carries out while there is no target.

namespace {

// Used by reachDistance: a standing unit sets off only when it is more than 0.5 away, a walking
// one goes on until 0.15. Pushed 0.3 off its post, it stays where it is.
constexpr float REACH_DISTANCE_OUTER = 0.5f;
constexpr float REACH_DISTANCE_INNER = 0.15f;
constexpr float PATROL_WORLD_DISTANCE = 100;

}

void UnitAI::setBackgroundCommand(CommandEnum commandType, IAttacked* commandTarget, const Vector3& commandPos,
                                  std::shared_ptr<Targets> alternativeTargets, bool isAlternativeTargetReferer)
{
    // Must come before the new values are stored: it resets these fields, and it needs the old
    // target to leave its referer list.
    clearBackgroundCommand();
    hasBackgroundCommand = true;
    backgroundCommandType = commandType;
    backgroundCommandTarget = commandTarget;
    backgroundCommandPosition = backgroundCommandGiveupPosition = commandPos;
    backgroundCommandAlternativeTargets = std::move(alternativeTargets);
    backgroundCommandAlternativeTargetsManageReferer = isAlternativeTargetReferer;
    IAttackedReferer* self = &unit();
    if (commandTarget) commandTarget->RefererList().push_back(self);
    if (isAlternativeTargetReferer && backgroundCommandAlternativeTargets)
        for (const Ref<IAttacked>& target : *backgroundCommandAlternativeTargets)
            if (target) target->RefererList().push_back(self);
}

void UnitAI::clearBackgroundCommand()
{
    if (backgroundCommandTarget) IAttackedStatic::leaveReferers(*backgroundCommandTarget, unit());
    if (backgroundCommandAlternativeTargetsManageReferer && backgroundCommandAlternativeTargets) {
        for (const Ref<IAttacked>& target : *backgroundCommandAlternativeTargets)
            if (target) IAttackedStatic::leaveReferers(*target, unit());
        // The set is shared, so its other holders find it empty as well.
        backgroundCommandAlternativeTargets->clear();
    }
    hasBackgroundCommand = false;
    backgroundCommandType = CommandEnum::STOP;
    backgroundCommandTarget = nullptr;
    hasPatrolPosition = false;
    backgroundCommandAlternativeTargets = nullptr;
    backgroundCommandAlternativeTargetsManageReferer = false;
}

void UnitAI::onUpdateCommand()
{
    switch (backgroundCommandType) {
    case CommandEnum::STOP:
    case CommandEnum::CHASE_TARGET: return onUpdateStop();
    case CommandEnum::STAND: return onUpdateStand();
    case CommandEnum::MOVE_POS: return onUpdateMovePos();
    case CommandEnum::PATROL_WORLD: return onUpdatePatrolWorld();
    case CommandEnum::NORMAL_ATTACK:
        if (!backgroundCommandTarget && backgroundCommandAlternativeTargets)
            backgroundCommandTarget = selectNearestTarget(
                *backgroundCommandAlternativeTargets, [&](IAttacked& target) { return defaultValidTarget(target); });
        if (backgroundCommandTarget) setTarget(backgroundCommandTarget.get());
        return;
    default: return;
    }
}

// ---- pieces

// Two distances, so that it does not start and stop all the time.
float UnitAI::reachDistance() const { return isMoving() ? REACH_DISTANCE_INNER : REACH_DISTANCE_OUTER; }

void UnitAI::idleTurn(const Vector3& direction)
{
    turnTowards(direction, TURN_SPEED);
    standStill();
}

// `away` must be the horizontal length of `way` and above 0, as it is the divisor. With way (3, 0,
// 4), away 5, speed 2 and rate 1 the velocity is (1.2, 0, 1.6), which has length 2.
void UnitAI::walkStraight(const Vector3& way, float away, float speedRate)
{
    const Vector3 velocity = Vector3(way.x, 0, way.z) * (unit().CurMoveSpeedW() * speedRate / away);
    setExpectMove(velocity * float(clocks().step()));
    setPendingMoveAction(velocity, speedRate);
}

// chooseWay may have put a detour into `toGoal`, so `away` is measured again. STRAIGHT leaves the
// walking to the caller, WALKING means that the waypoint action has been called, and ENDED that
// the last waypoint was reached.
UnitAI::Way UnitAI::walkTo(const Vector3& goal, Vector3& toGoal, float& away)
{
    chooseWay(goal, nullptr, toGoal);
    away = Vector3B::HMagnitude(toGoal);
    if (!pathMoveEnable) return Way::STRAIGHT;
    return onUpdatePathMove(unit().CurMoveSpeedW() * float(clocks().step()), &UnitAI::walkWayPointAction) ? Way::WALKING
                                                                                                          : Way::ENDED;
}

// ---- commands

void UnitAI::onUpdateStop()
{
    if (unit().isAcceptingAction()) standStill();
}

void UnitAI::onUpdateStand()
{
    Vector3 way = spawnPosition - object().position();
    float away = Vector3B::HMagnitude(way);
    if (!unit().isAcceptingAction()) return;
    if (unit().CurMoveSpeedW() <= 0 || away <= reachDistance()) return idleTurn(way);
    // After the end of a path it walks the rest straight on, unlike onUpdateMovePos, which gives
    // up there.
    if (walkTo(spawnPosition, way, away) != Way::WALKING && away > 0) walkStraight(way, away, 1);
}

void UnitAI::onUpdateMovePos()
{
    constexpr float PUSHED_AWAY = 0.15f; // squared
    Vector3 way = backgroundCommandPosition - object().position();
    float away = Vector3B::HMagnitude(way);
    if (!unit().isAcceptingAction()) return;
    // Compared squared, so the unit stays until it is pushed about 0.39 from where it last gave
    // up. Without this it would set off again and again for a goal to which no path leads.
    const bool gaveUpHere = Vector3B::HSqrDistance(object().position(), backgroundCommandGiveupPosition) <= PUSHED_AWAY;
    if (away > REACH_DISTANCE_INNER && unit().CurMoveSpeedW() > 0 && !gaveUpHere) {
        const Way result = walkTo(backgroundCommandPosition, way, away);
        if (result == Way::STRAIGHT && away > 0) walkStraight(way, away, 1);
        if (result != Way::ENDED) return;
    }
    idleTurn(way);
    backgroundCommandGiveupPosition = object().position();
}

void UnitAI::onUpdatePatrolWorld()
{
    if (!hasPatrolPosition) findPatrolWorldPosition();
    if (!hasPatrolPosition) return onUpdateStop();
    if (!unit().isAcceptingAction()) return;
    const float speed = unit().CurMoveSpeedW();
    Vector3 way;
    float away;
    const auto measureWay = [&] {
        way = backgroundCommandPosition - object().position();
        away = Vector3B::HMagnitude(way);
    };
    measureWay();
    if (speed > 0 && away <= reachDistance()) {
        findPatrolWorldPosition();
        measureWay();
    }
    if (speed <= 0 || away <= reachDistance()) return idleTurn(way);

    // A failed step on a path leads to another goal, a failed straight step only to a path to the
    // same goal.
    if (pathMoveEnable && isExpectMoveAndFail()) {
        findPatrolWorldPosition();
        measureWay();
        pathMoveEnd();
    } else if (!pathMoveEnable && isExpectMoveAndFail()) {
        pathMoveBegin(backgroundCommandPosition);
        lastDispersedPosFlag = false;
    }
    const float step = speed * PATROL_SPEED_RATE * float(clocks().step());
    if (pathMoveEnable && onUpdatePathMove(step, &UnitAI::patrolWalkWayPointAction)) return;
    if (away > 0) walkStraight(way, away, PATROL_SPEED_RATE);
}

void UnitAI::findPatrolWorldPosition()
{
    hasPatrolPosition = false;
    // The tries get shorter, from 80 down to 10 in steps of 10, each in a new random direction, so
    // that a narrow place may still offer a goal.
    for (int tries = 8; tries >= 1 && !hasPatrolPosition; --tries) {
        const Vector3 way =
            Vector3B::EulerYVector(chance().real(-180, 180)) * (float(tries) * PATROL_WORLD_DISTANCE / 10);
        hasPatrolPosition = pathMoveBegin(object().position() + way);
    }
    // Takes the end of the path, not the wished point, so that arrival is measured where the path
    // really leads.
    if (hasPatrolPosition) backgroundCommandPosition = pathMoveWayPoints.back();
}
