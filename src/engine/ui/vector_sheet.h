#pragma once
#include "engine/math/rectangle.h"
#include "engine/math/vector.h"
#include "engine/render/image.h"

#include <string>
#include <string_view>
#include <vector>

// Frames and icons as lines and areas, and the one picture that is made of them. A sheet is a text:
//
//     density 2                        # pixels for each unit
//     shape cut 32 32                  # a name and its size
//       borders 14 14 14 14            # left, bottom, right, top: what is not stretched
//       area M 0 0 V 32 H 22 L 32 22 V 0 Z
//     shape back 64 64
//       line 4 M 40 14 L 22 32 L 40 50
//       soft line 4 M 10 10 A 32 32 20 0 360
//
// Places count from the lower left. Paths are written with M, L, H, V, Q (curve through one point), A (arc: centre, radius,
// from and to in degrees) and Z; lines have round ends and joins. "soft" parts are half clear, "cut" takes away.
class VectorSheet {
public:
    struct Entry {
        std::string name;
        Rectangle place; // in pixels, from the bottom left
        Vector4 borders{0, 0, 0, 0};
    };

    // Throws with the line when the text is no sheet.
    explicit VectorSheet(std::string_view text);

    const std::vector<Entry>& entries() const { return m_Entries; }
    float density() const { return m_Density; }
    // All shapes, white on clear.
    const Image& image() const { return m_Image; }

private:
    struct Path {
        std::vector<std::vector<Vector2>> lines; // each from a move to the next
        float width = 0; // 0 fills it
        float alpha = 1;
        bool cuts = false;
    };
    struct Shape {
        Vector2 size;
        std::vector<Path> paths;
    };
    void draw(const Shape& shape, const Rectangle& place);
    void arrange(const std::vector<Shape>& shapes);

    float m_Density = 2;
    std::vector<Entry> m_Entries;
    Image m_Image;
};
