/*
 * Works out how large a rectangle is and where it lies, only when somebody asks. m_Known holds a
 * bit each for width, height and place; length() fills the first two from the canvas, the layout
 * above, the contents, the ratio or the anchors, and settle() then turns size and corner or
 * anchors into the object's placement. Setters drop what they touch through forget(),
 * sizeChanged() or placeChanged() and ask the canvas to draw again. Lengths depend on those above
 * and, with a fit, on those below, so forgetting spreads both ways.
 */
#include "engine/ui/rect.h"

#include "engine/ui/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"

DESCRIBE_AS(UIRect, "Rect", __COUNTER__)
{
    FIELD_NAMED(anchorMin, m_AnchorMin);
    FIELD_NAMED(anchorMax, m_AnchorMax);
    FIELD_NAMED(pivot, m_Pivot);
    FIELD_NAMED(at, m_AnchoredPosition);
    FIELD_NAMED(sizeOffset, m_SizeOffset);
    FIELD_NAMED(preferred, m_PreferredSize);
    FIELD_NAMED(fit, m_Fit);
    FIELD_NAMED(ratio, m_Ratio);
    FIELD_NAMED(clip, m_Clips);
}

void UIRect::joined() { object().setDriver(this); }

UIRect::~UIRect()
{
    if (object().driver() == this) object().setDriver(nullptr);
}

UIRect* UIRect::parent() const
{
    for (const SceneObject* at = object().parent(); at; at = at->parent())
        if (UIRect* rect = of(*at)) return rect;
    return nullptr;
}

// Only a direct child is arranged; parent() may have skipped objects without a rectangle.
static bool standsIn(const SceneObject& object, const UIRect* rect)
{
    return rect && &rect->object() == object.parent();
}

UICanvas* UIRect::canvas() const
{
    UICanvas* outermost = nullptr;
    for (const SceneObject* at = &object(); at; at = at->parent())
        if (const UIRect* rect = of(*at); rect && rect->m_Canvas) outermost = rect->m_Canvas;
    return outermost;
}

// ---- what is known

void UIRect::forget()
{
    // Where nothing is known the walk ends, which counts on everything below having been forgotten
    // at the same time.
    if (!m_Known) return;
    m_Known = 0;
    if (m_Layout) m_Layout->m_Arranged = 0;
    object().drivenPlacementIsOld();
    forgetBelow(object());
}

void UIRect::forgetBelow(const SceneObject& object)
{
    for (size_t i = 0; i < object.childCount(); ++i) {
        if (UIRect* child = of(*object.child(i)))
            child->forget();
        else
            forgetBelow(*object.child(i));
    }
}

// Also concerns a layout above, and rectangles whose size follows their contents.
void UIRect::sizeChanged()
{
    // Climbs while a layout arranges the rectangle and stops at the first one that does not fit
    // its contents. A label in a fixed row ends at the row; if the row fits its contents and
    // stands in a fixed column, the column arranges anew.
    UIRect* top = this;
    while (top->arranger()) {
        top = top->parent();
        if (top->m_Fit == Fit::NONE) break;
    }
    if (top != this && top->m_Fit == Fit::NONE)
        top->m_Layout->forget(); // it keeps its own size and only arranges its children again
    else
        top->forget();
    lookChanged();
}

void UIRect::contentChanged()
{
    if (m_Fit != Fit::NONE) return sizeChanged();
    lookChanged();
}

bool UIRect::isLayerOfItsOwn() const { return m_Canvas && m_Canvas->isActiveAndEnabled() && m_Canvas->isLayer(); }

void UIRect::lookChanged()
{
    if (UICanvas* drawn = canvas()) drawn->lookChanged();
}

void UIRect::parentChanged()
{
    forget();
    lookChanged();
    if (m_Canvas) m_Canvas->parentChanged();
    UIGroup::tellBelow(object());
}

void UIRect::childrenChanged()
{
    if (m_Layout && m_Layout->isOn()) {
        m_Layout->forget();
        if (m_Fit != Fit::NONE) sizeChanged();
    }
    lookChanged();
}

void UIRect::fieldsWritten()
{
    m_Known |= PLACE; // or forget() would leave out the children
    forget();
    sizeChanged();
}

