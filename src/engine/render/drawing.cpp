/*
 * Draws a frame in steps: renderers prepare, each active camera fills a DrawList with the
 * renderers in its view and draws it, canvases follow, and the picture is presented. Renderers
 * that pass through draw(Renderer&, DrawList&) are collected in seenNow, which is compared with
 * seenBefore after presenting to find who appeared or vanished. Device work depends on isOn(),
 * while notices and the marking as seen go on without it.
 */
#include "engine/render/drawing.h"

#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/object/notify.h"
#include "engine/object/static.h"
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/notices.h"
#include "engine/render/renderer.h"
#include "engine/time/frame_times.h"

static Static<bool> switchedOn{true};
static CanvasPainter* canvasPainter = nullptr;
static std::vector<Ref<Renderer>> seenBefore, seenNow;

void Drawing::setSwitchedOn(bool on) { switchedOn = on; }
CanvasPainter* Drawing::setCanvasPainter(CanvasPainter* painter) { return std::exchange(canvasPainter, painter); }

int Drawing::steps() { return DrawList::steps; }

bool Drawing::isOn() { return *switchedOn && Graphics::current(); }

void Drawing::frame()
{
    const std::vector<Camera*> cameras = Camera::inOrder();
    for (Renderer* renderer : Renderer::all().running())
        guard(renderer->object(), "beforeCameras", [&] { renderer->beforeCameras(); });

    Graphics* graphics = isOn() ? Graphics::current() : nullptr;
    DrawList::steps = 0;
    if (graphics) graphics->beginFrame();
    for (Camera* camera : cameras) {
        // An empty target means the screen. A destroyed one also tests as empty although
        // instance() is still set; without this check its camera would draw over the screen.
        bool targetHasGone = !camera->target && camera->target.instance();
        if (camera->isActiveAndEnabled() && !targetHasGone) draw(*camera);
    }
    if (canvasPainter) {
        if (graphics) graphics->screen().begin();
        canvasPainter->drawOverlays();
    }
    FrameTimes::spentOn("drawing");
    if (graphics) graphics->present();
    FrameTimes::spentOn("waiting");
    tellWhoIsSeen();
}

void Drawing::draw(Camera& camera)
{
    SceneObject& object = camera.object();
    notify<ICameraHandler>(object, "beforeCulling", [&](ICameraHandler& handler) { handler.beforeCulling(camera); });

    // Culling uses this view. It is fetched again after beforeDrawing, so a change made there
    // reaches the picture but not the choice of renderers.
    View view = camera.view();
    std::vector<Renderer*> seen, unseen;
    for (Renderer* renderer : Renderer::all().running()) {
        if (renderer->isOnCanvas() || !camera.layers.has(renderer->object().layer())) continue;
        guard(renderer->object(), "isInView", [&] {
            if (renderer->isInView(view))
                seen.push_back(renderer);
            else if (renderer->throwsShadow())
                unseen.push_back(renderer);
        });
    }

    notify<ICameraHandler>(object, "beforeDrawing", [&](ICameraHandler& handler) { handler.beforeDrawing(camera); });

    // Kept between cameras and frames, so that its device buffers and shadow map aren't made anew
    // each time.
    static DrawList list;
    view = camera.view();
    if (!camera.target) view.background.a = 1; // nothing lies behind the screen, so it is opaque
    list.begin(view, fog(), Light::shining());
    for (Renderer* renderer : seen) draw(*renderer, list);
    // With nothing seen, no shadow has anything to fall on. Unseen renderers are tested against
    // the sun's view, known only after begin(), and skip draw(Renderer&, DrawList&), so they don't
    // count as visible.
    if (isOn() && list.sun() && !seen.empty()) {
        list.addUnseen();
        for (Renderer* renderer : unseen)
            guard(renderer->object(), "draw", [&] {
                if (renderer->isInView(*list.sun())) renderer->draw(list);
            });
    }
    if (isOn()) {
        RenderTexture& target = camera.target ? *camera.target : Graphics::current()->screen();
        target.begin();
        list.draw();
        // The list holds its own copy of the view, so this must be carried back to the camera.
        camera.sight.hidden = list.view().sight.hidden;
        if (canvasPainter) canvasPainter->drawOn(camera);
        if (camera.target) target.end();
    } else if (canvasPainter) {
        canvasPainter->drawOn(camera);
    }
    notify<ICameraHandler>(object, "afterDrawing", [&](ICameraHandler& handler) { handler.afterDrawing(camera); });
}

void Drawing::draw(Renderer& renderer, DrawList& list)
{
    notify<IDrawHandler>(renderer.object(), "aboutToBeDrawn", [](IDrawHandler& handler) { handler.aboutToBeDrawn(); });
    // The flag lets a renderer that several cameras draw enter seenNow only once.
    if (!std::exchange(renderer.m_Seen, true)) seenNow.push_back(&renderer);
    if (isOn()) guard(renderer.object(), "draw", [&] { renderer.draw(list); });
}

// If A and B were seen in the last frame and B and C in this one, C appeared, A vanished and B
// gets no notice. m_Seen must stay set until the vanished ones are found. References are tested
// again before each notice, because an earlier handler may have destroyed the renderer.
void Drawing::tellWhoIsSeen()
{
    // All flags change before the first notice, because a component may ask about another renderer.
    std::vector<Ref<Renderer>> appeared, vanished;
    for (const Ref<Renderer>& renderer : seenNow)
        if (renderer && !std::exchange(renderer->m_Visible, true)) appeared.push_back(renderer);
    for (const Ref<Renderer>& renderer : seenBefore)
        if (renderer && !renderer->m_Seen && std::exchange(renderer->m_Visible, false)) vanished.push_back(renderer);
    for (const Ref<Renderer>& renderer : seenNow)
        if (renderer) renderer->m_Seen = false;
    seenBefore = std::exchange(seenNow, {});

    for (const Ref<Renderer>& renderer : appeared)
        if (renderer)
            notify<IVisibilityHandler>(renderer->object(), "becameVisible",
                                       [](IVisibilityHandler& handler) { handler.becameVisible(); });
    for (const Ref<Renderer>& renderer : vanished)
        if (renderer)
            notify<IVisibilityHandler>(renderer->object(), "becameInvisible",
                                       [](IVisibilityHandler& handler) { handler.becameInvisible(); });
}

Ref<Texture> Drawing::takePicture()
{
    if (isOn()) return makeAsset<Texture>(Graphics::current()->screen().image());
    Image black(device().screen.width, device().screen.height);
    // A pixel takes four bytes with alpha last, so bytes 3, 7, 11 and so on become 255.
    for (size_t alpha = 3; alpha < black.pixels.size(); alpha += 4) black.pixels[alpha] = 255;
    return makeAsset<Texture>(std::move(black));
}

bool Drawing::savePicture(const std::string& path) { return writeFile(path, writePng(takePicture()->image())); }
