#pragma once
#include "engine/math/rectangle.h"
#include "engine/render/texture.h"

// A piece of a texture that is drawn as one picture.
class Sprite : public Asset {
public:
    // The rectangle is in pixels of the texture, from its bottom left; the pivot in fractions of it.
    Sprite(Ref<Texture> texture, const Rectangle& place, const Vector2& pivot = {0.5f, 0.5f},
           const Vector4& borders = {0, 0, 0, 0}, float density = 1)
        : m_Texture(std::move(texture)), m_Place(place), m_Pivot(pivot), m_Borders(borders), m_Density(density)
    {
    }
    // The whole texture.
    static Ref<Sprite> over(Ref<Texture> texture);

    const Ref<Texture>& texture() const { return m_Texture; }
    const Rectangle& place() const { return m_Place; }
    const Vector2& pivot() const { return m_Pivot; }
    // Left, bottom, right, top: these parts are not stretched.
    const Vector4& borders() const { return m_Borders; }
    // Pixels for each unit of a canvas at its natural size.
    float density() const { return m_Density; }
    // Of the whole texture, as fractions.
    Rectangle texturePlace() const;

private:
    Ref<Texture> m_Texture;
    Rectangle m_Place;
    Vector2 m_Pivot;
    Vector4 m_Borders;
    float m_Density;

    DESCRIBED_ASSET(Sprite, Asset)
};
