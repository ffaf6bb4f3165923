#pragma once
#include "engine/data/json.h"

// Helpers for tools that print JSON or walk over it. To read replies, use Json::parse and its members.
class JSONObjectParser {
public:
    // An empty Json for a text without a value. Sets `endPos` to the first character after the value.
    static Json parseJSONObject(std::string_view str) { return Json::parse(str); }
    static Json parseJSONObject(std::string_view str, size_t startPos, size_t& endPos)
    {
        return Json::parse(str, endPos = startPos);
    }

    // Appends the value as indented lines. `startOfLine`: no tabs are needed before the first line. Leaves out what is
    // more than 200 levels deep.
    static void printJSONObject(const Json& jsonObj, std::string& strbld, int depth = 0, bool startOfLine = true);
    static void appendQuotedEscapeString(std::string& strbld, const std::optional<std::string>& sourceStr);

    // Without its fraction, and limited to the range of an int.
    static int getInt(const Json& jsonObj);
    static float getFloat(const Json& jsonObj) { return float(jsonObj.number()); }

    static Json CreateArrayFrom(const auto& uObjArray, const auto& toJsonFunc)
    {
        Json array = Json::array();
        for (const auto& item : uObjArray) array.append(toJsonFunc(item));
        return array;
    }
    static void ForEach(const Json& arrayjson, const auto& jsonAction)
    {
        for (const Json element : arrayjson) jsonAction(element);
    }
};
