#pragma once
#include "engine/math/rectangle.h"
#include "engine/render/texture.h"
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// A typeface: measures text at any size and draws its glyphs into shared textures as they are needed.
class Font : public Asset {
public:
    // The content of a font file; none when it cannot be read.
    static Ref<Font> fromFile(std::string file);
    // The one that the setting `font` names, with Latin and Chinese letters. What it lacks comes from the first of
    // `more_fonts` that has it.
    static Ref<Font> standard();
    ~Font() override;

    // All lengths are for letters of size 1: how far they reach above and below the line on which they stand.
    float ascent() const { return m_Ascent; }
    float descent() const { return m_Descent; }

    struct Glyph {
        uint32_t number;
        uint32_t byte; // where its character begins in the text
        Vector2 offset;
        float advance;
        uint8_t turns; // how often the direction changes down to it: odd ones run from right to left
    };
    // In the order of reading.
    std::vector<Glyph> shape(std::string_view text) const;

    // A glyph as it lies in a texture.
    struct Picture {
        Ref<Texture> page; // none for a blank
        Rectangle place;   // in the texture
        Rectangle area;    // in pixels, from the pen on the line
    };
    // `quarter` moves the glyph right by as many quarters of a pixel; `outline`, in quarters too, draws its border
    // instead.
    const Picture& picture(uint32_t glyph, int pixels, int quarter = 0, int outline = 0);

private:
    Font() = default;
    Picture draw(uint32_t glyph, int pixels, int quarter, int outline);
    uint32_t faceFor(char32_t character) const;
    void shapeRun(std::vector<Glyph>& glyphs, std::string_view text, size_t begin, size_t end, uint8_t turns) const;

    static constexpr int FACE_SHIFT = 16; // above it a glyph's number tells the typeface: 0 is this one
    std::vector<Ref<Font>> m_More;
    std::string m_File;
    void* m_Face = nullptr;
    void* m_Shaper = nullptr;
    float m_Ascent = 0;
    float m_Descent = 0;
    std::unordered_map<uint64_t, Picture> m_Pictures;

    DESCRIBED_ASSET(Font, Asset)
};
