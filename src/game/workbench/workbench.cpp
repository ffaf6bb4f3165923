/*
 * Keeps track of the one object that is picked in the room, finds the object under a place on the
 * screen and draws a mark around the picked one. Changes of the pick go through Pick, which raises
 * onPicked so that tools can follow. Finding works with a ray from the main camera against the
 * bounding boxes of running renderers, not against their exact shapes. The mark is hooked to the
 * drawing of wires while the component is enabled.
 */
#include "game/workbench/workbench.h"
#include "engine/math/ray.h"
#include "engine/object/single.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/wires.h"
#include "engine/ui/theme.h"
#include <limits>
#include <optional>

DESCRIBE(Workbench)
{
    FIELDS(m_Things);
    OPERATIONS(PickAbove);
}

Workbench* Workbench::live() { return Single<Workbench>::live(); }
void Workbench::created() { Single<Workbench>::claim(this); }
void Workbench::destroyed() { Single<Workbench>::release(this); }

void Workbench::Pick(SceneObject* object)
{
    m_Picked = object;
    // Raised even if the same object is picked again or none is.
    onPicked();
}

void Workbench::PickAbove()
{
    // Climbing ends at the holder of the things, which can itself be picked this way.
    if (m_Picked && m_Picked.get() != m_Things.get()) Pick(m_Picked->parent());
}

namespace {
// How far a ray goes until it meets a box; none when it passes.
std::optional<float> meets(const Ray& ray, const Box& box)
{
    // Intersects the stretches in which the ray is between the two planes of an axis. Stretches of
    // 2 to 5, 3 to 6 and 1 to 9 leave 3 to 5, so it hits at 3. Starting at 0 gives 0 for a ray
    // that begins inside and rules out boxes behind it.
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

SceneObject* Workbench::SeenAt(const Vector2& place) const
{
    const Ray ray = Camera::main()->rayThroughPixel(place);
    SceneObject* nearest = nullptr;
    float way = 0;
    for (Renderer* renderer : Renderer::all().running()) {
        if (!renderer->object().isBelow(*m_Things)) continue;
        const std::optional<float> hit = meets(ray, renderer->bounds());
        if (!hit || (nearest && *hit >= way)) continue;
        nearest = &renderer->object();
        way = *hit;
    }
    return nearest;
}

void Workbench::PickAt(const Vector2& place)
{
    SceneObject* seen = SeenAt(place);
    // Inside the picked thing the press goes straight to the part that was hit. Otherwise the loop
    // below climbs to the whole thing, or ends with null, which lets go.
    if (seen && m_Picked && seen->isBelow(*m_Picked)) return Pick(seen);
    while (seen && seen->parent() != m_Things.get()) seen = seen->parent();
    Pick(seen);
}

// ---- the mark around it

void Workbench::enabled() { Wires::onDraw().add(this, &Workbench::MarkPicked); }
void Workbench::disabled() { Wires::onDraw().remove(this, &Workbench::MarkPicked); }

// Marks the corners of a box, so that it isn't mistaken for a collider.
void Workbench::MarkPicked(Wires& wires) const
{
    if (!m_Picked) return;
    std::optional<Box> around;
    for (MeshRenderer* renderer : m_Picked->getBelow<MeshRenderer>(false))
        around = around ? around->with(renderer->bounds()) : renderer->bounds();
    // A thing without meshes gets a box without size at its position, and the margin below still
    // makes that visible.
    Box box = around.value_or(Box{m_Picked->position(), {0, 0, 0}});
    box.extents += 0.06f;
    wires.color = Theme::current().color("accent");
    for (int corner = 0; corner < 8; ++corner) {
        // The three bits of the number choose the signs: 5 is binary 101 and gives 1, -1, 1.
        const Vector3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        for (const Vector3& axis : {RIGHT, UP, FORWARD})
            wires.ray(box.center + box.extents * side, axis * box.extents * side * -0.3f);
    }
}
