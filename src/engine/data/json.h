#pragma once
#include "engine/text/number.h"

#include <string>
#include <string_view>
#include <utility>

struct JsonNode;
// The memory of one JSON text and all its values, kept by everybody who holds one of them.
struct JsonMemory {
    size_t holders = 0;
};

// A value of JSON, or a place in a larger one: copying it copies no data, and whoever holds a part keeps the whole.
// Asking for a member that is not there gives a Json that is none; everything can be asked of that too, so that
// `reply["PlayerInfo"]["Level"].as<int>()` needs no test on the way. For the game thread only.
class Json {
public:
    enum class Kind : uint8_t { Null, Text, Number, Object, Array, Bool };
    // Which value of a number counts: a whole one of 32 bits, a fraction of 32 bits, or the double beside them.
    enum class NumberType : uint8_t { DEFAULT, INT, FLOAT };

    // Reads the first value and ignores what follows. None when there is nothing but white space; throws a FormatError
    // when the text is broken. Forgives single quotes, a comma too many and a text that ends after a comma.
    static Json parse(std::string_view text);
    // Starts at `position` and leaves it behind the value.
    static Json parse(std::string_view text, size_t& position);

    Json() = default;
    Json(const Json& other) : Json(other.m_Memory, other.m_Node) {}
    Json(Json&& other) noexcept
        : m_Memory(std::exchange(other.m_Memory, nullptr)), m_Node(std::exchange(other.m_Node, nullptr))
    {
    }
    Json& operator=(Json other) noexcept
    {
        std::swap(m_Memory, other.m_Memory);
        std::swap(m_Node, other.m_Node);
        return *this;
    }
    ~Json()
    {
        if (m_Memory && --m_Memory->holders == 0) release(m_Memory);
    }

    Json(std::nullptr_t);
    Json(std::string_view text);
    Json(const std::string& text) : Json(std::string_view(text)) {}
    Json(const char* text) : Json(std::string_view(text)) {}
    template<Number T>
    Json(T value)
    {
        if constexpr (std::same_as<T, bool>)
            *this = ofBool(value);
        else if constexpr (std::integral<T>)
            *this = ofWhole(toText(value), value);
        else
            *this = ofFraction(toText(value), value, std::same_as<T, float> ? NumberType::FLOAT : NumberType::DEFAULT);
    }
    static Json object();
    static Json array();

    // Whether there is a value at all; null is one.
    explicit operator bool() const { return m_Node != nullptr; }
    Kind kind() const; // Null for none
    bool isNull() const { return m_Node && kind() == Kind::Null; }
    bool isText() const { return kind() == Kind::Text; }
    bool isNumber() const { return kind() == Kind::Number; }
    bool isObject() const { return kind() == Kind::Object; }
    bool isArray() const { return kind() == Kind::Array; }
    bool isBool() const { return kind() == Kind::Bool; }

    // What stands there, without quotes: a number as it was written, "true", "false". Empty for null and larger values.
    std::string text() const;
    bool flag() const;     // false for all but true
    double number() const; // 0 for all but numbers
    NumberType numberType() const;
    // A number with all its digits, quoted or not; none when the value is no T.
    template<Number T>
    std::optional<T> as() const
    {
        return readNumber<T>(isExact() ? view() : std::string_view(write()));
    }

    // The members of an object or array, in the order in which they were written.
    size_t size() const;
    Json operator[](std::integral auto place) const { return at(place); }
    std::string key(size_t place) const;
    Json operator[](std::string_view key) const; // the first of this name
    Json operator[](const char* key) const { return (*this)[std::string_view(key)]; }

    class Iterator;
    Iterator begin() const;
    Iterator end() const;

    // An object or array is then the same value in both places and may still grow.
    void append(const Json& element);
    void add(std::string_view key, const Json& member);
    // Makes this a number; its text stays as it was written.
    void set(int number);
    void set(float number);

    // On one line, as it is sent.
    std::string write() const;

    // For those who walk over thousands of values; see json_node.h.
    const JsonNode* node() const { return m_Node; }

private:
    Json(JsonMemory* memory, JsonNode* node) : m_Memory(memory), m_Node(node)
    {
        if (m_Memory) ++m_Memory->holders;
    }
    static void release(JsonMemory* memory);
    static Json ofBool(bool value);
    static Json ofWhole(std::string_view text, double value);
    static Json ofFraction(std::string_view text, double value, NumberType type);
    void setNumber(double number, NumberType type);
    std::string_view view() const;
    bool isExact() const;
    Json at(size_t place) const;
    JsonNode* adopt(const Json& member);

    JsonMemory* m_Memory = nullptr;
    JsonNode* m_Node = nullptr;
};

class Json::Iterator {
public:
    Iterator(const Json& json, size_t place) : m_Json(json), m_Place(place) {}
    Json operator*() const { return m_Json[m_Place]; }
    Iterator& operator++() { return ++m_Place, *this; }
    bool operator==(const Iterator& other) const { return m_Place == other.m_Place; }

private:
    const Json& m_Json;
    size_t m_Place;
};

inline Json::Iterator Json::begin() const { return {*this, 0}; }
inline Json::Iterator Json::end() const { return {*this, size()}; }

// In quotes, with escapes for the quote, the backslash and control characters.
void appendJsonText(std::string& to, std::string_view text);
// Some servers escape twice. Every \u with four digits becomes its character; nothing else changes.
std::string resolveUnicodeEscapes(std::string_view text);
