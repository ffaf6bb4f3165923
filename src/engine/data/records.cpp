/*
 * Moves values between records in memory and JSON, led by Type, Field and Kind descriptions
 * instead of code for each record. Reading goes from readObject to readValue, and nested records
 * and lists run through these again; appendRecord and appendField work the same way outwards.
 * Tables take another path: readTable matches the first row with the fields once and then fills
 * the records cell by cell. The two ways of reading fail differently: in an object a value that
 * does not fit is logged and reading goes on, in a table it throws.
 */
#include "engine/data/records.h"

#include "engine/data/json_node.h"
#include "engine/device/log.h"
#include "engine/reflect/fill.h"
#include "engine/text/format_error.h"
#include "engine/text/unicode.h"

#include <charconv>
#include <cmath>

// ---- numbers of every width

static bool readWhole(const Kind& kind, void* field, std::string_view text)
{
    if (auto value = readNumber<int64_t>(text)) return setWhole(field, kind, *value);
    // Larger ones fit into this kind alone.
    if (kind.isSigned || kind.size < sizeof(uint64_t)) return false;
    auto value = readNumber<uint64_t>(text);
    // The cast keeps the bits: 18446744073709551615 is passed on as -1, and writeWhole casts back
    // before it prints.
    if (value) storeWhole(field, kind, int64_t(*value));
    return value.has_value();
}

static char* writeWhole(char* to, char* end, const Kind& kind, const void* field)
{
    const int64_t value = loadWhole(field, kind);
    // No zero is written behind the digits; the answer is where they end. The longest numbers,
    // such as -9223372036854775808, take 20 characters, so the 32 of appendField are enough.
    return kind.isSigned ? std::to_chars(to, end, value).ptr : std::to_chars(to, end, uint64_t(value)).ptr;
}

static bool readFraction(const Kind& kind, void* field, std::string_view text)
{
    // The text is read at the width of the field, so a float takes no detour through a double.
    if (kind.size == sizeof(float)) {
        auto value = readNumber<float>(text);
        if (value) *static_cast<float*>(field) = *value;
        return value.has_value();
    }
    auto value = readNumber<double>(text);
    if (value) *static_cast<double*>(field) = *value;
    return value.has_value();
}

// ---- values with a form of their own

static Value toValue(const JsonNode& node)
{
    switch (node.kind) {
    case Json::Kind::Null: return {};
    case Json::Kind::Bool: return {node.flag};
    case Json::Kind::Text: return {std::string(node.view())};
    case Json::Kind::Number:
        // The token is read again rather than taking node.number, since a double cannot hold a
        // whole number like 9007199254740993.
        if (auto whole = readNumber<int64_t>(node.view())) return {*whole};
        return {node.number};
    case Json::Kind::Array: {
        Value::List list;
        for (size_t place = 0; place < node.size; ++place) list.push_back(toValue(*node.member(place)));
        return {std::move(list)};
    }
    case Json::Kind::Object: {
        Value::Map map;
        for (size_t place = 0; place < node.size; ++place)
            map.emplace_back(node.key(place), toValue(*node.member(place)));
        return {std::move(map)};
    }
    }
    return {};
}

static void appendValue(std::string& to, const Value& value)
{
    if (auto flag = value.as<bool>()) {
        to += *flag ? "true" : "false";
    } else if (auto whole = value.as<int64_t>()) {
        to += toText(*whole);
    } else if (auto fraction = value.as<double>()) {
        to += toExactText(*fraction);
    } else if (auto text = value.as<std::string>()) {
        appendJsonText(to, *text);
    } else if (auto list = value.as<Value::List>()) {
        to += '[';
        for (const Value& element : *list) {
            // The first element is known by its address, so the loop has to go by reference; a
            // copy would never match.
            if (&element != list->data()) to += ',';
            appendValue(to, element);
        }
        to += ']';
    } else if (auto map = value.as<Value::Map>()) {
        to += '{';
        for (const auto& member : *map) {
            if (&member != map->data()) to += ',';
            appendJsonText(to, member.first);
            to += ':';
            appendValue(to, member.second);
        }
        to += '}';
    } else {
        to += "null";
    }
}

