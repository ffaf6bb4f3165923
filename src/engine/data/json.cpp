#include "engine/data/json.h"

#include "engine/data/json_node.h"

#include <climits>
#include <cmath>
#include <stdexcept>

static JsonDocument& documentOf(JsonMemory* memory) { return static_cast<JsonDocument&>(*memory); }

void Json::release(JsonMemory* memory) { delete &documentOf(memory); }

Json::Json(std::nullptr_t) : Json(new JsonDocument, nullptr) { m_Node = documentOf(m_Memory).make(Kind::Null); }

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

Json::Kind Json::kind() const { return m_Node ? m_Node->kind : Kind::Null; }
bool Json::flag() const { return m_Node && m_Node->flag; }
double Json::number() const { return isNumber() ? m_Node->number : 0; }
Json::NumberType Json::numberType() const { return m_Node ? m_Node->numberType : NumberType::DEFAULT; }
std::string Json::text() const { return std::string(view()); }
std::string_view Json::view() const { return m_Node ? m_Node->scalar() : std::string_view(); }
bool Json::isExact() const { return !m_Node || m_Node->isExact; }

size_t Json::size() const { return m_Node && !m_Node->isScalar() ? m_Node->size : 0; }
Json Json::at(size_t place) const { return place < size() ? Json(m_Memory, m_Node->member(place)) : Json(); }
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
    JsonDocument& document = documentOf(m_Memory);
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

void Json::set(int number) { setNumber(number, NumberType::INT); }
void Json::set(float number) { setNumber(number, NumberType::FLOAT); }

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
    case Json::Kind::Null: to += "null"; break;
    case Json::Kind::Bool: to += node.flag ? "true" : "false"; break;
    case Json::Kind::Text: appendJsonText(to, node.view()); break;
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

static bool needsEscape(char c) { return c == '"' || c == '\\' || static_cast<unsigned char>(c) < 0x20; }

void appendJsonText(std::string& to, std::string_view text)
{
    to += '"';
    for (size_t start = 0;;) {
        size_t end = start;
        while (end < text.size() && !needsEscape(text[end])) ++end;
        to.append(text, start, end - start);
        if (end == text.size()) break;
        switch (char c = text[end]) {
        case '\n': to += "\\n"; break;
        case '\r': to += "\\r"; break;
        case '\t': to += "\\t"; break;
        case '"':
        case '\\': to += {'\\', c}; break;
        default: to += {'\\', 'u', '0', '0', c < 0x10 ? '0' : '1', "0123456789abcdef"[c & 15]}; break;
        }
        start = end + 1;
    }
    to += '"';
}
