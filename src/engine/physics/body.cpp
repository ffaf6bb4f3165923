/*
 * Keeps the velocity, spin and sleep of a body for the physics step, which it joins when enabled
 * and leaves when disabled. The setters ignore kinematic bodies, and a change of velocity wakes a
 * free one.
 */
#include "engine/physics/body.h"

#include "engine/physics/character_controller.h"
#include "engine/physics/physics_world.h"

DESCRIBE(Body) { OPTIONAL_FIELDS(m_Mass, m_Kinematic, m_UseGravity, m_Drag, m_SpinDrag); }

void Body::enabled()
{
    forgetCarriers();
    physics().add(*this);
}

void Body::disabled()
{
    physics().remove(*this);
    m_Slot = -1;
    m_Velocity = m_Spin = Vector3(0);
    // Enabled again, it starts from wherever its object is by then.
    m_Sleeping = m_WasFast = m_HasPlace = false;
}

void Body::forgetCarriers()
{
    for (Collider* collider : object().getBelow<Collider>()) collider->forgetCarrier();
}

bool Body::isFree() const { return !m_Kinematic && !get<CharacterController>(); }

void Body::setKinematic(bool kinematic)
{
    if (m_Kinematic == kinematic) return;
    m_Kinematic = kinematic;
    m_Velocity = m_Spin = Vector3(0);
    // Without a remembered place the next step accepts where the object stands now, instead of
    // putting it back.
    m_HasPlace = m_WasFast = false;
}

void Body::setVelocity(const Vector3& velocity)
{
    if (m_Kinematic) return;
    m_Velocity = velocity;
    wake();
}

void Body::setSpin(const Vector3& spin)
{
    if (m_Kinematic) return;
    m_Spin = spin;
    wake();
}

void Body::addVelocity(const Vector3& change, Axes axes)
{
    setVelocity(m_Velocity + (axes == Axes::OWN ? object().rotation() * change : change));
}

void Body::addSpin(const Vector3& change, Axes axes)
{
    setSpin(m_Spin + (axes == Axes::OWN ? object().rotation() * change : change));
}

void Body::sleep()
{
    // Cleared, so that it starts from rest when something wakes it.
    m_Velocity = m_Spin = Vector3(0);
    m_Sleeping = true;
}
