/*
 * Prints a Json tree as tab-indented text, appending to one string throughout. Two functions call
 * each other: printJSONObject writes simple values itself and hands containers to printMembers,
 * which calls it back for each member, one level deeper.
 */
#include "game/core/util/json_object_parser.h"

static constexpr int DEEPEST = 200;

int JSONObjectParser::getInt(const Json& jsonObj)
{
    // Limits the value before the cast, since casting a double outside the range of int is
    // undefined. 3e9 becomes 2147483647, and -2.7 becomes -2.
    return int(std::clamp(std::trunc(jsonObj.number()), double(INT32_MIN), double(INT32_MAX)));
}

void JSONObjectParser::appendQuotedEscapeString(std::string& strbld, const std::optional<std::string>& sourceStr)
{
    // A missing text becomes a bare null, while an empty one becomes a pair of quotes.
    if (!sourceStr) {
        strbld += "null";
        return;
    }
    strbld += '"';
    for (char c : *sourceStr) {
        switch (c) {
        case '\\': strbld += "\\\\"; break;
        case '"': strbld += "\\\""; break;
        case '\n': strbld += "\\n"; break;
        case '\r': strbld += "\\r"; break;
        default: strbld += c;
        }
    }
    strbld += '"';
}

static std::string numberText(const Json& number)
{
    // Whole numbers are tried first, because a double holds integers exactly only up to 2^53.
    if (auto whole = number.as<int64_t>()) return toText(*whole);
    return number.numberType() == Json::NumberType::FLOAT ? toExactText(float(number.number()))
                                                          : toText(number.number());
}

static void printMembers(const Json& json, std::string& to, int depth, bool startOfLine)
{
    // After a key, the container opens on a line of its own at its own depth. Inside an array the
    // caller has just written the tabs.
    if (!startOfLine) to.append("\n").append(depth, '\t');
    to += json.isObject() ? "{\n" : "[\n";
    for (size_t place = 0; place < json.size(); ++place) {
        to.append(depth + 1, '\t');
        if (json.isObject()) {
            JSONObjectParser::appendQuotedEscapeString(to, json.key(place));
            to += ':';
        }
        JSONObjectParser::printJSONObject(json[place], to, depth + 1, json.isArray());
        // The last member gets no comma, as JSON allows none before the closing bracket.
        to += place + 1 < json.size() ? ",\n" : "\n";
    }
    to.append(depth, '\t') += json.isObject() ? '}' : ']';
}

void JSONObjectParser::printJSONObject(const Json& jsonObj, std::string& strbld, int depth, bool startOfLine)
{
    if (depth > DEEPEST) return;
    // An empty array still prints its brackets, but an empty object falls through to the last
    // branch and prints null.
    if (jsonObj.isText())
        appendQuotedEscapeString(strbld, jsonObj.text());
    else if (jsonObj.isNumber())
        strbld += numberText(jsonObj);
    else if (jsonObj.isBool())
        strbld += jsonObj.flag() ? "true" : "false";
    else if (jsonObj.isArray() || jsonObj.size() > 0)
        printMembers(jsonObj, strbld, depth, startOfLine);
    else
        strbld += "null";
}
