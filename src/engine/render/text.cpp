#include "engine/render/text.h"

#include "engine/render/markup.h"
#include "engine/render/shapes.h"
#include "engine/text/unicode.h"

#include <unicode/ubidi.h>

// Chinese, Japanese and Korean signs and the full-width forms that go with them: lines may break on both sides.
static bool isWide(char32_t character)
{
    return (character >= 0x2E80 && character <= 0x9FFF) || (character >= 0xAC00 && character <= 0xD7A3) ||
           (character >= 0xF900 && character <= 0xFAFF) || (character >= 0xFE30 && character <= 0xFE4F) ||
           (character >= 0xFF00 && character <= 0xFFEF) || (character >= 0x20000 && character <= 0x3FFFF);
}

static bool isOneOf(char32_t character, std::u32string_view list) { return list.find(character) != list.npos; }

static bool mayBreak(char32_t before, char32_t after)
{
    static constexpr std::u32string_view NEVER_LAST = U"([{（［｛〔《〈「『【“‘<";
    static constexpr std::u32string_view NEVER_FIRST = U")]}）］｝〕》〉」』】”’>，。、；：？！…—·,.;:?!%％～ー";
    if (isWhiteSpace(after)) return false;
    if (isWhiteSpace(before)) return true;
    if (isOneOf(before, NEVER_LAST) || isOneOf(after, NEVER_FIRST)) return false;
    return before == '-' || isWide(before) || isWide(after);
}

// Sets letter after letter and breaks the line when one finds no room.
class Text::Builder {
public:
    Builder(Text& text, const Font& font, float width) : m_Text(text), m_Font(font), m_Width(width) {}

    void add(const MarkupRun& run)
    {
        std::string_view rest = run.text;
        m_Size = run.size;
        while (true) {
            size_t end = std::min(rest.find('\n'), rest.size());
            std::string_view paragraph = rest.substr(0, end);
            if (paragraph.ends_with('\r')) paragraph.remove_suffix(1);
            for (const Font::Glyph& glyph : m_Font.shape(paragraph)) {
                std::string_view at = paragraph.substr(glyph.byte);
                set(glyph, takeCharacter(at), run);
            }
            if (end == rest.size()) return;
            endLine(m_Text.m_Letters.size());
            m_Before = 0;
            rest.remove_prefix(end + 1);
        }
    }

    void finish() { endLine(m_Text.m_Letters.size()); }

private:
    void set(const Font::Glyph& glyph, char32_t character, const MarkupRun& run)
    {
        std::vector<Letter>& letters = m_Text.m_Letters;
        if (m_Before && mayBreak(m_Before, character)) {
            m_BreakBefore = letters.size();
            m_WidthAtBreak = m_InkWidth;
        }
        float end = m_Pen + glyph.advance * run.size;
        bool blank = isWhiteSpace(character); // blanks may hang over the edge
        if (end > m_Width && !blank && letters.size() > m_First) {
            // A word that is longer than the line breaks anywhere.
            if (m_BreakBefore <= m_First) {
                m_BreakBefore = letters.size();
                m_WidthAtBreak = m_InkWidth;
            }
            wrap();
            end = m_Pen + glyph.advance * run.size;
        }
        letters.push_back({glyph.number, run.size, Vector2(m_Pen, 0) + glyph.offset * run.size, run.color});
        m_Steps.push_back({glyph.offset.x * run.size, glyph.advance * run.size});
        m_Turns.push_back(glyph.turns);
        m_Largest = std::max(m_Largest, run.size);
        m_Pen = end;
        if (!blank) m_InkWidth = end;
        m_Before = character;
    }

    // What stands after the last possible break moves to the next line.
    void wrap()
    {
        std::vector<Letter>& letters = m_Text.m_Letters;
        float pen = m_Pen, ink = m_InkWidth;
        size_t next = m_BreakBefore;
        float start = next < letters.size() ? letters[next].place.x : pen;
        m_InkWidth = m_WidthAtBreak;
        endLine(next);
        for (size_t i = next; i < letters.size(); ++i) {
            letters[i].place.x -= start;
            m_Largest = std::max(m_Largest, letters[i].size);
        }
        m_Pen = pen - start;
        m_InkWidth = std::max(ink - start, 0.0f);
    }

    // Lines are broken in the order of reading. Then whatever runs from right to left finds its place.
    void turn(size_t end)
    {
        if (std::all_of(m_Turns.begin() + m_First, m_Turns.begin() + end, [](uint8_t turns) { return turns == 0; }))
            return;
        std::vector<int32_t> order(end - m_First);
        ubidi_reorderVisual(m_Turns.data() + m_First, int(order.size()), order.data());
        float pen = 0;
        for (size_t next : order) {
            m_Text.m_Letters[m_First + next].place.x = pen + m_Steps[m_First + next].offset;
            pen += m_Steps[m_First + next].advance;
        }
    }

