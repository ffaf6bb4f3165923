/*
 * Puts the picture of a canvas layer into the scene's draw list and gives the box around it. The
 * pieces come from the canvas on this object, but the matrix that places them comes from the
 * outermost canvas, so nested layers share its plane.
 */
#include "engine/ui/world_sheet.h"

#include "engine/render/draw_list.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

DESCRIBE(UIWorldSheet) {}

Box UIWorldSheet::bounds()
{
    // The corners are compared axis by axis, so a turned sheet still gets a box that holds all of
    // it.
    const auto corners = UIRect::of(object())->worldCorners();
    return Box::between(glm::min(glm::min(corners[0], corners[1]), glm::min(corners[2], corners[3])),
                        glm::max(glm::max(corners[0], corners[1]), glm::max(corners[2], corners[3])));
}

void UIWorldSheet::draw(DrawList& list)
{
    UICanvas* canvas = object().get<UICanvas>();
    if (!canvas || !canvas->isActiveAndEnabled() || !canvas->isLayer()) return;
    const UICanvas& outermost = *canvas->rect().canvas();
    if (outermost.kind() != UICanvas::Kind::WORLD) return;
    const Matrix4 sheet = outermost.sheet();
    for (CanvasPicture::Piece& piece : canvas->picture().pieces())
        if (piece.shapes) list.add(*piece.shapes, sheet, object().position(), canvas->order(), object().layer());
}
