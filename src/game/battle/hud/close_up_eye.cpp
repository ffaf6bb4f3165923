#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"

#include <algorithm>
#include <optional>

// Keeps the eye of a close-up well above the floor. Whoever stands in a hollow or behind a ledge would be filmed along
// its rim, which would lie right across him. The parent is where it looks; lengths count heights of who is filmed.
class CloseUpEye : public Component {
protected:
    void lateFrame() override;

private:
    float heightOverLedges() const;

    Vector3 m_Raised{0, 0, 0};     // where it was put last
    std::optional<float> m_Lowest; // from which one sees over all ledges, on the whole way round

    DESCRIBED(CloseUpEye, Component)
};

DESCRIBE(CloseUpEye) {}

static std::optional<Vector3> floorBelow(const Vector3& place, float depth)
{
    const auto floor = physics().sweepSphere(place, 0, UP * -depth, LayerMask::of(layerOf("Floor")));
    return floor ? std::optional(floor->point) : std::nullopt;
}

float CloseUpEye::heightOverLedges() const
{
    constexpr float FEET = 0.7f, AWAY = 2.8f, HIGHEST = 1.3f; // below, from and above where it looks
    const SceneObject& arm = *object().parent();
    const float height = object().worldScale().y;
    const Vector3 feet = arm.position() - UP * FEET * height;
    float lowest = feet.y;
    for (const float turn : {-15, 0, 15, 30}) {
        const Vector3 toEye = arm.parent()->rotation() * rotationFromAngles(0, turn, 0) * Vector3(0, 0, -AWAY * height);
        for (float share = 0.1f; share < 1; share += 0.05f)
            if (const auto ledge = floorBelow(feet + toEye * share + UP * height, height))
                lowest = std::max(lowest, feet.y + (ledge->y - feet.y) / share);
    }
    return std::min(lowest, arm.position().y + HIGHEST * height);
}

void CloseUpEye::lateFrame()
{
    constexpr float OVER_FLOOR = 0.4f, HIGHEST_RIM = 1;
    if (object().localPosition() == m_Raised) return; // its clip has ended
    object().setLocalRotation(Quaternion(1, 0, 0, 0));
    const float height = object().worldScale().y;
    const Vector3 low = object().position(), focus = object().parent()->position();
    if (!m_Lowest) m_Lowest = heightOverLedges();
    Vector3 high = low;
    if (const auto floor = floorBelow(low + UP * HIGHEST_RIM * height, (HIGHEST_RIM + OVER_FLOOR) * height))
        high = *floor + UP * OVER_FLOOR * height;
    high.y = std::max(high.y, *m_Lowest);
    if (high == low) return;
    object().setPosition(high);
    object().setRotation(turnBetween(focus - low, focus - high) * object().rotation());
    m_Raised = object().localPosition();
}
