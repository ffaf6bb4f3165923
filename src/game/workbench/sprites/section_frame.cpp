/*
 * Lets the mouse move or resize the rectangle of a section inside its picture, and draws the
 * outline that shows it. A grab notes where the mouse was, both corners and, for either axis,
 * which side is held. A pull then works out the new rectangle from these notes and not from the
 * previous pull, so rounding and snapping don't add up during a drag. One of the grabs therefore
 * has to come before the first pull, and drop hands the outcome to the SpriteCutter above.
 */
#include "game/workbench/sprites/section_frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "game/workbench/sprites/multi_rect_creator_section.h"
#include "game/workbench/sprites/sprite_cutter.h"

DESCRIBE(SectionFrame) {}

UIRect& SectionFrame::section() const { return *object().getAbove<MultiRectCreatorSection>()->rectTransform; }

// The result counts from the corner where the picture's area begins, so it can be compared with
// the anchored positions of sections.
Vector2 SectionFrame::inPicture(const Vector2& place) const
{
    const UIRect& picture = *section().parent();
    Vector2 local;
    UICanvas::toLocal(picture, place, local);
    const Rectangle area = picture.area();
    return local - Vector2(area.x, area.y);
}

// At a canvas scale of 2, 10 pixels of the screen are 5 units.
float SectionFrame::unitsOf(float pixels) const { return pixels / rect().canvas()->scale(); }

// ---- the mouse

void SectionFrame::OnPointerDown(PointerEvent& event)
{
    object().getAbove<SpriteCutter>()->Select(object().getAbove<MultiRectCreatorSection>());
    grab(event.position);
}

void SectionFrame::grab(const Vector2& place)
{
    m_GrabbedAt = inPicture(place);
    m_Low = section().anchoredPosition();
    m_High = m_Low + section().size();
    for (int axis : {0, 1}) {
        // A small section keeps its middle half for moving: one 20 long, with 10 pixels being 10
        // units, has a reach of 5, so only 0 to 5 and 15 to 20 take hold of an edge.
        const float reach = std::min(unitsOf(10), (m_High[axis] - m_Low[axis]) / 4);
        const bool isLow = m_GrabbedAt[axis] < m_Low[axis] + reach;
        const bool isHigh = m_GrabbedAt[axis] > m_High[axis] - reach;
        // The axes are judged apart, so a press near a corner holds two edges.
        m_Side[axis] = isLow ? -1 : isHigh ? 1 : 0;
    }
}

void SectionFrame::grabUpperRight(const Vector2& place)
{
    // Begins a section without size whose upper right corner is held. The grabbed place is the
    // settled corner and not the raw one, so the held corner follows the mouse itself without an
    // offset.
    for (int axis : {0, 1}) m_Low[axis] = settled(inPicture(place)[axis], axis);
    m_High = m_GrabbedAt = m_Low;
    m_Side = {1, 1};
}

std::optional<float> SectionFrame::edgeNear(float place, int axis) const
{
    std::optional<float> nearest;
    // Of edges equally near, the one offered first stays.
    const auto offer = [&](float edge) {
        const float way = std::abs(edge - place);
        if (way < unitsOf(7) && (!nearest || way < std::abs(*nearest - place))) nearest = edge;
    };
    const UIRect& picture = *section().parent();
    offer(0);
    offer(picture.size()[axis]);
    for (const MultiRectCreatorSection* other : picture.object().getBelow<MultiRectCreatorSection>(false)) {
        // Without this a section would cling to the place where it already is.
        if (other->rectTransform.get() == &section()) continue;
        const float low = other->rectTransform->anchoredPosition()[axis];
        offer(low);
        offer(low + other->rectTransform->size()[axis]);
    }
    return nearest;
}

float SectionFrame::settled(float place, int axis) const
{
    // An edge wins over whole pixels. The clamp comes last: in a picture 100 wide, 120 has no edge
    // within reach at a scale of 1, stays 120 and ends at 100.
    const float edge = edgeNear(place, axis).value_or(std::round(place));
    return std::clamp(edge, 0.0f, section().parent()->size()[axis]);
}

void SectionFrame::pull(const Vector2& place)
{
    const Vector2 way = inPicture(place) - m_GrabbedAt;
    const bool moves = m_Side == Vector2(0, 0);
    Vector2 low = m_Low, high = m_High;
    for (int axis : {0, 1}) {
        const float length = high[axis] - low[axis];
        if (moves) {
            // When moving the whole, the low edge has the first choice, and the high one counts if
            // the low finds nothing. With a length of 30, a low edge at 43 and a high one at 73,
            // an edge at 75 puts the low one at 45.
            const bool clingsAbove = !edgeNear(low[axis] + way[axis], axis) && edgeNear(high[axis] + way[axis], axis);
            low[axis] =
                clingsAbove ? settled(high[axis] + way[axis], axis) - length : settled(low[axis] + way[axis], axis);
            // Settling bounds one edge, so the other could still stick out. The inner maximum
            // keeps the upper bound from falling below 0 for a section longer than the picture,
            // which std::clamp doesn't allow.
            low[axis] = std::clamp(low[axis], 0.0f, std::max(section().parent()->size()[axis] - length, 0.0f));
            high[axis] = low[axis] + length;
        }
        if (m_Side[axis] < 0) low[axis] = settled(low[axis] + way[axis], axis);
        if (m_Side[axis] > 0) high[axis] = settled(high[axis] + way[axis], axis);
    }
    // An edge may be pulled past its opposite, as when a new section is drawn to the lower left.
    // Sorting the corners keeps the size from becoming negative.
    section().setAnchoredPosition(glm::min(low, high));
    section().setSize(glm::max(low, high) - glm::min(low, high));
    object().getAbove<SpriteCutter>()->TellPlace();
}

void SectionFrame::drop() { object().getAbove<SpriteCutter>()->Note(*object().getAbove<MultiRectCreatorSection>()); }

// ---- how it looks

void SectionFrame::draw(UIBrush& brush)
{
    const Rectangle& area = brush.area;
    const auto outline = [&](float thick, const Color& color) {
        const float right = area.x + area.width, top = area.y + area.height;
        brush.quad({}, {area.x, area.y, area.width, thick}, {0, 0, 1, 1}, color);
        brush.quad({}, {area.x, top - thick, area.width, thick}, {0, 0, 1, 1}, color);
        brush.quad({}, {area.x, area.y, thick, area.height}, {0, 0, 1, 1}, color);
        brush.quad({}, {right - thick, area.y, thick, area.height}, {0, 0, 1, 1}, color);
    };
    // The dark outline goes first, since the coloured one covers its outer half and leaves 2 dark
    // pixels inside.
    outline(unitsOf(4), {0.05f, 0.07f, 0.12f, 0.7f}); // so that it is seen on any picture
    outline(unitsOf(2), m_Color);
}
