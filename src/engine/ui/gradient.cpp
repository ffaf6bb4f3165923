#include "engine/ui/brush.h"
#include "engine/ui/element.h"

// A colour that fades out, as a background for texts on bright pictures.
class UIGradient : public UIElement {
public:
    enum class Side { LEFT, RIGHT, BOTTOM, TOP };

    UIGradient() : UIElement(false) {}

protected:
    void draw(UIBrush& brush) override;

private:
    Side m_From = Side::BOTTOM; // the opaque side

    DESCRIBED(UIGradient, UIElement)
};
ENUM_NAMES(UIGradient::Side, LEFT, RIGHT, BOTTOM, TOP)

DESCRIBE_AS(UIGradient, "Gradient", __COUNTER__) { FIELD_NAMED(from, m_From); }

// Drawn in strips with a smooth curve; the end of a linear gradient would be visible.
void UIGradient::draw(UIBrush& brush)
{
    constexpr int STRIPS = 32;
    const bool isUpright = m_From == Side::BOTTOM || m_From == Side::TOP;
    const bool isTurned = m_From == Side::RIGHT || m_From == Side::TOP;
    const Rectangle& area = brush.area;
    // Both ends of the line between two strips.
    auto corners = [&](int strip) {
        const float way = float(strip) / STRIPS, left = 1 - way;
        const float at = isTurned ? left : way;
        const Color32 color = toBytes(m_Color * m_Tint * Color(1, 1, 1, left * left * (3 - 2 * left) * brush.alpha));
        auto corner = [&](float x, float y) {
            const Vector4 place(area.x + x * area.width, area.y + y * area.height, 0, 1);
            return Shapes::Corner{Vector3(brush.placement * place), {0, 0}, color};
        };
        return isUpright ? std::pair(corner(0, at), corner(1, at)) : std::pair(corner(at, 0), corner(at, 1));
    };
    for (int strip = 0; strip < STRIPS; ++strip) {
        const auto [from, fromEnd] = corners(strip);
        const auto [to, toEnd] = corners(strip + 1);
        brush.shapes.quad(nullptr, {from, to, toEnd, fromEnd});
    }
}
