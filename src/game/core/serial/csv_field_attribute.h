#pragma once
#include "engine/reflect/type.h"

// Changes the column of a field in the tables of a CSVSerializer. Write it beside the description of the record:
//
//     static const CSVKeyFieldAttribute stageKey(StageInfo::type, "stageId");
//     static const CSVFieldAttribute codeColumn(StageInfo::type, "secret", "Code");
class CSVFieldAttribute {
public:
    // With an empty name the column is named like the field.
    CSVFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName)
        : CSVFieldAttribute(type, field, FieldName, false)
    {
    }

    // The attribute of a field of this class or its base classes; null without one.
    static const CSVFieldAttribute* of(const Type& type, std::string_view field);

    const std::string_view FieldName;
    const bool isKey;

protected:
    CSVFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName, bool isKey);
};

// A key: finds a record, and its rows in the tables of its lists.
class CSVKeyFieldAttribute : public CSVFieldAttribute {
public:
    CSVKeyFieldAttribute(const Type& (*type)(), std::string_view field, std::string_view FieldName = {})
        : CSVFieldAttribute(type, field, FieldName, true)
    {
    }
};
