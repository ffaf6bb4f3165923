/*
 * Keeps the running canvases and answers how large they are, where they stand, which is in front
 * and what lies under a point. A size is measured when it is asked for: a view size of 0 means
 * that this is due, fieldsWritten sets it back to 0 and measure fills it. Points become rays
 * through the camera, or straight through the screen without one, and the search goes over inOrder
 * backwards, from the topmost canvas down. layOut gathers the changes: it follows screen and
 * camera, settles scroll views and then tells each running renderer its canvas.
 */
#include "engine/ui/canvas.h"

#include "engine/device/device.h"
#include "engine/math/numbers.h"
#include "engine/object/world.h"
#include "engine/render/camera.h"
#include "engine/ui/element.h"
#include "engine/ui/group.h"
#include "engine/ui/rect.h"
#include "engine/ui/scaler.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/world_sheet.h"

DESCRIBE_AS(UICanvas, "Canvas", __COUNTER__)
{
    FIELD_NAMED(kind, m_Kind);
    FIELD_NAMED(order, m_Order);
    FIELD_NAMED(scale, m_Scale);
    OPTIONAL_FIELD_NAMED(camera, m_Camera);
    FIELD_NAMED(distance, m_Distance);
    NEEDS(UIRect);
}

static std::vector<UICanvas*> s_Canvases; // running ones

const std::vector<UICanvas*>& UICanvas::all() { return s_Canvases; }

UIRect& UICanvas::rect() const { return *UIRect::of(object()); }

void UICanvas::joined() { rect().m_Canvas = this; }

UICanvas::~UICanvas()
{
    std::erase(s_Canvases, this);
    if (UIRect* rect = UIRect::of(object()); rect && rect->m_Canvas == this) rect->m_Canvas = nullptr;
}

void UICanvas::enabled()
{
    s_Canvases.push_back(this);
    fieldsWritten();
}

void UICanvas::disabled()
{
    std::erase(s_Canvases, this);
    fieldsWritten();
}

// Called when a canvas may have become a separate one, or an inner one.
void UICanvas::parentChanged() { fieldsWritten(); }

void UICanvas::fieldsWritten()
{
    m_ViewSize = {0, 0};
    standInScene();
    rect().fieldsWritten();
    lookChanged();
}

// In the scene, canvases that are drawn separately have a place of their own between other things.
void UICanvas::standInScene()
{
    if (isActiveAndEnabled() && isLayer() && rect().canvas()->m_Kind == Kind::WORLD && !object().get<UIWorldSheet>())
        object().add<UIWorldSheet>();
}

void UICanvas::setKind(Kind kind)
{
    m_Kind = kind;
    fieldsWritten();
}

void UICanvas::setOrder(int order)
{
    if (m_Order == order) return;
    m_Order = order;
    standInScene();
    lookChanged();
    rect().lookChanged();
}

bool UICanvas::isOutermost() const
{
    for (const SceneObject* at = object().parent(); at; at = at->parent())
        if (const UIRect* rect = UIRect::of(*at); rect && rect->m_Canvas) return false;
    return true;
}

// ---- size

Vector2 UICanvas::viewSize() const
{
    const Camera* camera = filmedBy();
    if (!camera) return {device().screen.width, device().screen.height};
    const Rectangle pixels = camera->pixelRectangle();
    return {pixels.width, pixels.height};
}

void UICanvas::measure() const
{
    if (m_ViewSize.x > 0) return;
    // Stored before the scaler runs: if Handle() asks this canvas for its size or scale, it finds
    // the canvas measured and does not start over.
    m_ViewSize = viewSize();
    m_Size = m_ViewSize / m_Scale;
    if (UIScaler* scaler = object().get<UIScaler>()) scaler->Handle();
}

float UICanvas::scale() const
{
    if (!givesSize()) return isOutermost() ? m_Scale : rect().canvas()->scale();
    measure();
    return m_Scale;
}

Vector2 UICanvas::size() const
{
    if (!givesSize()) return rect().size();
    measure();
    return m_Size;
}

