#pragma once
#include "engine/physics/collider.h"

// An upright capsule that walks: it slides along walls, climbs steps and slopes and never pushes anybody. It stands
// where its object stands, and can be put anywhere at any time.
class CharacterController : public Collider {
public:
    float radius() const { return m_Radius; }
    float height() const { return m_Height; }
    const Vector3& center() const { return m_Center; }
    void setRadius(float radius) { m_Radius = radius, reshaped(); }
    void setHeight(float height) { m_Height = height, reshaped(); }
    void setCenter(const Vector3& center) { m_Center = center, reshaped(); }

    // Moves now, as far as solid things let it; several times in a step when asked. Disabled, it stays where it is.
    void move(const Vector3& way);
    // One step at this velocity over the ground. It falls by itself; the vertical part is ignored.
    void walk(const Vector3& velocity);

    // Both tell about the last move.
    bool isGrounded() const { return m_Grounded; }
    // What the move achieved, not what it wished for. Steps climbed and ground followed count as no vertical speed.
    const Vector3& velocity() const { return m_Velocity; }

protected:
    Convex solid() const override;
    void enabled() override;

private:
    void advance(const Vector3& way, float follow);

    float m_Radius = 0.5f;
    float m_Height = 2;
    Vector3 m_Center{0, 1, 0}; // half the height puts the foot on the object's origin
    float m_StepHeight = 0.4f;
    float m_SlopeLimit = 50; // degrees

    bool m_Grounded = false;
    Vector3 m_Velocity{0, 0, 0};

    DESCRIBED(CharacterController, Collider)
};
