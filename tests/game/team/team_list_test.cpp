/*
 * Tests the rules by which TeamList fills seats, hands out pilots and adds up strength, without a
 * page around it. A TeamList works on the vector it is given, so the tests change a team through
 * it and then read the vector. SetUp gives the account machines and pilots of known levels,
 * against which strength computes the expected values. The same rules are tried on plain pairs of
 * ids and on the slots of duels.
 */
#include "game/account/account_fixture.h"

#include "game/account/roster/party_records.h"
#include "game/team/team_list.h"

// Three machines, the weakest first, and three pilots of whom 2001 has trained with the first two.
struct TeamPages : AccountTest {
    void SetUp() override
    {
        // One union with the id 1, otherwise left as it is; the duel test fills in what it needs.
        fill<CharUnionInfoRes>(&CharUnionInfoRes::unionInfoArray, &CharUnionInfo::unionNameId, {1}, [](auto&) {});
        AccountTest::SetUp();
        // Level 1 for 1001 up to level 3 for 1003, with equal stars, so the levels alone set them
        // apart.
        for (int id : {1001, 1002, 1003}) {
            auto unit = std::make_shared<NetUnitInfo>();
            unit->CharInfoId = id, unit->Level = id - 1000, unit->Star = 2;
            account->unitGroup.AddNetObject(unit);
        }
        for (int id : {2001, 2002}) {
            auto pilot = std::make_shared<NetPilotInfo>();
            pilot->PilotInfoId = id, pilot->Level = id - 2000, pilot->Star = 2;
            account->pilotGroup.AddNetObject(pilot);
        }
        PilotSkilledInfo first, second;
        first.targetChar = StaticResManager::GetInfoByID<CharInfo>(1001);
        second.targetChar = StaticResManager::GetInfoByID<CharInfo>(1002);
        StaticResManager::GetInfoByID<PilotInfo>(2001)->skilledInfo = {first, second};
    }
    // Pilot 0 stands for none and gives the strength of the machine alone.
    int strength(int unit, int pilot = 0) const
    {
        return account->GetUnitInfo(unit)->GetBattlePoint(account->GetPilotInfo(pilot).get());
    }
};

// Each member ends with a blank, the last one too, so the expected strings need it as well: {1,
// 11} gives "1+11 ".
static std::string line(const std::vector<UnitPilotObj>& team)
{
    std::string text;
    for (const UnitPilotObj& member : team) text += toText(member.tarvexId) + "+" + toText(member.pilotId) + " ";
    return text;
}

TEST_F(TeamPages, MachinesMoveBetweenTheSeats)
{
    const std::vector<UnitPilotObj> full{{1, 11}, {2, 12}, {3, 13}}, two{{1, 11}, {2, 12}}, one{{1, 11}};
    // Seat -1 is a choice without a seat: a member leaves, a newcomer takes the next free place
    // or, in a full team, changes nothing. A newcomer dropped on a taken seat inherits its pilot.
    // A seat beyond the end means the next free one, so no gaps arise.
    const struct {
        std::vector<UnitPilotObj> team;
        int unit, seat;
        const char* after;
    } moves[] = {
        {full, 3, 0, "3+11 2+12 "}, // his old seat is gone, with its pilot
        {full, 1, 0, "2+12 3+13 "}, // onto his own seat
        {full, 1, 2, "2+12 1+13 "},       {full, 4, 1, "1+11 4+12 3+13 "}, {full, 2, -1, "1+11 3+13 "},
        {full, 4, -1, "1+11 2+12 3+13 "}, {two, 4, 2, "1+11 2+12 4+0 "},   {two, 1, 2, "1+11 2+12 "},
        {one, 4, 1, "1+11 4+0 "},         {one, 4, 2, "1+11 4+0 "},        {{}, 4, -1, "4+0 "},
    };
    // The names are bound to a copy of the row, so TeamList changes that copy and the table stays
    // as written.
    for (auto [team, unit, seat, after] : moves) {
        TeamList(team).Choose(unit, seat);
        EXPECT_EQ(line(team), after) << unit << " to " << seat;
    }
}

