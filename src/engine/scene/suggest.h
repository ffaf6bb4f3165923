#pragma once
#include <string>
#include <string_view>
#include <vector>

// ", did you mean "m_Title"?" when one of the known names is close to the wrong one; otherwise nothing.
std::string suggest(std::string_view wrong, const std::vector<std::string_view>& known);

struct Kind;
// What a field of this kind takes, as its author reads it: "a list of 2 numbers".
std::string formOf(const Kind& kind);
