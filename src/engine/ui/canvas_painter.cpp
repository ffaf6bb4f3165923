// Draws canvases: those of a camera after its picture, overlay canvases at the end.
#include "engine/device/device.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/drawing.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"

// The plane of a canvas in the world, with its lower left corner as origin and pixels as units.
Matrix4 UICanvas::sheet() const
{
    if (m_Kind == Kind::OVERLAY || !isOutermost()) return Matrix4(1);
    Placement sheet = object().world();
    if (sheet.scale.z == 0) sheet.scale.z = 1; // a flat object may have a scale of 0 here, which has no inverse
    if (m_Kind == Kind::WORLD) return sheet.matrix();
    const Rectangle area = rect().area();
    sheet.position = sheet.pointToWorld({area.x, area.y, 0});
    sheet.scale /= scale();
    return sheet.matrix();
}

CanvasPicture& UICanvas::picture()
{
    const UICanvas& outermost = *rect().canvas();
    if (m_Drawn == outermost.m_Changes) return m_Picture;
    m_Drawn = outermost.m_Changes;
    m_Picture.redraw(*this, glm::inverse(outermost.sheet()));
    return m_Picture;
}

// Flat elements don't test depth. Each model has its own depth buffer.
void UICanvas::paint(const View& view)
{
    static DrawList list;
    const Matrix4 sheet = rect().canvas()->sheet();
    bool isOpen = false;
    auto open = [&](Clearing clearing, std::optional<Rectangle> clip = {}) {
        View own = view;
        own.clearing = clearing;
        if (clip) own.clip = {view.area.x + clip->x, view.area.y + clip->y, clip->width, clip->height};
        list.begin(own, {}, Light::shining());
        isOpen = true;
    };
    for (CanvasPicture::Piece& piece : picture().pieces()) {
        if (piece.shapes) {
            if (!isOpen) open(Clearing::Nothing);
            list.add(*piece.shapes, sheet, {0, 0, 0});
            continue;
        }
        if (!piece.model || !piece.model->isActiveAndEnabled()) continue;
        if (isOpen) list.draw(false);
        open(Clearing::Depth, piece.clip);
        Drawing::draw(*piece.model, list);
        list.draw();
        isOpen = false;
    }
    if (isOpen) list.draw(false);
}

namespace {
class Painter : public CanvasPainter {
public:
    Painter() { Drawing::setCanvasPainter(this); }

    void drawOn(Camera& camera) override
    {
        if (!Drawing::isOn()) return;
        View view = camera.view();
        for (UICanvas* canvas : UICanvas::inOrder())
            if (canvas->rect().canvas()->filmedBy() == &camera) canvas->paint(view);
    }
    void drawOverlays() override
    {
        if (!Drawing::isOn()) return tellModels();
        const View view = View::ofPixels(float(device().screen.width), float(device().screen.height));
        for (UICanvas* canvas : UICanvas::inOrder())
            if (canvas->rect().canvas()->isOverlay()) canvas->paint(view);
    }

private:
    // Components of models are told that they are in view, even if nothing is drawn.
    static void tellModels()
    {
        static DrawList list;
        list.begin({});
        for (Renderer* renderer : Renderer::all().running())
            if (renderer->isOnCanvas()) Drawing::draw(*renderer, list);
    }
};
}
static Painter s_Painter;
