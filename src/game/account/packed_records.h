#pragma once
#include "engine/data/records.h"

#include <memory>

// Like readTable, for shared records: passes them to `take` one by one. All of them lie in one block of memory, which
// is freed with the last of them.
template<Described T, class Take>
void readShared(const Json& table, Take take)
{
    const size_t count = rowCount(table);
    if (count == 0) return;
    const std::shared_ptr<T[]> block = std::make_shared<T[]>(count);
    readTable(table, T::type(), block.get(), sizeof(T));
    for (T* record = block.get(); record != block.get() + count; ++record) take(std::shared_ptr<T>(block, record));
}
template<Described T>
std::vector<std::shared_ptr<T>> readShared(const Json& table)
{
    std::vector<std::shared_ptr<T>> records;
    records.reserve(rowCount(table));
    readShared<T>(table, [&](std::shared_ptr<T> record) { records.push_back(std::move(record)); });
    return records;
}

// Replaces the list by the rows of the table. Without a table the list stays as it is.
template<Described T>
void readRows(const Json& table, std::vector<T>& list)
{
    if (table.isArray()) list = readTable<T>(table);
}
template<Described T>
void readRows(const Json& table, std::vector<std::shared_ptr<T>>& list)
{
    if (table.isArray()) list = readShared<T>(table);
}

// Makes a record with default values for each of these pointers.
template<class... T>
void makeEmpty(std::shared_ptr<T>&... records)
{
    ((records = std::make_shared<T>()), ...);
}
