#pragma once
#include "engine/object/scene_object.h"
#include "game/battle/attack/attack_interfaces.h"

class Body;

// Turns its object towards another one, within a limited speed and angle.
class RotateTowardsTransform : public Component {
public:
    float angularSpeed = 60; // degrees a second
    float limitAngle = 75;   // how far aside its target may be, in degrees
    float angularAcceleration = 3000;
    float acceleration = 0;
    float maxSpeed = 0; // 0 leaves the speed unchanged

    void SetTarget(SceneObject* target, const Vector3& relativePosition);
    virtual void ClearTarget();
    void AddSpeed(); // reaches it at once

protected:
    void created() override;
    void fixedStep() override;

private:
    bool calmDown(float seconds);
    void steer(const Quaternion& turn, bool isAhead, float seconds);

    Ref<SceneObject> m_Target;
    bool m_HasTarget = false;
    Vector3 m_TargetRelativePosition{0, 0, 0};
    Ref<Body> m_MyRigidbody;

    DESCRIBED(RotateTowardsTransform, Component)
};

// Follows a fighter. It follows a replacement too, and loses targets that die or hide.
class RotateTowardsIAttacked : public RotateTowardsTransform, public IAttackedReferer {
public:
    void SetTarget(IAttacked* attackTarget);
    IAttacked* target() const { return m_Attacked.get(); }
    void ClearTarget() override;
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;

protected:
    void destroyed() override { leave(); }

private:
    void leave();

    Ref<IAttacked> m_Attacked;

    DESCRIBED(RotateTowardsIAttacked, RotateTowardsTransform)
};
