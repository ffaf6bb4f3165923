/*
 * Puts a whole party on an account and asks how strong it is, which pilots it could still take,
 * and what goes into battle. Units, pilots and ships live in the account's groups, and the party
 * refers to them by id. Tests damage that net by changing ids to unknown ones or levels to 0,
 * which means known but not owned. The battle part calls the setters of state and reads back the
 * arrays that they fill, including what stays after a refusal.
 */
#include "account_fixture.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config_manager.h"

// Three units like those of everybody who has played for a week, each worth 813 with its pilot.
struct Party : AccountTest {
    void SetUp() override
    {
        // Before the base SetUp, so that the union is already among the tables when they are
        // loaded and no second load is needed.
        fill<CharUnionInfoRes>(&CharUnionInfoRes::unionInfoArray, &CharUnionInfo::unionNameId, {1}, [](auto&) {});
        AccountTest::SetUp();
        for (int id : {1001, 1002, 1003}) {
            auto unit = std::make_shared<NetUnitInfo>();
            // These values with gems of 61 give 573; a pilot of level 6 with two stars adds 240,
            // together the 813 used below.
            unit->CharInfoId = id, unit->Level = 11, unit->Star = 2, unit->Quality = 1;
            unit->GemLevelHp = unit->GemLevelLuk = unit->GemLevelPhyAtk = unit->GemLevelPhyDef = unit->GemLevelSpAtk =
                unit->GemLevelSpDef = 61;
            account->unitGroup.AddNetObject(unit);
        }
        for (int id : {2001, 2002}) {
            auto pilot = std::make_shared<NetPilotInfo>();
            pilot->PilotInfoId = id, pilot->Level = 6, pilot->Star = 2;
            account->pilotGroup.AddNetObject(pilot);
        }
        for (int id : {5001, 5002}) {
            auto ship = std::make_shared<NetShipInfo>();
            ship->ShipInfoId = id, ship->Level = 1;
            account->shipGroup.AddNetObject(ship);
        }
        // The player's id and the party's must agree, or the account finds no current party.
        party->PartyGroupId = account->playerInfo.PartyGroupId = 2;
        party->LeaderCharInfoId = 1001, party->MemberOneCharInfoId = 1002, party->MemberTwoCharInfoId = 1003;
        // One pilot sits in all three seats on purpose: strength is counted by seat, and 2002
        // remains free.
        party->LeaderPilotInfoId = party->MemberOnePilotInfoId = party->MemberTwoPilotInfoId = 2001;
        // The group shares this record, so tests can change seats through the member party.
        account->partyGroup.AddNetObject(party);
    }
    // "1001+2001 1002" for the units of a battle.
    static std::string line(const std::vector<RuntimeDataManager::BattleUnitInfo>& units)
    {
        std::string text;
        // A place without a unit prints "-" and keeps its pilot, and a blank follows each place.
        // So the text shows gaps and order as well as ids.
        for (const auto& unit : units)
            text += unit.m_HeaderName + (unit.m_UnitInfo ? toText(unit.m_UnitInfo->CharInfoId) : "-") +
                    (unit.m_PilotInfo ? "+" + toText(unit.m_PilotInfo->PilotInfoId) : "") + " ";
        return text;
    }
    std::shared_ptr<NetPartyInfo> party = std::make_shared<NetPartyInfo>();
};

TEST_F(Party, IsAsStrongAsItsSeats)
{
    EXPECT_EQ(account->GetCurrentPartyBattlePoint(), 3 * 813);
    // Pilot 9 is not his, so the leader counts alone with 573. A seat without a unit is worth 0
    // even with a pilot in it, and the middle seat still gives 813.
    party->LeaderPilotInfoId = 9;
    party->MemberTwoCharInfoId = 0;
    EXPECT_EQ(account->GetCurrentPartyBattlePoint(), 573 + 813);
    account->GetPilotInfo(2002)->Level = 0;
    // The total ignores seats: three units with 573 each and pilot 2001 once, 1959 in all. Pilot
    // 2002 has level 0 and is left out.
    EXPECT_EQ(account->GetTotalBattlePoint(), 3 * 573 + 240) << "what is only known does not count";
    account->playerInfo.PartyGroupId = 7;
    EXPECT_EQ(account->GetCurrentPartyBattlePoint(), 0);
    EXPECT_EQ(NetUnitInfo::GemEffectBonus(INT_MAX), 2620);
    EXPECT_EQ(NetUnitInfo::GemEffectBonus(INT_MIN), 0);
}

