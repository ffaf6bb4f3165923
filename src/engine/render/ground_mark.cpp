/*
 * Hands the marked area to the draw list as a spot, with the opening turned into radians.
 */
#include "engine/render/ground_mark.h"

#include "engine/object/scene_object.h"
#include "engine/render/draw_list.h"

DESCRIBE(GroundMark)
{
    FIELDS(reach, color, falls);
    OPTIONAL_FIELDS(halfSize, opening, filled);
}

// A sector can open to all sides of the object, so it needs a square: a half size of 1 by 5
// becomes 5 by 5.
static Vector2 halfBox(const GroundMark& mark) { return mark.opening > 0 ? Vector2(mark.halfSize.y) : mark.halfSize; }

Box GroundMark::bounds() { return Box{{0, 0, reach / 2}, {halfBox(*this), reach / 2}}.placed(object().world()); }

void GroundMark::draw(DrawList& list)
{
    list.add({.kind = GroundPaint::Spot::Kind::Mark,
              .placement = object().world().matrix(),
              .halfSize = halfBox(*this),
              .depth = reach,
              .color = color,
              .layers = falls,
              .opening = glm::radians(opening),
              .filled = filled});
}
