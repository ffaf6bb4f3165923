/*
 * Pins down a lenient JSON reader and a strict, compact writer. Text becomes a tree of Json
 * handles that share their values, and lookups give further handles that keep working after the
 * root is gone. Broken text ends in a FormatError whose message is compared too, whereas text cut
 * right after a comma or an opening brace is taken as it is. Many tests read the written text back
 * to check both directions.
 */
#include "engine/data/json.h"

#include "comma_locale.h"
#include "engine/text/format_error.h"

#include <gtest/gtest.h>
#include <random>

// Gives the message, or an empty text if parsing succeeds, so one table can list good and bad
// input together.
static std::string errorOf(std::string_view text)
{
    try {
        Json::parse(text);
    } catch (const FormatError& error) {
        return error.what();
    }
    return "";
}

TEST(Json, ReadsAReplyWithAllItsLiberties)
{
    CommaLocale locale;
    // Takes single quotes, commas before a closing bracket, literals in any case, a repeated name
    // and text after the value.
    Json json = Json::parse(" {'a':1, \"b\" : [1,2.5,'x',],'c':{\"d\":TRUE,\"e\":nUll},'a':2,} trailing {");
    // The second 'a' stays a member of its own. A lookup by name finds the first, and only the
    // index reaches the other.
    EXPECT_EQ(json.size(), 4u);
    EXPECT_EQ(json["a"].as<int>(), 1);
    EXPECT_EQ(json.key(3), "a");
    EXPECT_EQ(json[3].number(), 2);
    EXPECT_EQ(json["b"][1].number(), 2.5);
    EXPECT_TRUE(json["c"]["d"].flag());
    EXPECT_TRUE(json["c"]["e"].isNull());
    // A missing member gives an empty Json that can be asked further, so a chain of lookups needs
    // no check at each step.
    EXPECT_FALSE(json["c"]["f"]);
    EXPECT_FALSE(json["x"]["y"][7].as<int>());
    EXPECT_EQ(json.write(), R"({"a":1,"b":[1,2.5,"x"],"c":{"d":true,"e":null},"a":2})");

    for (const char* nothing : {"", " \r\n\t"}) EXPECT_FALSE(Json::parse(nothing));
    size_t position = 3;
    // The position is both input and output: reading starts at 3, behind [1], and ends at 9, just
    // behind the closing quote of 'two'.
    EXPECT_EQ(Json::parse("[1] 'two' 3", position).text(), "two");
    EXPECT_EQ(position, 9u);
}

TEST(Json, NumbersKeepTheirDigits)
{
    using enum Json::NumberType;
    // INT needs a whole number without point or exponent that fits 32 bits, so 2147483648 is
    // already FLOAT. The digits are kept besides the number: 9007199254740993 is rounded as a
    // double, yet text() and write() give it back whole.
    struct {
        const char* text;
        Json::NumberType type;
        double number;
    } cases[] = {
        {"-5", INT, -5},
        {"007", INT, 7},
        {"+2147483647", INT, 2147483647},
        {"2147483648", FLOAT, 2147483648.0},
        {"1e3", FLOAT, 1000},
        {"5.0", FLOAT, 5},
        {"9007199254740993", FLOAT, 9007199254740992.0},
        {"18446744073709551615", FLOAT, 18446744073709551616.0},
    };
    for (auto& [text, type, number] : cases) {
        // The enclosing array is a temporary that dies at the end of this line, so the element
        // must keep its own hold on the digits.
        Json json = Json::parse(std::string("[") + text + "]")[0];
        EXPECT_EQ(json.numberType(), type) << text;
        EXPECT_EQ(json.number(), number);
        EXPECT_EQ(json.text(), text);
        EXPECT_EQ(json.write(), text);
    }
    // Wide integers are read from the digits, quoted or not; by way of a double the last ones
    // would be lost.
    EXPECT_EQ(Json::parse("'9007199254740993'").as<int64_t>(), 9007199254740993);
    EXPECT_EQ(Json::parse("18446744073709551615").as<uint64_t>(), UINT64_MAX);
}

TEST(Json, SaysWhatIsWrongWithBrokenText)
{
    struct {
        const char* text;
        const char* error;
    } cases[] = {
        {"{'a' 1}", "bad JSON, missing :"},
        {"{a:1}", "bad JSON, missing :"},
        {"{'a'", "bad JSON, missing :"},
        {"[1 2]", "bad JSON, missing ,"},
        {"{'a':1", "bad JSON, missing ,"},
        {"{'a':", "bad JSON, missing ,"},
        {"[1", "bad JSON, missing ,"},
        {"[abc]", "bad JSON, unknown token"},
        {"[,]", "bad JSON, unknown token"},
        {"]", "bad JSON, unknown token"},
        {"[nan]", "bad JSON, unknown token"},
        {"0x10", "bad JSON, unknown token"},
        {"{'a':1,", ""},
        {"[1,", ""},
        {"{", ""},
    };
    for (auto& [text, error] : cases) EXPECT_EQ(errorOf(text), error) << text;
    // A thousand levels are allowed. One more is refused on the way in, before the missing closing
    // brackets could matter.
    EXPECT_EQ(errorOf(std::string(1000, '[') + std::string(1000, ']')), "");
    EXPECT_EQ(errorOf(std::string(1001, '[')), "bad JSON, too deep");
}