const UILayout* UIRect::arranger() const
{
    const UIRect* above = parent();
    return standsIn(object(), above) && above->m_Layout && above->m_Layout->isOn() ? above->m_Layout : nullptr;
}

float UIRect::length(int axis) const
{
    const uint8_t bit = axis == 0 ? WIDTH : HEIGHT;
    if (m_Known & bit) return m_Size[axis];
    if (m_Canvas && m_Canvas->givesSize()) {
        m_Size = m_Canvas->size();
        m_Known |= WIDTH | HEIGHT;
        return m_Size[axis];
    }
    const UIRect* above = parent();
    const float outer = above ? above->length(axis) : 0;
    if (const UILayout* layout = arranger()) {
        // Normally fills m_Size through arrange(). It returns without doing so if the layout is
        // already at work on this axis; then the rectangle's own values below decide.
        layout->arrange(axis);
        if (m_Known & bit) return m_Size[axis];
    }
    // An offset of -20 between anchors 0 and 1 in an outer length of 300 gives 280; with equal
    // anchors the offset is the length.
    float length = m_SizeOffset[axis] + (m_AnchorMax[axis] - m_AnchorMin[axis]) * outer;
    if (fits(axis))
        length = contentLength(axis);
    else if (m_Ratio > 0 && widthFollowsHeight() == (axis == 0))
        length = axis == 0 ? height() * m_Ratio : width() / m_Ratio;
    m_Size[axis] = length;
    m_Known |= bit;
    return length;
}

// Decides which axis the ratio derives, so that length() never asks both from each other: with a
// ratio of 2, a height of 50 gives a width of 100 if this holds, otherwise a width of 100 gives a
// height of 50.
bool UIRect::widthFollowsHeight() const { return stretches(1) && !stretches(0) && m_Fit == Fit::NONE; }

float UIRect::contentLength(int axis) const
{
    if (m_Layout && m_Layout->isOn()) return m_Layout->measure(axis);
    float length = 0;
    for (const UIElement* element : m_Elements)
        if (element->isEnabled()) length = std::max(length, element->preferredLength(axis));
    return length;
}

float UIRect::wantedLength(int axis) const
{
    if (m_PreferredSize[axis] >= 0) return m_PreferredSize[axis];
    if (fits(axis)) return contentLength(axis);
    if (m_Ratio > 0 && axis == 1) return width() / m_Ratio;
    // A stretching child wants nothing, as its length would come from the room that the layout is
    // still dividing.
    return stretches(axis) ? 0 : m_SizeOffset[axis];
}

void UIRect::arrange(int axis, float corner, float length) const
{
    m_Corner[axis] = corner;
    m_Size[axis] = length;
    m_Known |= axis == 0 ? WIDTH : HEIGHT;
}

// ---- place

Vector2 UIRect::anchorPoint() const
{
    const UIRect* above = parent();
    if (!above) return {0, 0};
    const Rectangle area = above->area();
    const Vector2 fraction = m_AnchorMin + (m_AnchorMax - m_AnchorMin) * m_Pivot;
    return Vector2(area.x, area.y) + fraction * Vector2(area.width, area.height);
}

void UIRect::settle()
{
    if (m_Known & PLACE) return;
    const Vector2 size = this->size(); // reading the size also lets a layout above set the corner
    m_Known |= PLACE;
    Placement placement = object().local();
    if (m_Canvas && m_Canvas->givesSize())
        placement = m_Canvas->placement();
    else {
        Vector2 position;
        if (const UIRect* above = parent(); above && above->m_ScrollView && above->m_ScrollView->content() == this)
            position = Vector2(above->area().x, above->area().y) + above->m_ScrollView->corner() +
                       m_Pivot * size * Vector2(placement.scale);
        else if (arranger()) {
            const Rectangle area = parent()->area();
            // The object's position lies at its pivot: corner (10, 70) and size (100, 30) with a
            // pivot of (0.5, 0.5), in a parent area that starts at (0, 0), give (60, 85).
            position = Vector2(area.x, area.y) + m_Corner + m_Pivot * size;
        } else
            position = anchorPoint() + m_AnchoredPosition;
        placement.position = Vector3(position, placement.position.z);
    }
    object().setDrivenPlacement(placement);
}

