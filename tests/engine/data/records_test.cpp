/*
 * Moves described structs to JSON and back, and reads them from tables. DESCRIBED inside a struct
 * names it and its base, DESCRIBE lists its fields, and toJson, readRecord and readTable work from
 * these lists. readRecord changes only what the reply names and logs what doesn't fit, while
 * readTable builds new records and throws. Whole records are compared by their JSON text.
 */
#include "engine/data/records.h"

#include "engine/data/date.h"
#include "engine/device/log.h"
#include "engine/text/format_error.h"

#include <gtest/gtest.h>

namespace {
// Travels as its number, so Paper is 1 in the expected text.
enum class Element : int8_t { None, Paper };

struct Named {
    std::string Name = "unnamed";
    DESCRIBED(Named)
};

struct Pilot : Named {
    int Level = 1;
    DESCRIBED(Pilot, Named)
};

// Most defaults differ from zero, so the tests can tell a field left alone from one that was
// cleared.
struct Player : Named {
    int64_t InviteCode = 0;
    uint64_t BattleId = 0;
    uint8_t Star = 5;
    double Score = 0.1;
    float Share = 0.1f;
    bool IsNew = true;
    Element Favourite = Element::Paper;
    std::optional<std::string> Guild;
    Date Created;
    Pilot Leader;
    std::shared_ptr<Pilot> Friend;
    std::vector<Pilot> Pilots;
    std::array<int, 3> Party{1, 2, 3};
    std::string Picture = "mine";
    DESCRIBED(Player, Named)
};

DESCRIBE(Named) { FIELDS(Name); }
DESCRIBE(Pilot) { FIELDS(Level); }
DESCRIBE(Player)
{
    // The order here is the order in the JSON text, after the fields of the base. A new member
    // must be listed to travel at all.
    FIELDS(InviteCode, BattleId, Star, Score, Share, IsNew, Favourite, Guild, Created, Leader, Friend, Pilots, Party);
    // Neither written to a reply nor taken from one: Picture is missing from the text below and
    // keeps "mine" when a reply names it.
    CLIENT_ONLY_FIELDS(Picture);
}
}

TEST(Records, TravelToAServerAndBackUnchanged)
{
    Player player;
    // An absent Guild and a date that is never are written as empty texts, a null pointer as null.
    EXPECT_EQ(
        toJson(player),
        R"({"Name":"unnamed","InviteCode":0,"BattleId":0,"Star":5,"Score":0.1,"Share":0.1,"IsNew":true,"Favourite":1,)"
        R"("Guild":"","Created":"","Leader":{"Name":"unnamed","Level":1},"Friend":null,"Pilots":[],"Party":[1,2,3]})");

    player.Name = "银 \"Oru\"\n";
    // One beyond the range in which a double holds every whole number, so a detour through double
    // would change the last digit.
    player.InviteCode = -9007199254740993;
    player.BattleId = UINT64_MAX;
    // The literal is rounded to 16777216 and its third to 5592405.5, which needs eight digits;
    // writing only six would change it.
    player.Share = 16777217.0f / 3;
    player.Created = Date(2026, 3, 9, 4, 5, 6);
    player.Friend = std::make_shared<Pilot>();
    player.Friend->Level = 40;
    player.Pilots.resize(2);
    Player copy;
    readRecord(Json::parse(toJson(player)), copy);
    EXPECT_EQ(toJson(copy), toJson(player));
    // Both texts would agree even if writing had lost digits, so one value is checked directly.
    EXPECT_EQ(copy.BattleId, UINT64_MAX);
}

TEST(Records, TakeOnlyWhatAReplyNames)
{
    Player player;
    player.InviteCode = 7;
    player.Leader.Level = 30;
    // A list is replaced as a whole: three pilots become one, built anew with Level 1, not 99.
    // Leader, in contrast, keeps the Level that the reply doesn't name.
    player.Pilots.resize(3);
    player.Pilots[0].Level = 99;
    player.Friend = std::make_shared<Pilot>();
    // A second pointer to the same Pilot, to show that the reply is read into the existing object
    // and not into a new one.
    auto friendBefore = player.Friend;
    readRecord(
        Json::parse(
            R"({"Leader":{"Name":"Oru"},"Friend":{"Level":3},"Pilots":[{"Name":"Lim"}],"Picture":"theirs","New":[1],
        "Star":null,"Name":null,"Party":[4,5,6],"IsNew":false,"IsNew":true})"),
        player);
    EXPECT_EQ(player.InviteCode, 7);
    EXPECT_EQ(player.Leader.Name, "Oru");
    EXPECT_EQ(player.Leader.Level, 30);
    EXPECT_EQ(friendBefore->Level, 3);
    ASSERT_EQ(player.Pilots.size(), 1u);
    EXPECT_EQ(player.Pilots[0].Level, 1);
    EXPECT_EQ(player.Picture, "mine");
    // A null leaves the number at 5 but empties the text of Name.
    EXPECT_EQ(player.Star, 5);
    EXPECT_EQ(player.Name, "");
    EXPECT_EQ(player.Party[2], 6);
    // Of two members with the same name the first counts, as in a lookup by name.
    EXPECT_FALSE(player.IsNew);
}