TEST_F(Party, UnionsCountWithTheirLowestStar)
{
    CharUnionInfo& friends = *StaticResManager::GetInfoByID<CharUnionInfo>(1);
    friends.reqOwnedCharInfo = {StaticResManager::GetInfoByID<CharInfo>(1001),
                                StaticResManager::GetInfoByID<CharInfo>(1002)};
    friends.reqOwnedPilotInfo = {StaticResManager::GetInfoByID<PilotInfo>(2001)};
    // One value per star, beginning with the first. The members have 3, 5 and 4 stars, so the
    // lowest, 3, picks 30.
    friends.bonusBattlePoint = {10, 20, 30, 40, 50};
    account->GetUnitInfo(1001)->Star = 3;
    account->GetUnitInfo(1002)->Star = 5;
    account->GetPilotInfo(2001)->Star = 4;
    EXPECT_EQ(account->GetCharUnionBattlePoint(), 30);

    // The second argument tells that the id is a pilot's. Below, 1003 is asked for as a unit and
    // belongs to no union.
    const auto unions = account->GetUnionInfoListByUnitId(2001, true);
    EXPECT_EQ(unions.size(), 1u);
    EXPECT_TRUE(account->GetUnionInfoListByUnitId(1003, false).empty());
    EXPECT_EQ(account->GetUnlockUnionInfoListByStar(unions, 3).size(), 1u);
    EXPECT_TRUE(account->GetUnlockUnionInfoListByStar(unions, 4).empty());
    // A member with level 0 is not owned, which breaks the union despite his five stars.
    account->GetUnitInfo(1002)->Level = 0;
    EXPECT_EQ(account->GetCharUnionBattlePoint(), 0);
}

TEST_F(Party, ACollectionGivesWhatTheStarsOfTodayGive)
{
    // Both units have two stars, so the entries for exactly two count, 10 + 15 = 25. The 99 for
    // one star is not added on top, and the 99 for three is not reached.
    StaticResManager::GetInfoByID<CharInfo>(1001)->collectStarBonus = {{1, CharGemType::GEM_ATK, 99},
                                                                       {2, CharGemType::GEM_ATK, 10}};
    StaticResManager::GetInfoByID<CharInfo>(1002)->collectStarBonus = {{2, CharGemType::GEM_ATK, 15}};
    StaticResManager::GetInfoByID<CharInfo>(1003)->collectStarBonus = {{3, CharGemType::GEM_HP, 99}};
    UnitAttrib expected;
    expected.phyAtk = 25;
    EXPECT_EQ(account->GetCharCollectionAttrib(), expected);
    EXPECT_TRUE(state->SetDefaultBattleInfo());
    EXPECT_EQ(*state->battleUnitAttribBonus, expected);
}

TEST_F(Party, SeatsAskForPilotsWhoAreFree)
{
    EXPECT_FALSE(account->CheckTeamPilotFunction()) << "all seats are taken";
    party->LeaderPilotInfoId = 0;
    // Two things are needed: a unit without a pilot, and a pilot who is free. Here the leader
    // lacks one and 2002 has no seat.
    EXPECT_TRUE(account->CheckTeamPilotFunction());
    party->MemberTwoPilotInfoId = 2002;
    EXPECT_FALSE(account->CheckTeamPilotFunction()) << "nobody is left";

    // Pairs of unit and pilot take the place of the party, and the second list names pilots who
    // may not be offered.
    EXPECT_TRUE(account->CheckTeamPilotFunction({{1001, 0}, {1002, 2001}}));
    EXPECT_FALSE(account->CheckTeamPilotFunction({{1001, 0}, {1002, 2001}}, {2002}));
    // -1 is a seat without a unit, so its missing pilot does not matter. In the last case that
    // seat holds 2001, who counts as free there and can go to 1001.
    EXPECT_FALSE(account->CheckTeamPilotFunction({{-1, 0}, {1002, 2001}}));
    EXPECT_TRUE(account->CheckTeamPilotFunction({{1001, 0}, {-1, 2001}}, {2002}));
}

// ---- battles

TEST_F(Party, GoesIntoBattleWithItsShip)
{
    GameConfigManager::I()->TeamShipId = 5002;
    // An empty middle seat keeps its place in the array, so the third unit does not move up.
    party->MemberOneCharInfoId = 0, party->MemberOnePilotInfoId = 0;
    EXPECT_TRUE(state->SetDefaultBattleInfo());
    EXPECT_EQ(line(state->battleUnitArray), "1001+2001 - 1003+2001 ");
    EXPECT_EQ(state->battleShipArray.at(0)->ShipInfoId, 5002);
    EXPECT_TRUE(state->battleRecord);

    // Level 0 for both the unit and the ship. The seat keeps its pilot, the ship is left out, and
    // the battle can still begin with 1003.
    account->GetUnitInfo(1001)->Level = account->GetShipInfo(5002)->Level = 0;
    EXPECT_TRUE(state->SetDefaultBattleInfo());
    EXPECT_EQ(line(state->battleUnitArray), "-+2001 - 1003+2001 ") << "he has only shards of the first";
    EXPECT_TRUE(state->battleShipArray.empty());
    // Fills in a good battle again, so that the refusals below have something they could wrongly
    // overwrite.
    account->GetUnitInfo(1001)->Level = account->GetShipInfo(5002)->Level = 1;
    state->SetDefaultBattleInfo();

    const auto record = state->battleRecord;
    // The middle seat is already empty, so no unit is left. A refusal empties the units but leaves
    // the record and the ship of the last good battle.
    party->LeaderCharInfoId = party->MemberTwoCharInfoId = 9;
    EXPECT_FALSE(state->SetDefaultBattleInfo()) << "nobody of the party is his any more";
    EXPECT_FALSE(state->SetStarWarBattleInfo({}));
    EXPECT_TRUE(state->battleUnitArray.empty());
    EXPECT_EQ(state->battleRecord, record);
    EXPECT_EQ(state->battleShipArray.size(), 1u);
}

