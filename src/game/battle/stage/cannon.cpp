/*
 * Runs a gun that alternates between idling and firing. While idle, each fixed step turns the base
 * along a curve until the idle time has passed. Firing then plays the skill's events by the time
 * since the state began, and goes back to idle when no event is left. Both states measure from
 * stateStartTime, so each start method must reset it.
 */
#include "game/battle/stage/cannon.h"

#include "engine/animation/clip_player.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/time/clocks.h"
#include "game/battle/projectiles/bullet.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(Cannon)
{
    FIELDS(fireSkillInfo, turnBase, sideId, initialIdleStateTime, idleStateDuration, eulerYCurve, curveSpeedMin,
           curveSpeedMax);
    OPTIONAL_FIELDS(fireAnimationComponent);
}

bool Cannon::isPlayer() const { return object().tag() == "Player"; }

void Cannon::started() { startIdleState(); }

void Cannon::drawSpeed() { curCurveSpeed = chance().real(curveSpeedMin, curveSpeedMax); }

void Cannon::startIdleState()
{
    // The state is NONE only before the first idle, so the initial idle time counts once.
    firstIdle = state == ActionState::NONE;
    state = ActionState::IDLE;
    stateStartTime = clocks().game();
    drawSpeed();
}

void Cannon::startFireState()
{
    state = ActionState::FIRE;
    stateStartTime = clocks().game();
    // A negative time makes the first call of executeSkillEvent() due at once.
    nextSkillEventTime = -1;
    if (fireAnimationComponent) fireAnimationComponent->play(fireSkillInfo->animationName);
}

void Cannon::fixedStep()
{
    const double passed = clocks().game() - stateStartTime;
    if (state == ActionState::IDLE) {
        sweep();
        if (passed >= double(firstIdle ? initialIdleStateTime : idleStateDuration)) startFireState();
    } else if (state == ActionState::FIRE && float(passed) >= nextSkillEventTime) {
        nextSkillEventTime = executeSkillEvent(fireSkillInfo.get(), 1, fireSkillInfo->getEventInfo(), false,
                                               nextSkillEventTime, float(passed));
        if (nextSkillEventTime == ::NEVER) startIdleState();
    }
}

void Cannon::sweep()
{
    prevCurveX += curCurveSpeed * float(clocks().step());
    Vector3 angles = anglesOf(turnBase->localRotation());
    angles.y = eulerYCurve.at(prevCurveX);
    turnBase->setLocalRotation(rotationFromAngles(angles));
    // Keeps what went beyond the end, so the sweep doesn't jerk: with an end at 4, 4.1 becomes
    // 0.1. Each new pass draws its own speed.
    if (eulerYCurve.count() < 2 || prevCurveX <= eulerYCurve.endTime()) return;
    prevCurveX -= eulerYCurve.endTime();
    drawSpeed();
}

// ---- its skill

bool Cannon::perform(const Moment& moment)
{
    const SkillEventEnum kind = moment.event.skillEventType;
    // Must be set before the base class performs the event, since anchor() reads it to choose the
    // turning part.
    m_IsShot = kind == SkillEventEnum::FIRE_BULLET || kind == SkillEventEnum::FIRE_PARTICLE;
    return TurretSkillEvents::perform(moment);
}

SceneObject& Cannon::anchor(int bone, bool) { return m_IsShot || bone == SkillInfo::ROOT_BONE ? *turnBase : object(); }

int Cannon::bulletLayer(const Moment&)
{
    return layerName(object().layer()) == "UnitsPlayer" ? Bullet::BulletsLayerId() : Bullet::NpcBulletsLayerId();
}
