/*
 * Turns drags and the wheel into movements of the picked thing or of the camera. The beginning of
 * a drag settles which of the two it will be by setting m_Moved, and the following movements just
 * look at that. The camera keeps facing a fixed point above the floor.
 */
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "game/workbench/workbench.h"

// Dragging a thing moves it across the floor; dragging beside all things turns the camera around the room.
class WorkbenchHand : public Component, public IBeginDrag, public IDrag, public IScroll {
public:
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

private:
    static void MoveEye(const Vector2& turn, float nearer);

    Ref<SceneObject> m_Moved;

    DESCRIBED(WorkbenchHand, Component)
};

DESCRIBE(WorkbenchHand) { NEEDS(Workbench); }

void WorkbenchHand::OnBeginDrag(PointerEvent& event)
{
    Workbench& room = *get<Workbench>();
    const SceneObject* seen = room.SeenAt(event.pressPosition);
    const SceneObject* picked = room.Picked();
    // Leaves the pick alone when the press hits the picked thing or a part of it, because PickAt
    // would then go down to the part and the drag would move only that.
    if (seen && seen != picked && !(picked && seen->isBelow(*picked))) room.PickAt(event.pressPosition);
    m_Moved = seen ? room.Picked() : nullptr;
}

void WorkbenchHand::OnDrag(PointerEvent& event)
{
    if (!m_Moved) return MoveEye(event.movement * Vector2(0.3f, -0.3f), 0);
    const Camera& eye = *Camera::main();
    // How many units the height of the view spans at the distance of the thing, so that it keeps
    // up with the mouse. At 60 degrees and a distance of 10 it is about 11.5.
    const float seen = 2 * std::tan(eye.fieldOfView / 2 * DEGREES_TO_RADIANS) * eye.toScreen(m_Moved->position()).z;
    const Vector2 way = event.movement * (seen / eye.pixelRectangle().height);
    const Vector3 right = eye.object().right();
    // The cross product is perpendicular to UP, so moving the mouse up or down pushes the thing
    // along the floor without lifting it.
    m_Moved->setPosition(m_Moved->position() + right * way.x + glm::cross(right, UP) * way.y);
}

void WorkbenchHand::OnScroll(PointerEvent& event) { MoveEye({0, 0}, event.scroll.y); }

void WorkbenchHand::MoveEye(const Vector2& turn, float nearer)
{
    SceneObject& eye = Camera::main()->object();
    const Vector3 middle(0, 1.2f, 0);
    const float distance = glm::distance(eye.position(), middle);
    const Vector3 angles = anglesOf(eye.rotation());
    // The limits keep the eye above the point it looks at and short of looking straight down,
    // where turning would become confusing.
    eye.setRotation(rotationFromAngles(std::clamp(signedAngle(angles.x) + turn.y, 1.0f, 80.0f), angles.y + turn.x, 0));
    // Uses the forward direction after the new rotation, so this has to come second. A step of the
    // wheel takes a distance of 10 to 9.
    eye.setPosition(middle - eye.forward() * std::clamp(distance * std::pow(0.9f, nearer), 2.0f, 30.0f));
}