void UICanvas::setScale(float scale)
{
    // Written this way round, the test also turns away NaN.
    if (!(scale > 0)) return;
    const Vector2 view = viewSize();
    // The same scale still has work to do when the view has changed: at scale 2, a view of 1920 by
    // 1080 gives 960 by 540, and a turned one 540 by 960.
    if (scale == m_Scale && view / scale == m_Size) return;
    m_Scale = scale;
    m_Size = view / scale;
    m_ViewSize = view;
    rect().forget();
    lookChanged();
}

Placement UICanvas::placement() const
{
    // Comes first because it also measures a canvas that gives its size, and m_ViewSize is used
    // below.
    const float scale = this->scale();
    const Camera* camera = filmedBy();
    if (!camera) return {Vector3(m_ViewSize * rect().pivot(), 0), NO_ROTATION, {scale, scale, scale}};
    const Placement& eye = camera->object().world();
    // How much the camera sees from bottom to top at this distance. With a field of view of 60
    // degrees and a distance of 10 that is 2 * 10 * tan(30 degrees), about 11.55, so at 1080
    // pixels one pixel covers about 0.0107. The canvas thus fills the view whatever its distance.
    const float height = camera->orthographic ? camera->halfHeight * 2
                                              : 2 * m_Distance * std::tan(camera->fieldOfView * DEGREES_TO_RADIANS / 2);
    const float pixel = height / std::max(m_ViewSize.y, 1.0f);
    // Measured from the middle of the view, where the camera looks: a pivot of 0.5 gives no
    // offset.
    const Vector2 aside = (rect().pivot() - 0.5f) * m_ViewSize * pixel;
    return {eye.position + eye.rotation * Vector3(aside, m_Distance), eye.rotation, Vector3(pixel * scale)};
}

void UICanvas::followCamera()
{
    const Placement wanted = placement();
    // Only a real difference is passed on, so a camera at rest does not mark the place as changed
    // in each frame.
    const Placement& present = object().local();
    if (wanted.position != present.position || wanted.rotation != present.rotation || wanted.scale != present.scale)
        rect().placeChanged();
}

void UICanvas::setCamera(Camera* camera)
{
    m_Camera = camera;
    fieldsWritten();
}

// ---- points

Camera* UICanvas::camera() const
{
    if (m_Kind == Kind::OVERLAY) return nullptr;
    // A canvas of kind CAMERA that has no camera gets null; only the kinds besides it and OVERLAY
    // fall back to the main camera.
    return m_Camera || m_Kind == Kind::CAMERA ? m_Camera.get() : Camera::main();
}

// Through a point of the screen into whatever stands behind it.
Ray UICanvas::rayThrough(const Vector2& screenPoint) const
{
    const Camera* camera = this->camera();
    return camera ? camera->rayThroughPixel(screenPoint) : Ray{Vector3(screenPoint, 0), FORWARD};
}

static bool meets(const Ray& ray, const UIRect& element, Vector2& local)
{
    const Placement& world = element.object().world();
    const Vector3 normal = world.directionToWorld(FORWARD);
    const float slope = glm::dot(normal, ray.direction);
    // A plane seen edge-on has no useful point, and a scale of 0 cannot be undone by pointToLocal.
    if (std::abs(slope) < 1e-4f || world.scale.x == 0 || world.scale.y == 0) return false;
    // The way along the ray is the distance from its origin to the plane, measured along the
    // normal, divided by the slope.
    local = Vector2(
        world.pointToLocal(ray.origin + ray.direction * (glm::dot(normal, world.position - ray.origin) / slope)));
    return true;
}

bool UICanvas::toLocal(const UIRect& element, const Vector2& screenPoint, Vector2& local)
{
    const UICanvas* canvas = element.canvas();
    return meets(canvas ? canvas->rayThrough(screenPoint) : Ray{Vector3(screenPoint, 0), FORWARD}, element, local);
}

Vector2 UICanvas::toScreen(const UIRect& element, const Vector2& local)
{
    const Vector3 point = element.object().world().pointToWorld(Vector3(local, 0));
    const UICanvas* canvas = element.canvas();
    const Camera* camera = canvas ? canvas->camera() : nullptr;
    return Vector2(camera ? camera->toScreen(point) : point);
}

// ---- order and hits

