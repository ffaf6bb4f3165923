/*
 * Passes a round shadow to the draw list as a box that reaches forward from its object.
 */
#include "engine/render/blob_shadow.h"

#include "engine/object/scene_object.h"
#include "engine/render/draw_list.h"

DESCRIBE(BlobShadow) { FIELDS(halfSize, reach, darkness, falls); }

// The centre lies half the reach ahead: a reach of 10 covers z from 0 to 10.
Box BlobShadow::bounds() { return Box{{0, 0, reach / 2}, {halfSize, halfSize, reach / 2}}.placed(object().world()); }

void BlobShadow::draw(DrawList& list)
{
    list.add({.placement = object().world().matrix(),
              .halfSize = Vector2(halfSize),
              .depth = reach,
              .color = {0, 0, 0, darkness},
              .layers = falls});
}
