/*
 * Checks the form of an address by hand and splits its query into keys and values, without
 * decoding them.
 */
#include "game/core/util/url.h"

#include "engine/text/format_error.h"
#include "engine/text/unicode.h"

static constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
static constexpr std::string_view OTHERS = "0123456789-._?,'/\\+& ;%$@=~";

static bool isUsual(char c) { return LETTERS.find(c) != LETTERS.npos || OTHERS.find(c) != OTHERS.npos; }

bool Url::isValidUrl(std::string_view url)
{
    // The scheme needs at least one letter and nothing but letters before "://".
    const size_t scheme = url.find_first_not_of(LETTERS);
    if (scheme == 0 || scheme == url.npos || !url.substr(scheme).starts_with("://")) return false;

    // Usual characters are taken off until one byte is left or an unusual one comes. What remains
    // must be a single character, so "é" may stand only at the end.
    std::string_view rest = url.substr(scheme + 3);
    while (rest.size() > 1 && isUsual(rest.front())) rest.remove_prefix(1);
    if (rest.empty()) return false;
    const char32_t last = takeCharacter(rest);
    return rest.empty() && last <= 0xFFFF && !isWhiteSpace(last) && last != '.' && last != ',' && last != '(' &&
           last != ')';
}

std::map<std::string, std::string> Url::getQueryString(std::string_view url)
{
    std::map<std::string, std::string> query;
    // Without a "?", npos + 1 wraps to 0 and the whole text is read as the query.
    for (const std::string& piece : split(url.substr(url.find('?') + 1), "&")) {
        const std::vector<std::string> pair = split(piece, "=");
        // Pieces that aren't one key and one value are skipped, such as a lone "a".
        if (pair.size() == 2 && !query.emplace(pair[0], pair[1]).second)
            throw FormatError("an address with one key twice");
    }
    return query;
}
