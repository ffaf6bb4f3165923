#pragma once
#include "engine/data/records.h"

// Small things that many screens and replies need.
class Util {
public:
    // ---- replies. See readTable: lists arrive as rows of texts below a row of field names.
    template<Described T>
    static std::vector<T> ReadPackedJsonObjectArray(const Json& jsonObject)
    {
        return readTable<T>(jsonObject);
    }
    static std::string DecodeEncodedNonAsciiCharacters(std::string_view value) { return resolveUnicodeEscapes(value); }
};