// ---- from JSON

static void readObject(const JsonNode& node, const Type& type, void* record);
static bool readValue(const JsonNode& node, const Kind& kind, void* field);

// The answer tells whether the node fitted, not which value it held. So for "false" the comma
// operator sets the field to false and still answers true.
static bool readBool(const JsonNode& node, bool& field)
{
    if (equalIgnoringCase(node.scalar(), "true")) return field = true;
    if (equalIgnoringCase(node.scalar(), "false")) return field = false, true;
    auto number = readNumber<double>(node.scalar());
    if (number) field = *number != 0;
    return number.has_value();
}

static bool readList(const JsonNode& node, const Kind& kind, void* field)
{
    if (node.kind != Json::Kind::Array) return false;
    const Kind& element = *kind.element;
    // Emptying the list first means that the second resize builds fresh elements. A list that
    // refuses to be emptied keeps its old ones, which the loop then has to renew.
    bool grows = kind.list->resize(field, 0);
    if (!kind.list->resize(field, node.size)) return false;
    bool fits = true;
    for (size_t place = 0; place < node.size; ++place) {
        void* at = kind.list->at(field, place);
        // Each element starts from its defaults, also where the old ones cannot be thrown away.
        if (!grows && element.construct) {
            // The old element has to end before a new one is built in its memory, or whatever it
            // owns would leak.
            element.destroy(at);
            element.construct(at);
        }
        // &= does not stop at a misfit: the remaining elements are still read, and the list as a
        // whole answers false.
        fits &= readValue(*node.member(place), element, at);
    }
    return fits;
}

static bool readValue(const JsonNode& node, const Kind& kind, void* field)
{
    // The code below relies on the text of a node, so a node that is not exact is written out and
    // parsed first. The temporary Json lives until the return statement is done, and so do the
    // nodes the inner call reads.
    if (!node.isExact) {
        std::string exact;
        appendJson(exact, node);
        return readValue(*Json::parse(exact).node(), kind, field);
    }
    bool isWhole = node.numberType == Json::NumberType::INT;
    // Only the two text shapes look at a null themselves. For the others a null fits and changes
    // nothing, so "hp":null leaves hp as it is.
    switch (kind.shape) {
    case Shape::Text:
        if (node.isScalar()) *static_cast<std::string*>(field) = node.scalar();
        return node.isScalar();
    case Shape::OptionalText:
        if (node.kind == Json::Kind::Null)
            static_cast<std::optional<std::string>*>(field)->reset();
        else if (node.isScalar())
            *static_cast<std::optional<std::string>*>(field) = node.scalar();
        return node.isScalar();
    default:
        if (node.kind == Json::Kind::Null) return true;
    }

    switch (kind.shape) {
    case Shape::Bool: return readBool(node, *static_cast<bool*>(field));
    case Shape::Int:
    case Shape::Enum:
        // An INT is within the range of int, so the conversion loses nothing. A whole number
        // beyond it, such as 3000000000, is marked FLOAT and read from its text.
        return isWhole ? setWhole(field, kind, int64_t(node.number)) : readWhole(kind, field, node.scalar());
    case Shape::Float: return readFraction(kind, field, node.scalar());
    case Shape::Record:
        if (node.kind != Json::Kind::Object) return false;
        readObject(node, kind.record(), field);
        return true;
    case Shape::SharedRecord: {
        if (node.kind != Json::Kind::Object) return false;
        // A record that is there already is filled in place, so fields without a member keep their
        // values. A new one is made only if there is none.
        void* record = kind.shared->get(field);
        if (!record) record = kind.shared->make(field);
        if (record) readObject(node, kind.record(), record);
        return record;
    }
    case Shape::List: return readList(node, kind, field);
    case Shape::Special: return kind.special->read(field, toValue(node));
    // Shapes without a case here count as fitting, so a member for them is dropped without a
    // warning.
    default: return true;
    }
}

