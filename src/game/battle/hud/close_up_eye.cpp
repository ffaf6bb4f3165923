#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"

// Keeps the eye of a close-up well above the floor. Whoever stands in a hollow would be filmed along its rim, which
// would lie right across him. The parent is where it looks; lengths count heights of who is filmed.
class CloseUpEye : public Component {
protected:
    void lateFrame() override;

private:
    Vector3 m_Raised{0, 0, 0}; // where it was put last

    DESCRIBED(CloseUpEye, Component)
};

DESCRIBE(CloseUpEye) {}

void CloseUpEye::lateFrame()
{
    constexpr float OVER_FLOOR = 0.4f, HIGHEST_RIM = 1;
    if (object().localPosition() == m_Raised) return; // its clip has ended
    object().setLocalRotation(Quaternion(1, 0, 0, 0));
    const float height = object().worldScale().y;
    const Vector3 low = object().position(), focus = object().parent()->position();
    const auto floor = physics().sweepSphere(
        low + UP * HIGHEST_RIM * height, 0, UP * -(HIGHEST_RIM + OVER_FLOOR) * height, LayerMask::of(layerOf("Floor")));
    if (!floor) return;
    const Vector3 high = floor->point + UP * OVER_FLOOR * height;
    object().setPosition(high);
    object().setRotation(turnBetween(focus - low, focus - high) * object().rotation());
    m_Raised = object().localPosition();
}