TEST(Json, TextsSurviveTheWayThroughAServer)
{
    std::pair<const char*, std::string> cases[] = {
        {R"('it\'s "so"')", "it's \"so\""},
        {R"("\u00e9\x41\/\\\n\r\t\b\f\q\银")", "éA/\\\n\r\t\b\fq银"},
        {R"("\uD83D\uDE80 \uD83D! \uDE80")", "🚀 \uFFFD! \uFFFD"},
        {R"("\uD83D\u0041")", "\uFFFDA"},
        {R"("\u4e,\u\x")", std::string("N,\0\0", 4)},
        {"'open", "open"},
        {"'end\\", "end\\"},
    };
    for (auto& [written, text] : cases) {
        Json json = Json::parse(written);
        EXPECT_EQ(json.text(), text) << written;
        EXPECT_EQ(Json::parse(json.write()).text(), text);
    }
    EXPECT_EQ(Json("\x01\"银\n").write(), "\"\\u0001\\\"银\\n\"");
}

// The texts are compared only after the whole reply is read, so one lost or moved while later ones
// arrive would show.
TEST(Json, KeepsEveryTextOfALargeReply)
{
    std::string text = "[";
    for (int i = 0; i < 100'000; ++i) text += '"' + std::to_string(i) + "\",";
    Json json = Json::parse(text + "]");
    ASSERT_EQ(json.size(), 100'000u);
    for (int i = 0; i < 100'000; ++i) ASSERT_EQ(json[i].as<int>(), i);
}

TEST(Json, IsBuiltInAnyOrder)
{
    Json reply = Json::object(), rows = Json::array();
    // Added while still empty: the rows appended afterwards must show up in reply, because both
    // handles mean the same array.
    reply.add("Rows", rows);
    for (int row = 0; row < 20; ++row) rows.append(row);
    reply.add("Id", UINT64_MAX);
    reply.add("Share", 0.1f + 0.2f);
    reply.add("Nothing", nullptr);
    reply.add("Name", std::string("Oru"));
    reply.add("Lit", true);
    Json name = reply["Name"];
    // Drops the whole object. name and rows must live on, and rows is then put into a new object.
    reply = Json();
    EXPECT_EQ(name.text(), "Oru");

    reply = Json::object();
    reply.add("Rows", rows);
    EXPECT_EQ(reply["Rows"].size(), 20u);
    int sum = 0;
    for (Json row : reply["Rows"]) sum += row.number();
    EXPECT_EQ(sum, 190);
    // A float is written with the digits a float needs; widened to double first, it would show a
    // long tail after 0.3.
    EXPECT_EQ(Json(0.1f + 0.2f).write(), "0.3");
    EXPECT_EQ(Json(1 / 3.0).write(), "0.3333333333333333");
    Json changed = Json::parse("7");
    // set() changes the value that write() and as() use, while text() still gives the "7" that was
    // read.
    changed.set(8);
    EXPECT_EQ(changed.text() + changed.write(), "78");
    EXPECT_EQ(changed.as<int>(), 8);
    EXPECT_EQ(Json(1 / 3.0).as<double>(), 1 / 3.0);
}

TEST(Json, EndsInAValueOrAFormatErrorWhateverArrives)
{
    const std::string whole =
        R"({"Status":"Ok","Rows":[["Id","Na\u00e9me"],["1",'x\'']],"n":-1.5e3,"t":true,"x":{"y":[[[]]]}})";
    std::mt19937 random(11);
    for (int round = 0; round < 50'000; ++round) {
        // The added 1 lets the full length be drawn too, so some rounds work on uncut text.
        std::string text = whole.substr(0, random() % (whole.size() + 1));
        // Up to three characters are replaced. The literal has 13, so an index of 13 picks its
        // closing NUL and puts that into the text as well.
        for (int change = random() % 4; change > 0 && !text.empty(); --change)
            text[random() % text.size()] = R"({}[]'",:\u0e-)"[random() % 14];
        try {
            Json json = Json::parse(text);
            // Only FormatError is caught, so any other exception fails the test. An empty result
            // has nothing to write and is left out.
            if (json) Json::parse(json.write());
        } catch (const FormatError&) {
        }
    }
}
