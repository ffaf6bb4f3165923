/*
 * Breaks text into lines of placed letters and draws these as textured quads. The constructor
 * turns the content into runs of one look and hands them to Builder, which shapes paragraph after
 * paragraph and fills the letters, lines and measures of the Text. Letters stay in the order of
 * reading; where text runs from right to left, only their pens change. Drawing and the questions
 * about carets work from these stored results, so another content, look or width needs a new Text.
 */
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
    // No break comes before a blank, so blanks stay at the end of the line that they close, and
    // after several of them the break follows the last.
    if (isWhiteSpace(after)) return false;
    if (isWhiteSpace(before)) return true;
    if (isOneOf(before, NEVER_LAST) || isOneOf(after, NEVER_FIRST)) return false;
    // Two Latin letters never part here, but "well-known" may break before the k.
    return before == '-' || isWide(before) || isWide(after);
}

// Sets letter after letter and breaks the line when one finds no room.
class Text::Builder {
public:
    Builder(Text& text, const Font& font, const TextLook& look, float width)
        : m_Text(text), m_Font(font), m_KeepsBlanks(look.keepsBlanks), m_Width(width)
    {
    }

    void add(std::span<const MarkupRun> runs)
    {
        std::string all;
        for (const MarkupRun& run : runs) all += run.text;
        // Kept for byteNear, where the end of the last letter stands for the end of the text.
        m_Text.m_Bytes = all.size();
        // There must be at least one run, which the constructor checks.
        const MarkupRun* run = &runs.front();
        size_t runEnd = run->text.size();
        // Goes forward only. With the runs "ab" and "cde", runEnd is 2 at first; byte 2 moves on
        // to the second run and runEnd becomes 5. Runs without text are passed over.
        const auto goTo = [&](size_t byte) {
            while (byte >= runEnd && run != &runs.back()) runEnd += (++run)->text.size();
        };
        // Each paragraph at once: directions, and letters that join, go on through changes of colour.
        for (size_t begin = 0, end = 0; end < all.size(); begin = end + 1) {
            // A line end that closes the text gives one more line without letters: for "ab\n" the
            // second round begins at 3, finds nothing and sets end to 3.
            end = std::min(all.find('\n', begin), all.size());
            std::string_view paragraph = std::string_view(all).substr(begin, end - begin);
            if (paragraph.ends_with('\r')) paragraph.remove_suffix(1);
            for (const Font::Glyph& glyph : m_Font.shape(paragraph)) {
                std::string_view at = paragraph.substr(glyph.byte);
                // Glyphs count their bytes from the start of the paragraph, runs from the start of
                // the whole text.
                goTo(begin + glyph.byte);
                set(glyph, uint32_t(begin), takeCharacter(at), *run);
            }
            // Moves on to the run that holds the line end, since a line without letters takes its
            // height from that run's size.
            goTo(end);
            endLine(m_Text.m_Letters.size(), run->size);
            // The first letter of the next paragraph has none before it and so marks no break.
            m_Before = 0;
        }
    }

private:
    void set(const Font::Glyph& glyph, uint32_t paragraph, char32_t character, const MarkupRun& run)
    {
        std::vector<Letter>& letters = m_Text.m_Letters;
        const uint32_t byte = paragraph + glyph.byte;
        const bool isBlank = isWhiteSpace(character); // blanks may hang over the edge
        const float advance = glyph.advance * run.size;
        // Marked before the width is checked, so that this very letter can be the one that begins
        // the next line.
        if (m_Before && mayBreak(m_Before, character)) m_BreakBefore = letters.size();
        // A line keeps at least one letter, however narrow it is, and glyphs that come from the
        // same byte are not torn apart here.
        if (m_Pen + advance > m_Width && !isBlank && letters.size() > m_First && letters.back().byte != byte) {
            // A word that is longer than the line breaks anywhere.
            if (m_BreakBefore <= m_First) m_BreakBefore = letters.size();
            wrap(run.size);
        }
        letters.push_back({glyph.number, byte, glyph.turns, isBlank && !m_KeepsBlanks, run.size, m_Pen, advance,
                           glyph.offset * run.size, run.color});
        m_Pen += advance;
        m_Before = character;
    }

