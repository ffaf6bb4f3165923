/*
 * Takes addresses apart, checks them, resolves one against another and escapes text for them.
 * `split` cuts an address into `Parts`, which are views into the text given, so that text has to
 * outlive them; `join` writes them back in the same order. Scheme and server are put in lower case
 * only by `schemeOf` and `serverOf`, so resolving leaves the case as it was.
 */
#include "engine/net/address.h"

#include <filesystem>

namespace {

// The address is scheme:[//authority]path[?query][#fragment]. A part that is there may still be empty.
struct Parts {
    std::string_view scheme, path;
    std::optional<std::string_view> authority, query, fragment;
};

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isPlain(char c) { return isLetter(c) || isDigit(c) || c == '-' || c == '_' || c == '.' || c == '~'; }

int hexValue(char c)
{
    if (isDigit(c)) return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

// 0 without a scheme. "file:a" gives 4; "a/b:c" gives 0, because the slash comes before the colon.
size_t schemeLength(std::string_view address)
{
    if (address.empty() || !isLetter(address[0])) return 0;
    size_t length = 1;
    while (length < address.size() &&
           (isLetter(address[length]) || isDigit(address[length]) || std::strchr("+-.", address[length])))
        ++length;
    return length < address.size() && address[length] == ':' ? length : 0;
}

std::optional<std::string_view> cutAt(std::string_view& text, char mark)
{
    const size_t at = text.find(mark);
    if (at == text.npos) return std::nullopt;
    const std::string_view behind = text.substr(at + 1);
    text = text.substr(0, at);
    return behind;
}

Parts split(std::string_view address)
{
    Parts parts;
    // The fragment goes first, as it may hold a '?': "a#b?c" has the fragment "b?c" and no query.
    parts.fragment = cutAt(address, '#');
    parts.query = cutAt(address, '?');
    if (const size_t length = schemeLength(address)) {
        parts.scheme = address.substr(0, length);
        address.remove_prefix(length + 1);
    }
    if (address.starts_with("//")) {
        address.remove_prefix(2);
        const size_t end = std::min(address.find('/'), address.size());
        parts.authority = address.substr(0, end);
        address.remove_prefix(end);
    }
    parts.path = address;
    return parts;
}

std::string join(const Parts& parts, std::string_view path)
{
    std::string address;
    if (!parts.scheme.empty()) address.append(parts.scheme).append(":");
    if (parts.authority) address.append("//").append(*parts.authority);
    address.append(path);
    if (parts.query) address.append("?").append(*parts.query);
    if (parts.fragment) address.append("#").append(*parts.fragment);
    return address;
}

// "/a/b/../c/./d" is "/a/c/d"; a path never climbs above its root.
std::string withoutDots(std::string_view path)
{
    std::string tidy;
    while (!path.empty()) {
        // One segment, with the slash before it.
        const size_t end = std::min(path.find('/', 1), path.size());
        const std::string_view segment = path.substr(0, end);
        path.remove_prefix(end);

        const std::string_view name = segment.starts_with('/') ? segment.substr(1) : segment;
        if (name != "." && name != "..") {
            tidy += segment;
            continue;
        }
        // Takes back the last segment kept: "/a/b" becomes "/a". With nothing left to take, the
        // path stays empty.
        if (name == "..") tidy.erase(tidy.find('/') == tidy.npos ? 0 : tidy.rfind('/'));
        // A path ending in dots names a folder, so "/a/b/.." gives "/a/".
        if (path.empty()) tidy += '/';
    }
    return tidy;
}

std::string escape(std::string_view text, std::string_view alsoPlain, const char* blank)
{
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size() * 2);
    // Goes byte by byte, so a letter of several UTF-8 bytes gets one escape for each.
    for (const char c : text) {
        if (isPlain(c) || alsoPlain.find(c) != alsoPlain.npos)
            escaped += c;
        else if (c == ' ')
            escaped += blank;
        else
            escaped.append({'%', DIGITS[uint8_t(c) >> 4], DIGITS[uint8_t(c) & 15]});
    }
    return escaped;
}

std::string lower(std::string_view text)
{
    std::string small(text);
    for (char& c : small) c = c >= 'A' && c <= 'Z' ? char(c + 32) : c;
    return small;
}

}

