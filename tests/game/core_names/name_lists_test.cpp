/*
 * Covers the comma-separated reader and the name lists that are built on it. The reader matches
 * columns to described fields by header, and the lists arrive as scrambled text, from which
 * NameLists draws random names and finds banned words.
 */
#include "game/core/names/name_lists.h"

#include "engine/device/settings.h"

#include <gtest/gtest.h>

// The defaults differ from what an empty cell would give, so a field left alone can be told from
// one that was set.
struct Thing {
    std::string name = "none";
    int count = 7;
    float size = 0;
    bool isOpen = true;
    DESCRIBED(Thing)
};
DESCRIBE(Thing) { FIELDS(name, count, size, isOpen); }

TEST(CsvReader, FillsRecordsByTheNamesOfTheirFields)
{
    // The row with an empty first cell makes no record. In the quoted cell the comma stays, the
    // backslash goes and doubled quotes stay doubled. "x" is no number and "no" no flag, so both
    // fields keep their defaults.
    const auto things = CSVReader::ReadFromString<Thing>("count,colour,name,isOpen,size\r\n"
                                                         "3,red,\"one, \\a \"\"two\"\" \",0,1.5\n\r"
                                                         "\r,skipped\n"
                                                         "x,,5,no\r"
                                                         "4");
    ASSERT_EQ(things.size(), 3u);
    EXPECT_EQ(things[0].name, "one, a \"\"two\"\" ");
    EXPECT_EQ(things[0].count, 3);
    EXPECT_EQ(things[0].size, 1.5f);
    EXPECT_FALSE(things[0].isOpen);
    EXPECT_EQ(things[1].name, "5");
    EXPECT_EQ(things[1].count, 7);
    EXPECT_TRUE(things[1].isOpen);
    EXPECT_EQ(things[2].name, "none");

    EXPECT_TRUE(CSVReader::ReadFromString<Thing>("").empty());
    EXPECT_TRUE(CSVReader::ReadFromString<Thing>("name\n").empty());
    const Value::Map row = CSVReader::ReadFromString("a,b,c\n1,2.5,x").at(0);
    EXPECT_EQ(row, (Value::Map{{"a", {int64_t(1)}}, {"b", {2.5}}, {"c", {std::string("x")}}}));
}

TEST(NameLists, ArriveScrambled)
{
    settings().set("xor_bit", "32");
    // Bytes 0, 3 and 6 are XORed with 32, which flips the case of A, D and G. Doing it twice
    // restores the text.
    EXPECT_EQ(NameLists::Scrambled("ABCDEFG"), "aBCdEFg");

    NameLists names;
    Random random(1);
    EXPECT_EQ(names.GetRandomName(random), "");
    names.LoadPostNameList(NameLists::Scrambled("nameStr\n信使\n"));
    EXPECT_EQ(names.GetRandomName(random), "信使");
    names.LoadPreNameList(NameLists::Scrambled("nameStr\n爱笑\n"));
    // The joining word is itself a game text. No text store exists here, so its placeholder
    // appears.
    EXPECT_EQ(names.GetRandomName(random), "爱笑TEXT_Attribute_0信使");

    EXPECT_FALSE(names.IsBanWord("外掛"));
    names.LoadBanNameList(NameLists::Scrambled("tradChinese,simChinese\n外掛,外挂\n,\n"));
    EXPECT_TRUE(names.IsBanWord("卖外掛"));
    EXPECT_EQ(names.ReplaceBanWord("卖外挂", u'*'), "卖**");
    names.LoadBanNameList("");
    EXPECT_FALSE(names.IsBanWord("外掛"));
}
