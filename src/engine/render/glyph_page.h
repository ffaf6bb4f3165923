#pragma once
#include "engine/render/texture.h"

// A large texture that many glyphs share. One byte for each pixel: how much of it the glyph covers.
class GlyphPage : public Texture {
public:
    static constexpr int SIDE = 1024;

    explicit GlyphPage(int side);
    // Finds a free place on a page, with a border of one pixel. Makes a new page when all are full, and a larger one
    // for a large glyph.
    static Ref<GlyphPage> withRoom(int width, int height, int& x, int& y);

    void write(int x, int y, int width, int height, const uint8_t* rows, int pitch);
    uint32_t onDevice() override;

private:
    struct Shelf {
        int y, height, used;
    };
    bool findRoom(int width, int height, int& x, int& y);

    std::vector<uint8_t> m_Pixels;
    std::vector<Shelf> m_Shelves;
    int m_FirstChanged = 0;
    int m_LastChanged = 0;
};