void UIRect::placementWritten()
{
    // The written place is kept, with respect to the anchors, unless a layout decides.
    m_Known |= PLACE;
    // The reverse of the last case in settle(), so that a later settling comes to the written
    // place again.
    m_AnchoredPosition = Vector2(object().local().position) - anchorPoint();
    // settle() returns at once now that PLACE is set, so the size it would have read is worked out
    // here.
    size();
    if (arranger())
        placeChanged();
    else if (!m_Canvas || !m_Canvas->isInScene()) // a canvas that moves through the scene need not be drawn again
        lookChanged();
}

Vector2 UIRect::anchoredPosition() const
{
    return arranger() ? Vector2(object().local().position) - anchorPoint() : m_AnchoredPosition;
}

void UIRect::setAnchoredPosition(const Vector2& position)
{
    if (m_AnchoredPosition == position) return;
    m_AnchoredPosition = position;
    placeChanged();
}

void UIRect::placeChanged()
{
    if (m_Known & PLACE) {
        // Lengths and everything below stay known, since children are placed relative to this
        // rectangle.
        m_Known &= ~PLACE;
        object().drivenPlacementIsOld();
    }
    lookChanged();
}

void UIRect::setAnchors(const Vector2& lowest, const Vector2& highest)
{
    m_AnchorMin = lowest;
    m_AnchorMax = highest;
    forget();
    sizeChanged();
}

void UIRect::setPivot(const Vector2& pivot)
{
    m_Pivot = pivot;
    placeChanged();
    // Children are placed relative to the pivot.
    if (m_Layout) m_Layout->m_Arranged = 0;
    // The layout's bits had to go together with those of the children; otherwise arrange() would
    // return early and leave them without lengths.
    forgetBelow(object());
}

void UIRect::setSizeOffset(const Vector2& offset)
{
    if (m_SizeOffset == offset) return;
    m_SizeOffset = offset;
    // Needed besides sizeChanged(), which may only tell the layout above, and that one stops early
    // if it has arranged nothing.
    forget();
    sizeChanged();
}

void UIRect::setSize(const Vector2& size)
{
    const UIRect* above = parent();
    const Vector2 outer = above ? above->size() : Vector2(0, 0);
    setSizeOffset(size - (m_AnchorMax - m_AnchorMin) * outer);
    // A layout decides the lengths itself; the offset is then a wish that wantedLength() reads on
    // axes that do not stretch.
    if (arranger()) return;
    // Takes the given length exactly, without the rounding of the anchors' fractions. Contents and ratio still have
    // priority.
    for (int axis : {0, 1})
        if (std::abs(length(axis) - size[axis]) < 0.001f) m_Size[axis] = size[axis];
}

Rectangle UIRect::area() const
{
    const Vector2 size = this->size();
    // The origin is the pivot: 200 by 100 with a pivot of (0.5, 0) reaches from -100 to 100 and
    // from 0 to 100.
    return {-m_Pivot.x * size.x, -m_Pivot.y * size.y, size.x, size.y};
}

std::array<Vector3, 4> UIRect::worldCorners() const
{
    const Rectangle area = this->area();
    const Placement& world = object().world();
    auto corner = [&](float x, float y) { return world.pointToWorld({x, y, 0}); };
    return {corner(area.x, area.y), corner(area.x, area.y + area.height),
            corner(area.x + area.width, area.y + area.height), corner(area.x + area.width, area.y)};
}

bool UIRect::contains(const Vector3& worldPoint) const
{
    const Placement& world = object().world();
    // A scale of 0 cannot be undone by pointToLocal().
    if (world.scale.x == 0 || world.scale.y == 0) return false;
    return area().contains(Vector2(world.pointToLocal(worldPoint)));
}

// ---- wishes

void UIRect::setPreferredSize(const Vector2& size)
{
    if (m_PreferredSize == size) return;
    m_PreferredSize = size;
    sizeChanged();
}

void UIRect::setFit(Fit fit)
{
    if (m_Fit == fit) return;
    m_Fit = fit;
    forget();
    sizeChanged();
}

void UIRect::setRatio(float ratio)
{
    if (m_Ratio == ratio) return;
    m_Ratio = ratio;
    forget();
    sizeChanged();
}

void UIRect::setClips(bool clips)
{
    if (m_Clips == clips) return;
    m_Clips = clips;
    // Clipping moves nothing, so no length or place is dropped.
    lookChanged();
}
