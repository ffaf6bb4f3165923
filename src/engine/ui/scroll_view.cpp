/*
 * Moves a content rectangle behind a clipping view. Fingers, wheel, flicks and reveal() go through
 * moveBy(), which limits the offset and has the content placed again; corner() then says where it
 * lies. The place is held either as a written position, a fraction that follows changing lengths,
 * or as an offset in units, and m_IsWritten tells which one counts. settleAll() turns written
 * positions into offsets and raises onChange, so it needs sizes that are final for the frame.
 */
#include "engine/ui/scroll_view.h"

#include "engine/math/numbers.h"
#include "engine/time/clocks.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"

DESCRIBE_AS(UIScrollView, "ScrollView", __COUNTER__)
{
    OPTIONAL_FIELD_NAMED(content, m_Content);
    FIELD_NAMED(horizontal, m_Horizontal);
    FIELD_NAMED(vertical, m_Vertical);
    FIELD_NAMED(position, m_Position);
    OPTIONAL_FIELDS(onChange);
    NEEDS(UIRect);
}

static std::vector<UIScrollView*> s_Views; // running ones

static constexpr float SLOWING = 0.05f; // the part of its speed that a flick keeps after a second
static constexpr float SLOWEST = 8;     // units per second
static constexpr float WHEEL_STEP = 60; // units

void UIScrollView::joined()
{
    UIRect* rect = UIRect::of(object());
    rect->m_ScrollView = this;
    rect->setClips(true);
}

UIScrollView::~UIScrollView()
{
    std::erase(s_Views, this);
    // The rectangle may be gone already, or another view may have registered with it since.
    if (UIRect* rect = UIRect::of(object()); rect && rect->m_ScrollView == this) rect->m_ScrollView = nullptr;
}

void UIScrollView::enabled()
{
    s_Views.push_back(this);
    m_JustShown = true;
    UIRect::of(object())->lookChanged();
}

void UIScrollView::disabled()
{
    std::erase(s_Views, this);
    // Neither a flick nor a finger survives hiding; a pointer left here would keep later fingers
    // from taking hold.
    m_Speed = {0, 0};
    m_Pointer = NO_POINTER;
}

void UIScrollView::setContent(UIRect* content)
{
    m_Content = content;
    fieldsWritten();
}

void UIScrollView::fieldsWritten()
{
    if (m_Content) m_Content->placeChanged();
}

// ---- position

// Content may be drawn smaller than it is laid out.
static Vector2 seen(const UIRect& content) { return content.size() * Vector2(content.object().localScale()); }

// Zero on an axis where everything fits. Content of 300 by 1000 at scale 0.5 in a view of 200 by
// 400 gives (0, 100).
Vector2 UIScrollView::hidden() const
{
    if (!m_Content) return {0, 0};
    return glm::max(seen(*m_Content) - UIRect::of(object())->size(), Vector2(0, 0));
}

// The position counts y from the bottom, the offset from the top: y 0.25 with 100 hidden is an
// offset of 75.
static Vector2 offsetOf(const Vector2& position, const Vector2& hidden)
{
    return {position.x * hidden.x, (1 - position.y) * hidden.y};
}

Vector2 UIScrollView::offset() const
{
    // A written position is applied to the present lengths, so it holds while rows are added. A
    // stored offset is only cut back when the content has become shorter.
    return m_IsWritten ? offsetOf(m_Position, hidden()) : glm::min(m_Offset, hidden());
}

// Needs a content. With a view 400 high, content of 500 and an offset of 75, y is -25, and the
// content's top lies 75 above the view's.
Vector2 UIScrollView::corner() const
{
    const Vector2 offset = this->offset();
    return {-offset.x, UIRect::of(object())->height() - seen(*m_Content).y + offset.y};
}