static bool standsBefore(const SceneObject* a, const SceneObject* b)
{
    if (a == b) return false;
    auto depth = [](const SceneObject* at) {
        int depth = 0;
        for (; at->parent(); at = at->parent()) ++depth;
        return depth;
    };
    int depthA = depth(a), depthB = depth(b);
    const bool aIsDeeper = depthA > depthB;
    // The deeper object climbs to the level of the other. If they meet, one is an ancestor of the
    // other; if not, both climb until they have the same parent, where the sibling position
    // decides.
    for (; depthA > depthB; --depthA) a = a->parent();
    for (; depthB > depthA; --depthB) b = b->parent();
    if (a == b) return !aIsDeeper; // parents first
    while (a->parent() != b->parent()) {
        a = a->parent();
        b = b->parent();
    }
    if (a->parent() || a->scene() == b->scene()) return a->siblingPosition() < b->siblingPosition();
    // Canvases from scenes that were opened earlier lie below.
    const std::vector<Scene*> scenes = World::current().scenes();
    auto place = [&](const SceneObject* root) {
        return std::find(scenes.begin(), scenes.end(), root->scene()) - scenes.begin();
    };
    // A root whose scene is not in the list gets the place scenes.size(), which the remainder
    // turns into 0. With two scenes, places 0, 1 and 2 become 1, 2 and 0, so such a root lies
    // below both.
    return (place(a) + 1) % ptrdiff_t(scenes.size() + 1) < (place(b) + 1) % ptrdiff_t(scenes.size() + 1);
}

// Backmost first.
std::vector<UICanvas*> UICanvas::inOrder()
{
    struct Entry {
        ptrdiff_t rank;
        UICanvas* canvas;
    };
    std::vector<Entry> entries;
    const std::vector<Camera*> cameras = Camera::inOrder();
    for (UICanvas* canvas : s_Canvases) {
        if (!canvas->isLayer()) continue;
        const UICanvas& outermost = *canvas->rect().canvas();
        if (!outermost.isEnabled() || outermost.m_Kind == Kind::WORLD) continue;
        // What lies over everything has no camera and so comes last.
        const auto camera = std::find(cameras.begin(), cameras.end(), outermost.filmedBy());
        entries.push_back({camera - cameras.begin(), canvas});
    }
    // The camera decides first, so an order number counts only between canvases of the same rank;
    // equal ones fall back to their places in the tree.
    std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
        if (a.rank != b.rank) return a.rank < b.rank;
        if (a.canvas->m_Order != b.canvas->m_Order) return a.canvas->m_Order < b.canvas->m_Order;
        return standsBefore(&a.canvas->object(), &b.canvas->object());
    });
    std::vector<UICanvas*> canvases;
    for (const Entry& entry : entries) canvases.push_back(entry.canvas);
    return canvases;
}

static bool contains(const UIRect& rect, const Ray& ray)
{
    Vector2 local;
    return meets(ray, rect, local) && rect.area().contains(local);
}

// Topmost first; stops when `found` answers true.
template<class Wanted, class Found>
static bool search(const SceneObject& object, const Ray& ray, const Wanted& wanted, const Found& found)
{
    if (!object.isActive()) return false;
    const UIRect* rect = UIRect::of(object);
    // A miss here drops the whole branch, the elements of this rectangle included.
    if (rect && rect->clips() && !contains(*rect, ray)) return false;
    // Later siblings lie over earlier ones and children over their parents, so the search runs
    // backwards and enters children before the elements of this rectangle.
    for (size_t i = object.childCount(); i-- > 0;) {
        const UIRect* child = UIRect::of(*object.child(i));
        // Children that are layers of their own are left out, because searchAll reaches them
        // through inOrder at their own rank.
        if (!(child && child->isLayerOfItsOwn()) && search(*object.child(i), ray, wanted, found)) return true;
    }
    if (!rect) return false;
    for (size_t i = rect->elements().size(); i-- > 0;) {
        UIElement* element = rect->elements()[i];
        if (wanted(*element) && contains(*rect, ray) && found(*element)) return true;
    }
    return false;
}

// Whether the canvas can be seen at this point: its camera may be off, film into a texture or fill only a part of the
// screen.
bool UICanvas::takesPointer(const Vector2& screenPoint) const
{
    const Camera* camera = filmedBy();
    if (!isSeen()) return false;
    return !camera || (!camera->target && camera->pixelRectangle().contains(screenPoint));
}

