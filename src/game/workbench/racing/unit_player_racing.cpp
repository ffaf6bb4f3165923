#include "game/workbench/racing/unit_player_racing.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/object/world.h"
#include "engine/render/camera.h"
#include "game/battle/hud/controls/input_mapper.h"
#include "game/battle/units/unit.h"

DESCRIBE(UnitPlayerRacing)
{
    OPTIONAL_FIELDS(inputAxisNameX, inputAxisNameY);
    OPERATIONS(setControlEnable, setDisableMove, stopMove);
}

static constexpr Vector2 NOWHERE{0, 0};

void UnitPlayerRacing::onStart()
{
    SceneObject* eye = World::current().findTagged(Camera::MAIN_TAG);
    if (!eye) return;
    cameraPivot = &eye->root();
    cameraMain = eye->get<Camera>();
    camPos = object().position() + Vector3(0, 0, CAMERA_DELTA_Z);
    cameraPivot->setPosition(camPos);
}

void UnitPlayerRacing::onUpdate()
{
    // Without a camera, points on the screen have no place on the track: it runs straight on.
    const Vector2 place = cameraMain ? Vector2(cameraMain->toScreen(object().position())) : NOWHERE;
    if (!disableControl && cameraMain) readInput(place);
    hasStepped = true;
    missedFingers.clear();

    Vector3 way(0, 0, 0);
    if (!disableMove) {
        const float speed = unit().CurMoveSpeedW();
        way.z = speed;
        // Already at that height.
        if (axisValue != NOWHERE && axisValue.y != place.y) way.x = axisValue.y < place.y ? speed / 2 : -speed / 2;
    }
    unit().setMoveVelocity(way);
    if (!unit().isAcceptingAction()) return;
    if (way != Vector3(0))
        unit().setPendingAction(ActionEnum::WALK, way);
    else if (unit().LatestActionEnum() == ActionEnum::WALK)
        unit().setPendingAction(ActionEnum::IDLE);
}

// New fingers are only reported for one frame, and a frame may have no fixed step. So they are kept for the next one.
void UnitPlayerRacing::frame()
{
    if (!std::exchange(hasStepped, false))
        for (const Finger& finger : input().touches())
            if (finger.phase == Finger::Phase::BEGAN) missedFingers.push_back(finger.id);
}

// The steering finger stays the same until it is lifted; then the next new finger steers.
const Finger* UnitPlayerRacing::steeringFinger() const
{
    const Finger* taken = nullptr;
    for (const Finger& finger : input().touches()) {
        const bool isLast = finger.id == lastFingerId;
        if (isLast && finger.phase >= Finger::Phase::ENDED) return nullptr;
        const bool isNew = finger.phase == Finger::Phase::BEGAN || std::ranges::count(missedFingers, finger.id);
        if (!isLast && !isNew) continue;
        if (!taken || isLast) taken = &finger;
    }
    return taken;
}

void UnitPlayerRacing::readInput(const Vector2& place)
{
    const auto axis = [](const std::string& name) { return name.empty() ? 0 : InputMapper::GetAxis(name); };
    const Finger* finger = steeringFinger();
    const Vector2 axes(axis(inputAxisNameX), axis(inputAxisNameY));
    const bool hasAxes = axes != Vector2(0, 0);

    if (hasAxes && (!finger || lastFingerId == FINGERID_INPUTAXIS)) {
        // As far towards the edge of the screen as the stick is pushed towards its own.
        const Vector2 screen(device().screen.width, device().screen.height);
        for (int side : {0, 1})
            axisValue[side] = place[side] + axes[side] * (axes[side] < 0 ? place[side] : screen[side] - place[side]);
        lastFingerId = FINGERID_INPUTAXIS;
        return;
    }
    if (!hasAxes && lastFingerId == FINGERID_INPUTAXIS) {
        axisValue = NOWHERE;
        lastFingerId = FINGERID_NONE;
        return;
    }
    lastFingerId = finger ? finger->id : FINGERID_NONE;
    if (finger)
        axisValue = finger->position;
    else if (std::abs(axisValue.y - place.y) < 10)
        axisValue = NOWHERE; // arrived
}

void UnitPlayerRacing::lateFrame()
{
    if (cameraPivot) {
        camPos.z = object().position().z + CAMERA_DELTA_Z;
        cameraPivot->setPosition(camPos);
    }
    if (unitComponent) object().setRotation(NO_ROTATION);
}
