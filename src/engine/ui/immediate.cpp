/*
 * Lets subscribers draw and question controls in the same call. Each late frame clears the shapes
 * and raises onPass; the calls made there fill m_Shapes and compare their areas with the finger.
 * The pointer handlers only record a state, a press and a place, which the next pass reads. Areas
 * are given from the top left, but pointers, clips and m_Drawn count from the bottom left, so
 * areas go through toScreen first. After the pass the element's rect takes on the area that was
 * drawn.
 */
#include "engine/ui/immediate.h"

#include "engine/device/device.h"
#include "engine/math/numbers.h"
#include "engine/object/single.h"
#include "engine/object/static.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "engine/ui/theme.h"

#include <glm/ext/matrix_transform.hpp>

DESCRIBE(UIImmediate) {}
DESCRIBE(UIImmediateStyle)
{
    OPTIONAL_FIELDS(frame, picture);
    FIELDS(size, align, margin);
}

const UIImmediateStyle UIImmediate::LABEL{.align = TextAlignment::Left};
const UIImmediateStyle UIImmediate::BUTTON{.frame = "button"};

// The canvas for all of them is made for the first user and stays.
static Static<Event<UIImmediate&>> s_OnPass;
Event<UIImmediate&>& UIImmediate::onPass()
{
    // Nothing is made without a world or while one is being destroyed, but the event is returned
    // all the same, so subscribers can still remove themselves then.
    if (!Single<UIImmediate>::live() && World::exists() && !World::current().isDestroying()) {
        SceneObject& sheet = SceneObject::make("ImmediateControls");
        sheet.add<UICanvas>().setOrder(1000);
        SceneObject::make("Sheet", &sheet).add<UIImmediate>();
        World::current().survive(sheet);
    }
    return *s_OnPass;
}

void UIImmediate::created()
{
    Single<UIImmediate>::claim(this);
    // With anchors and pivot at the lower left, the anchored position counts from that corner, as
    // m_Drawn does.
    rect().setAnchors({0, 0}, {0, 0});
    rect().setPivot({0, 0});
    rect().setSize({0, 0});
}
void UIImmediate::destroyed() { Single<UIImmediate>::release(this); }

// Runs after everything has moved, so that it matches the picture.
void UIImmediate::lateFrame()
{
    // Remembered so that the first pass without controls still goes on to the end: it shrinks the
    // rect to nothing and has the old picture replaced. Further empty passes stop early.
    const bool wasEmpty = m_Shapes.empty();
    m_Shapes.clear();
    m_Sliders.clear();
    m_Drawn = {};
    matrix = Matrix4(1);
    // The outermost group is the whole screen. Starting afresh also drops groups that the last
    // pass left open.
    m_Groups = {{{0, 0}, {0, 0, float(device().screen.width), float(device().screen.height)}}};
    s_OnPass->raiseGuarded(*this);
    // A click lasts for one pass. It is cleared after the event, so that every subscriber could
    // see it.
    if (m_Finger == Finger::CLICKS) m_Finger = Finger::NONE;

    if (wasEmpty && m_Shapes.empty()) return;
    // Other presses go to whatever lies below.
    rect().setAnchoredPosition({m_Drawn.x, m_Drawn.y});
    rect().setSize({m_Drawn.width, m_Drawn.height});
    lookChanged();
}

// The shapes were already placed in pixels of the screen by add, so the brush's own placement
// isn't applied.
void UIImmediate::draw(UIBrush& brush) { brush.shapes.add(m_Shapes); }

// ---- places

void UIImmediate::openGroup(const Rectangle& area)
{
    // Both values are worked out before the new group is added, so they still refer to the outer
    // one. The clip is the part common to both and is fixed here; changing matrix later doesn't
    // move it.
    m_Groups.push_back({m_Groups.back().corner + Vector2(area.x, area.y), seen(area)});
}

void UIImmediate::closeGroup()
{
    // The outermost group must stay, because the other methods read m_Groups.back() without
    // asking.
    if (m_Groups.size() > 1) m_Groups.pop_back();
}

// From the present group to pixels of the screen from the bottom left.
Matrix4 UIImmediate::toScreen() const
{
    // Turns y over: on a screen 600 high, y = 10 from the top becomes 590 from the bottom.
    const Matrix4 upright = glm::scale(glm::translate(Matrix4(1), {0, device().screen.height, 0}), {1, -1, 1});
    return upright * matrix * glm::translate(Matrix4(1), Vector3(m_Groups.back().corner, 0));
}

Rectangle UIImmediate::onScreen(const Rectangle& area) const
{
    const Matrix4 placement = toScreen();
    const Vector2 first(placement * Vector4(area.x, area.y, 0, 1));
    const Vector2 last(placement * Vector4(area.x + area.width, area.y + area.height, 0, 1));
    // Turning y over swaps the corners. On a screen 600 high, {10, 10, 60, 30} gives (10, 590) and
    // (70, 560), hence {10, 560, 60, 30}.
    const Vector2 lowest = glm::min(first, last), size = glm::abs(last - first);
    return {lowest.x, lowest.y, size.x, size.y};
}

Rectangle UIImmediate::seen(const Rectangle& area) const { return common(onScreen(area), m_Groups.back().clip); }

// ---- fingers

void UIImmediate::OnPointerDown(PointerEvent& event)
{
    // While one finger holds, others are ignored; the handlers below compare the id for the same
    // reason.
    if (m_Finger == Finger::HOLDS) return;
    m_Finger = Finger::HOLDS;
    m_Pointer = event.id;
    m_Press = m_Place = event.position;
}

