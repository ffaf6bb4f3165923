/*
 * Draws sprites, theme frames, plain colours and textures, whole or filled in part. Except for
 * frames and sprites in nine parts, drawing ends in drawFilled. For straight fills that cuts the
 * area and the texture part alike, so a bar uncovers its picture instead of squeezing it.
 */
#include "engine/ui/image.h"

#include "engine/render/texture.h"
#include "engine/ui/rect.h"
#include "engine/ui/theme.h"

DESCRIBE_AS(UIFilled, "Filled", __COUNTER__)
{
    FIELD_NAMED(fill, m_Fill);
    FIELD_NAMED(origin, m_Origin);
    FIELD_NAMED(amount, m_Amount);
}
DESCRIBE_AS(UIImage, "Image", __COUNTER__)
{
    OPTIONAL_FIELD_NAMED(sprite, m_Sprite);
    FIELD_NAMED(style, m_Style);
}
DESCRIBE_AS(UIPicture, "Picture", __COUNTER__)
{
    OPTIONAL_FIELD_NAMED(texture, m_Texture);
    FIELD_NAMED(place, m_Place);
    FIELD_NAMED(covers, m_Covers);
}

// ---- filling

void UIFilled::setFill(Fill way, int origin)
{
    m_Fill = way;
    m_Origin = origin;
    lookChanged();
}

void UIFilled::setAmount(float amount)
{
    // Held to the range before the comparison, so that setting 1.5 on a full bar changes nothing.
    amount = clamp01(amount);
    if (m_Amount == amount) return;
    m_Amount = amount;
    lookChanged();
}

Rectangle UIFilled::filledPart(const Rectangle& area) const
{
    const float amount = heldAmount();
    Rectangle part = area;
    if (m_Fill == Fill::HORIZONTAL) {
        part.width *= amount;
        // From the far side the start moves by what was cut away: a width of 200 at 0.25 leaves
        // 50, beginning 150 further right.
        if (m_Origin) part.x += area.width - part.width;
    }
    if (m_Fill == Fill::VERTICAL) {
        part.height *= amount;
        if (m_Origin) part.y += area.height - part.height;
    }
    return part;
}

// Triangles from the centre to the edge, with corners in between.
static void drawRound(UIBrush& brush, const Ref<Texture>& texture, const Rectangle& area, const Rectangle& place,
                      const Color& color, float amount)
{
    auto edge = [](float turn) {
        const float angle = turn * 6.283185307f;
        const Vector2 way(std::sin(angle), std::cos(angle));
        // Dividing by the larger component pushes the point from a circle out to the unit square.
        // An eighth of a turn gives (0.707, 0.707), which becomes the corner (1, 1).
        return Vector2(0.5f, 0.5f) + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    auto in = [](const Rectangle& whole, const Vector2& point) {
        return Vector2(whole.x + point.x * whole.width, whole.y + point.y * whole.height);
    };
    const Vector2 middle(0.5f, 0.5f);
    float from = 0;
    // The stops are the four corners and the full turn. Each piece must end at a corner, or its
    // straight outer edge would cut that corner off. An amount of 0.25 gives two pieces, 0 to
    // 0.125 and 0.125 to 0.25.
    for (float end : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        const float to = std::min(end, amount);
        if (to <= from) break;
        const Vector2 first = edge(from), last = edge(to);
        // The middle is passed twice, which makes the quad a triangle.
        brush.quad(texture, {in(area, middle), in(area, first), in(area, last), in(area, middle)},
                   {in(place, middle), in(place, first), in(place, last), in(place, middle)}, color);
        from = to;
    }
}

void UIFilled::drawFilled(UIBrush& brush, const Ref<Texture>& texture, const Rectangle& area, const Rectangle& place,
                          const Color& color) const
{
    if (m_Fill == Fill::ROUND) return drawRound(brush, texture, area, place, color, heldAmount());
    const Rectangle part = filledPart(area);
    if (part.width > 0 && part.height > 0) brush.quad(texture, part, filledPart(place), color);
}

// ---- images

std::string UIImage::whatIsWrong() const { return Theme::current().wrongFrame(m_Style); }

void UIImage::setSprite(Ref<Sprite> sprite)
{
    m_Sprite = std::move(sprite);
    lookChanged();
}

void UIImage::setStyle(std::string style)
{
    m_Style = std::move(style);
    lookChanged();
}

void UIImage::draw(UIBrush& brush)
{
    // A sprite given by a control takes precedence over the image's own.
    const Ref<Sprite>& sprite = m_LookSprite ? m_LookSprite : m_Sprite;
    if (!sprite) {
        if (sprite.instance()) return; // it was unloaded
        // Without a sprite the theme's frame comes first, and the plain colour is drawn only if
        // there is none.
        if (Theme::current().drawFrame(*this, brush)) return;
        return drawFilled(brush, nullptr, brush.area, {0, 0, 1, 1}, tinted());
    }
    if (!sprite->texture()) return;
    // Nine parts are only for whole images; a partly filled one is cut as a flat picture, even if
    // it has borders.
    if (m_Fill == Fill::WHOLE && sprite->borders() != Vector4(0, 0, 0, 0))
        return brush.nineParts(*sprite, brush.area, tinted());
    drawFilled(brush, sprite->texture(), brush.area, sprite->texturePlace(), tinted());
}

// ---- pictures

void UIPicture::setTexture(Ref<Texture> texture)
{
    m_Texture = std::move(texture);
    lookChanged();
}

void UIPicture::setPlace(const Rectangle& place)
{
    m_Place = place;
    lookChanged();
}

// The middle of the place, as much of it as has the shape of the area.
Rectangle UIPicture::covering(const Rectangle& area) const
{
    // How far each axis stretches the texture. An area of 200 by 100 and a whole texture of 100 by
    // 100 give (2, 1); divided by the larger ratio, 2, the part is (1, 0.5), placed at {0, 0.25,
    // 1, 0.5}.
    const Vector2 shape(area.width / float(m_Texture->width()), area.height / float(m_Texture->height()));
    const Vector2 part = shape / std::max(shape.x / m_Place.width, shape.y / m_Place.height);
    return {m_Place.center().x - part.x / 2, m_Place.center().y - part.y / 2, part.x, part.y};
}

void UIPicture::draw(UIBrush& brush)
{
    if (m_Texture) drawFilled(brush, m_Texture, brush.area, m_Covers ? covering(brush.area) : m_Place, tinted());
}
