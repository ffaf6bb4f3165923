#pragma once
#include "engine/math/vector.h"
#include "engine/render/sprite.h"

#include <string>
#include <string_view>
#include <vector>

// A frame or an icon, described by lines and areas. Such a file is a text:
//
//     size 64 64                        # in units of a canvas; places count from the lower left
//     borders 14 14 14 14               # left, bottom, right, top: what is not stretched, for frames
//     line 4 M 40 14 L 22 32 L 40 50    # with round ends and joins
//     soft area M 0 0 H 32 V 32 Z       # half clear
//     cut line 4 A 32 32 20 0 360       # takes away from what stands above
//
// Paths are written with M, L, H, V, Q (a curve that bends towards the first point), A (an arc: centre, radius, from
// and to in degrees) and Z. The shape itself is white: images give it its colour.
class VectorShape {
public:
    // Throws an error with the line's number if the text is wrong.
    explicit VectorShape(std::string_view text);

    // Sharp enough for all screens.
    static constexpr int DENSITY = 2;
    // The coverage of each pixel, from the lowest row to the highest, with a border of one pixel.
    std::vector<uint8_t> pixels() const;
    int width() const { return int(m_Size.x) * DENSITY; }
    int height() const { return int(m_Size.y) * DENSITY; }
    const Vector4& borders() const { return m_Borders; }

    // Stands on a texture together with other shapes and with letters.
    static Ref<Sprite> makeSprite(int width, int height, const Vector4& borders, const std::vector<uint8_t>& pixels);
    Ref<Sprite> makeSprite() const { return makeSprite(width(), height(), m_Borders, pixels()); }

private:
    struct Path {
        std::vector<std::vector<Vector2>> lines; // each begins with a move
        float width = 0;                         // 0 fills it
        float alpha = 1;
        bool cuts = false;
    };
    static float coverage(const Path& path, const Vector2& point);

    Vector2 m_Size{0, 0};
    Vector4 m_Borders{0, 0, 0, 0};
    std::vector<Path> m_Paths;
};
