/*
 * Walks, converts and compares UTF-8 texts. takeCharacter and appendCharacter do the decoding and
 * encoding for the loops here, so broken input turns into U+FFFD in one place; case, normal forms
 * and dictionary order come from ICU. Each ICU call that reports through an error code is followed
 * by check, which throws on failure. Functions that return a view point into the caller's text,
 * which must outlive it.
 */
#include "engine/text/unicode.h"

#include <stdexcept>
#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/coll.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

static void check(UErrorCode error)
{
    if (U_FAILURE(error)) throw std::runtime_error(std::string("Unicode data: ") + u_errorName(error));
}

char32_t takeCharacter(std::string_view& text)
{
    size_t size = 0;
    UChar32 character;
    // Moves on by at least one byte even over broken input, which is what ends the loops that call
    // this function.
    U8_NEXT_OR_FFFD(text.data(), size, text.size(), character);
    text.remove_prefix(size);
    return character;
}

void appendCharacter(std::string& text, char32_t character)
{
    if (character < 0x80) {
        text += char(character);
        return;
    }
    // U8_APPEND_UNSAFE checks nothing, so surrogates and values past the last character must be
    // replaced before it.
    if (character > 0x10FFFF || U_IS_SURROGATE(character)) character = 0xFFFD;
    char bytes[U8_MAX_LENGTH];
    size_t size = 0;
    U8_APPEND_UNSAFE(bytes, size, character);
    text.append(bytes, size);
}

std::u16string toUnits(std::string_view text)
{
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t character = takeCharacter(text);
        if (character > 0xFFFF) {
            units += U16_LEAD(character);
            units += U16_TRAIL(character);
        } else {
            units += char16_t(character);
        }
    }
    return units;
}

std::string fromUnits(std::u16string_view units)
{
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size();) {
        UChar32 character;
        // A lone half of a pair comes out as it is, and appendCharacter turns it into U+FFFD.
        U16_NEXT(units.data(), i, units.size(), character);
        appendCharacter(text, character);
    }
    return text;
}

size_t countUnits(std::string_view text)
{
    size_t count = 0;
    while (!text.empty()) count += takeCharacter(text) > 0xFFFF ? 2 : 1;
    return count;
}

std::string_view cutToUnits(std::string_view text, size_t count)
{
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view next = rest;
        size_t units = takeCharacter(next) > 0xFFFF ? 2 : 1;
        // With a count of 2, a letter and an emoji give only the letter: one unit is left and the
        // emoji needs two. Stopping here keeps later, narrower characters from slipping in.
        if (units > count) break;
        count -= units;
        rest = next;
    }
    return text.substr(0, text.size() - rest.size());
}

std::string toLower(std::string_view text)
{
    std::string lower;
    icu::StringByteSink<std::string> sink(&lower, text.size());
    UErrorCode error = U_ZERO_ERROR;
    icu::CaseMap::utf8ToLower("", 0, icu::StringPiece(text.data(), text.size()), sink, nullptr, error);
    check(error);
    return lower;
}

static std::string normalized(const icu::Normalizer2& form, std::string_view text)
{
    std::string result;
    icu::StringByteSink<std::string> sink(&result, text.size());
    UErrorCode error = U_ZERO_ERROR;
    form.normalizeUTF8(0, icu::StringPiece(text.data(), text.size()), sink, nullptr, error);
    check(error);
    return result;
}

std::string toNfc(std::string_view text)
{
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2* form = icu::Normalizer2::getNFCInstance(error);
    check(error);
    return normalized(*form, text);
}

std::string toNfkc(std::string_view text)
{
    UErrorCode error = U_ZERO_ERROR;
    const icu::Normalizer2* form = icu::Normalizer2::getNFKCInstance(error);
    check(error);
    return normalized(*form, text);
}

bool isWhiteSpace(char32_t character) { return u_isUWhiteSpace(character); }

std::string_view trimmed(std::string_view text)
{
    const char *begin = nullptr, *end = nullptr;
    while (!text.empty()) {
        const char* start = text.data();
        if (isWhiteSpace(takeCharacter(text))) continue;
        // The first character that is no blank fixes the start, and each further one moves the
        // end, so blanks inside the text stay.
        if (!begin) begin = start;
        end = text.data();
    }
    return begin ? std::string_view(begin, end - begin) : std::string_view();
}

std::vector<std::string> split(std::string_view text, std::string_view separator, EmptyPieces emptyPieces)
{
    std::vector<std::string> pieces;
    for (size_t start = 0;;) {
        // An empty separator would be found at once without moving on, so the whole text is one
        // piece then. Cut at commas, "a,,b" gives three pieces when empty ones are kept and two
        // when they are dropped; an empty text gives one or none.
        size_t end = separator.empty() ? text.npos : text.find(separator, start);
        std::string_view piece = text.substr(start, end - start);
        if (emptyPieces == EmptyPieces::Keep || !piece.empty()) pieces.emplace_back(piece);
        if (end == text.npos) return pieces;
        start = end + separator.size();
    }
}

bool equalIgnoringCase(std::string_view a, std::string_view b)
{
    while (!a.empty() && !b.empty()) {
        char32_t left = takeCharacter(a), right = takeCharacter(b);
        // Folding is one character to one, so "ß" does not equal "ss". Sizes in bytes are not
        // compared first, because two forms of a letter can differ in length.
        if (left != right && u_foldCase(left, U_FOLD_CASE_DEFAULT) != u_foldCase(right, U_FOLD_CASE_DEFAULT))
            return false;
    }
    return a.empty() && b.empty();
}

static const icu::Collator& dictionary()
{
    static const std::unique_ptr<icu::Collator> order = [] {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::Collator> made(icu::Collator::createInstance(icu::Locale::getRoot(), error));
        check(error);
        // A composed letter equals its decomposed form, so both need the same hash.
        made->setAttribute(UCOL_NORMALIZATION_MODE, UCOL_ON, error);
        check(error);
        return made;
    }();
    return *order;
}

int compareInDictionary(std::string_view a, std::string_view b)
{
    UErrorCode error = U_ZERO_ERROR;
    int order =
        dictionary().compareUTF8(icu::StringPiece(a.data(), a.size()), icu::StringPiece(b.data(), b.size()), error);
    check(error);
    return order;
}

size_t dictionaryHash(std::string_view text)
{
    std::u16string units = toUnits(text);
    std::string key(units.size() * 4 + 16, 0);
    for (;;) {
        // getSortKey answers with the size it needs even when the key did not fit, so a second
        // round has enough room. Three units start with 28 bytes. Cutting the key to its size
        // keeps unused bytes out of the hash.
        size_t size =
            dictionary().getSortKey(units.data(), units.size(), reinterpret_cast<uint8_t*>(key.data()), key.size());
        bool fits = size <= key.size();
        key.resize(size);
        if (fits) return std::hash<std::string>()(key);
    }
}
