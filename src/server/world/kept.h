#pragma once
#include "engine/data/json.h"

#include <algorithm>
#include <map>
#include <set>
#include <vector>

// How what outlives the server is written: all of it by name. A class lists its members once, for both ways:
//
//     template<class Page> void keep(Page& page) { page("level", level), page("members", members); }

template<class T>
Json toKept(T& value);
template<class T>
void fromKept(const Json& kept, T& value);

struct KeptWriter {
    Json page = Json::object();
    template<class T>
    void operator()(std::string_view name, T& value)
    {
        page.add(name, toKept(value));
    }
};
struct KeptReader {
    Json page;
    template<class T>
    void operator()(std::string_view name, T& value)
    {
        if (const Json kept = page[name]) fromKept(kept, value); // an older program did not know it
    }
};

template<class T>
concept KeptByName = requires(T& value, KeptWriter& page)
{
    value.keep(page);
};
template<class T>
concept KeptMap = requires
{
    typename T::mapped_type;
};
template<class T>
concept KeptList = requires(T& value)
{
    value.begin(), value.size();
}
&&!std::same_as<std::remove_const_t<T>, Json> && !std::same_as<std::remove_const_t<T>, std::string>;

template<class T>
Json toKept(T& value)
{
    if constexpr (KeptByName<T>) {
        KeptWriter writer;
        value.keep(writer);
        return writer.page;
    } else if constexpr (KeptMap<T>) {
        Json members = Json::object();
        for (auto& [key, member] : value) members.add(Json(key).text(), toKept(member));
        return members;
    } else if constexpr (KeptList<T>) {
        Json elements = Json::array();
        for (auto& element : value) elements.append(toKept(element));
        return elements;
    } else if constexpr (std::is_enum_v<T>) {
        return int(value);
    } else {
        return value;
    }
}

template<class T>
void fromKept(const Json& kept, T& value)
{
    if constexpr (KeptByName<T>) {
        KeptReader reader{kept};
        value.keep(reader);
    } else if constexpr (KeptMap<T>) {
        // Names belong to the program, and it may have new ones; numbers to the player, who may have lost some.
        if constexpr (Number<typename T::key_type>) value.clear();
        for (size_t i = 0; i < kept.size(); ++i) {
            typename T::key_type key{};
            fromKept(kept.key(i), key);
            fromKept(kept[i], value[key]);
        }
    } else if constexpr (requires { value.insert(*value.begin()); }) {
        value.clear();
        for (const Json& element : kept) {
            typename T::value_type one{};
            fromKept(element, one);
            value.insert(one);
        }
    } else if constexpr (KeptList<T>) {
        if constexpr (requires { value.resize(0); }) value.clear(), value.resize(kept.size());
        for (size_t i = 0; i < std::min(kept.size(), value.size()); ++i) fromKept(kept[i], value[i]);
    } else if constexpr (std::is_enum_v<T>) {
        value = T(kept.as<int>().value_or(int(value)));
    } else if constexpr (std::same_as<T, bool>) {
        value = kept.flag();
    } else if constexpr (Number<T>) {
        value = kept.as<T>().value_or(value);
    } else if constexpr (std::same_as<T, std::string>) {
        value = kept.text();
    } else {
        value = kept;
    }
}
