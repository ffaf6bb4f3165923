/*
 * Checks the game's small conversions: typed text, times, colours and lists written as CSV. A
 * MemoryDevice stands in for the phone where a clock or a folder is needed, so it must exist
 * before the calls that read them. CsvLine describes its own columns, and the writer follows that
 * description.
 */
#include "game/core/util/util.h"

#include "engine/device/files.h"
#include "engine/device/memory_device.h"
#include "engine/text/format_error.h"

#include <gtest/gtest.h>

TEST(TypedText, IsCleanedAndWeighed)
{
    struct Case {
        int (*clean)(std::string_view, int, std::string&);
        const char* typed;
        int limit;
        int weight;
        const char* kept;
    };
    // A Chinese character weighs 2 and a Latin one 1. The weight returned is that of the whole
    // filtered text, before the limit cuts it: four characters weigh 8, but a limit of 6 keeps
    // three. Cutting ends at the first one that doesn't fit, so with limit 2 "a灯b" keeps only "a",
    // though b would fit.
    const Case cases[] = {
        {Util::GetValidNameStr, "ab c!", 10, 3, "abc"},
        {Util::GetValidNameStr, "灯火长路", 6, 8, "灯火长"},
        {Util::GetValidNameStr, "灯\u3000火", 10, 4, "灯火"},
        {Util::GetValidMessageStr, "灯\u3000火", 10, 6, "灯\u3000火"},
        {Util::GetValidMessageStr, "<color=red>Hi</color>", 96, 15, "colorredHicolor"},
        {Util::GetValidNameStr, "😀🚀", 10, 0, ""},
        {Util::GetValidNameStr, "a灯b", 2, 4, "a"},
    };
    for (const Case& one : cases) {
        // Filled beforehand, so that an empty result shows that the old text was replaced.
        std::string kept = "before";
        EXPECT_EQ(one.clean(one.typed, one.limit, kept), one.weight) << one.typed;
        EXPECT_EQ(kept, one.kept);
    }
}

TEST(Util, KnowsTimeAndColours)
{
    MemoryDevice phone;
    phone.utc = std::chrono::system_clock::from_time_t(1000) + std::chrono::milliseconds(900);
    EXPECT_EQ(Util::GetUnixTimeStamp(), 1000);
    // The zero of Unix time reads as eight in the morning, for dates are in UTC+8.
    EXPECT_EQ(Util::UnixTimeStampToDateTime(0), Date(1970, 1, 1, 8));
    EXPECT_EQ(Util::ConvertStringToDateTime(""), Date::now());
    EXPECT_EQ(Util::ConvertStringToDateTime("2026-03-01 12:00"), Date(2026, 3, 1, 12));

    EXPECT_EQ(Util::ColorFromHex(""), (Color{0, 0, 0, 1}));
    EXPECT_EQ(Util::ColorFromHex("FF0000"), (Color{1, 0, 0, 1}));
    // Eight digits carry the opacity, 0x80 being 128 of 255; with six it is 1.
    EXPECT_EQ(Util::ColorFromHex("00ff0080"), (Color{0, 1, 0, 128 / 255.0f}));
    EXPECT_THROW(Util::ColorFromHex("#ff000"), FormatError);
}

struct CsvLine {
    int id = 7;
    std::string name;
    std::optional<std::string> nick;
    float power = 0.1f;
    bool isNew = true;
    uint64_t battle = UINT64_MAX;
    int seen = 0;
    DESCRIBED(CsvLine)
};
DESCRIBE(CsvLine)
{
    FIELDS(id, name, nick, power, isNew, battle);
    // Fields named here get no column: the header expected below has no "seen".
    RUN_TIME_FIELDS(seen);
}

TEST(Util, WritesListsThatOtherProgramsCanRead)
{
    MemoryDevice phone;
    const std::string file = phone.userFolder + "/list.csv";
    ASSERT_TRUE(Util::WriteCSV(std::vector<CsvLine>{{.name = "灯"}, {.name = "a,\"b\"", .nick = "x"}}, file));
    // A missing nick leaves an empty column, and a text with a comma or quotes is quoted with its
    // quotes doubled.
    EXPECT_EQ(readFile(file), "id,name,nick,power,isNew,battle\n7,灯,,0.1,True,18446744073709551615\n"
                              "7,\"a,\"\"b\"\"\",x,0.1,True,18446744073709551615\n");
    // An empty list still writes the header, and nothing of the earlier file remains.
    ASSERT_TRUE(Util::WriteCSV(std::vector<CsvLine>(), file));
    EXPECT_EQ(readFile(file), "id,name,nick,power,isNew,battle\n");
}
