#pragma once
#include "engine/math/rectangle.h"
#include "engine/render/texture.h"
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// A typeface. It measures text and draws glyphs into shared textures when they are first needed.
class Font : public Asset {
public:
    // The content of a font file; none when it cannot be read.
    static Ref<Font> fromFile(std::string file);
    // The typeface of the setting `font`, with Latin and Chinese letters. Missing letters come from the first of
    // `more_fonts` that has them.
    static Ref<Font> standard();
    ~Font() override;

    // For letters of size 1: their height above the baseline, and their depth below it.
    float ascent() const { return m_Ascent; }
    float descent() const { return m_Descent; }

    struct Glyph {
        uint32_t number;
        uint32_t byte; // of its first character in the text
        Vector2 offset;
        float advance;
        uint8_t turns; // the level of its direction: odd ones run from right to left
    };
    // In the order in which the text is read.
    std::vector<Glyph> shape(std::string_view text) const;

    // A glyph as it lies in a texture.
    struct Picture {
        Ref<Texture> page; // none for a blank
        Rectangle place;   // in the texture
        Rectangle area;    // in pixels, relative to the pen on the baseline
    };
    // `quarter` shifts the glyph to the right by quarters of a pixel. `outline`, also in quarters, draws its border
    // instead.
    const Picture& picture(uint32_t glyph, int pixels, int quarter = 0, int outline = 0);

private:
    Font() = default;
    Picture draw(uint32_t glyph, int pixels, int quarter, int outline);
    bool has(std::string_view text) const; // all its characters
    const Font& typeface(uint32_t number) const;
    // The first one that has the letter with which the text begins together with its accents, else the letter alone.
    uint32_t typefaceFor(std::string_view text) const;
    void shapeRun(std::vector<Glyph>& glyphs, std::string_view text, size_t begin, size_t end, uint8_t turns) const;

    static constexpr int FACE_SHIFT = 16; // the bits above it are the typeface: 0 is this one, others are from `m_More`
    std::vector<Ref<Font>> m_More;
    std::string m_File;
    void* m_Face = nullptr;
    void* m_Shaper = nullptr;
    float m_Ascent = 0;
    float m_Descent = 0;
    std::unordered_map<uint64_t, Picture> m_Pictures;

    DESCRIBED_ASSET(Font, Asset)
};
