#include "engine/data/json.h"

#include "engine/data/json_node.h"
#include "engine/text/format_error.h"
#include "engine/text/unicode.h"

#include <climits>
#include <cmath>

static constexpr int DEEPEST = 1000;

namespace {
// Hands out memory that is given back all at once.
struct Document : JsonMemory {
    std::string text;         // that was read; escapes are resolved in place
    std::vector<Json> others; // whose values are members here

    template<class T>
    T* take(size_t count)
    {
        size_t size = (sizeof(T) * count + 7) / 8;
        if (size > size_t(m_End - m_Next)) addRoom(size);
        return reinterpret_cast<T*>(std::exchange(m_Next, m_Next + size));
    }
    JsonNode* make(Json::Kind kind)
    {
        JsonNode* node = new (take<JsonNode>(1)) JsonNode;
        node->kind = kind;
        return node;
    }
    // Makes room for more pointers behind those of an object or array.
    void grow(JsonNode& node, size_t more)
    {
        size_t used = node.kind == Json::Kind::Object ? 2 * node.size : node.size;
        if (used + more <= node.room) return;
        node.room = std::max<size_t>(8, 2 * used);
        node.members = std::copy(node.members, node.members + used, take<JsonNode*>(node.room)) - used;
    }
    std::string_view copy(std::string_view from)
    {
        char* to = take<char>(from.size());
        std::copy(from.begin(), from.end(), to);
        return {to, from.size()};
    }

private:
    void addRoom(size_t size)
    {
        // Steps that the heap keeps for the next text; larger ones would go back to the system.
        size = std::max(size, std::min<size_t>(m_Rooms.empty() ? 64 : 1024 << m_Rooms.size(), 8000));
        m_Rooms.emplace_back(new uint64_t[size]);
        m_Next = m_Rooms.back().get();
        m_End = m_Next + size;
    }

    uint64_t m_First[8]; // enough for one number or a short text
    uint64_t* m_Next = m_First;
    uint64_t* m_End = std::end(m_First);
    std::vector<std::unique_ptr<uint64_t[]>> m_Rooms;
};
} // namespace

static bool isSpace(char c)
{
    return c == ' ' || c == '\n' || c == '\t' || c == '\r';
}

static bool endsToken(char c)
{
    return isSpace(c) || c == ',' || c == ':' || c == '}' || c == ']';
}

static bool equalsWord(std::string_view token, std::string_view word)
{
    return token.size() == word.size() &&
           std::equal(token.begin(), token.end(), word.begin(), [](char a, char b) { return (a | 0x20) == b; });
}

static bool isHexDigit(char c)
{
    return std::isxdigit(static_cast<unsigned char>(c));
}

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
    char32_t second = takeHexNumber(next, end, 4);
    if (second < 0xDC00 || second > 0xDFFF) return first;
    at = next;
    return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
}

// Resolves the escape behind a backslash. What it stands for is never longer than the escape, so both may share memory.
static char* resolveEscape(char* to, const char*& at, const char* end)
{
    char32_t character = 0;
    switch (char c = *at++) {
    case 'r':
        *to = '\r';
        return to + 1;
    case 't':
        *to = '\t';
        return to + 1;
    case 'n':
        *to = '\n';
        return to + 1;
    case 'b':
        *to = '\b';
        return to + 1;
    case 'f':
        *to = '\f';
        return to + 1;
    case 'x':
        character = takeHexNumber(at, end, 2);
        break;
    case 'u':
        character = takeUnits(at, end);
        break;
    default:
        *to = c;
        return to + 1;
    }
    std::string bytes;
    appendCharacter(bytes, character);
    return std::copy(bytes.begin(), bytes.end(), to);
}

