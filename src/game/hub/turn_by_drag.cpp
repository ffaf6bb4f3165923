/*
 * Turns the target about y against each sideways movement: 40 pixels to the right give -20
 * degrees.
 */
#include "game/hub/turn_by_drag.h"

#include "engine/math/rotation.h"

DESCRIBE(TurnByDrag) { FIELDS(target); }

void TurnByDrag::OnDrag(PointerEvent& event)
{
    constexpr float DEGREES_PER_PIXEL = 0.5f;
    target->setLocalRotation(rotationFromAngles(0, -event.movement.x * DEGREES_PER_PIXEL, 0) * target->localRotation());
}
