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
    using Map = std::vector<std::pair<std::string, Value>>;

    std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> data;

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

    bool operator==(const Value&) const = default;
};