// Reads a text literal and resolves its escapes where it stands.
static std::string_view takeText(char*& at, char* end)
{
    // Without a quote it runs to the end.
    int quote = at < end && (*at == '"' || *at == '\'') ? *at++ : -1;
    char* start = at;
    while (at < end && *at != quote && *at != '\\') ++at;

    char* to = at;
    while (at < end && *at != quote) {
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
    Document& document;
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
        if (at == end) return nullptr;
        switch (*at) {
        case '{':
            return takeMembers(Json::Kind::Object, '}');
        case '[':
            return takeMembers(Json::Kind::Array, ']');
        case '"':
        case '\'':
            return takeTextNode();
        default:
            return takeToken();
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
        if (++depth > DEEPEST) throw FormatError("bad JSON, too deep");
        JsonNode* node = document.make(kind);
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
            if (at == end || (*at != ',' && *at != close)) throw FormatError("bad JSON, missing ,");
            if (*at == ',') ++at;
        }
        if (at < end) ++at;
        --depth;

        size_t count = members.size() - first;
        node->members = document.take<JsonNode*>(count);
        node->room = count;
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
        int64_t whole = 0;
        for (; place < token.size() && place < 18 && token[place] >= '0' && token[place] <= '9'; ++place)
            whole = whole * 10 + token[place] - '0';
        if (place == token.size() && place > sign) {
            if (sign) whole = -whole;
            node.number = whole;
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
} // namespace

Json Json::parse(std::string_view text)
{
    size_t position = 0;
    return parse(text, position);
}

Json Json::parse(std::string_view text, size_t& position)
{
    auto* document = new Document;
    Json whole(document, nullptr);
    document->text = text.substr(std::min(position, text.size()));
    char* start = document->text.data();
    Parser parser{*document, start, start + document->text.size()};
    whole.m_Node = parser.takeValue();
    position += parser.at - start;
    return whole.m_Node ? whole : Json();
}

static Document& documentOf(JsonMemory* memory)
{
    return static_cast<Document&>(*memory);
}

void Json::release(JsonMemory* memory)
{
    delete &documentOf(memory);
}

Json::Json(std::nullptr_t) : Json(new Document, nullptr)
{
    m_Node = documentOf(m_Memory).make(Kind::Null);
}

Json::Json(std::string_view text) : Json(nullptr)
{
    m_Node->kind = Kind::Text;
    m_Node->text = documentOf(m_Memory).copy(text).data();
    m_Node->size = text.size();
}

Json Json::ofBool(bool value)
{
    Json json(value ? "true" : "false");
    json.m_Node->kind = Kind::Bool;
    json.m_Node->flag = value;
    return json;
}

Json Json::ofWhole(std::string_view text, double value)
{
    bool fitsInt = value >= INT_MIN && value <= INT_MAX;
    Json json = ofFraction(text, value, fitsInt ? NumberType::INT : NumberType::DEFAULT);
    json.m_Node->isExact = true;
    return json;
}

Json Json::ofFraction(std::string_view text, double value, NumberType type)
{
    Json json(text);
    json.setNumber(value, type);
    return json;
}

Json Json::object()
{
    Json json(nullptr);
    json.m_Node->kind = Kind::Object;
    return json;
}

Json Json::array()
{
    Json json(nullptr);
    json.m_Node->kind = Kind::Array;
    return json;
}

Json::Kind Json::kind() const
{
    return m_Node ? m_Node->kind : Kind::Null;
}
bool Json::flag() const
{
    return m_Node && m_Node->flag;
}
double Json::number() const
{
    return isNumber() ? m_Node->number : 0;
}
Json::NumberType Json::numberType() const
{
    return m_Node ? m_Node->numberType : NumberType::DEFAULT;
}
std::string Json::text() const
{
    return std::string(view());
}
std::string_view Json::view() const
{
    return m_Node ? m_Node->scalar() : std::string_view();
}

size_t Json::size() const
{
    return m_Node && !m_Node->isScalar() ? m_Node->size : 0;
}
Json Json::at(size_t place) const
{
    return place < size() ? Json(m_Memory, m_Node->member(place)) : Json();
}
std::string Json::key(size_t place) const
{
    return isObject() && place < size() ? std::string(m_Node->key(place)) : std::string();
}

Json Json::operator[](std::string_view key) const
{
    for (size_t place = 0; isObject() && place < m_Node->size; ++place) {
        if (m_Node->key(place) == key) return at(place);
    }
    return {};
}

// A small value is copied, a large one shared.
JsonNode* Json::adopt(const Json& member)
{
    Document& document = documentOf(m_Memory);
    if (!member) return document.make(Kind::Null);
    if (member.m_Memory == m_Memory) return member.m_Node;
    if (!member.m_Node->isScalar()) return document.others.push_back(member), member.m_Node;
    JsonNode* copy = document.make(Kind::Null);
    *copy = *member.m_Node;
    copy->text = document.copy(member.m_Node->view()).data();
    return copy;
}

void Json::append(const Json& element)
{
    if (!isArray()) throw std::logic_error("only an array of JSON takes elements");
    documentOf(m_Memory).grow(*m_Node, 1);
    m_Node->members[m_Node->size++] = adopt(element);
}

void Json::add(std::string_view key, const Json& member)
{
    if (!isObject()) throw std::logic_error("only an object of JSON takes members");
    documentOf(m_Memory).grow(*m_Node, 2);
    JsonNode** place = m_Node->members + 2 * m_Node->size++;
    place[0] = adopt(key);
    place[1] = adopt(member);
}

void Json::set(int number)
{
    setNumber(number, NumberType::INT);
}
void Json::set(float number)
{
    setNumber(number, NumberType::FLOAT);
}

void Json::setNumber(double number, NumberType type)
{
    if (!m_Node) *this = Json(nullptr);
    if (!m_Node->isScalar()) *m_Node = JsonNode();
    m_Node->kind = Kind::Number;
    m_Node->number = number;
    m_Node->numberType = type;
    m_Node->isExact = false;
}

std::string Json::write() const
{
    std::string text;
    if (m_Node) appendJson(text, *m_Node);
    return text;
}

void appendJson(std::string& to, const JsonNode& node)
{
    char number[32];
    switch (node.kind) {
    case Json::Kind::Null:
        to += "null";
        break;
    case Json::Kind::Bool:
        to += node.flag ? "true" : "false";
        break;
    case Json::Kind::Text:
        appendJsonText(to, node.view());
        break;
    case Json::Kind::Number:
        if (node.isExact)
            to += node.view();
        else if (!std::isfinite(node.number))
            to += "null";
        else if (node.numberType == Json::NumberType::FLOAT)
            to.append(number, writeExact(number, float(node.number)));
        else
            to.append(number, writeExact(number, node.number));
        break;
    case Json::Kind::Object:
    case Json::Kind::Array:
        bool isObject = node.kind == Json::Kind::Object;
        to += isObject ? '{' : '[';
        for (size_t place = 0; place < node.size; ++place) {
            if (place) to += ',';
            if (isObject) {
                appendJsonText(to, node.key(place));
                to += ':';
            }
            appendJson(to, *node.member(place));
        }
        to += isObject ? '}' : ']';
    }
}

std::string readJsonText(std::string_view text, size_t& position)
{
    std::string copy(text.substr(std::min(position, text.size())));
    char* at = copy.data();
    std::string_view read = takeText(at, at + copy.size());
    position += at - copy.data();
    return std::string(read);
}

static bool needsEscape(char c)
{
    return c == '"' || c == '\\' || static_cast<unsigned char>(c) < 0x20;
}

void appendJsonText(std::string& to, std::string_view text)
{
    to += '"';
    for (size_t start = 0;;) {
        size_t end = start;
        while (end < text.size() && !needsEscape(text[end])) ++end;
        to.append(text, start, end - start);
        if (end == text.size()) break;
        switch (char c = text[end]) {
        case '\n':
            to += "\\n";
            break;
        case '\r':
            to += "\\r";
            break;
        case '\t':
            to += "\\t";
            break;
        case '"':
        case '\\':
            to += {'\\', c};
            break;
        default:
            to += {'\\', 'u', '0', '0', c < 0x10 ? '0' : '1', "0123456789abcdef"[c & 15]};
            break;
        }
        start = end + 1;
    }
    to += '"';
}

std::string resolveUnicodeEscapes(std::string_view text)
{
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
            appendCharacter(resolved, takeUnits(at, isEscape(at + 4) ? end : at + 4));
        } else {
            resolved += *at++;
        }
    }
    return resolved.append(at, end);
}