static void readObject(const JsonNode& node, const Type& type, void* record)
{
    // Members mostly come in the order of the fields. From the back, so that of a repeated key the first one stays.
    const std::vector<Field>& fields = type.fields();
    // `expected` is one more than the index of the field to try next. With fields a, b, c and
    // members a, c: c matches at once, then a is compared with b, fails and is looked up by name.
    size_t expected = fields.size();
    for (size_t place = node.size; place-- > 0;) {
        std::string_view key = node.key(place);
        const Field* field = expected > 0 ? &fields[expected - 1] : nullptr;
        if (!field || field->name != key) field = type.field(key);
        if (!field) continue;
        // This needs type.field to answer with a pointer into the same vector.
        expected = field - fields.data();
        // The flag is tested first, so a client-only field is neither written nor reported when a
        // member bears its name.
        if (field->is(Field::CLIENT_ONLY) || readValue(*node.member(place), *field->kind, field->in(record))) continue;
        Log::warning("a JSON value does not fit " + std::string(type.name()) + "." + std::string(field->name));
    }
}

void readRecord(const Json& json, const Type& type, void* record)
{
    // An empty Json or a null leaves the record alone without a warning; another value that is no
    // object is reported.
    if (json.isObject())
        readObject(*json.node(), type, record);
    else if (json && !json.isNull())
        Log::warning("a JSON value does not fit " + std::string(type.name()));
}

// ---- to JSON

static bool travels(const Field& field)
{
    // A list is judged by its own shape, not by that of its elements. Elements that appendField
    // has no form for go out as null.
    Shape shape = field.kind->shape;
    return !field.is(Field::CLIENT_ONLY) && shape != Shape::Reference && shape != Shape::Event &&
           shape != Shape::Opaque;
}

static void appendField(std::string& to, const Kind& kind, const void* field)
{
    char number[32];
    switch (kind.shape) {
    case Shape::Bool: to += *static_cast<const bool*>(field) ? "true" : "false"; break;
    case Shape::Int:
    case Shape::Enum: to.append(number, writeWhole(number, std::end(number), kind, field)); break;
    case Shape::Float: {
        // Widened only for the check below, then cast back for writeExact: as a double, 0.1f would
        // need digits like 0.10000000149011612.
        double value =
            kind.size == sizeof(float) ? *static_cast<const float*>(field) : *static_cast<const double*>(field);
        // JSON has no form for infinity or NaN. The null written instead leaves the field
        // unchanged when readValue meets it.
        if (!std::isfinite(value))
            to += "null";
        else
            to.append(number,
                      kind.size == sizeof(float) ? writeExact(number, float(value)) : writeExact(number, value));
        break;
    }
    case Shape::Text: appendJsonText(to, *static_cast<const std::string*>(field)); break;
    case Shape::OptionalText:
        // An unset text goes out as "" and not as null, so reading it back gives a text that is
        // set but empty.
        appendJsonText(to, static_cast<const std::optional<std::string>*>(field)->value_or(""));
        break;
    case Shape::Record: appendRecord(to, kind.record(), field); break;
    case Shape::SharedRecord:
        if (const void* record = kind.shared->get(field))
            appendRecord(to, kind.record(), record);
        else
            to += "null";
        break;
    case Shape::List:
        to += '[';
        for (size_t place = 0, size = kind.list->size(field); place < size; ++place) {
            if (place) to += ',';
            // `at` wants a pointer that is not const; the element is only read here.
            appendField(to, *kind.element, kind.list->at(const_cast<void*>(field), place));
        }
        to += ']';
        break;
    case Shape::Special: appendValue(to, kind.special->write(field)); break;
    default: to += "null";
    }
}

void appendRecord(std::string& to, const Type& type, const void* record)
{
    // Also notes whether a field was written yet: it turns into a comma after the first one. If it
    // is still a brace at the end, the opening brace is missing and is added, which gives {}.
    char separator = '{';
    for (const Field& field : type.fields()) {
        if (!travels(field)) continue;
        to += separator;
        to += '"';
        // Written without escaping, so a field name must not contain quotes or backslashes.
        to += field.name;
        to += "\":";
        appendField(to, *field.kind, field.in(record));
        separator = ',';
    }
    if (separator == '{') to += '{';
    to += '}';
}

// ---- tables

