/*
 * Cuts text with colour and size tags into runs of one look each, and writes other text so that
 * none of it is read as a tag. readMarkup() stops at each "<" and asks a Reader whether a tag
 * follows; the Reader stacks colours and sizes, and the last of each give the next run its look.
 * literalText() puts an invisible character behind each "<", which readMarkup() takes out again at
 * the end.
 */
#include "engine/render/markup.h"

#include "engine/render/text.h"
#include "engine/text/number.h"
#include "engine/text/unicode.h"

#include <unicode/uchar.h>

// An invisible character. A "<" before it begins no tag.
static constexpr std::string_view LITERAL = "\u2060";

// One such letter anywhere is enough; empty text gives false.
static bool runsFromRight(std::string_view text)
{
    constexpr uint32_t FROM_RIGHT = U_MASK(U_RIGHT_TO_LEFT) | U_MASK(U_RIGHT_TO_LEFT_ARABIC) |
                                    U_MASK(U_RIGHT_TO_LEFT_OVERRIDE) | U_MASK(U_RIGHT_TO_LEFT_EMBEDDING);
    while (!text.empty())
        if (U_MASK(u_charDirection(UChar32(takeCharacter(text)))) & FROM_RIGHT) return true;
    return false;
}

// With _ for the invisible character, "a<b" becomes "_a<_b". What follows the "<" then matches no
// tag.
std::string literalText(std::string_view text)
{
    // The first one separates the text from a "<" that may stand before it.
    std::string literal(LITERAL);
    // Single bytes will do: in UTF-8 the byte of "<" is never part of a longer character.
    for (char letter : text) {
        literal += letter;
        if (letter == '<') literal += LITERAL;
    }
    // An Arabic name must not turn round the line in which it stands.
    if (runsFromRight(text)) literal = "\u2068" + literal + "\u2069";
    return literal;
}

// Counted from the "<" up to and including the ">", so a lone "<" can't pair with a ">" far behind
// it.
static constexpr size_t LONGEST_TAG = 32;

struct NamedColor {
    std::string_view name;
    Color32 color;
};

// Soft colours that can be read on dark panels.
static constexpr NamedColor COLORS[] = {
    {"red", {0xF2, 0x5C, 0x4D}},       {"lime", {0x9B, 0xE5, 0x5B}},   {"green", {0x4F, 0xC9, 0x7F}},
    {"blue", {0x5A, 0x9C, 0xF0}},      {"cyan", {0x55, 0xDB, 0xEA}},   {"magenta", {0xE0, 0x6F, 0xD0}},
    {"orange", {0xFF, 0xA0, 0x45}},    {"yellow", {0xFA, 0xD8, 0x55}}, {"white", {0xFF, 0xFF, 0xFF}},
    {"black", {0x00, 0x00, 0x00}},     {"grey", {0x8B, 0x95, 0xA3}},   {"silver", {0xC4, 0xCD, 0xD8}},
    {"lightblue", {0xA5, 0xD3, 0xF7}},
};

static std::optional<Color> readColor(std::string_view name)
{
    for (const NamedColor& color : COLORS)
        if (color.name == name) return toFloats(color.color);
    const std::optional<Color32> color = name.size() == 7 ? readColorCode(name) : std::nullopt;
    return color ? std::optional(toFloats(*color)) : std::nullopt;
}

namespace {
// Neither list may become empty: the first entries are the look of the whole text.
struct Reader {
    std::vector<Color> colors; // the innermost tag comes last
    std::vector<float> sizes;

    // Whether this is a tag. If so, it applies from here on.
    bool take(std::string_view tag)
    {
        if (tag == "/color" || tag == "/size") {
            if (tag == "/color" && colors.size() > 1) colors.pop_back();
            if (tag == "/size" && sizes.size() > 1) sizes.pop_back();
            return true;
        }
        if (tag.starts_with("color=")) {
            std::optional<Color> color = readColor(tag.substr(6));
            // The alpha comes from the whole text, so coloured words fade together with it.
            if (color) colors.push_back({color->r, color->g, color->b, colors.front().a});
            return color.has_value();
        }
        if (tag.starts_with("size=")) {
            std::optional<int> size = readNumber<int>(tag.substr(5));
            // 1000 becomes 400, while 0, a negative number or no number makes it no tag.
            if (size && *size > 0) sizes.push_back(float(std::min(*size, 400)));
            return size && *size > 0;
        }
        return false;
    }
};
} // namespace

std::vector<MarkupRun> readMarkup(std::string_view text, const Color& color, float size)
{
    Reader reader{{color}, {size}};
    std::vector<MarkupRun> runs{{"", color, size}};
    while (!text.empty()) {
        size_t open = std::min(text.find('<'), text.size());
        runs.back().text += text.substr(0, open);
        text.remove_prefix(open);
        if (text.empty()) break;
        // For "<size=30>" this is 8, and the tag is the 7 characters between.
        size_t close = text.substr(0, LONGEST_TAG).find('>');
        if (close != text.npos && reader.take(text.substr(1, close - 1))) {
            text.remove_prefix(close + 1);
            runs.push_back({"", reader.colors.back(), reader.sizes.back()});
        } else {
            // Only the "<" is passed, since a tag may begin right behind it, as in "<<color=red>".
            runs.back().text += '<';
            text.remove_prefix(1);
        }
    }
    for (MarkupRun& run : runs)
        for (size_t sign; (sign = run.text.find(LITERAL)) != run.text.npos;) run.text.erase(sign, LITERAL.size());
    // Each tag began a run, so "<color=red><size=30>a" leaves two empty ones. Empty text gives no
    // runs.
    std::erase_if(runs, [](const MarkupRun& run) { return run.text.empty(); });
    return runs;
}
