#pragma once
#include "engine/data/json.h"

#include <algorithm>
#include <map>
#include <set>
#include <vector>

// How classes are saved as JSON and read back. Each lists its members once, for both directions:
//
//     template<class Page> void keep(Page& page) { page("level", level), page("members", members); }
//
// Members that change all the time come last, with `page.aside("seen", seen)`: they are saved only together with
// others.

template<class T>
size_t writeKept(std::string& to, const T& value); // returns the length of the text without asides
template<class T>
void fromKept(const Json& kept, T& value);

struct KeptWriter {
    std::string& text;
    size_t counting = std::string::npos; // the length of the text before the first aside

    template<class T>
    void operator()(std::string_view name, const T& value)
    {
        text += text.back() == '{' ? "" : ",";
        appendJsonText(text, name);
        text += ':';
        writeKept(text, value);
    }
    template<class T>
    void aside(std::string_view name, const T& value)
    {
        counting = std::min(counting, text.size());
        (*this)(name, value);
    }
};
struct KeptReader {
    Json page;
    template<class T>
    void operator()(std::string_view name, T& value)
    {
        if (const Json kept = page[name]) fromKept(kept, value); // a file of an older version lacks new members
    }
    template<class T>
    void aside(std::string_view name, T& value)
    {
        (*this)(name, value);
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

inline const std::string& keptKey(const std::string& key) { return key; }
inline std::string keptKey(int key) { return std::to_string(key); }

template<class T>
size_t writeKept(std::string& to, const T& value)
{
    if constexpr (KeptByName<T>) {
        to += '{';
        KeptWriter page{to};
        const_cast<T&>(value).keep(page); // which does not change it when it writes
        to += '}';
        return page.counting;
    } else if constexpr (KeptMap<T>) {
        to += '{';
        KeptWriter page{to};
        for (const auto& [key, member] : value) page(keptKey(key), member);
        to += '}';
    } else if constexpr (KeptList<T>) {
        to += '[';
        for (const auto& element : value) {
            to += to.back() == '[' ? "" : ",";
            writeKept(to, element);
        }
        to += ']';
    } else if constexpr (std::same_as<T, std::string>) {
        appendJsonText(to, value);
    } else if constexpr (std::integral<T> && !std::same_as<T, bool>) {
        to += std::to_string(value);
    } else if constexpr (std::is_enum_v<T>) {
        to += std::to_string(int(value));
    } else {
        to += Json(value).write();
    }
    return std::string::npos;
}
template<class T>
std::string keptText(const T& value)
{
    std::string text;
    writeKept(text, value);
    return text;
}

template<class T>
void fromKept(const Json& kept, T& value)
{
    if constexpr (KeptByName<T>) {
        KeptReader reader{kept};
        value.keep(reader);
    } else if constexpr (KeptMap<T>) {
        // Maps by name keep entries that are missing in the file, as new versions may have added them. Maps by number
        // hold the player's things: what is missing there is gone.
        if constexpr (Number<typename T::key_type>) value.clear();
        if constexpr (requires { value.reserve(0); }) value.reserve(kept.size());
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
    } else if constexpr (std::same_as<T, std::vector<Json>>) {
        value.clear();
        const Json own = Json::parse(kept.write()); // parts of the page would keep the whole of it in memory
        for (const Json& element : own) value.push_back(element);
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
