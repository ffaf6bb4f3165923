/*
 * Checks the indented printing of JSON, which is meant for reading: an empty object at the top
 * prints as null, and a tab inside a string stays a bare tab.
 */
#include "game/core/util/json_object_parser.h"

#include <gtest/gtest.h>

static std::string printed(std::string_view json)
{
    std::string text;
    JSONObjectParser::printJSONObject(Json::parse(json), text);
    return text;
}

TEST(JsonForPeople, StandsInLines)
{
    EXPECT_EQ(printed("{}"), "null");
    EXPECT_EQ(printed(R"({"k":1})"), "{\n\t\"k\":1\n}");
    EXPECT_EQ(printed(R"({"a\"b":[1.5,{"c":TRUE}],"d":{"e":[]},"f":"x\ty\n"})"),
              "{\n\t\"a\\\"b\":\n\t[\n\t\t1.5,\n\t\t{\n\t\t\t\"c\":true\n\t\t}\n\t],\n"
              "\t\"d\":\n\t{\n\t\t\"e\":\n\t\t[\n\t\t]\n\t},\n\t\"f\":\"x\ty\\n\"\n}");
    // The first number is 2^53 + 1, which a double can't hold, so whole numbers must keep their
    // own type.
    EXPECT_EQ(printed("[9007199254740993,1e3,0.1,null]"), "[\n\t9007199254740993,\n\t1000,\n\t0.1,\n\tnull\n]");
}

TEST(JsonForPeople, EndsSomewhere)
{
    // Of 300 nested lists 201 are opened, so the depth of printing is bounded.
    const std::string deep = std::string(300, '[') + std::string(300, ']');
    const std::string text = printed(deep);
    EXPECT_EQ(std::count(text.begin(), text.end(), '['), 201);
}
