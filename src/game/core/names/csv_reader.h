#pragma once
#include "engine/reflect/type.h"

// Reads small comma-separated lists: the first line names the fields, every further line is a record. Quotes keep a
// comma inside a field; backslashes are dropped.
class CSVReader {
public:
    // Columns fill the fields of their name; columns without one are skipped.
    template<Described T>
    static std::vector<T> ReadFromString(std::string_view data)
    {
        std::vector<T> records;
        readRows(data, [&](const Row& row) { fillRecord(&records.emplace_back(), T::type(), row); });
        return records;
    }
    // The same without a record: by column, whole numbers and fractions as such.
    static std::vector<Value::Map> ReadFromString(std::string_view data);
    // From the resources folder; a missing file gives no rows.
    template<Described T>
    static std::vector<T> ReadFromFile(std::string_view file)
    {
        return ReadFromString<T>(textOf(file));
    }
    static std::vector<Value::Map> ReadFromFile(std::string_view file) { return ReadFromString(textOf(file)); }

private:
    static std::string textOf(std::string_view file);
    using Row = std::vector<std::pair<std::string, std::string>>;
    static void readRows(std::string_view data, const std::function<void(const Row&)>& use);
    static void fillRecord(void* record, const Type& type, const Row& row);
};
