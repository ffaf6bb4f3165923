#pragma once
#include "engine/data/json.h"
#include "engine/reflect/type.h"

// Records travel as JSON by their descriptions: members are fields of exactly that name, those of the base class first.
// Client-only fields, references and events are not sent.

void appendRecord(std::string& to, const Type& type, const void* record);
template<Described T>
std::string toJson(const T& record)
{
    std::string text;
    appendRecord(text, T::type(), &record);
    return text;
}

// Lays the members of an object over a record. Fields without a member keep what they hold, members without a field are
// skipped. Lists are replaced whole. A value that does not fit leaves its field and is reported in the log.
void readRecord(const Json& json, const Type& type, void* record);
template<Described T>
void readRecord(const Json& json, T& record)
{
    readRecord(json, T::type(), &record);
}

// Fills a field from the text of a table cell, by the kind of the field and never by the look of the cell: "007" stays
// a text, and a bool is false only for a zero. Answers whether the cell fitted; if not, the field keeps what it holds.
bool setField(const Field& field, void* record, std::string_view cell);

// Most lists of a reply are tables: the first row names the fields, each other row is a record, and all cells are
// texts. Throws a FormatError when a cell does not fit or a row is short.
size_t rowCount(const Json& table); // without the names
// Fills an existing array of records: one for each row, each of this size.
void readTable(const Json& table, const Type& type, void* records, size_t size);
template<Described T>
std::vector<T> readTable(const Json& table)
{
    std::vector<T> records(rowCount(table));
    readTable(table, T::type(), records.data(), sizeof(T));
    return records;
}
