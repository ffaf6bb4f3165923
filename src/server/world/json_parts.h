#pragma once
#include "engine/data/json.h"
#include "engine/text/unicode.h"

#include <initializer_list>
#include <vector>

// Helpers to build replies.

inline Json object(std::initializer_list<std::pair<std::string_view, Json>> members = {})
{
    Json made = Json::object();
    for (const auto& [key, member] : members) made.add(key, member);
    return made;
}
inline void addAll(Json& to, const Json& members)
{
    for (size_t i = 0; i < members.size(); ++i) to.add(members.key(i), members[i]);
}
inline Json list(const std::vector<Json>& elements)
{
    Json made = Json::array();
    for (const Json& element : elements) made.append(element);
    return made;
}
// A list as the game reads it: the names of the columns, then a row of texts for each record.
inline Json table(std::string_view columns, const std::vector<std::vector<std::string>>& rows)
{
    auto texts = [](const std::vector<std::string>& row) {
        Json made = Json::array();
        for (const std::string& text : row) made.append(text);
        return made;
    };
    Json made = list({texts(split(columns, " "))});
    for (const std::vector<std::string>& row : rows) made.append(texts(row));
    return made;
}
// The same from rows that are written as one text, with cells separated by blanks.
inline Json lines(std::string_view columns, const std::vector<std::string>& rows)
{
    std::vector<std::vector<std::string>> cells;
    for (const std::string& row : rows) cells.push_back(split(row, " "));
    return table(columns, cells);
}
