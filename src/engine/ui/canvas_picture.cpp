/*
 * Turns the tree below a canvas into a list of pieces in drawing order, flat shapes and models,
 * that can be painted repeatedly until the canvas changes. `redraw` gathers the fading and
 * clipping from above the canvas, then `draw` walks down depth first. It hands the `Walk` on by
 * value, so what narrows one branch doesn't touch its siblings. Placements along the way depend on
 * `m_ToSheet`, which `redraw` sets first and a mirror replaces while it draws its other element.
 */
#include "engine/ui/canvas_picture.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/group.h"
#include "engine/ui/mirror.h"
#include "engine/ui/rect.h"

// ---- areas

static Rectangle bounds(const Rectangle& area, const Matrix4& placement)
{
    Vector2 lowest(1e30f), highest(-1e30f);
    // All four corners count, because the placement may turn the area. One of 4 by 2 at the
    // origin, turned left by 90 degrees, spans x from -2 to 0 and y from 0 to 4.
    for (const Vector2& corner :
         {Vector2(0, 0), Vector2(area.width, 0), Vector2(0, area.height), Vector2(area.width, area.height)}) {
        const Vector2 point(placement * Vector4(area.x + corner.x, area.y + corner.y, 0, 1));
        lowest = glm::min(lowest, point);
        highest = glm::max(highest, point);
    }
    return {lowest.x, lowest.y, highest.x - lowest.x, highest.y - lowest.y};
}

