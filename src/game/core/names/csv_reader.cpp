/*
 * Cuts a text into lines, the lines into fields, and hands each record to a callback as pairs of
 * column and text. readRows does this for both kinds of result: fillRecord puts the pairs into a
 * described record, and the untyped ReadFromString makes maps with typed values. Lines are cut
 * before quotes are looked at, so a quoted field cannot hold a line break.
 */
#include "game/core/names/csv_reader.h"

#include "engine/data/records.h"
#include "engine/scene/resources.h"
#include "engine/scene/text_asset.h"
#include "engine/text/number.h"

#include <algorithm>

// CR LF and LF CR each count as one line end.
static std::vector<std::string_view> linesOf(std::string_view text)
{
    std::vector<std::string_view> lines;
    // Even an empty text gives one line, so readRows may take the first line without a test.
    for (;;) {
        const size_t end = text.find_first_of("\r\n");
        lines.push_back(text.substr(0, end));
        if (end == text.npos) return lines;
        const bool two =
            end + 1 < text.size() && text[end + 1] != text[end] && (text[end + 1] == '\r' || text[end + 1] == '\n');
        text.remove_prefix(end + (two ? 2 : 1));
    }
}

// A comma is a separator if an even number of quotes follows; otherwise it is inside a quoted field.
static std::vector<std::string_view> fieldsOf(std::string_view line)
{
    std::vector<std::string_view> fields;
    size_t quotes = size_t(std::count(line.begin(), line.end(), '"'));
    size_t begin = 0;
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') --quotes;
        // In a,"b,c",d the commas have 2, 1 and 0 quotes after them, so the middle one stays in
        // its field.
        if (line[i] != ',' || quotes % 2) continue;
        fields.push_back(line.substr(begin, i - begin));
        begin = i + 1;
    }
    fields.push_back(line.substr(begin));
    return fields;
}

static std::string cleaned(std::string_view field)
{
    while (field.starts_with('"')) field.remove_prefix(1);
    while (field.ends_with('"')) field.remove_suffix(1);
    std::string clean(field);
    std::erase(clean, '\\');
    return clean;
}

static Value valueOf(const std::string& text)
{
    // The order matters: a text is tried as a fraction only when it does not read as a whole
    // number.
    if (const auto whole = readNumber<int>(text)) return {int64_t(*whole)};
    if (const auto fraction = readNumber<float>(text)) return {double(*fraction)};
    return {text};
}

void CSVReader::readRows(std::string_view data, const std::function<void(const Row&)>& use)
{
    const std::vector<std::string_view> lines = linesOf(data);
    const std::vector<std::string_view> names = fieldsOf(lines[0]);
    for (size_t i = 1; i < lines.size(); ++i) {
        const std::vector<std::string_view> fields = fieldsOf(lines[i]);
        // This also drops blank lines, such as the one after a final line break.
        if (fields[0].empty()) continue;
        Row row;
        // Cells beyond the named columns are dropped. A short line simply lacks its last columns,
        // so those fields of a record keep their defaults.
        for (size_t j = 0; j < std::min(names.size(), fields.size()); ++j)
            row.emplace_back(names[j], cleaned(fields[j]));
        use(row);
    }
}

void CSVReader::fillRecord(void* record, const Type& type, const Row& row)
{
    for (const auto& [name, text] : row)
        if (const Field* field = type.field(name))
            setField(*field, record, text); // what does not fit leaves the field as it was
}

std::vector<Value::Map> CSVReader::ReadFromString(std::string_view data)
{
    std::vector<Value::Map> rows;
    readRows(data, [&](const Row& row) {
        Value::Map& map = rows.emplace_back();
        for (const auto& [name, text] : row) map.emplace_back(name, valueOf(text));
    });
    return rows;
}

std::string CSVReader::textOf(std::string_view file)
{
    const Ref<TextAsset> asset = Resources::load<TextAsset>(file);
    // The text is copied because the asset is held only until the return.
    return std::string(asset ? asset->text() : std::string_view());
}