TEST(Records, ReadQuotedValuesLikeBareOnes)
{
    // Both replies must give the same record. The bare 12 also shows that a number is accepted for
    // a text field.
    for (
        const char* reply :
        {R"({"InviteCode":9007199254740993,"BattleId":18446744073709551615,"Score":2.5,"IsNew":false,"Favourite":0,"Name":12})",
         R"({"InviteCode":"9007199254740993","BattleId":"18446744073709551615","Score":"2.5","IsNew":"0","Favourite":"0","Name":"12"})"}) {
        Player player;
        readRecord(Json::parse(reply), player);
        EXPECT_EQ(player.InviteCode, 9007199254740993);
        EXPECT_EQ(player.BattleId, UINT64_MAX);
        EXPECT_EQ(player.Score, 2.5);
        EXPECT_FALSE(player.IsNew);
        EXPECT_EQ(player.Favourite, Element::None);
        EXPECT_EQ(player.Name, "12");
    }
}

TEST(Records, ReportWhatDoesNotFitWithoutItsValue)
{
    const Player before;
    // Values just outside a range are among them: 256 for eight bits, 1e39 for a float, and 2 to
    // the power of 64 for BattleId. Party refuses a list that is shorter than its three places.
    for (const char* member :
         {R"("Star":256)", R"("Star":-1)", R"("Star":1.5)", R"("Star":"secret")", R"("Name":{"a":"secret"})",
          R"("Score":true)", R"("Share":1e39)", R"("IsNew":"secret")", R"("Leader":[])", R"("Pilots":"secret")",
          R"("Party":[1])", R"("Created":"secret")", R"("BattleId":18446744073709551616)"}) {
        // Made anew for each case, so the count of one line belongs to this member alone.
        LogReader log;
        Player player;
        readRecord(Json::parse("{" + std::string(member) + "}"), player);
        EXPECT_EQ(toJson(player), toJson(before)) << member;
        EXPECT_EQ(log.lines().size(), 1u) << member;
        // Cuts the name out between the first two quotes: "Star":256 gives Player.Star. The log
        // must name the field but not repeat the value, which may be private.
        EXPECT_TRUE(log.saw("Player." + std::string(member + 1, strchr(member + 1, '"'))));
        EXPECT_FALSE(log.saw("secret"));
    }
}

TEST(Records, AreReadFromTablesByTheKindOfTheField)
{
    auto players = readTable<Player>(Json::parse(R"([["Name","BattleId","Future","IsNew","Score"],
        ["007","9007199254740993","x","0.0","2147483648"],["\\u94f6\\ud83d\\ude80\\u12","1","","false","1e3"]])"));
    ASSERT_EQ(players.size(), 2u);
    // The field decides how a cell is read: as a text, 007 keeps its zeros.
    EXPECT_EQ(players[0].Name, "007");
    EXPECT_EQ(players[0].BattleId, 9007199254740993u);
    EXPECT_EQ(players[0].Score, 2147483648.0);
    EXPECT_FALSE(players[0].IsNew);
    EXPECT_TRUE(players[1].IsNew);
    EXPECT_EQ(players[1].Name, "银🚀\\u12");
    EXPECT_EQ(players[1].Star, 5);

    for (const char* empty : {"", "null", "[]", R"([["Name"]])"})
        EXPECT_TRUE(readTable<Player>(Json::parse(empty)).empty());
    // One unfit row rejects the whole table. Cells must be texts, as many as there are columns,
    // and an empty one is no number.
    for (const char* row : {R"(["x"])", R"(["1.5"])", R"(["256"])", "[5]", "[null]", "[]", "5", R"([""])"})
        EXPECT_THROW(readTable<Player>(Json::parse(R"([["Star"],)" + std::string(row) + "]")), FormatError) << row;
}
