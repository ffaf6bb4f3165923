#pragma once
#include "engine/math/color.h"
#include "engine/math/rectangle.h"
#include "engine/render/font.h"

class Shapes;

// Named by where the text stands in its rectangle.
enum class TextAlignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

ENUM_NAMES(TextAlignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

struct TextLook {
    Ref<Font> font; // none is the standard font
    float size = 20;
    Color color;
    bool markup = true; // <color=red>, <color=#rrggbb>, <size=30> and their ends
    float outline = 0;  // its width; 0 is none
    Color outlineColor{0, 0, 0, 1};
    bool keepsBlanks = false; // those at the end of a line count, as somebody who types expects
};

// A text broken into lines and measured, ready to be drawn any number of times.
class Text {
public:
    static constexpr float NO_WRAP = 1e9f;

    Text() = default;
    // Lines break at line ends and, before `width` is passed, at blanks and between Chinese characters.
    Text(std::string_view content, const TextLook& look, float width = NO_WRAP);

    // The room that the text takes.
    float width() const { return m_Width; }
    float height() const { return m_Height; }
    int lines() const { return static_cast<int>(m_Lines.size()); }

    // Text that is taller than the rectangle goes on beyond it. `placement` brings the rectangle's plane into that of
    // the shapes, whose units are `pixels` wide on the screen: letters are drawn for exactly that size.
    void draw(Shapes& shapes, const Rectangle& area, TextAlignment alignment, const Matrix4& placement = Matrix4(1),
              const Color& tint = {}, float pixels = 1) const;

    // For fields of one line. Bytes count without markup, places from the left end of the line.
    struct Span {
        float from, to;
    };
    // The place of a caret before this byte.
    float caretAt(size_t byte) const;
    // The byte before which a caret at this place stands.
    size_t byteNear(float place) const;
    // What lies between two bytes: several pieces where the text runs both ways.
    std::vector<Span> between(size_t first, size_t end) const;
    bool beginsAtRight() const { return !m_Letters.empty() && m_Letters.front().turns % 2; }

private:
    struct Letter {
        uint32_t glyph;
        uint32_t byte;
        uint8_t turns; // as in Font::Glyph
        bool hangs;    // a blank that needs no room at the end of its line
        float size;
        float pen; // from the left end of its line
        float advance;
        Vector2 offset;
        Color color;

        float begin() const { return turns % 2 ? pen + advance : pen; }
        float end() const { return turns % 2 ? pen : pen + advance; }
    };
    struct Line {
        size_t first, end; // letters
        float width;
        float down; // from the top of the text to the line on which the letters stand
    };
    class Builder;

    Ref<Font> m_Font;
    float m_Outline = 0;
    Color m_OutlineColor;
    size_t m_Bytes = 0;
    std::vector<Letter> m_Letters;
    std::vector<Line> m_Lines;
    float m_Width = 0;
    float m_Height = 0;
};

// Any text so that it appears as typed inside markup: names of players, guilds and servers go through this.
std::string literalText(std::string_view text);