static bool overlap(const Rectangle& a, const Rectangle& b)
{
    // The comparisons are strict, so areas that only touch don't overlap: with 0 to 10 beside 10
    // to 20, 10 < 10 fails.
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

// To whole pixels, as long as the element stands upright.
static Rectangle snapped(const Rectangle& area, const Matrix4& placement)
{
    const Vector4 &right = placement[0], &up = placement[1], &origin = placement[3];
    // The tests for exact zeros rely on `placementOf`, which clears tiny remainders when it
    // converts to a sheet.
    if (right.x <= 0 || right.y != 0 || right.z != 0 || up.x != 0 || up.y <= 0 || up.z != 0) return area;
    const float left = std::round(right.x * area.x + origin.x), bottom = std::round(up.y * area.y + origin.y);
    // Rounds both edges instead of the width, so that neighbours round a shared edge alike.
    const float end = std::round(right.x * (area.x + area.width) + origin.x),
                top = std::round(up.y * (area.y + area.height) + origin.y);
    // Back to the element's units, as the placement is applied again later. With scale 2 and
    // origin 0.5, x 1 and width 1.2 reach from 2.5 to 4.9, rounded 3 to 5, which gives x 1.25 and
    // width 1.
    return {(left - origin.x) / right.x, (bottom - origin.y) / up.y, (end - left) / right.x, (top - bottom) / up.y};
}

// Cameras that were turned leave tiny angles, which are not meant.
Matrix4 CanvasPicture::placementOf(const SceneObject& object) const
{
    if (m_ToSheet == Matrix4(1)) return object.world().matrix();
    Matrix4 placement = m_ToSheet * object.world().matrix();
    for (int column = 0; column < 3; ++column) {
        // The limit follows the length of the column, so it suits any scale: at length 200, values
        // up to 0.002 become 0. The fourth column, the position, stays as it is.
        const float length = glm::length(Vector3(placement[column])) * 1e-5f;
        for (int row = 0; row < 3; ++row)
            if (std::abs(placement[column][row]) <= length) placement[column][row] = 0;
    }
    return placement;
}

// ---- drawing

void CanvasPicture::redraw(UICanvas& canvas, const Matrix4& toSheet)
{
    m_ToSheet = toSheet;
    // The outermost canvas decides this, whatever kind an inner one has.
    m_TakesModels = canvas.rect().canvas()->kind() != UICanvas::Kind::WORLD;
    // Saved before the pieces are cleared, which would destroy the shapes along with their
    // buffers.
    for (Piece& piece : m_Pieces)
        if (piece.shapes) m_Spare.push_back(std::move(piece.shapes));
    m_Pieces.clear();
    // An inner canvas is faded and clipped by the elements above it.
    std::vector<const UIRect*> above;
    // Starts at the parent, because `draw` narrows by the canvas's own rectangle. Counted twice, a
    // group alpha of 0.5 there would become 0.25.
    for (const SceneObject* at = canvas.object().parent(); at; at = at->parent())
        if (const UIRect* rect = UIRect::of(*at)) above.push_back(rect);
    Walk walk;
    for (size_t i = above.size(); i-- > 0;) narrow(walk, *above[i]);
    draw(canvas.object(), walk);
}

int CanvasPicture::steps() const
{
    int steps = 0;
    for (const Piece& piece : m_Pieces) steps += piece.shapes ? piece.shapes->steps() : 1;
    return steps;
}

Shapes& CanvasPicture::shapes()
{
    // Elements in a row share one piece. After a model a new one begins, otherwise later elements
    // would be painted before the model they should cover.
    if (!m_Pieces.empty() && m_Pieces.back().shapes) return *m_Pieces.back().shapes;
    std::unique_ptr<Shapes> shapes = std::make_unique<Shapes>();
    if (!m_Spare.empty()) {
        shapes = std::move(m_Spare.back());
        m_Spare.pop_back();
        shapes->clear();
    }
    m_Pieces.push_back({std::move(shapes)});
    return *m_Pieces.back().shapes;
}

void CanvasPicture::narrow(Walk& walk, const UIRect& rect) const
{
    // Nested groups multiply: 0.5 inside 0.5 leaves 0.25. A disabled group fades nothing.
    if (const UIGroup* group = rect.group(); group && group->isActiveAndEnabled())
        walk.alpha *= clamp01(group->alpha());
    if (!rect.clips()) return;
    const Rectangle own = bounds(rect.area(), placementOf(rect.object()));
    // Until something clips, `walk.clip` means nothing and must not be combined with.
    walk.clip = walk.isClipped ? common(walk.clip, own) : own;
    walk.isClipped = true;
}

void CanvasPicture::draw(SceneObject& object, Walk walk)
{
    // Parts of a model may be switched on without telling the canvas. So all of them are listed, and checked when they
    // are drawn.
    if (const UIRect* rect = UIRect::of(object)) {
        if (!object.isActive()) return;
        narrow(walk, *rect);
        // Leaves out the whole branch, since children start from this alpha and clip.
        if (walk.alpha <= 0 || (walk.isClipped && (walk.clip.width <= 0 || walk.clip.height <= 0))) return;
        if (!rect->elements().empty()) drawElements(*rect, walk);
    }
    for (size_t i = 0; m_TakesModels && i < object.componentCount(); ++i)
        if (object.component(i).concreteType().isA(Renderer::type())) {
            auto& renderer = static_cast<Renderer&>(object.component(i));
            // The painter finds the models of canvases by this flag when drawing is off.
            renderer.setOnCanvas(true);
            m_Pieces.push_back({nullptr, &renderer, walk.isClipped ? std::optional(walk.clip) : std::nullopt});
        }
    for (size_t i = 0; i < object.childCount(); ++i) {
        SceneObject& child = *object.child(i);
        const UIRect* rect = UIRect::of(child);
        // Children without a rectangle are walked too, as they may be parts of a model. A layer of
        // its own has its own picture and would appear twice.
        if (!rect || !rect->isLayerOfItsOwn()) draw(child, walk);
    }
}

void CanvasPicture::drawElements(const UIRect& rect, const Walk& walk)
{
    const Matrix4 placement = placementOf(rect.object());
    const Rectangle area = rect.area();
    if (walk.isClipped) {
        // Texts and outlines may reach beyond their rectangle.
        const Rectangle own = bounds(area, placement);
        // Tests an area twice as large around the same centre: x 100 with width 40 becomes 80 to
        // 160. Only this object's elements are skipped; its children are still visited.
        if (!overlap({own.x - own.width / 2, own.y - own.height / 2, own.width * 2, own.height * 2}, walk.clip)) return;
    }
    for (UIElement* element : rect.elements()) {
        if (!element->isEnabled() || element->isMarked()) continue;
        if (typeid(*element) == typeid(UIMirror)) {
            // Draws the other element as if it stood where the mirror is.
            const auto& mirror = static_cast<const UIMirror&>(*element);
            const Matrix4 toSheet = m_ToSheet;
            if (UIRect* other = mirror.shown()) {
                // Read from the right: from the world into the other element's space, fitted, then
                // to the mirror's place. Everything below the other element keeps its position
                // relative to it.
                m_ToSheet = placement * mirror.fit() * glm::inverse(other->object().world().matrix());
                draw(other->object(), walk);
            }
            m_ToSheet = toSheet;
            continue;
        }
        // Asked for again for each element, because a mirror before it may have added models.
        Shapes& shapes = this->shapes();
        if (walk.isClipped)
            shapes.setClip(walk.clip);
        else
            shapes.setNoClip();
        shapes.setMaterial(element->m_Material);
        UIBrush brush{snapped(area, placement), shapes, placement, walk.alpha};
        element->draw(brush);
    }
}