    void endLine(size_t end)
    {
        turn(end);
        float size = m_Largest > 0 ? m_Largest : m_Size;
        if (!m_Text.m_Lines.empty()) m_Text.m_Height += GAP * size;
        m_Text.m_Lines.push_back({m_First, end, m_InkWidth, m_Text.m_Height + m_Font.ascent() * size});
        m_Text.m_Height += (m_Font.ascent() + m_Font.descent()) * size;
        m_Text.m_Width = std::max(m_Text.m_Width, m_InkWidth);
        m_First = m_BreakBefore = end;
        m_Pen = m_InkWidth = m_WidthAtBreak = m_Largest = 0;
    }

    static constexpr float GAP = 0.08f; // more between lines than the font asks for: Chinese signs fill their height

    Text& m_Text;
    const Font& m_Font;
    float m_Width;
    float m_Size = 0;         // of the present run, for lines without letters
    float m_Largest = 0;      // of the letters in this line
    float m_Pen = 0;          // where the next letter goes
    float m_InkWidth = 0;     // without blanks at the end
    float m_WidthAtBreak = 0; // the same before the last possible break
    size_t m_First = 0;       // letter of this line
    size_t m_BreakBefore = 0; // letter at the last possible break
    char32_t m_Before = 0;

    struct Step {
        float offset, advance;
    };
    std::vector<Step> m_Steps; // of each letter
    std::vector<uint8_t> m_Turns;
};

Text::Text(std::string_view content, const TextLook& look, float width)
    : m_Font(look.font ? look.font : Font::standard()), m_Outline(look.outline), m_OutlineColor(look.outlineColor)
{
    if (!m_Font || content.empty()) return;
    Builder builder(*this, *m_Font, width);
    if (look.markup)
        for (const MarkupRun& run : readMarkup(content, look.color, look.size)) builder.add(run);
    else
        builder.add({std::string(content), look.color, look.size});
    builder.finish();
}

void Text::draw(Shapes& shapes, const Rectangle& area, TextAlignment alignment, const Matrix4& placement,
                const Color& tint, float pixels) const
{
    if (!m_Font) return;
    float column = int(alignment) % 3 * 0.5f;
    float row = int(alignment) / 3 * 0.5f;
    float top = area.y + area.height - (area.height - m_Height) * row;

    // Upright text stands on whole pixels; turned or squeezed text follows its plane.
    float scale = glm::length(Vector3(placement[0])) * pixels;
    float scaleUp = glm::length(Vector3(placement[1])) * pixels;
    if (!(scale > 0.01f) || !(scaleUp > 0.01f)) return;
    bool upright = placement[0].x > 0 && placement[0].y == 0 && placement[0].z == 0 && placement[1].x == 0 &&
                   placement[1].z == 0 && std::abs(scale - scaleUp) < scale * 0.001f;

    auto drawAll = [&](int outline, const Color* single) {
        for (const Line& line : m_Lines) {
            float left = area.x + (area.width - line.width) * column;
            for (size_t i = line.first; i < line.end; ++i) {
                const Letter& letter = m_Letters[i];
                float exact = letter.size * scale;
                // Large letters share pictures, so that growing ones do not fill the textures.
                int drawn = std::clamp(exact <= 64 ? int(exact + 0.5f) : int(exact / 16 + 1) * 16, 1, 256);
                bool direct = upright && exact <= 64;
                Vector2 pen(left + letter.place.x, top - line.down + letter.place.y);
                int quarter = 0;
                float unit = 1 / scale; // of the rectangle's plane for each pixel of the picture
                if (direct) {
                    Vector4 stands = placement * Vector4(pen, 0, 1) * pixels;
                    float x = std::floor(stands.x * 4 + 0.5f) / 4, y = std::floor(stands.y + 0.5f);
                    quarter = int((x - std::floor(x)) * 4);
                    pen += Vector2(std::floor(x) - stands.x, y - stands.y) * unit;
                } else {
                    unit = letter.size / drawn;
                }
                const Font::Picture& picture = m_Font->picture(letter.glyph, drawn, quarter, outline);
                if (!picture.page) continue;
                Color32 color = toBytes((single ? *single : letter.color) * tint);
                float x = pen.x + picture.area.x * unit, y = pen.y + picture.area.y * unit;
                float right = x + picture.area.width * unit, up = y + picture.area.height * unit;
                const Rectangle& place = picture.place;
                auto corner = [&](float cornerX, float cornerY, float placeX, float placeY) {
                    return Shapes::Corner{
                        Vector3(placement * Vector4(cornerX, cornerY, 0, 1)), {placeX, placeY}, color};
                };
                float placeRight = place.x + place.width, placeUp = place.y + place.height;
                shapes.quad(picture.page,
                            {corner(x, y, place.x, place.y), corner(x, up, place.x, placeUp),
                             corner(right, up, placeRight, placeUp), corner(right, y, placeRight, place.y)});
            }
        }
    };
    if (m_Outline > 0) drawAll(std::clamp(int(m_Outline * scale * 4 + 0.5f), 1, 255), &m_OutlineColor);
    drawAll(0, nullptr);
}
