#pragma once
#include "engine/data/records.h"

#include <memory>

// Like readTable, for records that are shared from the start.
template<Described T>
std::vector<std::shared_ptr<T>> readShared(const Json& table)
{
    std::vector<std::shared_ptr<T>> records;
    records.reserve(table.size());
    readTable(table, T::type(), [&]() -> void* { return records.emplace_back(std::make_shared<T>()).get(); });
    return records;
}

// Replaces a list by the rows of a member; one that is no table changes nothing.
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