TEST_F(Party, GuildsFriendsAndFactionsChooseOthers)
{
    // The first unit that is his fights for the player and the rest go to the AI: 9 is skipped,
    // 1002 moves up, and 1003 goes without the unknown pilot. Ship 0 means none.
    EXPECT_TRUE(state->SetGuildBattleInfo({{9, 2001}, {1002, 2001}, {1003, 9}}, 0));
    EXPECT_EQ(line(state->battleUnitArray) + "/" + line(state->battleAIUnitArray), "1002+2001 /1003 ");
    EXPECT_TRUE(state->battleShipArray.empty());
    // A ship that is his does not help when no unit is.
    EXPECT_FALSE(state->SetGuildBattleInfo({{9, 2001}}, 5001));

    auto helper = std::make_shared<NetFriendInfo>();
    // The colon is there for line(): it shows that the helper's name becomes the header in front
    // of his unit.
    helper->Nickname = "Ann:";
    helper->LeaderUnit = account->GetUnitInfo(1003);
    // Shows which setter touches the wave: this battle keeps the 4, the one between factions puts
    // it back to 0.
    state->battleStageEndWave = 4;
    EXPECT_TRUE(state->SetStarWarBattleInfo({helper, std::make_shared<NetFriendInfo>()})) << "one lends nobody";
    EXPECT_EQ(line(state->battleUnitArray) + "/" + line(state->battleAIUnitArray), "1001+2001 /Ann:1003 ");
    EXPECT_EQ(state->battleStageEndWave, 4);

    const auto record = state->battleRecord;
    // Units and pilots are matched by position, and two units are filled up to three places. The
    // record stays the one from before, unlike in a default battle, which brings its own.
    EXPECT_TRUE(state->SetFactionWarBattleInfo({1001, 1002}, {2001, 2002}, 5001));
    EXPECT_EQ(line(state->battleUnitArray), "1001+2001 1002+2002 - ");
    EXPECT_EQ(state->battleRecord, record);
    EXPECT_EQ(state->battleStageEndWave, 0);
}

// ---- ships ask for more than money

TEST_F(Party, RefitsLookAtTheWholeAccount)
{
    using Type = ShipQualityUnlockQuest::ShipUnlockQuestType;
    // Stage 1 has two stars but WinCount 0, stage 2 has three stars and one win. Stars count
    // without a win, so the sum is 5.
    for (auto [id, one, two, three] : {std::array{1, 1, 0, 1}, {2, 1, 1, 1}}) {
        auto stage = std::make_shared<NetStageInfo>();
        stage->StageId = id, stage->StarOne = one, stage->StarTwo = two, stage->StarThree = three,
        stage->WinCount = id - 1;
        account->stageHistoryGroup.AddNetObject(stage);
    }
    account->GetUnitInfo(1003)->Level = 0;
    struct Row {
        Type type;
        int id, qty;
        bool passed;
    };
    // Owning comes before the quantity: unit 1003 with level 0 fails even a level of 0 and is
    // missing from the total. Finishing a stage looks at its wins and not at qty, so stage 2
    // passes with 9 and stage 1 fails with 0. A type outside the list is refused.
    for (auto [type, id, qty, passed] :
         {Row{Type::PLAYER_LEVEL, 0, 1, false}, Row{Type::CHAR_TOTAL, 0, 2, true}, Row{Type::CHAR_TOTAL, 0, 3, false},
          Row{Type::PILOT_TOTAL, 0, 2, true}, Row{Type::STAGE_FINISH, 1, 0, false}, Row{Type::STAGE_FINISH, 2, 9, true},
          Row{Type::STAGE_FINISH, 3, 0, false}, Row{Type::STAR_COUNT, 0, 5, true}, Row{Type::STAR_COUNT, 0, 6, false},
          Row{Type::CHAR_STAR, 1001, 2, true}, Row{Type::CHAR_LEVEL, 1003, 0, false},
          Row{Type::PILOT_LEVEL, 2001, 7, false}, Row{Type(99), 0, 0, false}})
        EXPECT_EQ(IsPassed({type, id, qty}), passed) << nameOf(type) << " " << id;
    // Unit 9 is in no table, so there is no name to describe it with, and the text is empty.
    EXPECT_EQ((ShipQualityUnlockQuest{Type::CHAR_STAR, 9, 1}.Desc()), "");
}
