/*
 * Cuts single pictures out of a texture and gives their places as fractions of it.
 */
#include "engine/render/sprite.h"

DESCRIBE(Sprite) {}

Ref<Sprite> Sprite::over(Ref<Texture> texture)
{
    if (!texture) return {};
    Rectangle whole{0, 0, float(texture->width()), float(texture->height())};
    return makeAsset<Sprite>(std::move(texture), whole);
}

Rectangle Sprite::texturePlace() const
{
    // Without a texture there is no size to divide by.
    if (!m_Texture) return {0, 0, 1, 1};
    float width = float(m_Texture->width()), height = float(m_Texture->height());
    return {m_Place.x / width, m_Place.y / height, m_Place.width / width, m_Place.height / height};
}