Vector2 UIScrollView::position() const
{
    if (m_IsWritten || !m_Content) return m_Position;
    // If everything fits, the position is whatever was written last.
    const Vector2 hidden = this->hidden();
    const Vector2 offset = this->offset();
    // Dividing back could give a slightly different number, which settle() would report as a
    // change.
    if (offset == offsetOf(m_Position, hidden)) return m_Position;
    return {hidden.x > 0 ? offset.x / hidden.x : m_Position.x, hidden.y > 0 ? 1 - offset.y / hidden.y : m_Position.y};
}

void UIScrollView::setPosition(const Vector2& position)
{
    m_Position = {clamp01(position.x), clamp01(position.y)};
    m_IsWritten = true;
    m_Speed = {0, 0};
    if (m_Content)
        m_Content->placeChanged();
    else
        UIRect::of(object())->lookChanged();
}

void UIScrollView::settleAll()
{
    // Handlers of onChange may show or hide views, so a copy is walked, and a view that has left
    // the list meanwhile is not touched.
    for (UIScrollView* view : std::vector(s_Views))
        if (std::find(s_Views.begin(), s_Views.end(), view) != s_Views.end()) view->settle();
}

void UIScrollView::settle()
{
    if (m_Content) {
        // Both calls read m_IsWritten, so it is cleared only after them.
        m_Position = position();
        m_Offset = offset();
        m_IsWritten = false;
    }
    if (!std::exchange(m_JustShown, false) && m_Told == m_Position) return;
    m_Told = m_Position;
    // The local pointer keeps the event alive if a handler replaces onChange.
    if (const auto event = onChange) event->raiseGuarded(m_Told);
}

// Takes the way of a finger, y up: moving up by 10 raises the offset from the top by 10. A
// direction that is switched off is dropped. When nothing can move, the speed is cleared, which
// ends a flick at the end of the list.
void UIScrollView::moveBy(const Vector2& way)
{
    if (!m_Content) return;
    const Vector2 before = this->offset();
    const Vector2 wanted = before + Vector2(m_Horizontal ? -way.x : 0, m_Vertical ? way.y : 0);
    const Vector2 offset = glm::clamp(wanted, Vector2(0, 0), hidden());
    if (offset == before) {
        m_Speed = {0, 0};
        return;
    }
    // Read before the offset changes; position() falls back on it for an axis with nothing hidden.
    m_Position = position();
    m_Offset = offset;
    m_IsWritten = false;
    m_Content->placeChanged();
}

bool UIScrollView::scrolls(const Vector2& direction) const
{
    const Vector2 hidden = this->hidden();
    return direction.x != 0 ? m_Horizontal && hidden.x > 0 : m_Vertical && hidden.y > 0;
}

void UIScrollView::reveal(const UIRect& element)
{
    // The climb below relies on this: it ends only at a direct child of the content.
    if (!m_Content || !element.object().isBelow(m_Content->object())) return;
    const SceneObject* row = &element.object();
    while (row->parent() != &m_Content->object()) row = row->parent();
    const UIRect& view = *UIRect::of(object());
    const Rectangle area = view.area();
    const auto place = [&](const Vector3& corner) { return Vector2(view.object().world().pointToLocal(corner)); };
    // First the whole row, then the element itself. The corners are asked for anew each time,
    // since the first turn may have moved the content.
    for (const UIRect* shown : {static_cast<const UIRect*>(UIRect::of(*row)), &element}) {
        const auto corners = shown ? shown->worldCorners() : element.worldCorners();
        const Vector2 low = place(corners[0]), high = place(corners[2]);
        // A row larger than the view can't be shown whole, so only the element counts.
        if (shown != &element && (high.y - low.y > area.height || high.x - low.x > area.width)) continue;
        // Positive values stick out of the view. An element that sticks out 50 at the bottom with
        // 20 free above it moves up only 20, so its top stays visible.
        const Vector2 below = Vector2(area.x, area.y) - low,
                      above = high - Vector2(area.x + area.width, area.y + area.height);
        // If the element is longer than the view, its beginning is shown.
        moveBy({below.x > 0   ? below.x
                : above.x > 0 ? -std::min(above.x, -below.x)
                              : 0,
                above.y > 0   ? -above.y
                : below.y > 0 ? std::min(below.y, -above.y)
                              : 0});
    }
    // A flick still running would carry the element away again.
    m_Speed = {0, 0};
}

