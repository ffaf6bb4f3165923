#pragma once
#include "engine/math/numbers.h"
#include "engine/render/sprite.h"
#include "engine/scene/content.h"
#include "engine/ui/element.h"

// What images and pictures share: they can be filled in part, for bars and cool-downs.
class UIFilled : public UIElement {
public:
    enum class Fill {
        WHOLE,
        HORIZONTAL, // from the left, or with origin 1 from the right
        VERTICAL,   // from the bottom, or with origin 1 from the top
        ROUND,      // around the centre, clockwise from the top
    };
    void setFill(Fill way, int origin = 0);
    float amount() const { return m_Amount; }
    void setAmount(float amount); // held to 0..1
    // The part that remains of a rectangle that is filled from one side.
    Rectangle filledPart(const Rectangle& area) const;

protected:
    // Cuts the area and the part of the texture in the same way.
    void drawFilled(UIBrush& brush, const Ref<Texture>& texture, const Rectangle& area, const Rectangle& place,
                    const Color& color) const;
    float heldAmount() const { return clamp01(m_Amount); } // clips write it as it comes
    Color tinted() const { return m_Color * m_Tint; }

    Fill m_Fill = Fill::WHOLE;
    int m_Origin = 0;
    float m_Amount = 1;

private:
    DESCRIBED(UIFilled, UIElement)
};
ENUM_NAMES(UIFilled::Fill, WHOLE, HORIZONTAL, VERTICAL, ROUND)

// A sprite, stretched in nine parts when it has borders. Without one the plain colour.
class UIImage : public UIFilled, public IAuthoredCheck {
public:
    std::string whatIsWrong() const override;

    const Ref<Sprite>& sprite() const { return m_Sprite; }
    void setSprite(Ref<Sprite> sprite);
    // A look of the theme: "panel", "dialog", "slot" and so on.
    const std::string& style() const { return m_Style; }
    void setStyle(std::string style);

protected:
    void draw(UIBrush& brush) override;

private:
    Ref<Sprite> m_Sprite;
    std::string m_Style;

    DESCRIBED(UIImage, UIFilled)
};

// Any texture, or a part of it: downloaded pictures, and models filmed by a camera. Draws nothing without one.
class UIPicture : public UIFilled {
public:
    const Ref<Texture>& texture() const { return m_Texture; }
    void setTexture(Ref<Texture> texture);
    // In fractions of the texture.
    const Rectangle& place() const { return m_Place; }
    void setPlace(const Rectangle& place);

protected:
    void draw(UIBrush& brush) override;

private:
    Rectangle covering(const Rectangle& area) const;

    Ref<Texture> m_Texture;
    Rectangle m_Place{0, 0, 1, 1};
    bool m_Covers = false; // cut off at two sides instead of stretched

    DESCRIBED(UIPicture, UIFilled)
};
