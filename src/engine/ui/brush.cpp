/*
 * Turns the rectangles and pictures of an element into textured quads for Shapes. The quad for
 * rectangles ends in the one with four corners, which applies the groups' alpha and moves the
 * corners through placement; nineParts cuts a sprite into up to nine rectangles and sends each the
 * same way. The y axis points up, so the second corner is the upper left one.
 */
#include "engine/ui/brush.h"

#include "engine/render/sprite.h"

void UIBrush::quad(const Ref<Texture>& texture, const Rectangle& area, const Rectangle& place, const Color& color)
{
    const float right = area.x + area.width, top = area.y + area.height;
    const float placeRight = place.x + place.width, placeTop = place.y + place.height;
    quad(texture, {{{area.x, area.y}, {area.x, top}, {right, top}, {right, area.y}}},
         {{{place.x, place.y}, {place.x, placeTop}, {placeRight, placeTop}, {placeRight, place.y}}}, color);
}

void UIBrush::quad(const Ref<Texture>& texture, const std::array<Vector2, 4>& corners,
                   const std::array<Vector2, 4>& places, const Color& color)
{
    const Color32 bytes = toBytes({color.r, color.g, color.b, color.a * alpha});
    if (bytes.a == 0) return; // fields that only feel fingers cover half the screen
    std::array<Shapes::Corner, 4> shape;
    for (size_t i = 0; i < 4; ++i) shape[i] = {Vector3(placement * Vector4(corners[i], 0, 1)), places[i], bytes};
    shapes.quad(texture, shape);
}

void UIBrush::nineParts(const Sprite& sprite, const Rectangle& area, const Color& color, bool withMiddle)
{
    const Rectangle place = sprite.texturePlace();
    const Vector4& borders = sprite.borders();
    // Borders are pixels of the sprite in the order left, bottom, right, top; divided by the
    // density they become units of the element.
    const Vector4 units = borders / sprite.density();
    // An element smaller than the borders gets smaller borders.
    const float scaleX = std::min(1.0f, area.width / std::max(units.x + units.z, 0.001f));
    const float scaleY = std::min(1.0f, area.height / std::max(units.y + units.w, 0.001f));
    const float x[] = {area.x, area.x + units.x * scaleX, area.x + area.width - units.z * scaleX, area.x + area.width};
    const float y[] = {area.y, area.y + units.y * scaleY, area.y + area.height - units.w * scaleY,
                       area.y + area.height};
    // Fractions of the texture per pixel of the sprite. The cuts in the texture ignore scaleX and
    // scaleY, so a smaller corner still shows its whole picture.
    const float pixelX = place.width / std::max(sprite.place().width, 1.0f),
                pixelY = place.height / std::max(sprite.place().height, 1.0f);
    const float u[] = {place.x, place.x + borders.x * pixelX, place.x + place.width - borders.z * pixelX,
                       place.x + place.width};
    const float v[] = {place.y, place.y + borders.y * pixelY, place.y + place.height - borders.w * pixelY,
                       place.y + place.height};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (!withMiddle && row == 1 && column == 1) continue;
            // At a width of 30, borders of 20 units each shrink to 15 and the middle column has no
            // width left, so it is skipped.
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
            quad(sprite.texture(), Rectangle{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                 Rectangle{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, color);
        }
}
