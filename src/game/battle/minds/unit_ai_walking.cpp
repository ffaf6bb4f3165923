#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/navigation/ground.h"
#include "engine/time/clocks.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

// How the AI walks: straight on, or along a path once it was blocked.

namespace {

constexpr float SMOOTH_TARGET_DIST = 4;
constexpr float SMOOTH_TARGET_RATIO = 0.25f;
constexpr float BLOCKING_ALONG_RATIO = 0.9f;
constexpr float BLOCKING_SIDEWAY_RATIO = 0.05f;
constexpr float FOLLOW_DISTANCE_IDLE = 2;
constexpr float FOLLOW_DISTANCE_RUN_START = 4;
constexpr float FOLLOW_DISTANCE_RUN_STOP = 3;
constexpr float AT_ELBOW = 2 * Unit::BODY_RADIUS_STANDARD + 0.2f; // from middle to middle

}

float UnitAI::heading() const { return anglesOf(object().rotation()).y; }

bool UnitAI::isMoving() const { return isMove(unit().LatestActionEnum()); }

void UnitAI::turnTowards(const Vector3& direction, float degreesASecond)
{
    Vector3 angles = anglesOf(object().rotation());
    angles.y = moveTowardsAngle(angles.y, Vector3B::EulerY(direction, angles.y, 0.001f),
                                degreesASecond * float(clocks().step()));
    object().setRotation(rotationFromAngles(angles));
}

// Idle gestures count as standing.
void UnitAI::standStill()
{
    const ActionEnum latest = unit().LatestActionEnum();
    if (latest != ActionEnum::IDLE && latest != ActionEnum::SPECIAL_IDLE) unit().setPendingAction(ActionEnum::IDLE);
}

// After getting up it may turn at once.
void UnitAI::turnOrSnap(const Vector3& direction)
{
    constexpr float AT_ONCE = 1e9f;
    turnTowards(direction, std::exchange(allowWakeupTurn, false) ? AT_ONCE : TURN_SPEED);
}

// ---- whether a step succeeded

void UnitAI::clearExpectMove() { prevExpectMove = std::exchange(expectMove, {}); }
void UnitAI::setExpectMove(const Vector3& deltaPos) { expectMove = {true, object().position(), deltaPos}; }

bool UnitAI::isExpectMoveAndFail() const
{
    if (!prevExpectMove.isSet) return false;
    const Vector3 &expected = prevExpectMove.delta, achieved = object().position() - prevExpectMove.from;
    const float length = Vector3B::HSqrMagnitude(expected);
    return Vector3B::HDotProduct(achieved, expected) < length * BLOCKING_ALONG_RATIO ||
           std::abs(Vector3B::HCrossProduct(achieved, expected)) > length * BLOCKING_SIDEWAY_RATIO;
}

// ---- paths

// The path starts at the nearest walkable point, but the unit does not go back there, nor to a corner that is as near:
// it would never get past a wall, or past somebody who stands there and wants to go the other way.
bool UnitAI::pathMoveBegin(const Vector3& newDestPos)
{
    constexpr float AT_HAND = 0.5f;
    const Vector3 place = object().position();
    const bool found = Ground::path(place, newDestPos, pathMoveWayPoints) && !pathMoveWayPoints.empty();
    if (!found) pathMoveWayPoints.assign(1, place); // counts as reached
    pathMoveStepHeading = 0;
    while (pathMoveStepHeading + 1 < pathMoveWayPoints.size() &&
           Vector3B::HDistance(pathMoveWayPoints[pathMoveStepHeading], place) < AT_HAND)
        ++pathMoveStepHeading;
    pathMoveEnable = true;
    return found;
}

void UnitAI::pathMoveUpdateTarget(const Vector3& newDestPos)
{
    if (pathMoveEnable && !isExpectMoveAndFail()) {
        const float far =
            Vector3B::HSqrDistance(object().position(), newDestPos) * SMOOTH_TARGET_RATIO * SMOOTH_TARGET_RATIO;
        if (Vector3B::HSqrDistance(pathMoveWayPoints.back(), newDestPos) <=
            far + SMOOTH_TARGET_DIST * SMOOTH_TARGET_DIST)
            return;
    }
    pathMoveBegin(newDestPos);
}

bool UnitAI::onUpdatePathMove(float maxMoveDist, WalkStep moveAction)
{
    if (!pathMoveEnable) return false;
    while (Vector3B::HDistance(pathMoveWayPoints[pathMoveStepHeading], object().position()) < maxMoveDist / 8) {
        if (pathMoveStepHeading + 1 == pathMoveWayPoints.size()) {
            pathMoveEnable = false;
            return false;
        }
        pathMoveWayPoints[pathMoveStepHeading++] = object().position();
    }
    (this->*moveAction)(pathMoveWayPoints[pathMoveStepHeading]);
    return true;
}