// ---- fingers

bool UIScrollView::toLocal(const PointerEvent& event, Vector2& local) const
{
    return UICanvas::toLocal(*UIRect::of(object()), event.position, local);
}

// From now on the finger scrolls, so it releases the control that it has touched.
void UIScrollView::takeOver(PointerEvent& event)
{
    event.mayClick = false;
    if (event.dragged != &object()) return; // a drag that another component has passed on
    const Ref<SceneObject> pressed = std::exchange(event.pressed, nullptr);
    sendEndTo(pressed.get(), &IPointerUp::OnPointerUp, event);
    UIEventSystem* events = UIEventSystem::current();
    if (events && pressed && events->selected() == pressed) events->select(nullptr);
}

// A touch stops a list that is still moving and presses nothing.
void UIScrollView::OnDragPossible(PointerEvent& event)
{
    if (std::exchange(m_Speed, {0, 0}) != Vector2(0, 0)) takeOver(event);
}

void UIScrollView::OnBeginDrag(PointerEvent& event)
{
    // The first finger keeps the list until its drag ends; others are ignored.
    if (m_Pointer == NO_POINTER && toLocal(event, m_Last)) {
        m_Pointer = event.id;
        takeOver(event);
    }
    m_Speed = {0, 0};
}

void UIScrollView::OnDrag(PointerEvent& event)
{
    // A drag passed on without its beginning starts here; this call only notes the place, and the
    // next one moves.
    if (m_Pointer == NO_POINTER) return OnBeginDrag(event);
    Vector2 local;
    if (event.id != m_Pointer || !toLocal(event, local)) return;
    const Vector2 way = local - std::exchange(m_Last, local);
    // The lower limit keeps a step of 0 from dividing by zero.
    const float seconds = std::max(float(clocks().unscaledStep()), 0.001f);
    // Half old, half new, to even out jerks: from rest, 10 units in 0.02 seconds are 500 per
    // second and give 250, the same again 375.
    m_Speed = m_Speed * 0.5f + way / seconds * 0.5f;
    // moveBy() clears the speed when nothing moves, but during a drag the measured one has to
    // stay.
    const Vector2 speed = m_Speed;
    moveBy(way);
    m_Speed = speed;
}

void UIScrollView::OnEndDrag(PointerEvent& event)
{
    if (event.id == m_Pointer) m_Pointer = NO_POINTER;
}

void UIScrollView::OnScroll(PointerEvent& event)
{
    m_Speed = {0, 0};
    // The wheel also moves lists that only scroll sideways.
    const Vector2 turn = m_Vertical ? event.scroll : Vector2(event.scroll.x + event.scroll.y, 0);
    // The sign of y is turned, so a positive wheel step goes towards the top.
    moveBy(Vector2(turn.x, -turn.y) * WHEEL_STEP);
}

// After a flick the list goes on in real time and stops at its ends.
void UIScrollView::frame()
{
    if (m_Speed == Vector2(0, 0)) return;
    const float seconds = float(clocks().unscaledStep());
    // The power makes slowing independent of the frame rate: half a second keeps about 0.22 of the
    // speed, in one step or in many.
    m_Speed *= std::pow(SLOWING, seconds);
    // The speed also fades while a finger rests on the list, so lifting it after a pause hardly
    // flicks.
    if (glm::length(m_Speed) < SLOWEST)
        m_Speed = {0, 0};
    else if (m_Pointer == NO_POINTER)
        moveBy(m_Speed * seconds);
}
