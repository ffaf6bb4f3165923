#include "engine/scene/suggest.h"

// How many letters must be changed, added or left out.
static size_t distance(std::string_view a, std::string_view b)
{
    std::vector<size_t> row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
    for (size_t i = 1; i <= a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i);
        for (size_t j = 1; j <= b.size(); ++j) {
            size_t changed = diagonal + (a[i - 1] != b[j - 1]);
            diagonal = row[j];
            row[j] = std::min({row[j] + 1, row[j - 1] + 1, changed});
        }
    }
    return row.back();
}

std::string suggest(std::string_view wrong, const std::vector<std::string_view>& known)
{
    size_t best = wrong.size() / 3 + 1;
    std::string_view nearest;
    for (std::string_view name : known) {
        size_t apart = distance(wrong, name);
        if (apart > best || (apart == best && !nearest.empty())) continue;
        best = apart;
        nearest = name;
    }
    return nearest.empty() ? "" : ", did you mean \"" + std::string(nearest) + "\"?";
}