bool setField(const Field& field, void* record, std::string_view cell)
{
    const Kind& kind = *field.kind;
    void* at = field.in(record);
    switch (kind.shape) {
    // A cell that is no number gives an empty optional, which is unequal to 0, so the field
    // becomes true. A bool thus never fails to fit.
    case Shape::Bool: *static_cast<bool*>(at) = readNumber<float>(cell) != 0; return true;
    case Shape::Int:
    case Shape::Enum: return readWhole(kind, at, cell);
    case Shape::Float: return readFraction(kind, at, cell);
    case Shape::Text: *static_cast<std::string*>(at) = resolveUnicodeEscapes(cell); return true;
    case Shape::OptionalText: *static_cast<std::optional<std::string>*>(at) = resolveUnicodeEscapes(cell); return true;
    // A special kind gets a string here, but a value of the matching type from readValue, so its
    // `read` has to cope with both.
    case Shape::Special: return kind.special->read(at, {std::string(cell)});
    default: return false;
    }
}

// Nearly all cells are a few digits for an int.
static bool readFewDigits(std::string_view cell, int32_t& field)
{
    // For an empty cell the subtraction wraps to the largest size_t, so one comparison rejects
    // both empty and long cells. Nine digits reach 999999999 at most, which fits. False only means
    // that setField has to try.
    if (cell.size() - 1 >= 9) return false;
    int32_t value = 0;
    for (char c : cell) {
        if (c < '0' || c > '9') return false;
        value = value * 10 + (c - '0');
    }
    field = value;
    return true;
}

// Raising the size to at least 1 keeps an empty table from wrapping around: sizes 0 and 1 both
// give 0 rows, size 3 gives 2.
size_t rowCount(const Json& table) { return std::max<size_t>(table.size(), 1) - 1; }

void readTable(const Json& table, const Type& type, void* records, size_t size)
{
    // Leaves before the header is looked at, so a table without rows never throws. Otherwise
    // `records` must have room for rowCount records.
    if (rowCount(table) == 0) return;
    const JsonNode& rows = *table.node();
    const JsonNode& header = *rows.member(0);
    if (header.kind != Json::Kind::Array) throw FormatError("a table without names");
    struct Column {
        const Field* field;
        bool isInt;
    };
    std::vector<Column> columns;
    const std::vector<Field>& fields = type.fields();
    for (size_t column = 0; column < header.size; ++column) {
        const std::string_view name = header.member(column)->scalar();
        const bool isInOrder = column < fields.size() && fields[column].name == name; // as most servers send them
        const Field* field = isInOrder ? &fields[column] : type.field(name);
        // From here on a client-only column is treated like an unknown one: its cells are passed
        // over.
        if (field && field->is(Field::CLIENT_ONLY)) field = nullptr;
        // Signed or not makes no difference, as readFewDigits only stores values from 0 to
        // 999999999.
        columns.push_back({field, field && field->kind->shape == Shape::Int && field->kind->size == sizeof(int32_t)});
    }

    for (size_t place = 1; place < rows.size; ++place) {
        const JsonNode& row = *rows.member(place);
        // The walk over the cells below has no bounds check of its own and relies on this one.
        // Cells beyond the header are ignored.
        if (row.kind != Json::Kind::Array || row.size < columns.size()) throw FormatError("a table with a short row");
        // Row 0 holds the names, so row 1 fills record 0. `size` is the distance between records
        // in bytes.
        void* record = static_cast<char*>(records) + (place - 1) * size;
        JsonNode* const* next = row.members;
        for (const auto& [field, isInt] : columns) {
            // Steps on before unknown columns are skipped, so that cells and columns stay in line.
            const JsonNode& cell = **next++;
            if (!field) continue;
            // In a known column a cell that is no text, such as a bare 5, goes straight to the
            // throw. Rows filled before it keep their values.
            if (cell.kind == Json::Kind::Text) {
                if (isInt && readFewDigits(cell.view(), *static_cast<int32_t*>(field->in(record)))) continue;
                if (setField(*field, record, cell.view())) continue;
            }
            throw FormatError("a cell that does not fit " + std::string(type.name()) + "." + std::string(field->name));
        }
    }
}
