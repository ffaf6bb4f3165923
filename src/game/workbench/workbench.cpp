#include "game/workbench/workbench.h"
#include "engine/math/ray.h"
#include "engine/object/single.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "engine/scene/scenes.h"
#include <limits>
#include <optional>

DESCRIBE(Workbench)
{
    FIELDS(m_Things);
    OPERATIONS(PickAbove, OpenScene);
}

Workbench* Workbench::live() { return Single<Workbench>::live(); }
void Workbench::created() { Single<Workbench>::claim(this); }
void Workbench::destroyed() { Single<Workbench>::release(this); }

void Workbench::Pick(SceneObject* object)
{
    m_Picked = object;
    onPicked();
}

void Workbench::PickAbove()
{
    if (m_Picked && m_Picked.get() != m_Things.get()) Pick(m_Picked->parent());
}

void Workbench::OpenScene(const std::string& name) { Scenes::current().open(name); }

namespace {
// How far a ray goes until it meets a box; none when it passes.
std::optional<float> meets(const Ray& ray, const Box& box)
{
    float enters = 0, leaves = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        const float first = (box.lowest()[axis] - ray.origin[axis]) / ray.direction[axis];
        const float second = (box.highest()[axis] - ray.origin[axis]) / ray.direction[axis];
        enters = std::max(enters, std::min(first, second));
        leaves = std::min(leaves, std::max(first, second));
    }
    if (enters > leaves) return {};
    return enters;
}
}

// The nearest of the things that are drawn under the finger.
void Workbench::PickAt(const Vector2& place)
{
    const Camera& eye = *Camera::main();
    const Rectangle area = eye.pixelRectangle();
    const Ray ray = eye.rayThrough((place - Vector2(area.x, area.y)) / Vector2(area.width, area.height));
    SceneObject* nearest = nullptr;
    float way = 0;
    for (Renderer* renderer : Renderer::all().running()) {
        if (!renderer->object().isBelow(*m_Things)) continue;
        const std::optional<float> hit = meets(ray, renderer->bounds());
        if (!hit || (nearest && *hit >= way)) continue;
        nearest = &renderer->object();
        way = *hit;
    }
    Pick(nearest);
}
