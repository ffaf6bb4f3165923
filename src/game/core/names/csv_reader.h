#pragma once
#include "engine/reflect/type.h"

// Reads small comma-separated lists: the first line names the columns, each other line is a record. A field with a
// comma stands in quotes; backslashes are removed.
class CSVReader {
public:
    // Each column fills the field with its name; others are ignored.
    template<Described T>
    static std::vector<T> ReadFromString(std::string_view data)
    {
        std::vector<T> records;
        readRows(data, [&](const Row& row) { fillRecord(&records.emplace_back(), T::type(), row); });
        return records;
    }
    // The same as maps from column to value; numbers are stored as numbers.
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