template<class Wanted, class Found>
void UICanvas::searchAll(const Vector2& screenPoint, const Wanted& wanted, const Found& found)
{
    const std::vector<UICanvas*> canvases = inOrder();
    for (size_t i = canvases.size(); i-- > 0;) {
        const UICanvas& outermost = *canvases[i]->rect().canvas();
        if (!outermost.takesPointer(screenPoint)) continue;
        const Ray ray = outermost.rayThrough(screenPoint);
        bool isClipped = false;
        // The search starts at the canvas itself, so the clipping rectangles above an inner canvas
        // have to be asked here.
        for (const SceneObject* at = canvases[i]->object().parent(); at && !isClipped; at = at->parent())
            if (const UIRect* rect = UIRect::of(*at)) isClipped = rect->clips() && !contains(*rect, ray);
        if (!isClipped && search(canvases[i]->object(), ray, wanted, found)) return;
    }
}

UIElement* UICanvas::hit(const Vector2& screenPoint)
{
    UIElement* topmost = nullptr;
    auto takesPointer = [](const UIElement& element) { return element.takesPointer(); };
    searchAll(screenPoint, takesPointer, [&](UIElement& element) {
        topmost = &element;
        return true;
    });
    return topmost;
}

std::vector<UIElement*> UICanvas::elementsAt(const Vector2& screenPoint)
{
    std::vector<UIElement*> all;
    auto isDrawn = [](const UIElement& element) { return element.isEnabled(); };
    searchAll(screenPoint, isDrawn, [&](UIElement& element) {
        all.push_back(&element);
        // Answering false keeps the search going, so all elements are gathered, topmost first.
        return false;
    });
    return all;
}

bool UICanvas::isSeen() const { return isActiveAndEnabled() && (!filmedBy() || filmedBy()->isActiveAndEnabled()); }

bool UICanvas::isShown(const SceneObject& object)
{
    const UIRect* rect = UIRect::of(object);
    const UICanvas* canvas = rect ? rect->canvas() : nullptr;
    return object.isActive() && (!rect || (canvas && canvas->isSeen()));
}

// ---- frames

// The canvas that draws this object; none for objects in the scene.
static UICanvas* canvasOf(const SceneObject& object)
{
    for (const SceneObject* at = &object; at; at = at->parent())
        if (const UIRect* rect = UIRect::of(*at)) {
            // The nearest rectangle decides, so a model without one belongs to the canvas of the
            // element it hangs under.
            UICanvas* canvas = rect->canvas();
            return canvas && canvas->kind() != UICanvas::Kind::WORLD ? canvas : nullptr;
        }
    return nullptr;
}

void UICanvas::layOut()
{
    bool changed = false;
    const std::vector<UICanvas*> canvases = s_Canvases; // a copy, because scalers may switch canvases
    for (UICanvas* canvas : canvases) {
        if (!canvas->isActiveAndEnabled()) continue;
        if (canvas->givesSize()) {
            // The screen or the camera's part of it has another size now; fieldsWritten makes the
            // next question measure again.
            if (canvas->m_ViewSize != canvas->viewSize()) canvas->fieldsWritten();
            if (UIScaler* scaler = canvas->object().get<UIScaler>()) scaler->Handle();
            if (canvas->filmedBy()) canvas->followCamera();
        }
        changed |= std::exchange(canvas->m_ChangedSinceLayout, false);
    }
    if (changed) UIScrollView::settleAll();
    static uint32_t renderersKnown = 0;
    // New renderers are noticed by the count of arrivals, so one that was just added learns its
    // canvas even when no canvas changed.
    changed |= std::exchange(renderersKnown, Renderer::all().arrivals()) != Renderer::all().arrivals();
    if (!changed) return;
    for (Renderer* renderer : Renderer::all().running()) {
        UICanvas* canvas = canvasOf(renderer->object());
        if (canvas && !renderer->isOnCanvas()) canvas->lookChanged(); // a model was added somewhere below the canvas
        renderer->setOnCanvas(canvas);
    }
}
