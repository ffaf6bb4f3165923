/*
 * Reads numbers from text and writes them as text, with the same result whatever the language of
 * the machine. Reading trims the text, lets std::from_chars work and accepts the result only if
 * nothing is left over. Writing goes through Decimal: std::to_chars gives scientific digits,
 * Decimal rounds them as characters, and writeFixed or writeGeneral lays them out place by place.
 * writeFixed leaves out the sign, so its callers write the minus first.
 */
#include "engine/text/number.h"

#include <charconv>
#include <cmath>

static bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

template<Number T>
std::optional<T> readNumber(std::string_view text)
{
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    // std::from_chars knows no plus sign, so it is taken off here. Without the check after it,
    // "+-5" would read as -5.
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return {};
    }
    T value{};
    const char* end = text.data() + text.size();
    if constexpr (std::integral<T>) {
        auto [stop, error] = std::from_chars(text.data(), end, value);
        if (error != std::errc() || stop != end) return {};
    } else {
        size_t first = text.starts_with('-');
        // The library also reads "inf" and "nan".
        if (first == text.size() || (text[first] != '.' && (text[first] < '0' || text[first] > '9'))) return {};
        auto [stop, error] = std::from_chars(text.data(), end, value);
        if (stop != end) return {};
        // The library reports both directions with the same error and leaves the value untouched,
        // so the text is read again as long double to tell them apart: for a float, "1e-50"
        // becomes 0 and "1e50" gives none.
        if (error == std::errc::result_out_of_range) {
            // A value that is too small for the type reads as 0; only one that is too large fails.
            long double wide = 0;
            if (std::from_chars(text.data(), end, wide).ec != std::errc() || std::fabs(wide) > 1) return {};
            return T(wide);
        }
        if (error != std::errc() || std::isinf(value)) return {};
    }
    return value;
}

template std::optional<char> readNumber(std::string_view);
template std::optional<signed char> readNumber(std::string_view);
template std::optional<unsigned char> readNumber(std::string_view);
template std::optional<short> readNumber(std::string_view);
template std::optional<unsigned short> readNumber(std::string_view);
template std::optional<int> readNumber(std::string_view);
template std::optional<unsigned int> readNumber(std::string_view);
template std::optional<long> readNumber(std::string_view);
template std::optional<unsigned long> readNumber(std::string_view);
template std::optional<long long> readNumber(std::string_view);
template std::optional<unsigned long long> readNumber(std::string_view);
template std::optional<float> readNumber(std::string_view);
template std::optional<double> readNumber(std::string_view);

// A value as decimal digits: 0.ddd times ten to the exponent. Without digits it is zero.
struct Decimal {
    bool negative;
    int count = 0;
    int exponent = 0;
    char digits[48];

    // `written` is scientific: "-1.25e-07".
    Decimal(const char* written, const char* end) : negative(*written == '-')
    {
        for (written += negative; written < end && *written != 'e'; ++written) {
            if (*written != '.') digits[count++] = *written;
        }
        // The plus of "e+05" is skipped because std::from_chars refuses it. The increment below
        // moves the point before the first digit: 1.25e-07 becomes 0.125 times ten to the -6.
        if (written < end) std::from_chars(written + (written[1] == '+' ? 2 : 1), end, exponent);
        ++exponent;
        dropZeros();
    }

    // These digits are never shown, but they decide how ties are rounded.
    static Decimal of(double value)
    {
        // One digit and 40 decimals fit into the 48 places of digits. The double 2.675 is really
        // 2.67499..., so with two decimals it gives 2.67 and is no tie.
        char written[64];
        return Decimal(written,
                       std::to_chars(written, std::end(written), value, std::chars_format::scientific, 40).ptr);
    }

    void dropZeros()
    {
        while (count > 0 && digits[count - 1] == '0') --count;
        if (count == 0) exponent = 0;
    }

