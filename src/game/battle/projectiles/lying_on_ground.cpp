#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/physics/physics_world.h"

// For what a machine leaves behind: where it runs over an edge, that lies on the ground below and doesn't hang in the
// air.
class LyingOnGround : public Component {
public:
    LayerMask falls = LayerMask::all(); // on things of these layers

protected:
    void created() override;

private:
    DESCRIBED(LyingOnGround, Component)
};

DESCRIBE(LyingOnGround) { FIELDS(falls); }

void LyingOnGround::created()
{
    constexpr float LEDGE = 1.5f, DEPTH = 12; // metres; onto a low ledge it comes up
    const Vector3 place = object().position();
    const auto ground = physics().sweepSphere(place + UP * LEDGE, 0, -UP * (LEDGE + DEPTH), falls);
    if (ground) object().setPosition(ground->point);
}