    // What stands after the last possible break moves to the next line.
    void wrap(float size)
    {
        std::vector<Letter>& letters = m_Text.m_Letters;
        const size_t next = m_BreakBefore;
        // Both are read first because endLine sets the pen back to 0. If the last word began at 70
        // and the pen is at 100, its letters at 70, 80 and 90 move to 0, 10 and 20, and the pen
        // goes on at 30. If no letter moves, start equals the pen, which then becomes 0.
        const float pen = m_Pen, start = next < letters.size() ? letters[next].pen : pen;
        endLine(next, size);
        for (size_t i = next; i < letters.size(); ++i) letters[i].pen -= start;
        m_Pen = pen - start;
    }

    // Lines are broken in the order of reading. Then whatever runs from right to left finds its place.
    void turn(std::span<Letter> line)
    {
        if (std::ranges::all_of(line, [](const Letter& letter) { return letter.turns == 0; })) return;
        std::vector<uint8_t> turns(line.size());
        std::ranges::transform(line, turns.begin(), &Letter::turns);
        std::vector<int32_t> order(line.size());
        // Gives for each place from the left the index of the letter that stands there. Three
        // letters 10 wide with the turns 0, 1, 1 come in the order 0, 2, 1, so their pens become
        // 0, 20 and 10.
        ubidi_reorderVisual(turns.data(), int(order.size()), order.data());
        float pen = 0;
        for (int32_t next : order) {
            line[size_t(next)].pen = pen;
            pen += line[size_t(next)].advance;
        }
    }

    // `size` is for lines without letters.
    void endLine(size_t end, float size)
    {
        std::span<Letter> line(m_Text.m_Letters.begin() + m_First, m_Text.m_Letters.begin() + end);
        // Taken before hanging blanks are cut off, so a large blank still makes its line higher.
        if (!line.empty()) size = std::ranges::max(line, {}, &Letter::size).size;
        while (!line.empty() && line.back().hangs) line = line.first(line.size() - 1);
        // Must come before the turn: only in the order of reading is the last letter surely the
        // one farthest to the right.
        const float width = line.empty() ? 0 : line.back().pen + line.back().advance;
        turn(line);
        if (!m_Text.m_Lines.empty()) m_Text.m_Height += GAP * size;
        // The line keeps its hanging blanks as letters, though its width leaves them out. With an
        // ascent of 0.8, a descent of 0.2 and size 20, the first line stands at 16 and ends at 20;
        // the gap adds 1.6, and the second stands at 37.6.
        m_Text.m_Lines.push_back({m_First, end, width, m_Text.m_Height + m_Font.ascent() * size});
        m_Text.m_Height += (m_Font.ascent() + m_Font.descent()) * size;
        m_Text.m_Width = std::max(m_Text.m_Width, width);
        // A break that is not beyond the first letter means that this line has none yet.
        m_First = m_BreakBefore = end;
        m_Pen = 0;
    }

    static constexpr float GAP = 0.08f; // more between lines than the font asks for: Chinese signs fill their height

    Text& m_Text;
    const Font& m_Font;
    const bool m_KeepsBlanks;
    const float m_Width;
    float m_Pen = 0;          // where the next letter goes
    size_t m_First = 0;       // letter of this line
    size_t m_BreakBefore = 0; // letter at the last possible break
    char32_t m_Before = 0;
};

Text::Text(std::string_view content, const TextLook& look, float width)
    : m_Font(look.font ? look.font : Font::standard()), m_Outline(look.outline), m_OutlineColor(look.outlineColor)
{
    // Without any font the text has no lines and measures 0, and draw leaves at once, too.
    if (!m_Font) return;
    std::vector<MarkupRun> runs;
    if (look.markup)
        runs = readMarkup(content, look.color, look.size);
    else if (!content.empty())
        runs.push_back({std::string(content), look.color, look.size});
    if (!runs.empty()) Builder(*this, *m_Font, look, width).add(runs);
}

float Text::caretAt(size_t byte) const
{
    // Every letter before the byte moves the caret to its end, so the last of them in reading
    // order decides. For letters from right to left, the beginning is their right edge.
    float place = m_Letters.empty() ? 0 : m_Letters.front().begin();
    for (const Letter& letter : m_Letters)
        if (letter.byte < byte) place = letter.end();
    return place;
}

