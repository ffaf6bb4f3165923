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
    Vector3 high = low;
    for (const Hit& floor :
         physics().alongRay(low + UP * HIGHEST_RIM * height, UP * -(HIGHEST_RIM + OVER_FLOOR) * height,
                            LayerMask::of(layerOf("Floor"))))
        high.y = std::max(high.y, floor.point.y + OVER_FLOOR * height);
    if (high == low) return;
    object().setPosition(high);
    object().setRotation(turnBetween(focus - low, focus - high) * object().rotation());
    m_Raised = object().localPosition();
}
