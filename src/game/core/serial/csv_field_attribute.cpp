/*
 * Collects the attributes as they are constructed and finds them again by class and field; the
 * list keeps bare pointers, so an attribute must live as long as lookups are made.
 */
#include "game/core/serial/csv_field_attribute.h"

namespace {
struct Entry {
    const Type& (*type)();
    std::string_view field;
    const CSVFieldAttribute* attribute;
};
}

static std::vector<Entry>& entries()
{
    // Being created at the first call, the list is ready for static attributes of other files,
    // whatever their order of construction.
    static std::vector<Entry> all;
    return all;
}

CSVFieldAttribute::CSVFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName,
                                     bool isKey)
    : FieldName(FieldName), isKey(isKey)
{
    entries().push_back({type, field, this});
}

const CSVFieldAttribute* CSVFieldAttribute::of(const Type& type, std::string_view field)
{
    for (const Entry& entry : entries())
        if (entry.field == field && type.isA(entry.type())) return entry.attribute;
    return nullptr;
}