size_t Text::byteNear(float place) const
{
    if (m_Letters.empty()) return 0;
    size_t nearest = 0;
    float least = std::abs(m_Letters.front().begin() - place);
    for (size_t i = 0; i < m_Letters.size(); ++i) {
        // The end of a letter is the place before the next letter's byte.
        const size_t next = i + 1 < m_Letters.size() ? m_Letters[i + 1].byte : m_Bytes;
        const float apart = std::abs(m_Letters[i].end() - place);
        // Of several glyphs with one byte only the last counts, as no caret can stand between
        // them. At equal distance the earlier byte stays.
        if (next == m_Letters[i].byte || apart >= least) continue;
        nearest = next;
        least = apart;
    }
    return nearest;
}

std::vector<Text::Span> Text::between(size_t first, size_t end) const
{
    std::vector<Span> spans;
    for (const Letter& letter : m_Letters) {
        if (letter.byte < first || letter.byte >= end) continue;
        const Span span{letter.pen, letter.pen + letter.advance};
        // Pieces that touch become one, on either side: letters from right to left at 20 to 30 and
        // then 10 to 20 give 10 to 30.
        if (!spans.empty() && std::abs(spans.back().to - span.from) < 0.01f)
            spans.back().to = span.to;
        else if (!spans.empty() && std::abs(spans.back().from - span.to) < 0.01f)
            spans.back().from = span.from;
        else
            spans.push_back(span);
    }
    return spans;
}

void Text::draw(Shapes& shapes, const Rectangle& area, TextAlignment alignment, const Matrix4& placement,
                const Color& tint, float pixels) const
{
    if (!m_Font) return;
    // Relies on the order of TextAlignment, three to a row: Center is 4, which gives 0.5 and 0.5;
    // BottomLeft is 6, which gives 0 and 1.
    float column = int(alignment) % 3 * 0.5f;
    float row = int(alignment) / 3 * 0.5f;
    // Heights grow upwards. A text 40 high, centred in an area 100 high, has its top 70 above the
    // area's lower edge.
    float top = area.y + area.height - (area.height - m_Height) * row;

    // Upright text stands on whole pixels; turned or squeezed text follows its plane.
    float scale = glm::length(Vector3(placement[0])) * pixels;
    float scaleUp = glm::length(Vector3(placement[1])) * pixels;
    // Written with a negation so that sizes that are not numbers end here, too.
    if (!(scale > 0.01f) || !(scaleUp > 0.01f)) return;
    bool upright = placement[0].x > 0 && placement[0].y == 0 && placement[0].z == 0 && placement[1].x == 0 &&
                   placement[1].z == 0 && std::abs(scale - scaleUp) < scale * 0.001f;

    auto drawAll = [&](int outline, const Color* single) {
        for (const Line& line : m_Lines) {
            float left = area.x + (area.width - line.width) * column;
            for (size_t i = line.first; i < line.end; ++i) {
                const Letter& letter = m_Letters[i];
                // A letter of 30.4 pixels uses a picture of 30, one of 70 uses 80, and beyond 256
                // the largest picture is stretched.
                float exact = letter.size * scale;
                // Large letters share pictures, so that growing ones do not fill the textures.
                int drawn = std::clamp(exact <= 64 ? int(exact + 0.5f) : int(exact / 16 + 1) * 16, 1, 256);
                bool direct = upright && exact <= 64;
                Vector2 pen(left + letter.pen + letter.offset.x, top - line.down + letter.offset.y);
                int quarter = 0;
                float unit = 1 / scale; // of the rectangle's plane for each pixel of the picture
                if (direct) {
                    Vector4 stands = placement * Vector4(pen, 0, 1) * pixels;
                    // Across, letters snap to quarters of a pixel, and the font supplies a picture
                    // for each quarter: 10.3 becomes 10.25, so the quad starts at 10 with quarter
                    // 1. 10.9 becomes 11 with quarter 0. Upwards only whole pixels are used.
                    float x = std::floor(stands.x * 4 + 0.5f) / 4, y = std::floor(stands.y + 0.5f);
                    quarter = int((x - std::floor(x)) * 4);
                    pen += Vector2(std::floor(x) - stands.x, y - stands.y) * unit;
                } else {
                    // Stretches the picture from the size it was drawn at to the size of the
                    // letter.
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
    // All outlines come before all letters, so that none covers its neighbour. At least 1 is asked
    // for, since 0 stands for the letter itself: a width of 1.5 at scale 1 gives 6, and a very
    // thin one still gives 1.
    if (m_Outline > 0) drawAll(std::clamp(int(m_Outline * scale * 4 + 0.5f), 1, 255), &m_OutlineColor);
    drawAll(0, nullptr);
}
