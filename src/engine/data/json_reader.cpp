#include "engine/data/json_node.h"
#include "engine/text/format_error.h"
#include "engine/text/unicode.h"

static constexpr int DEEPEST = 1000;

static bool isSpace(char c) { return c == ' ' || c == '\n' || c == '\t' || c == '\r'; }

static bool endsToken(char c) { return isSpace(c) || c == ',' || c == ':' || c == '}' || c == ']'; }

static bool equalsWord(std::string_view token, std::string_view word)
{
    // Setting bit 0x20 turns 'T' into 't', so capitals match too; `word` itself must be in lower
    // case.
    return token.size() == word.size() &&
           std::equal(token.begin(), token.end(), word.begin(), [](char a, char b) { return (a | 0x20) == b; });
}

static bool isHexDigit(char c) { return std::isxdigit(static_cast<unsigned char>(c)); }

// Stops early at the first character that is no hex digit, and leaves `at` there. Without any
// digit the answer is 0.
static int takeHexNumber(const char*& at, const char* end, int mostDigits)
{
    int value = 0;
    for (; at < end && mostDigits > 0; ++at, --mostDigits) {
        char letter = *at | 0x20;
        if (*at >= '0' && *at <= '9')
            value = value * 16 + *at - '0';
        else if (letter >= 'a' && letter <= 'f')
            value = value * 16 + letter - 'a' + 10;
        else
            break;
    }
    return value;
}

// Four digits are one UTF-16 unit; characters beyond come as a pair of escapes.
static char32_t takeUnits(const char*& at, const char* end)
{
    char32_t first = takeHexNumber(at, end, 4);
    if (first < 0xD800 || first > 0xDBFF || end - at < 2 || at[0] != '\\' || at[1] != 'u') return first;
    const char* next = at + 2;
    // Read through `next`, so that `at` moves only if this unit completes the pair. Otherwise the
    // second escape is left to be resolved on its own.
    char32_t second = takeHexNumber(next, end, 4);
    if (second < 0xDC00 || second > 0xDFFF) return first;
    at = next;
    // Each unit brings ten bits: D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
    return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
}

// Resolves the escape behind a backslash. What it stands for is never longer than the escape, so both may share memory.
static char* resolveEscape(char* to, const char*& at, const char* end)
{
    char32_t character = 0;
    switch (char c = *at++) {
    case 'r': *to = '\r'; return to + 1;
    case 't': *to = '\t'; return to + 1;
    case 'n': *to = '\n'; return to + 1;
    case 'b': *to = '\b'; return to + 1;
    case 'f': *to = '\f'; return to + 1;
    case 'x': character = takeHexNumber(at, end, 2); break;
    case 'u': character = takeUnits(at, end); break;
    // Quotes, backslashes and slashes stand for themselves, and so does an unknown letter: \q
    // becomes q.
    default: *to = c; return to + 1;
    }
    std::string bytes;
    appendCharacter(bytes, character);
    return std::copy(bytes.begin(), bytes.end(), to);
}

static constexpr int NO_QUOTE = 256; // which no character is

// Reads a text literal and resolves its escapes where it stands.
static std::string_view takeText(char*& at, char* end)
{
    // Without a quote it runs to the end.
    int quote = at < end && (*at == '"' || *at == '\'') ? *at++ : NO_QUOTE;
    char* start = at;
    while (at < end && *at != quote && *at != '\\') ++at;

    // Up to the first backslash nothing has to move. From there on `to` falls behind `at`: in
    // "a\nb" an escape of two characters becomes one, and the text is 3 long.
    char* to = at;
    while (at < end && *at != quote) {
        // A backslash at the very end has nothing to resolve and is copied like other characters.
        if (*at == '\\' && at + 1 < end) {
            const char* escape = at + 1;
            to = resolveEscape(to, escape, end);
            at += escape - at;
        } else {
            *to++ = *at++;
        }
    }
    if (at < end) ++at;
    return {start, size_t(to - start)};
}

namespace {
struct Parser {
    JsonDocument& document;
    char* at;
    char* end;
    int depth = 0;
    std::vector<JsonNode*> members{}; // of all objects and arrays that are still open

    void skipSpace()
    {
        while (at < end && isSpace(*at)) ++at;
    }

    JsonNode* takeValue()
    {
        skipSpace();
        // Only space was left. At the top this gives an empty Json; after a colon, the check for a
        // comma in takeMembers throws.
        if (at == end) return nullptr;
        switch (*at) {
        case '{': return takeMembers(Json::Kind::Object, '}');
        case '[': return takeMembers(Json::Kind::Array, ']');
        case '"':
        case '\'': return takeTextNode();
        default: return takeToken();
        }
    }

    JsonNode* takeTextNode()
    {
        JsonNode* node = document.make(Json::Kind::Text);
        std::string_view text = takeText(at, end);
        node->text = text.data();
        node->size = text.size();
        return node;
    }

