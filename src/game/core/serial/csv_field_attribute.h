#pragma once
#include "engine/reflect/type.h"

// Says how a described field stands in the tables of a CSVSerializer. It belongs beside the description of the record:
//
//     static const CSVKeyFieldAttribute stageKey(StageInfo::type, "stageId");
//     static const CSVFieldAttribute codeColumn(StageInfo::type, "secret", "Code");
class CSVFieldAttribute {
public:
    // Without a name of its own the column is named like the field.
    CSVFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName)
        : CSVFieldAttribute(type, field, FieldName, false)
    {
    }

    // What was said about a field of this class or of the base class that brought it; or none.
    static const CSVFieldAttribute* of(const Type& type, std::string_view field);

    const std::string_view FieldName;
    const bool isKey;

protected:
    CSVFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName, bool isKey);
};

// A field by which a record, and all that belongs to it in other tables, is found again.
class CSVKeyFieldAttribute : public CSVFieldAttribute {
public:
    CSVKeyFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName = {})
        : CSVFieldAttribute(type, field, FieldName, true)
    {
    }
};
