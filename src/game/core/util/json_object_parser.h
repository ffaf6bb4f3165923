#pragma once
#include "engine/data/json.h"

// Other forms of what engine/data/json.h does, for tools that show JSON to people or walk over it. Replies are read
// with Json::parse and its members.
class JSONObjectParser {
public:
    // None for a text without a value. `endPos` is left behind the value.
    static Json parseJSONObject(std::string_view str) { return Json::parse(str); }
    static Json parseJSONObject(std::string_view str, size_t startPos, size_t& endPos)
    {
        return Json::parse(str, endPos = startPos);
    }

    // Appends the value in lines with tabs. `startOfLine` says that its first line is begun already. Values more than
    // 200 levels deep are left out.
    static void printJSONObject(const Json& jsonObj, std::string& strbld, int depth = 0, bool startOfLine = true);
    static void appendQuotedEscapeString(std::string& strbld, const std::optional<std::string>& sourceStr);

    // Cut to a whole number; the nearest one that an int can hold.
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