bool isAbsoluteAddress(std::string_view address)
{
    const size_t scheme = schemeLength(address);
    if (scheme == 0 || scheme + 1 == address.size()) return false;

    for (size_t i = 0; i < address.size(); ++i) {
        const char c = address[i];
        if (c == '%') {
            if (i + 2 >= address.size() || hexValue(address[i + 1]) < 0 || hexValue(address[i + 2]) < 0) return false;
        } else if (!isPlain(c) && (c == '\0' || !std::strchr(":/?#[]@!$&'()*+,;=", c))) {
            return false;
        }
    }
    const std::string name = schemeOf(address);
    // Only http and https need a server: with an empty authority they fail, while "file:/a"
    // passes.
    return (name != "http" && name != "https") || !split(address).authority.value_or("").empty();
}

std::string schemeOf(std::string_view address) { return lower(address.substr(0, schemeLength(address))); }

std::string serverOf(std::string_view address)
{
    std::string_view authority = split(address).authority.value_or("");
    // Drops user and password. Without an '@' `rfind` gives npos, and adding 1 makes it 0, so
    // nothing is removed.
    authority.remove_prefix(authority.rfind('@') + 1);
    return schemeOf(address) + "://" + lower(authority);
}

std::string withoutSecrets(std::string_view address)
{
    const Parts parts = split(address);
    // Query, fragment, user and password are left out, the path stays. Without an authority only
    // the scheme is told, since the rest may hold anything.
    if (parts.authority) return serverOf(address) + std::string(parts.path);
    return parts.scheme.empty() ? "(no address)" : schemeOf(address) + ":";
}

std::string fileAddress(const std::string& path)
{
    return "file://" + escape(std::filesystem::absolute(path).string(), "/", "%20");
}

std::string pathOfFile(std::string_view fileAddress)
{
    return unescape(fileAddress.substr(fileAddress.starts_with("file://") ? 7 : 5));
}

std::string resolveAddress(std::string_view base, std::string_view reference)
{
    const Parts from = split(base);
    Parts to = split(reference);
    if (!to.scheme.empty()) return join(to, withoutDots(to.path));

    to.scheme = from.scheme;
    if (to.authority) return join(to, withoutDots(to.path));

    to.authority = from.authority;
    if (to.path.empty()) {
        if (!to.query) to.query = from.query;
        return join(to, from.path);
    }
    if (to.path.starts_with('/')) return join(to, withoutDots(to.path));

    std::string path(from.path.substr(0, from.path.rfind('/') + 1));
    // A base with a server but no path still needs a slash before the reference's path.
    if (path.empty() && from.authority) path = "/";
    return join(to, withoutDots(path.append(to.path)));
}

// A '+' in the text becomes "%2B", so it can be told from a blank.
std::string escapeForm(std::string_view text) { return escape(text, "", "+"); }

// Slashes are escaped too, so this is for a single piece and not for a whole address.
std::string escapeAddress(std::string_view text) { return escape(text, "", "%20"); }

std::string unescape(std::string_view text, bool plusIsBlank)
{
    std::string plain;
    plain.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        // A '%' without two hex digits behind it stays as text, so "100%" comes out unchanged.
        if (text[i] == '%' && i + 2 < text.size() && hexValue(text[i + 1]) >= 0 && hexValue(text[i + 2]) >= 0) {
            plain += char(hexValue(text[i + 1]) * 16 + hexValue(text[i + 2]));
            i += 2;
        } else {
            plain += text[i] == '+' && plusIsBlank ? ' ' : text[i];
        }
    }
    return plain;
}