TEST_F(TeamPages, PilotsGoFirstWhereTheyHaveTrained)
{
    std::vector<UnitPilotObj> team;
    // The machines keep the order given, even though 1001 is the weakest. 2001 has trained with
    // 1001 and goes there, 1002 gets 2002, and nobody is left for 1003.
    TeamList(team).ChooseBest({1001, 1002, 1003, 1004});
    EXPECT_EQ(line(team), "1001+2001 1002+2002 1003+0 ");
    EXPECT_FALSE(TeamList(team).LacksPilots()) << "nobody is left";
    // The second list holds pilots who may not be used. 2002 goes to 1003, and 1002 stays without
    // one.
    TeamList(team).ChooseBest({1003, 1002}, {2001});
    EXPECT_EQ(line(team), "1003+2002 1002+0 ") << "2001 is away";
    // Seen without the exclusion 2001 is free and a seat lacks him; with it there is nobody to ask
    // for.
    EXPECT_TRUE(TeamList(team).LacksPilots());
    EXPECT_FALSE(TeamList(team).LacksPilots({2001}));

    // The first number is the place in the team, so 1 is machine 1002. A pilot sits in one machine
    // at a time and leaves 1003.
    TeamList(team).GivePilot(1, 2002);
    EXPECT_EQ(line(team), "1003+0 1002+2002 ") << "he changes over";
    TeamList(team).GivePilot(1, 2002);
    EXPECT_EQ(line(team), "1003+0 1002+0 ") << "he steps out";
}

TEST_F(TeamPages, InDuelsTheLeaderHasTheStrengthOfAllUnions)
{
    CharUnionInfo& friends = *StaticResManager::GetInfoList<CharUnionInfo>().front();
    friends.bonusBattlePoint = {10, 20, 30, 40};
    // The account owns 1001, the one machine this union asks for. Both this and the bonus points
    // have to be set before the bonus is read.
    friends.reqOwnedCharInfo = {Ref<CharInfo>(StaticResManager::GetInfoByID<CharInfo>(1001))};
    const int bonus = account->GetCharUnionBattlePoint();
    std::vector<PvpTeamUnitSlot> team;
    // This team has two seats, so the third machine of the list is left out.
    TeamList list(team, 2);
    list.ChooseBest({1003, 1002, 1001});
    EXPECT_EQ(team.size(), 2u);
    EXPECT_EQ(team[0].Level, 3);
    // 2001 goes to 1002, with whom he has trained, which leaves 2002 for 1003. The bonus is added
    // once for the team and not for each member.
    EXPECT_EQ(list.BattlePoint(), strength(1003, 2002) + strength(1002, 2001) + bonus);
    list.Choose(1001, 0); // takes seat and pilot
    EXPECT_EQ(team[0].BattlePoint, strength(1001, 2002) + bonus);
    // 1002 moves up to the leader's place, and the bonus now counts there.
    list.Remove(0);
    EXPECT_EQ(list.BattlePoint(), strength(1002, 2001) + bonus);
    list.Choose(1009, -1); // unknown
    EXPECT_EQ(team.size(), 1u);

    // Joins without a pilot although 2002 is free, which is what LacksPilots reports.
    list.Choose(1003, -1);
    EXPECT_TRUE(list.LacksPilots());
    // 2001 leaves 1002 for this call: as he already sat at place 0, he steps out, and both
    // machines count without a pilot.
    list.GivePilot(0, 2001);
    EXPECT_EQ(list.BattlePoint(), strength(1002) + strength(1003) + bonus);
    // At level 0 the pilot 2002 no longer counts, so 2001 is the only one left.
    account->GetPilotInfo(2002)->Level = 0;
    EXPECT_FALSE(list.LacksPilots()) << "one pilot for two machines: nobody is asked";
}