    JsonNode* takeMembers(Json::Kind kind, char close)
    {
        // Every level is a nested call, so the limit also bounds the stack: 1000 levels pass, the
        // next one throws.
        if (++depth > DEEPEST) throw FormatError("bad JSON, too deep");
        JsonNode* node = document.make(kind);
        // What lies from `first` on belongs to this level. In [1,[2,3]] the inner array starts at
        // 1, copies its two nodes out and cuts back to 1 before the outer one pushes it.
        size_t first = members.size();
        for (++at, skipSpace(); at < end && *at != close; skipSpace()) {
            if (kind == Json::Kind::Object) {
                members.push_back(takeTextNode());
                skipSpace();
                if (at == end || *at != ':') throw FormatError("bad JSON, missing :");
                ++at;
            }
            members.push_back(takeValue());
            skipSpace();
            // A comma is consumed, a closing bracket is left for the loop condition. So [1,] is an
            // array of one.
            if (at == end || (*at != ',' && *at != close)) throw FormatError("bad JSON, missing ,");
            if (*at == ',') ++at;
        }
        if (at < end) ++at;
        --depth;

        size_t count = members.size() - first;
        node->members = document.take<JsonNode*>(count);
        node->room = count;
        // Names and values alternate: {"a":1,"b":2} has room 4 and size 2.
        node->size = kind == Json::Kind::Object ? count / 2 : count;
        std::copy(members.begin() + first, members.end(), node->members);
        members.resize(first);
        return node;
    }

    JsonNode* takeToken()
    {
        const char* start = at;
        while (at < end && !endsToken(*at)) ++at;
        std::string_view token(start, at - start);
        JsonNode* node = document.make(Json::Kind::Number);
        node->text = token.data();
        node->size = token.size();
        if (readNumberToken(token, *node)) return node;

        node->flag = equalsWord(token, "true");
        if (node->flag || equalsWord(token, "false"))
            node->kind = Json::Kind::Bool;
        else if (equalsWord(token, "null"))
            node->kind = Json::Kind::Null;
        else
            throw FormatError("bad JSON, unknown token");
        return node;
    }

    static bool readNumberToken(std::string_view token, JsonNode& node)
    {
        // Nearly all are short and whole.
        size_t sign = token.starts_with('-'), place = sign;
        // At most 18 characters are taken, so the value stays below 10^18 and cannot overflow.
        int64_t whole = 0;
        for (; place < token.size() && place < 18 && token[place] >= '0' && token[place] <= '9'; ++place)
            whole = whole * 10 + token[place] - '0';
        // "1.5" stops at the point and a lone "-" has no digit, so both go on to the slower way.
        if (place == token.size() && place > sign) {
            if (sign) whole = -whole;
            node.number = whole;
            // INT promises that the value fits an int: 3000000000 is whole, yet becomes FLOAT.
            node.numberType = std::in_range<int>(whole) ? Json::NumberType::INT : Json::NumberType::FLOAT;
            return true;
        }
        auto number = readNumber<double>(token);
        if (!number) return false;
        node.number = *number;
        node.numberType = readNumber<int>(token) ? Json::NumberType::INT : Json::NumberType::FLOAT;
        return true;
    }
};
}

Json Json::parse(std::string_view text)
{
    size_t position = 0;
    return parse(text, position);
}

Json Json::parse(std::string_view text, size_t& position)
{
    auto* document = new JsonDocument;
    Json whole(document, nullptr);
    // A position behind the end is cut to the end, since substr would throw there.
    document->text = text.substr(std::min(position, text.size()));
    char* start = document->text.data();
    Parser parser{*document, start, start + document->text.size()};
    whole.m_Node = parser.takeValue();
    // Lets repeated calls take one value after another: over "1 2" the position goes to 1, then to
    // 3. A throw leaves it unchanged.
    position += parser.at - start;
    return whole.m_Node ? whole : Json();
}

std::string resolveUnicodeEscapes(std::string_view text)
{
    if (text.find('\\') == std::string_view::npos) return std::string(text); // nearly all of them
    std::string resolved;
    const char *at = text.data(), *end = at + text.size();
    auto isEscape = [end](const char* at) {
        return end - at >= 6 && at[0] == '\\' && at[1] == 'u' && std::all_of(at + 2, at + 6, isHexDigit);
    };
    for (const char* next; (next = std::find(at, end, '\\')) != end;) {
        resolved.append(at, next);
        at = next;
        if (isEscape(at)) {
            at += 2;
            // takeUnits sees the following escape only if that one is complete; otherwise its
            // input ends after these four digits.
            appendCharacter(resolved, takeUnits(at, isEscape(at + 4) ? end : at + 4));
        } else {
            resolved += *at++;
        }
    }
    return resolved.append(at, end);
}
