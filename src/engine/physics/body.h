#pragma once
#include "engine/object/scene_object.h"

// Moves its object by velocity, or lets the colliders at and below it follow it as one thing: a bullet, a boulder, the
// blade that hangs on a hand. On an object with a character controller it only carries its mass and its sleep flag.
class Body : public Component {
public:
    enum class Axes { WORLD, OWN };

    float mass() const { return m_Mass; }
    void setMass(float mass) { m_Mass = mass; }
    // A kinematic body goes where its object is put; a free one takes its object along, whatever the parent does.
    bool isKinematic() const { return m_Kinematic; }
    void setKinematic(bool kinematic);
    bool usesGravity() const { return m_UseGravity; }
    void setUseGravity(bool use) { m_UseGravity = use; }

    // Units a second; turns in radians a second around the axis. Both stay until something changes them, whatever the
    // mass, and a change wakes the body. They mean nothing to a kinematic one.
    const Vector3& velocity() const { return m_Velocity; }
    const Vector3& spin() const { return m_Spin; }
    void setVelocity(const Vector3& velocity);
    void setSpin(const Vector3& spin);
    void addVelocity(const Vector3& change, Axes axes = Axes::WORLD);
    void addSpin(const Vector3& change, Axes axes = Axes::WORLD);

    // Asleep it stands still until it is woken, or until another body runs into it.
    bool isSleeping() const { return m_Sleeping; }
    void sleep();
    void wake() { m_Sleeping = false; }

    // Whether velocities move it.
    bool isFree() const;
    // In the last step it moved so far that its whole path was searched for contacts.
    bool wasFast() const { return m_WasFast; }

protected:
    void enabled() override;
    void disabled() override;
    void destroyed() override { forgetCarriers(); }

private:
    friend class BodyMotion;
    void forgetCarriers();

    float m_Mass = 1;
    bool m_Kinematic = false;
    bool m_UseGravity = true;
    float m_Drag = 0; // share of the velocity lost in a second
    float m_SpinDrag = 0;

    Vector3 m_Velocity{0, 0, 0};
    Vector3 m_Spin{0, 0, 0};
    bool m_Sleeping = false;
    bool m_WasFast = false;
    int m_Slot = -1; // among the bodies that the step moves
    // The placement that the last step has written, if any. If the object has another one now, it was moved by code.
    bool m_HasPlace = false;
    Placement m_Local;
    Placement m_World;

    DESCRIBED(Body, Component)
};
