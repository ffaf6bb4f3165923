/*
 * Holds a tree of authored data in one variant whose lists and maps contain further values.
 * Readers ask for a kind with as() and get null when the value holds another.
 */
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// One piece of authored data before a field has taken it.
struct Value {
    using List = std::vector<Value>;
    // Declared first and defined below, because a member contains a whole Value, which is
    // incomplete until this struct ends.
    struct Member;
    using Map = std::vector<Member>;

    std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> data;

    // Relies on std::monostate staying the first alternative.
    bool isNone() const { return data.index() == 0; }
    template<class T>
    const T* as() const
    {
        return std::get_if<T>(&data);
    }
    bool isNumber() const { return as<int64_t>() || as<double>(); }
    // Whole numbers and fractions alike; `fallback` for anything else.
    double number(double fallback = 0) const;
    const Value* member(std::string_view name) const;

    bool operator==(const Value&) const;
};

struct Value::Member {
    std::string first;
    Value second;
    Member() = default;
    Member(std::string_view name, const Value& value) : first(name), second(value) {}
    Member(std::string_view name, Value&& value) : first(name), second(std::move(value)) {}
    bool operator==(const Member&) const = default;
};
// Defaulted down here because comparing maps needs the complete Member.
inline bool Value::operator==(const Value&) const = default;