// Walks straight on, around other units, or along a path after a failed step. `way` leads to the goal and is changed
// only for a detour. A detour continues for its short time, also if the unit touches those whom it avoids. On a path
// the units in the way are avoided as well.
void UnitAI::chooseWay(const Vector3& goal, const IAttacked* moveTarget, Vector3& way)
{
    if (!pathMoveEnable && !lastDispersedPosFlag && isExpectMoveAndFail()) return void(pathMoveBegin(goal));
    constexpr float TWO_BODIES = 2.5f;
    const Vector3 place = object().position();
    Vector3 next = goal;
    if (pathMoveEnable && isExpectMoveAndFail()) {
        size_t ahead = pathMoveStepHeading;
        while (ahead + 1 < pathMoveWayPoints.size() &&
               Vector3B::HDistance(pathMoveWayPoints[ahead], place) < TWO_BODIES)
            ++ahead;
        next = pathMoveWayPoints[ahead];
    }
    const std::optional<Vector3> detour = getDispersedPos(next, moveTarget);
    way = detour.value_or(goal) - place;
    if (detour)
        pathMoveEnd();
    else if (pathMoveEnable)
        pathMoveUpdateTarget(goal);
}

// ---- steps towards a point

// Stops exactly at the point if it is reached in this step.
void UnitAI::walkBy(const Vector3& way, float away, float speed)
{
    const float seconds = float(clocks().step());
    const Vector3 level{way.x, 0, way.z};
    const Vector3 velocity = away <= speed * seconds ? level / seconds : level * (speed / away);
    setExpectMove(velocity * seconds);
    unit().setPendingAction(ActionEnum::WALK, velocity);
}

void UnitAI::walkWayPointAction(const Vector3& wayPoint)
{
    const Vector3 way = wayPoint - object().position();
    walkBy(way, Vector3B::HMagnitude(way), unit().CurMoveSpeedW());
}

void UnitAI::patrolWalkWayPointAction(const Vector3& wayPoint)
{
    const Vector3 way = wayPoint - object().position();
    walkBy(way, Vector3B::HMagnitude(way), unit().CurMoveSpeedW() * PATROL_SPEED_RATE);
}

void UnitAI::followRunWaypointAction(const Vector3& wayPoint)
{
    const Vector3 way = wayPoint - object().position();
    const float away = Vector3B::HMagnitude(way), speed = unit().CurMoveSpeedW();
    const float gap = Vector3B::HMagnitude(latestDispersedDeltaPos) - bodyRadius - curFollowBodyRadius;
    if (gap < FOLLOW_DISTANCE_IDLE) {
        // Close to its leader it walks at the leader's speed.
        float slow = speed / 4;
        const float leader = curFollowUnit ? Vector3B::HMagnitude(curFollowUnit->MoveActionVelocity()) : 0;
        if (leader > 0) slow = std::min(slow, leader / 2);
        return walkBy(way, away, blend(slow, speed, (gap - 1.5f) * 2));
    }
    const float run = speed * DRIFT_SPEED_GAIN;
    const float runsFrom =
        unit().LatestActionEnum() == ActionEnum::RUN ? FOLLOW_DISTANCE_RUN_STOP : FOLLOW_DISTANCE_RUN_START;
    if (away <= run * float(clocks().step()) || away < runsFrom)
        return walkBy(way, away, away <= run * float(clocks().step()) ? run : speed);
    const Vector3 velocity = Vector3(way.x, 0, way.z) * (run / away);
    setExpectMove(velocity * float(clocks().step()));
    unit().setPendingAction(ActionEnum::RUN, velocity);
}

// ---- behind a leader

void UnitAI::onUpdateFollow()
{
    const Vector3 goal = curFollowUnit->object().position();
    Vector3 way = goal - object().position();
    if (!unit().isAcceptingAction()) return noteReeling();
    const float gap = isMoving() ? FOLLOW_DISTANCE_INNER : FOLLOW_DISTANCE_IDLE;
    const float speed = unit().CurMoveSpeedW();
    const float away = Vector3B::HMagnitude(way);
    if (speed <= 0 || away <= gap + bodyRadius + curFollowBodyRadius) {
        // Makes room: between a wall and somebody who waits for it to go on, the leader would never get away.
        const bool isInItsWay = Vector3B::HDotProduct(curFollowUnit->MoveActionVelocity(), way) < 0;
        if (isInItsWay && speed > 0 && away < AT_ELBOW) return walkBy(-way, away, speed);
        turnOrSnap(way);
        return standStill();
    }
    chooseWay(goal, curFollowUnit.get(), way);
    latestDispersedDeltaPos = way;
    if (pathMoveEnable && onUpdatePathMove(speed * float(clocks().step()), &UnitAI::followRunWaypointAction)) return;
    followRunWaypointAction(object().position() + way);
}
