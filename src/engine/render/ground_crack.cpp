/*
 * Hands the cracks to the draw list as a spot that falls along the object's z axis.
 */
#include "engine/render/ground_crack.h"

#include "engine/object/scene_object.h"
#include "engine/render/draw_list.h"

DESCRIBE(GroundCrack)
{
    FIELDS(halfSize, reach, color, falls);
    OPTIONAL_FIELDS(seen);
}

Box GroundCrack::bounds() { return Box{{0, 0, reach / 2}, {halfSize, halfSize, reach / 2}}.placed(object().world()); }

void GroundCrack::draw(DrawList& list)
{
    const Vector3 place = object().position();
    // Depends only on the place, so the cracks hold still between frames. One metre along x adds
    // 40 radians, about 2.3 beyond six full turns.
    const float turn = 40 * (place.x + place.z);
    list.add({.kind = GroundPaint::Spot::Kind::Cracks,
              .placement = glm::rotate(object().world().matrix(), turn, Vector3(0, 0, 1)),
              .halfSize = Vector2(halfSize),
              .depth = reach,
              .color = {color.r, color.g, color.b, color.a * seen},
              .layers = falls});
}
