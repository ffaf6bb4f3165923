/*
 * Replaces numbered places such as "{0}" or "{1:F2}" in a text by the arguments of those numbers.
 * formatAll walks the text once and has each argument append itself, with the part after the colon
 * choosing decimals, grouping, percent or leading zeros. A place that can't be printed stays in
 * the result as it was written and causes a warning. The texts already warned about are kept for
 * the whole program until a reset clears them.
 */
#include "engine/text/format.h"

#include "engine/device/log.h"
#include "engine/device/reset.h"
#include "engine/text/unicode.h"

#include <unordered_set>

// A form that asks for more is a mistake.
static constexpr int MOST_PLACES = 20;

static std::optional<int> placesOf(std::string_view digits)
{
    auto places = readNumber<unsigned char>(digits);
    if (!places || *places > MOST_PLACES) return {};
    return *places;
}

// "0.00" means two decimals.
static std::optional<int> decimalsOfPicture(std::string_view form)
{
    // "0." alone passes this test but has no decimals and is refused below.
    if (!form.starts_with("0.") || form.find_first_not_of('0', 2) != form.npos) return {};
    int decimals = form.size() - 2;
    if (decimals == 0 || decimals > MOST_PLACES) return {};
    return decimals;
}

// "1234567.5" becomes "1,234,567.5".
static std::string grouped(std::string digits)
{
    const size_t start = digits.starts_with('-');
    // Goes from the decimal point to the left and stops before a comma could follow the sign:
    // "-1234567.5" gets commas at 5 and then at 2 and becomes "-1,234,567.5", while "-123" stays
    // as it is.
    for (size_t place = std::min(digits.find('.'), digits.size()); place > start + 3;) digits.insert(place -= 3, ",");
    return digits;
}

static bool printNumber(std::string& to, double value, std::string_view form)
{
    auto decimals = decimalsOfPicture(form);
    // Setting this bit makes a letter small, so "F2" and "f2" are the same; a "0" already has it.
    // The form must not be empty here.
    const char kind = form[0] | 0x20;
    if (kind == 'p' || kind == 'f' || kind == 'n') decimals = placesOf(form.substr(1));
    if (!decimals) return false;
    const std::string digits = toFixedText(kind == 'p' ? value * 100 : value, *decimals);
    // Infinity and NaN are words, and grouping would put commas between their letters.
    to += kind == 'n' && std::isfinite(value) ? grouped(digits) : digits;
    if (kind == 'p') to += '%';
    return true;
}

static bool printWhole(std::string& to, bool negative, uint64_t size, std::string_view form)
{
    auto places = placesOf(form.substr(1));
    if (!places) return false;
    std::string digits = toText(size);
    if (negative) to += '-';
    // The sign is written before the zeros and isn't counted: -7 with "D3" becomes "-007". A
    // number with more digits than asked for is not cut.
    if (int(digits.size()) < *places) to.append(*places - digits.size(), '0');
    to += digits;
    return true;
}

// Returns false before anything is appended, and formatAll relies on that when it writes the place
// itself. Texts ignore the form, and an argument of kind None prints nothing but counts as
// printed.
bool FormatArgument::print(std::string& to, std::string_view form) const
{
    bool asWhole = !form.empty() && (form[0] | 0x20) == 'd';
    switch (m_Kind) {
    case Kind::None: return true;
    case Kind::Held: return to += m_Held, true;
    case Kind::Made: return to += m_Made, true;
    case Kind::Whole:
        if (form.empty()) return to += toText(m_Whole), true;
        // The sign is turned in unsigned arithmetic, since the lowest signed number has no
        // positive counterpart and negating it would overflow.
        if (asWhole) return printWhole(to, m_Whole < 0, m_Whole < 0 ? 0 - uint64_t(m_Whole) : m_Whole, form);
        return printNumber(to, m_Whole, form);
    case Kind::Natural:
        if (form.empty()) return to += toText(m_Natural), true;
        return asWhole ? printWhole(to, false, m_Natural, form) : printNumber(to, m_Natural, form);
    case Kind::Single:
    case Kind::Fraction:
        if (form.empty()) return to += m_Kind == Kind::Single ? toText(float(m_Fraction)) : toText(m_Fraction), true;
        return printNumber(to, m_Fraction, form);
    }
    return false;
}

// Some texts are composed in each frame; after so many warnings no more are logged.
static constexpr size_t MOST_REPORTS = 100;
static std::unordered_set<std::string> reported;
static const OnReset forgetReported([] { reported.clear(); });

static void report(std::string_view text, std::string_view place)
{
    // Only the text is remembered, so a second bad place in the same text isn't logged.
    if (reported.size() == MOST_REPORTS || !reported.emplace(text).second) return;
    // Mails also come through here, and a server's text doesn't belong in the log as a whole.
    Log::warning("nothing to print for " + std::string(place) + " in the text \"" + std::string(cutToUnits(text, 40)) +
                 "\"");
}

std::string formatAll(std::string_view text, const FormatArgument* arguments, size_t count)
{
    std::string result;
    result.reserve(text.size() + 16 * count);
    for (size_t i = 0; i < text.size();) {
        size_t brace = std::min(text.find_first_of("{}", i), text.size());
        result += text.substr(i, brace - i);
        i = brace;
        if (i == text.size()) break;

        if (i + 1 < text.size() && text[i + 1] == text[i]) {
            result += text[i];
            i += 2;
            continue;
        }

        // A place ends at the next closing brace. If there is another opening one before that, the first was only a
        // character.
        size_t end = text[i] == '{' ? text.find_first_of("{}", i + 1) : text.npos;
        // In "{a {0}" the first brace is passed on alone as one character, and the scan then finds
        // "{0}". A single closing brace goes the same way.
        std::string_view place = end != text.npos && text[end] == '}' ? text.substr(i, end + 1 - i) : text.substr(i, 1);
        if (place.size() > 2) {
            std::string_view inside = place.substr(1, place.size() - 2);
            size_t colon = std::min(inside.find(':'), inside.size());
            auto number = readNumber<unsigned>(inside.substr(0, colon));
            // Without a colon, colon is the length of the inside and the form is empty. "{1:F2}"
            // gives number 1 and form "F2".
            std::string_view form = inside.substr(std::min(colon + 1, inside.size()));
            if (number && *number < count && arguments[*number].print(result, form)) {
                i += place.size();
                continue;
            }
        }
        report(text, place);
        result += place;
        i += place.size();
    }
    return result;
}
