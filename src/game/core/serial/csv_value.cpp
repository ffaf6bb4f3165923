// How single values stand in the cells of a table.
#include "engine/crypto/bytes.h"
#include "engine/data/date.h"
#include "engine/data/records.h"
#include "engine/reflect/fill.h"
#include "engine/text/format_error.h"
#include "engine/text/unicode.h"
#include "game/core/serial/csv_table.h"

// Signed one-byte integers are not meant: in lists they are written as numbers with ";".
static bool isByte(const Kind& kind) { return kind.shape == Shape::Int && kind.size == 1 && !kind.isSigned; }

// The ";" behind each element, the last one too, tells a list with one empty text (";") from a
// list without elements ("").
static std::string listText(void* list, const Kind& kind)
{
    const Kind& element = *kind.element;
    std::string text;
    for (size_t place = 0; place < kind.list->size(list); ++place) {
        const void* value = kind.list->at(list, place);
        if (element.shape == Shape::Bool)
            text += *static_cast<const bool*>(value) ? '1' : '0';
        else if (isByte(element))
            text += toHex(ByteView(static_cast<const uint8_t*>(value), 1));
        else
            text += CsvTable::ToCsvFieldStr(value, element) + ';';
    }
    return text;
}

std::string CsvTable::ToCsvFieldStr(const void* value, const Kind& kind)
{
    switch (kind.shape) {
    case Shape::Bool: return *static_cast<const bool*>(value) ? "TRUE" : "FALSE";
    case Shape::Int:
    // The cast prints unsigned kinds without a sign, even when the highest bit of a 64-bit value
    // is set.
    case Shape::Enum: return kind.isSigned ? toText(loadWhole(value, kind)) : toText(uint64_t(loadWhole(value, kind)));
    case Shape::Float:
        // Each size goes in as its own type: widened to double first, the float 0.1 would be
        // 0.10000000149011612.
        return kind.size == sizeof(float) ? toExactText(*static_cast<const float*>(value))
                                          : toExactText(*static_cast<const double*>(value));
    case Shape::List: return listText(const_cast<void*>(value), kind);
    default: break;
    }
    if (kind == kindOf<Date>()) return static_cast<const Date*>(value)->text();
    // Whatever is left is written only if its authored value is a string; anything else, such as
    // an optional text that is null, gives an empty cell.
    const Value own = authored(value, kind);
    const std::string* text = own.as<std::string>();
    return text ? *text : "";
}

static void readList(std::string_view text, const Kind& kind, void* list)
{
    const Kind& element = *kind.element;
    const bool areBools = element.shape == Shape::Bool, areBytes = isByte(element);
    const std::vector<std::string> parts = areBools || areBytes ? std::vector<std::string>() : split(text, ";");
    // Bools take one character each and bytes two, so "0aff" has 4 / 2 = 2 elements. Otherwise the
    // part behind the last ";" is not an element: "3;14;" splits into "3", "14" and "", which
    // makes 3 - 1 = 2.
    size_t count = areBools ? text.size() : areBytes ? text.size() / 2 : parts.size() - 1;
    // When the list refuses the new size, only as many elements are read as fit. Surplus ones in
    // the text are ignored, and elements of the list beyond the text keep their values.
    if (!kind.list->resize(list, count)) count = std::min(count, kind.list->size(list));

    for (size_t place = 0; place < count; ++place) {
        void* value = kind.list->at(list, place);
        if (areBools) {
            *static_cast<bool*>(value) = text[place] != '0';
        } else if (areBytes) {
            const std::optional<Bytes> byte = fromHex(text.substr(2 * place, 2));
            // Elements before the bad one have been overwritten by now, and the list has its new
            // size.
            if (!byte) throw FormatError("a list of bytes that is not hexadecimal");
            *static_cast<uint8_t*>(value) = byte->front();
        } else {
            CsvTable::ParseCsvFieldStr(parts[place], element, value);
        }
    }
}

// These three are written like all fractions, but no number looks so.
static std::optional<double> endless(std::string_view text)
{
    if (text == "NaN") return std::numeric_limits<double>::quiet_NaN();
    if (text == "Infinity") return std::numeric_limits<double>::infinity();
    if (text == "-Infinity") return -std::numeric_limits<double>::infinity();
    return {};
}

// A missing cell is read like an empty one, except for optional texts, where it gives null while
// "" stays an empty text.
void CsvTable::ParseCsvFieldStr(const Cell& text, const Kind& kind, void* value)
{
    const std::string_view cell = text ? std::string_view(*text) : std::string_view();
    switch (kind.shape) {
    // Any text but TRUE gives false, without an error.
    case Shape::Bool: *static_cast<bool*>(value) = equalIgnoringCase(cell, "TRUE"); return;
    case Shape::Text: *static_cast<std::string*>(value) = cell; return;
    case Shape::OptionalText: *static_cast<std::optional<std::string>*>(value) = text; return;
    case Shape::List: return readList(cell, kind, value);
    case Shape::Float:
        // Tried before the number parser, which takes over for all other texts through the
        // fallthrough.
        if (const std::optional<double> number = endless(cell)) {
            if (kind.size == sizeof(float))
                *static_cast<float*>(value) = float(*number);
            else
                *static_cast<double*>(value) = *number;
            return;
        }
        [[fallthrough]];
    case Shape::Int:
    case Shape::Enum:
        // The field carries nothing but the kind, so that the parser for fields also serves a
        // value that stands alone. The message shows only the beginning of a long cell.
        if (!setField(Field{.kind = &kind}, value, cell))
            throw FormatError("no number of the right size: \"" + std::string(cutToUnits(cell, 40)) + "\"");
        return;
    default: break;
    }
    if (kind != kindOf<Date>()) throw FormatError(std::string("unable to parse type ") + kind.id->name());
    *static_cast<Date*>(value) = Date::parse(cell);
}
