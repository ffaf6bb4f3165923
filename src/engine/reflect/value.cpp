/*
 * Reads numbers and named members out of authored data; another kind of value gives the fallback
 * or null, not an error.
 */
#include "engine/reflect/value.h"

double Value::number(double fallback) const
{
    if (const int64_t* whole = as<int64_t>()) return double(*whole);
    if (const double* real = as<double>()) return *real;
    return fallback;
}

const Value* Value::member(std::string_view name) const
{
    // The search goes from front to back, so of duplicate names the first wins.
    if (const Map* map = as<Map>())
        for (const auto& [key, value] : *map)
            if (key == name) return &value;
    return nullptr;
}
