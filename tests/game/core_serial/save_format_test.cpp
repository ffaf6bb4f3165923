/*
 * Tests the compact text of saved games, written by SaveSerializer and read by SaveDeserializer.
 * Values are separated by commas and carry neither names nor types, so a reader must ask for them
 * in the order and kinds in which they were written. Null is kept apart from empty, arrays begin
 * with their length, and a broken text throws a FormatError that gives the position.
 */
#include "game/core/serial/save_deserializer.h"

#include <gtest/gtest.h>

// AppendSaveString() and load() are two halves of one format: a field added or moved in one must
// be added or moved in the other.
struct Badge : ISaveSerializable {
    int level = 0;
    std::optional<std::string> name;

    void AppendSaveString(SaveSerializer& serializer) const override
    {
        serializer.writeNum(level);
        serializer.writeString(name);
    }
    static Badge load(SaveDeserializer& from)
    {
        Badge badge;
        badge.level = from.readNum<int>();
        badge.name = from.readString();
        return badge;
    }
};

struct Empty : ISaveSerializable {
    void AppendSaveString(SaveSerializer&) const override {}
};

TEST(SavedText, IsShortAndOrdered)
{
    SaveSerializer to;
    const std::vector<int> numbers{1, 2, 3}, nothing;
    to.writeBool(true);
    to.writeString("ab");
    to.writeString({});
    to.writeNumArray(&numbers);
    to.writeNumArray(&nothing);
    to.writeClassObject(nullptr);
    const Empty empty;
    to.writeClassObject(&empty);
    to.writeDateTimeSec(Date(2000, 1, 1, 0, 0, 10));
    to.writeNum(2.345, "F2");
    to.writeNum(1234567, "N0");
    // Arrays lead with their count, so [3,1,2,3] holds three numbers and [0] none. An object
    // without fields is {}, a missing one nil. Dates are seconds from the start of 2000, here 10.
    // The grouped number contains commas and has to be quoted, or it would read as three values.
    EXPECT_EQ(to.ToString(), R"(1,"ab",nil,[3,1,2,3],[0],nil,{},10,2.35,"1,234,567")");
}

TEST(SavedText, ComesBackAsItWas)
{
    // The length is given because the text contains a zero byte, at which a plain C string would
    // end: eight single bytes and three for the last character make 11.
    const std::string odd("\"\\\t\0\n\r,}灯", 11), nil = "nil";
    auto badge = std::make_shared<Badge>();
    badge->level = -7;
    badge->name = odd;
    const std::vector<std::shared_ptr<Badge>> badges{badge, nullptr};
    // A text that says nil, no text at all and an empty text must stay three different things.
    const std::vector<std::optional<std::string>> texts{nil, {}, ""};

    SaveSerializer to;
    to.writeClassObjectArray(&badges);
    to.writeStringArray(&texts);
    to.writeChar(U'灯');
    to.writeChar(0);
    // These sums are not the nearest values to 0.3, so they survive just if enough digits are
    // written.
    to.writeNum(0.1f + 0.2f);
    to.writeNum(0.1 + 0.2);
    to.writeNum(INT64_MIN);
    to.writeDateTimeSec(Date(1999, 12, 31));

    SaveDeserializer from(to.ToString());
    const auto read = from.readClassObjectArray<Badge>(Badge::load);
    ASSERT_EQ(read->size(), 2u);
    EXPECT_EQ((*read)[0].level, -7);
    EXPECT_EQ((*read)[0].name, odd);
    // The result holds badges, not pointers, so the null one comes back as a default badge.
    EXPECT_EQ((*read)[1].level, 0);
    EXPECT_EQ(from.readStringArray(), texts);
    EXPECT_EQ(from.readChar(), U'灯');
    EXPECT_EQ(from.readChar(), U'\0');
    EXPECT_EQ(from.readNum<float>(), 0.1f + 0.2f);
    EXPECT_EQ(from.readNum<double>(), 0.1 + 0.2);
    EXPECT_EQ(from.readNum<int64_t>(), INT64_MIN);
    EXPECT_EQ(from.readDateTimeSec(), Date(1999, 12, 31));
    EXPECT_TRUE(from.isEnd());
}

TEST(SavedText, ArraysTakeTheSizeThatIsAskedFor)
{
    using Numbers = std::vector<int>;
    // Asking for 3 of 5 numbers must still skip the other two, or the next read would start inside
    // the array. Asking for 4 of 2 fills up with zeros. For nil, a given size yields that many
    // zeros, no size yields nothing.
    SaveDeserializer from("[ 5 , 1,2,3,4,5 ] , [2,7,8],nil,nil,\"12\" ,1");
    EXPECT_EQ(from.readIntArray(3), (Numbers{1, 2, 3}));
    EXPECT_EQ(from.readIntArray(4), (Numbers{7, 8, 0, 0}));
    EXPECT_EQ(from.readIntArray(), std::nullopt);
    EXPECT_EQ(from.readIntArray(2), (Numbers{0, 0}));
    EXPECT_EQ(from.readNum<int>(), 12);
    EXPECT_TRUE(from.readBool());
}

TEST(SavedText, TellsWhereItIsBroken)
{
    const auto array = [](SaveDeserializer& from) { from.readIntArray(); };
    const auto badge = [](SaveDeserializer& from) { from.readClassObject<Badge>(Badge::load); };
    // Two reads, so that the separator between the values is tested as well.
    const auto flags = [](SaveDeserializer& from) { from.readBool(), from.readBool(); };
    const auto text = [](SaveDeserializer& from) { from.readString(); };
    struct Case {
        const char* text;
        std::function<void(SaveDeserializer&)> read;
        const char* error;
    };
    // Positions count from 0. The first text promises far more numbers than it has, and the error
    // must come from the place where the next one is missing: the ']' at 13.
    const Case cases[] = {
        {"[2000000000,1]", array, "unexpected character ']' at 13, expecting ','"},
        {"[2000000000,1", array, "EOF"},
        {"[-3]", array, "formatting error at 1"},
        {"[1,x]", array, "formatting error at 3"},
        {"{1,nil]", badge, "unexpected character ']' at 6, expecting '}'"},
        {"(", badge, "unexpected class object at 0"},
        {"nill", array, "unexpected array object at 0"},
        {"1 0", flags, "unexpected character '0' at 2, expecting ','"},
        {"10", flags, "unexpected bool value at 0"},
        {"1", flags, "EOF"},
        {"\"a\\", text, "EOF"},
        {"灯", text, "unexpected character '灯' at 0, expecting '\"'"},
    };
    for (const Case& one : cases) {
        SaveDeserializer from(one.text);
        try {
            one.read(from);
            ADD_FAILURE() << one.text << " was read";
        } catch (const FormatError& error) {
            EXPECT_STREQ(error.what(), one.error) << one.text;
        }
    }
}
