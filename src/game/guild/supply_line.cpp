/*
 * Draws a curved, dashed route with a ship on it and a fading trail. Points are given as fractions
 * of the component's rectangle, and a way of 0 is the start of the curve, 1 its end. The ship
 * travels from 1 towards 0, so its trail covers the part from m_Way up to 1. A negative way means
 * no ship and no trail.
 */
#include "game/guild/supply_line.h"

#include "engine/math/rotation.h"
#include "engine/ui/brush.h"
#include "engine/ui/rect.h"

DESCRIBE(SupplyLine)
{
    FIELDS(m_Ship);
    FIELD_NAMED(from, m_From);
    FIELD_NAMED(to, m_To);
    FIELD_NAMED(bend, m_Bend);
}

Vector2 SupplyLine::At(float way) const
{
    const float back = 1 - way;
    // A quadratic Bezier curve: halfway the weights are 0.25, 0.5 and 0.25. They add up to 1
    // everywhere, and m_Bend pulls the line without lying on it.
    const Vector2 place = m_From * (back * back) + m_Bend * (2 * back * way) + m_To * (way * way);
    const Rectangle area = rect().area();
    return {area.x + place.x * area.width, area.y + place.y * area.height};
}

void SupplyLine::SetShip(float way)
{
    m_Way = way;
    MoveShip();
    lookChanged();
}

void SupplyLine::MoveShip()
{
    m_Ship->object().setOn(m_Way >= 0);
    if (m_Way < 0) return;
    constexpr float AHEAD = 0.02f;
    const Vector2 here = At(m_Way), home = At(std::max(m_Way - AHEAD, 0.0f)), behind = At(m_Way + AHEAD);
    // Close to 0 the point ahead is cut off and would fall together with the ship at 0, leaving no
    // direction, so the course is taken from the point behind.
    const Vector2 course = m_Way > AHEAD ? home - here : here - behind;
    m_Ship->object().setLocalPosition(Vector3(here, 0));
    m_Ship->object().setLocalRotation(
        rotationAbout({0, 0, 1}, std::atan2(course.y, course.x) * 180 / std::numbers::pi_v<float>));
}

void SupplyLine::draw(UIBrush& brush)
{
    constexpr int PIECES = 64;
    const auto corner = [&](const Vector2& place, const Color& color) {
        return Shapes::Corner{
            Vector3(brush.placement * Vector4(place, 0, 1)), {0, 0}, toBytes(color * Color(1, 1, 1, brush.alpha))};
    };
    const auto piece = [&](float from, float to, float breadth, const Color& fromColor, const Color& toColor) {
        const Vector2 a = At(from), b = At(to), way = b - a;
        // The lower limit avoids a division by zero when both ends fall on the same spot.
        const float length = std::max(std::sqrt(way.x * way.x + way.y * way.y), 0.001f);
        const Vector2 side = Vector2(-way.y, way.x) * (breadth / 2 / length);
        brush.shapes.quad(nullptr, {corner(a - side, fromColor), corner(a + side, fromColor), corner(b + side, toColor),
                                    corner(b - side, toColor)});
    };
    const Color faint = m_Color * Color(1, 1, 1, 0.35f), clear = m_Color * Color(1, 1, 1, 0);
    // Every second piece is left out, which makes 32 dashes: 0 to 1/64, 2/64 to 3/64 and so on.
    for (int i = 0; i < PIECES; i += 2) piece(float(i) / PIECES, float(i + 1) / PIECES, 2, faint, faint);
    if (m_Way < 0) return;
    // The trail behind the ship fades with the distance.
    for (int i = 0; i < PIECES; ++i) {
        const auto light = [&](int step) { return blend(m_Color, clear, float(step) / PIECES); };
        // Spreads the pieces over the rest of the way: with the ship at 0.5, step 32 lies at 0.75.
        const auto at = [&](int step) { return m_Way + (1 - m_Way) * float(step) / PIECES; };
        piece(at(i), at(i + 1), 5, light(i), light(i + 1));
    }
}