    // Rounds to this many digits, ties upwards. The count may be 0 or less: 0.007 has no digit before its second
    // decimal.
    void round(int kept)
    {
        if (kept >= count) return;
        // With a negative count the value is below a tenth of the last place kept, so it vanishes
        // without rounding up.
        bool up = kept >= 0 && digits[kept] >= '5';
        count = std::max(kept, 0);
        while (up && count > 0 && digits[count - 1] == '9') --count;
        // Nines at the end would become zeros and were dropped above. 9.96 kept to two digits
        // loses both nines, so the digits become a single 1 and the exponent grows from 1 to 2,
        // which is 10.
        if (up && count > 0) {
            ++digits[count - 1];
        } else if (up) {
            digits[count++] = '1';
            ++exponent;
        }
        dropZeros();
    }
};

// Places before the first digit and after the last one hold zeros.
static char* writePlaces(char* to, const Decimal& number, int from, int end)
{
    for (int place = from; place < end; ++place)
        *to++ = place >= 0 && place < number.count ? number.digits[place] : '0';
    return to;
}

static char* writeFixed(char* to, const Decimal& number, int decimals)
{
    // The whole part has at least one place: 0.05 has exponent -1, so the range from -2 to -1
    // writes a single 0, and its two decimals run from -1 to 1 as 05.
    to = writePlaces(to, number, std::min(0, number.exponent - 1), number.exponent);
    if (decimals <= 0) return to;
    *to++ = '.';
    return writePlaces(to, number, number.exponent, number.exponent + decimals);
}

// Very small numbers, and those with more places than `longest`, are written with an exponent.
static char* writeGeneral(char* to, const Decimal& number, int longest)
{
    if (number.negative) *to++ = '-';
    int exponent = number.exponent - 1;
    if (number.count == 0 || (exponent >= -4 && exponent < longest))
        return writeFixed(to, number, number.count - number.exponent);

    *to++ = number.digits[0];
    if (number.count > 1) *to++ = '.';
    to = writePlaces(to, number, 1, number.count);
    *to++ = 'E';
    *to++ = exponent < 0 ? '-' : '+';
    exponent = std::abs(exponent);
    if (exponent < 10) *to++ = '0';
    return std::to_chars(to, to + 3, exponent).ptr;
}

static const char* nameOfEndless(double value)
{
    if (std::isnan(value)) return "NaN";
    return value > 0 ? "Infinity" : "-Infinity";
}

static std::string toShortText(double value, int digits)
{
    if (!std::isfinite(value)) return nameOfEndless(value);
    Decimal number = Decimal::of(value);
    number.round(digits);
    number.negative &= number.count > 0;
    char written[32];
    return {written, writeGeneral(written, number, digits)};
}

std::string toText(float value) { return toShortText(value, 7); }
std::string toText(double value) { return toShortText(value, 15); }

template<class T>
static char* writeExactly(char* to, T value, int few, int many)
{
    if (!std::isfinite(value)) return stpcpy(to, nameOfEndless(value));
    char shortest[32];
    Decimal number(shortest, std::to_chars(shortest, std::end(shortest), value, std::chars_format::scientific).ptr);
    // The digits are already the shortest that read back; the limit only decides when an exponent
    // is used. The float 10000000 has one digit and becomes 1E+07, while 16777216 has eight and is
    // written in full.
    return writeGeneral(to, number, number.count <= few ? few : many);
}

char* writeExact(char* to, float value) { return writeExactly(to, value, 7, 9); }
char* writeExact(char* to, double value) { return writeExactly(to, value, 15, 17); }

std::string toExactText(float value)
{
    char written[32];
    return {written, writeExact(written, value)};
}

std::string toExactText(double value)
{
    char written[32];
    return {written, writeExact(written, value)};
}

std::string toFixedText(double value, int decimals)
{
    if (!std::isfinite(value)) return nameOfEndless(value);
    Decimal number = Decimal::of(value);
    number.round(number.exponent + decimals);
    // The size is taken after rounding, which can add a digit: 9.96 with one decimal has exponent
    // 2 by now and gives 10.0. The 2 is room for a sign and the point.
    std::string text(std::max(number.exponent, 1) + decimals + 2, 0);
    char* start = text.data();
    // What rounds to zero loses its minus: -0.001 with two decimals gives 0.00.
    if (number.negative && number.count > 0) *start++ = '-';
    text.resize(writeFixed(start, number, decimals) - text.data());
    return text;
}
