/*
 * Finds the known name nearest to a misspelt one, and puts into words what value a kind of field
 * takes, both for messages to the author of a file.
 */
#include "engine/scene/suggest.h"

#include "engine/math/color.h"
#include "engine/reflect/loose_value.h"
#include "engine/reflect/type.h"

// How many letters must be changed, added or left out.
static size_t distance(std::string_view a, std::string_view b)
{
    // One row of the table is enough: row[j] is the distance from the first i letters of a to the
    // first j of b, and diagonal keeps the value of the row above that was just overwritten.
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
    // A third of the letters, and one more, may be wrong. For "titel" that is 5 / 3 + 1 = 2, and
    // "title" at distance 2 still counts. Among equals the first one stays.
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

std::string formOf(const Kind& kind)
{
    switch (kind.shape) {
    case Shape::Bool: return "true or false";
    case Shape::Int: return "a whole number" + std::string(kind.isSigned ? "" : " that is not below 0");
    case Shape::Float: return "a number";
    case Shape::Text:
    case Shape::OptionalText: return "a text";
    case Shape::Enum: {
        std::string names;
        // Stops once the text has 100 letters; the last name may go beyond.
        for (const auto& entry : kind.enumeration().entries)
            if (names.size() < 100) names += (names.empty() ? "one of " : ", ") + std::string(entry.name);
        return names.empty() ? "a whole number" : names;
    }
    case Shape::List: return "a list";
    case Shape::Record:
    case Shape::SharedRecord: return "a list of the fields of " + std::string(kind.record().name());
    case Shape::Special: {
        if (kind.record) return std::string(kind.record().name());
        if (kind == kindOf<Color>()) return "a colour such as '#ffb454'";
        // Writing an example value shows how many numbers the form has.
        LooseValue example(kind);
        const Value form = kind.special->write(example.data());
        if (auto list = form.as<Value::List>()) return "a list of " + std::to_string(list->size()) + " numbers";
        return "a value of another form";
    }
    default: return "a reference";
    }
}
