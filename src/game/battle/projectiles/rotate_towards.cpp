/*
 * Steers an object towards a target in fixed steps, through the spin of its body or, without one,
 * by turning it directly. SetTarget switches the component on; each step finds the turn to the
 * target in the object's own axes, passes it to steer() and then may bend the velocity towards the
 * new front. Without a target the spin is braked, and then the component switches itself off. The
 * variant for fighters also enters itself in its target's referer list, so that it hears when that
 * one is replaced or lost.
 */
#include "game/battle/projectiles/rotate_towards.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/colliders.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"

DESCRIBE(RotateTowardsTransform)
{
    FIELDS(angularSpeed, limitAngle, angularAcceleration, acceleration, maxSpeed);
    OPERATIONS(AddSpeed);
}

DESCRIBE(RotateTowardsIAttacked) {}

void RotateTowardsTransform::created() { m_MyRigidbody = get<Body>(); }

void RotateTowardsTransform::SetTarget(SceneObject* target, const Vector3& relativePosition)
{
    m_Target = target;
    m_HasTarget = target;
    m_TargetRelativePosition = relativePosition;
    if (target) setEnabled(true);
}

void RotateTowardsTransform::ClearTarget()
{
    m_Target = nullptr;
    m_HasTarget = false;
    m_TargetRelativePosition = Vector3(0);
}

void RotateTowardsTransform::AddSpeed()
{
    if (m_MyRigidbody) m_MyRigidbody->addVelocity({0, 0, maxSpeed}, Body::Axes::OWN);
}

// True while the object still spins.
bool RotateTowardsTransform::calmDown(float seconds)
{
    if (!m_MyRigidbody) return false;
    const Vector3 spin = inverse(object().rotation()) * m_MyRigidbody->spin();
    // Compared as a square: below a length of 0.1 the rest of the spin is cut off.
    if (glm::dot(spin, spin) <= 0.01f) {
        m_MyRigidbody->setSpin(Vector3(0));
        return false;
    }
    // Only the difference is added, so the spin shrinks by no more than angularAcceleration allows
    // in this step.
    m_MyRigidbody->addSpin(moveTowards(spin, Vector3(0), angularAcceleration * seconds) - spin, Body::Axes::OWN);
    return true;
}

void RotateTowardsTransform::fixedStep()
{
    const float seconds = float(clocks().step());
    if (!m_Target || !m_Target->isActive()) {
        // While the target exists but is inactive, the component stays enabled and resumes the
        // chase when it is active again.
        if (!calmDown(seconds) && !m_Target) setEnabled(false);
        return;
    }
    const Vector3 goal = object().world().pointToLocal(m_Target->world().pointToWorld(m_TargetRelativePosition));
    // A target at the very same place gives no direction to normalise.
    if (glm::dot(goal, goal) <= 1e-5f) return;
    const Quaternion turn = lookRotation(normalized(goal), UP);
    const float halfTurn = std::abs(turn.w); // as a cosine
    // The w of a rotation is the cosine of half its angle. A limitAngle of 75 demands at least
    // cos(37.5°), about 0.79. Above 0.9999, within some 1.6 degrees of the goal, it counts as
    // aligned and isn't turned further.
    steer(turn, halfTurn < 0.9999f && halfTurn >= std::cos(limitAngle * DEGREES_TO_RADIANS / 2), seconds);
    // An acceleration of 0, or one tiny beside maxSpeed, leaves the velocity alone: at a maxSpeed
    // of 20 it has to exceed 0.002.
    if (!m_MyRigidbody || maxSpeed <= 0 || acceleration * 10000 <= maxSpeed) return;
    const Vector3& velocity = m_MyRigidbody->velocity();
    m_MyRigidbody->setVelocity(moveTowards(velocity, object().rotation() * FORWARD * maxSpeed, acceleration * seconds));
}

void RotateTowardsTransform::steer(const Quaternion& turn, bool isAhead, float seconds)
{
    if (!m_MyRigidbody) {
        if (isAhead)
            object().setLocalRotation(object().localRotation() *
                                      turnTowards(NO_ROTATION, turn, angularSpeed * seconds));
        return;
    }
    // Stays zero if the target is too far aside or already straight ahead, so the spin is then
    // braked.
    Vector3 wished(0);
    if (isAhead) {
        const Vector3 angles = anglesOf(turn);
        // Pitch and yaw share angularSpeed between them, and roll is left out.
        wished =
            normalized(Vector3(signedAngle(angles.x), signedAngle(angles.y), 0)) * (angularSpeed * DEGREES_TO_RADIANS);
    }
    const Vector3 spin = inverse(object().rotation()) * m_MyRigidbody->spin();
    m_MyRigidbody->addSpin(moveTowards(spin, wished, angularAcceleration * seconds) - spin, Body::Axes::OWN);
}

// ---- after a fighter

void RotateTowardsIAttacked::SetTarget(IAttacked* attackTarget)
{
    // Leaves the old target's list first, so that it no longer reports to this one.
    leave();
    if (!attackTarget) return RotateTowardsTransform::SetTarget(nullptr, Vector3(0));
    m_Attacked = attackTarget;
    attackTarget->RefererList().push_back(static_cast<IAttackedReferer*>(this));
    const SceneObject& body = attackTarget->object();
    // Aims at the middle of the body instead of its origin; a target with none of these shapes is
    // taken one unit above it.
    Vector3 middle = UP;
    if (const auto* controller = body.get<CharacterController>())
        middle = controller->center();
    else if (const auto* box = body.get<BoxCollider>())
        middle = box->center();
    else if (const auto* sphere = body.get<SphereCollider>())
        middle = sphere->center();
    else if (const auto* capsule = body.get<CapsuleCollider>())
        middle = capsule->center();
    RotateTowardsTransform::SetTarget(&attackTarget->object(), middle);
}

void RotateTowardsIAttacked::leave()
{
    if (m_Attacked) IAttackedStatic::leaveReferers(*m_Attacked, *this);
    m_Attacked = nullptr;
}

void RotateTowardsIAttacked::ClearTarget()
{
    leave();
    RotateTowardsTransform::ClearTarget();
}

void RotateTowardsIAttacked::replaceTarget(IAttacked*, IAttacked* newTarget) { SetTarget(newTarget); }

void RotateTowardsIAttacked::onTargetLost(IAttacked*)
{
    m_Attacked = nullptr; // it is being destroyed
    RotateTowardsTransform::ClearTarget();
}