void UIImmediate::OnPointerUp(PointerEvent& event)
{
    if (event.id == m_Pointer) m_Finger = Finger::NONE;
}

void UIImmediate::OnPointerClick(PointerEvent& event)
{
    if (event.id != m_Pointer) return;
    // This must come after the finger's OnPointerUp, which would set the state back to NONE and
    // lose the click.
    m_Finger = Finger::CLICKS;
    m_Place = event.position;
}

void UIImmediate::OnDragPossible(PointerEvent& event)
{
    // Uses the sliders recorded in the last pass. On one of them a drag begins without the
    // threshold, so the knob follows at once.
    event.usesThreshold = std::none_of(m_Sliders.begin(), m_Sliders.end(),
                                       [&](const Rectangle& slider) { return slider.contains(event.position); });
}

void UIImmediate::OnDrag(PointerEvent& event)
{
    if (event.id == m_Pointer) m_Place = event.position;
}

bool UIImmediate::meets(Finger finger, const Rectangle& area) const
{
    // Both points count: sliding off a button before letting go doesn't click it, nor does sliding
    // onto it from elsewhere.
    return m_Finger == finger && seen(area).contains(m_Press) && seen(area).contains(m_Place);
}

UILook UIImmediate::lookOf(const Rectangle& area) const
{
    return meets(Finger::HOLDS, area) ? UILook::PRESSED : UILook::NORMAL;
}

// ---- controls

static Rectangle around(const Rectangle& a, const Rectangle& b)
{
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

void UIImmediate::add(const Rectangle& area, std::string_view text, const UIImmediateStyle& style, UILook look)
{
    const Rectangle seen = this->seen(area);
    if (seen.width <= 0 || seen.height <= 0) return;
    // An empty rectangle means that nothing has been drawn yet. Joining it in would stretch the
    // area to the corner of the screen.
    m_Drawn = m_Drawn == Rectangle() ? seen : around(m_Drawn, seen);

    // Brushes draw from the lower left corner upwards.
    m_Shapes.setClip(m_Groups.back().clip);
    // The origin moves to the lower left corner of the area, and the second turn of y cancels the
    // one in toScreen, so that frames and letters stand upright.
    const Matrix4 corner = glm::translate(toScreen(), {area.x, area.y + area.height, 0});
    UIBrush brush{{0, 0, area.width, area.height}, m_Shapes, glm::scale(corner, {1, -1, 1})};
    Theme::current().drawFrame(style.frame, look, brush);
    if (style.picture) {
        Vector2 size(style.picture->place().width, style.picture->place().height);
        // The smallest factor wins: the sprite's own size, or what fits into 80% of the area. At
        // density 1, a sprite of 200 by 100 in an area of 100 by 50 gets 0.4 and becomes 80 by 40.
        size *= std::min({1 / style.picture->density(), area.width * 0.8f / size.x, area.height * 0.8f / size.y});
        brush.quad(style.picture->texture(),
                   Rectangle{(area.width - size.x) / 2, (area.height - size.y) / 2, size.x, size.y},
                   style.picture->texturePlace(), Theme::current().textColor(style.frame, look));
    }
    if (text.empty()) return;
    const Rectangle inner{style.margin, style.margin, area.width - 2 * style.margin, area.height - 2 * style.margin};
    const TextLook letters{.size = style.size, .color = Theme::current().textColor(style.frame, look), .markup = false};
    Text(text, letters, inner.width).draw(m_Shapes, inner, style.align, brush.placement);
}

void UIImmediate::label(const Rectangle& area, std::string_view text, const UIImmediateStyle& style)
{
    add(area, text, style, UILook::NORMAL);
}

bool UIImmediate::button(const Rectangle& area, std::string_view text, const UIImmediateStyle& style)
{
    add(area, text, style, lookOf(area));
    return meets(Finger::CLICKS, area);
}

bool UIImmediate::toggle(const Rectangle& area, std::string_view text, bool on)
{
    // Changed before drawing, so that the frame already shows the new state in the pass of the
    // click.
    if (meets(Finger::CLICKS, area)) on = !on;
    add(area, text, {.frame = on ? "toggleOn" : "toggle"}, lookOf(area));
    return on;
}

float UIImmediate::slider(const Rectangle& area, float value, float lowest, float highest)
{
    const Rectangle onScreen = this->onScreen(area);
    m_Sliders.push_back(onScreen);
    // Only the press has to be inside, so a finger may leave the slider and still move it. CLICKS
    // counts too, which lets the place of release set the last value.
    const bool follows = m_Finger != Finger::NONE && onScreen.contains(m_Press);
    if (follows) value = blend(lowest, highest, clamp01((m_Place.x - onScreen.x) / onScreen.width));

    // Only the drawing is held to the range; a value outside it is returned as it came unless a
    // finger moves it. An empty range puts the knob at the start instead of dividing by zero.
    const float share = highest > lowest ? clamp01((value - lowest) / (highest - lowest)) : 0;
    add(area, {}, {.frame = "track"}, UILook::NORMAL);
    add({area.x, area.y, area.width * share, area.height}, {}, {.frame = "fill"}, UILook::NORMAL);
    const float knob = area.height;
    // The knob travels the width less its own size and so stays inside. With an area of 200 by 20
    // and a share of 0.25 it begins at 45.
    add({area.x + (area.width - knob) * share, area.y, knob, area.height}, {}, {.frame = "knob"}, UILook::NORMAL);
    return value;
}
