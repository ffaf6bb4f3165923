/*
 * Checks the records that an account is made of, mostly one at a time and without a group: the
 * player's energy and daily gifts, flags kept as text, the strength of units, pilots and captains,
 * costs of ships, friends, rewards and the server's clock. Time comes from state->ServerDateTime,
 * which the tests move by hand or by running the engine. Static values come from the fixture's
 * tables, and some tests change those entries before they ask a record. The last test shows how
 * the single account manager ends and returns.
 */
#include "account_fixture.h"

#include "engine/object/single.h"
#include "game/account/resource_data.h"
#include "game/account/roster/passive_modifiers.h"
#include "game/account/server_clock.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/safe_mod_vector.h"

// ---- the player

TEST_F(AccountTest, EnergyRecoversByTheServersClock)
{
    account->playerInfo.ReadFromJson(
        Json::parse(R"({"Energy":10,"MaxEnergy":60,"LastRecoverEnergyTime":"2026-05-04 12:00:00"})"));
    struct Row {
        int seconds, energy, shown;
    };
    // One point returns every 300 seconds: 899 / 300 gives 2 and 10 becomes 12, 3600 / 300 gives
    // 12 and 10 becomes 22. A clock behind the last recovery takes nothing away, 90000 seconds
    // stop at the maximum of 60, and 70, already above it, is left alone.
    for (auto [seconds, energy, shown] :
         {Row{899, 10, 12}, {3600, 10, 22}, {-60, 10, 10}, {90000, 10, 60}, {3600, 70, 70}}) {
        account->playerInfo.Energy = energy;
        state->ServerDateTime = Date(2026, 5, 4, 12) + Span::ofSeconds(seconds);
        EXPECT_EQ(account->playerInfo.DisplayEnergy(), shown) << seconds;
    }
    account->playerInfo.WorldBossEnergy = 3;
    EXPECT_EQ(account->playerInfo.DisplayWorldBossEnergy(), 0) << "no season";
    account->playerInfo.Level = 10;
    EXPECT_EQ(account->playerInfo.NextLevelExp(), 6000);
}

TEST_F(AccountTest, TheDailyGiftComesBackAtMidnightAndCardsEnd)
{
    NetStatusInfo& status = account->statusInfo;
    EXPECT_FALSE(status.CanPickDayGift());
    // The day changes at midnight and not at the reset at three: a gift picked at 0:01 is still
    // today's. Three ways of writing a date are understood, and a text that is no date, like the
    // missing one above, does not allow a pick.
    for (auto [picked, canPick] : {std::pair{"05/03/2026 23:59:59", true},
                                   {"2026-05-04 0:01", false},
                                   {"2026/05/04T03:00:00", false},
                                   {"soon", false}}) {
        status.DayGiftPickDate = picked;
        EXPECT_EQ(status.CanPickDayGift(), canPick) << picked;
    }
    // Ends one second after noon. Moving the clock by a single second is enough to lose the card,
    // so its end time is not part of its validity.
    status.MonthCardAvailableTime = "2026-05-04 12:00:01";
    EXPECT_TRUE(status.IsMonthCardAvailable());
    state->ServerDateTime = state->ServerDateTime + Span::ofSeconds(1);
    EXPECT_FALSE(status.IsMonthCardAvailable());
}

TEST_F(AccountTest, FlagsAreNumbersInATextAndRubbishIsPassedOver)
{
    NetRecordSimpleInfo record;
    // Empty pieces and x are dropped and not read as 0, blanks around 12 do not matter, and 1 is
    // not found inside 12.
    record.RecordFlag = "3,,x, 12 ,7";
    // The upper part is what is asked for and the lower part is the count: 131077 is 2 * 65536 +
    // 5, so 2 gives 5. No entry has 4 in its upper part, hence 0.
    record.RewardedFlag = "65539,131077,131333,-1";
    for (auto [flag, marked] : {std::pair{3, true}, {12, true}, {7, true}, {0, false}, {1, false}})
        EXPECT_EQ(record.IsRecordFlagMarked(flag), marked) << flag;
    EXPECT_EQ(record.GetRewardCountLB(2), 5) << "the first note counts";
    EXPECT_EQ(record.GetRewardCountLB(4), 0);

    NetDailyStatusInfo& today = account->dailyStatusInfo;
    // A whole number has to match: 1 is not found in 11 or 12. The record of the other shop is
    // separate.
    today.DayShopRecord = "11,12";
    EXPECT_TRUE(today.IsPurchasedDayShopRecord(12));
    EXPECT_FALSE(today.IsPurchasedDayShopRecord(1) || today.IsPurchasedPvpShopRecord(12));
    // -1 has all bits set, so the refusal of 3 and -1 comes from a check of the range and not from
    // a clear bit.
    today.ChallengeChestFlag = -1;
    EXPECT_TRUE(today.IsChallengeChestTaken(2));
    EXPECT_FALSE(today.IsChallengeChestTaken(3) || today.IsChallengeChestTaken(-1));
}

// ---- strength

TEST_F(AccountTest, AUnitIsWorthItsLevelItsGemsAndItsPilot)
{
    NetUnitInfo unit;
    unit.CharInfoId = 1001;
    unit.Level = 1, unit.Star = 1;
    EXPECT_EQ(unit.GetUnitAttrib().luck, 100) << "as the tables say";

    unit.Level = 11, unit.Star = 2, unit.Quality = 1;
    EXPECT_EQ(unit.GetUnitAttrib().spDef, 308);
    EXPECT_EQ(unit.GetBattlePoint(), 369);
    // The rank stays 0 until the last of the six gems is raised, so it follows the lowest one.
    for (int NetUnitInfo::*gem :
         {&NetUnitInfo::GemLevelHp, &NetUnitInfo::GemLevelLuk, &NetUnitInfo::GemLevelPhyAtk,
          &NetUnitInfo::GemLevelPhyDef, &NetUnitInfo::GemLevelSpAtk, &NetUnitInfo::GemLevelSpDef}) {
        EXPECT_EQ(unit.GetUnitGemRank(), 0);
        unit.*gem = 61;
    }
    EXPECT_EQ(unit.GetUnitGemRank(), 1);
    // A gem of level 61 gives 170, as the last table of this test shows. Six of them add 1020, and
    // the battle point rises by a fifth of that, from 369 to 573.
    EXPECT_EQ(unit.GetUnitAttrib().hpMax, 478);
    EXPECT_EQ(unit.GetBattlePoint(), 573);

    NetPilotInfo pilot;
    pilot.PilotInfoId = 2001;
    pilot.Level = 6, pilot.Star = 2;
    // The pilot adds 240 to the 573. When the unit is unknown, as below, the pilot's share is
    // dropped as well.
    EXPECT_EQ(unit.GetBattlePoint(&pilot), 813);
    unit.CharInfoId = 9999;
    EXPECT_EQ(unit.GetBattlePoint(&pilot), 0) << "a unit of a later version";

    // Two points a level up to 60, then steeper: 61 adds 50, 61 to 65 adds 200, 65 to 70 adds 500
    // and 70 to 80 adds 1750. Levels above 80 add nothing.
    for (auto [level, bonus] : {std::pair{0, 0}, {60, 120}, {61, 170}, {65, 370}, {70, 870}, {80, 2620}, {90, 2620}})
        EXPECT_EQ(NetUnitInfo::GemEffectBonus(level), bonus) << level;
}

TEST_F(AccountTest, PilotsAndCaptainsHelpWhomTheirSkillsMean)
{
    using Skill = PilotPassiveSkillInfo;
    CharInfo& unit = *StaticResManager::GetInfoByID<CharInfo>(1001);
    PilotInfo& pilot = *StaticResManager::GetInfoByID<PilotInfo>(2001);
    unit.defaultDamageElementType = DamageElementType(2);
    unit.tarvexSeriesIndex = 5;
    Skill& skill = SceneObject::makeTemplate("skill", &tables).add<Skill>();
    using enum Skill::TargetType;
    using enum Skill::EffectType;
    using enum Skill::EffectParaType;
    // Pairs of fitting and unfitting targets; the 1000s belong to targets that do not match and
    // would spoil the sums. The element in a skill counts one lower than the unit's type: 1 fits
    // the unit with type 2.
    skill.passiveSkillInfo = {
        {CHAR_INFO, 1001, HP, PLAIN, 7},        {CHAR_INFO, 1002, HP, PLAIN, 1000},
        {CHAR_ELEMENT, 1, EVADE, PERCENT, 5},   {CHAR_ELEMENT, 2, EVADE, PLAIN, 1000},
        {CHAR_SERIES, 5, LUK, PERCENT, 2},      {CHAR_SKILLED, 0, ALL_ATTRIB, PERCENT, 3},
        {ENEMY_ALL, 0, DAMAGE_MOD, PERCENT, 9}, {CHAR_ALL, 0, HP_RECOVER, PERCENT, 4},
    };
    // The first slot is empty and has to be skipped. The skill keeps its second place, so its
    // level is SkillLevel2.
    pilot.passiveSkillInfo = {nullptr, &skill};
    pilot.skilledInfo.push_back({&unit, 50});

    NetPilotInfo held;
    held.PilotInfoId = 2001;
    held.Level = 6, held.Star = 2, held.SkillLevel2 = 2;
    SafeModVector sums;
    const auto inBattle = held.postToModifierVector(&unit, sums);
    // 200 from the pilot itself, 50 because he is skilled with this unit at 50, and 7 for each of
    // the two skill levels: 264.
    EXPECT_EQ(sums[UnitAttribModifierEnum::HP_MAX_ADD], 200 + 200 * 50 / 200 + 2 * 7);
    // Two effects meet here, 2 for the series and 3 for all attributes, both taken twice for skill
    // level 2. Special defence gets just the 3, so 6.
    EXPECT_EQ(sums[UnitAttribModifierEnum::LUCK_GAIN], 2 * (2 + 3));
    EXPECT_EQ(sums[UnitAttribModifierEnum::SP_DEF_GAIN], 6);
    EXPECT_EQ(sums[UnitAttribModifierEnum::EVADE_ADD], 10);
    EXPECT_EQ(sums[UnitAttribModifierEnum::HP_REGEN_PERMAX], 8);
    // An effect on enemies cannot go into the unit's sums. It is handed back for the battle with
    // its level, 9 * 2 = 18.
    ASSERT_EQ(inBattle.size(), 1u);
    EXPECT_EQ(inBattle[0].skillInfo.effectPara * inBattle[0].skillLevel, 18);

    using Habit = ShipCaptainPassiveSkillInfo;
    Habit& habit = SceneObject::makeTemplate("habit", &tables).add<Habit>();
    // Both entries have the same target and effect but are steps and not a sum: no stars give
    // nothing, two give 30, five give 40 and not 70.
    habit.passiveSkillInfo = {
        {Habit::TargetType::PILOT_INFO, 2001, Habit::EffectType::PHY_ATK, Habit::EffectParaType::PLAIN, 30},
        {Habit::TargetType::PILOT_INFO, 2001, Habit::EffectType::PHY_ATK, Habit::EffectParaType::PLAIN, 40}};
    StaticResManager::GetInfoByID<ShipCaptainInfo>(6001)->passiveSkillInfo = {&habit};
    NetShipCaptainInfo captain;
    captain.ShipCaptainInfoId = 6001;
    for (auto [star, gain] : {std::pair{0, 0}, {2, 30}, {5, 40}}) {
        // Fresh vectors for each row, so that gains of the row before do not count. A habit aimed
        // at a pilot gives nothing when there is none.
        SafeModVector fromCaptain, withoutPilot;
        captain.Star = star;
        captain.postToModifierVector(&unit, &pilot, fromCaptain);
        captain.postToModifierVector(&unit, nullptr, withoutPilot);
        EXPECT_EQ(fromCaptain[UnitAttribModifierEnum::PHY_ATK_ADD], gain) << star;
        EXPECT_EQ(withoutPilot[UnitAttribModifierEnum::PHY_ATK_ADD], 0);
    }
}

TEST_F(AccountTest, StarsTakeOwnShardsThenThoseOfTheElement)
{
    StaticResManager::GetInfoByID<CharInfo>(1001)->defaultDamageElementType = DamageElementType(2);
    NetUnitInfo unit;
    unit.CharInfoId = 1001;
    // One short of the 20 that the second star costs. The item fills the gap: it stands for a
    // shard of element type 2, which the unit was given above, and is counted from the account
    // although this unit is in no group.
    unit.Star = 1, unit.ShardCount = 19;
    EXPECT_FALSE(unit.CanStarUp());
    account->UpdateInventoryByResourceData(ResourceData::of(ResourceDataEnum::ITEM, 3145, 1));
    EXPECT_TRUE(unit.CanStarUp());
    unit.Star = 7, unit.ShardCount = 999;
    EXPECT_FALSE(unit.CanStarUp()) << "there is no eighth star";
}

TEST_F(AccountTest, ShipsCostMoreWithEachRefit)
{
    NetShipInfo ship;
    ship.ShipInfoId = 5001;
    StaticResManager::GetInfoByID<ShipInfo>(5001)->rare = 4;
    struct Row {
        int level, quality, maxLevel, material, cash, exp;
    };
    // A ship of level 0 costs 40 and 10000, half of what one of level 10 costs at the same
    // quality. Quality 4 is the end, so the costs are 0. Experience is level * (2 * level + 100):
    // 10 * 120 = 1200.
    for (auto [level, quality, maxLevel, material, cash, exp] : {Row{0, 0, 40, 40, 10000, 0},
                                                                 {10, 0, 40, 80, 20000, 1200},
                                                                 {1, 3, 100, 140, 100000, 102},
                                                                 {1, 4, 200, 0, 0, 102}}) {
        ship.Level = level, ship.Quality = quality;
        EXPECT_EQ(ship.MaxLevel(), maxLevel);
        EXPECT_EQ(ship.GetUpgradeMaterialCount(), material) << quality;
        EXPECT_EQ(ship.GetUpgradeCashCount(), cash) << quality;
        EXPECT_EQ(ship.NextLevelExp(), exp);
    }
    ship.Level = 38, ship.Exp = 100, ship.Quality = 0;
    // Quality 0 ends at level 40, so two steps remain: 6688 for level 38 and 6942 for 39, less the
    // 100 already earned, 13530.
    EXPECT_EQ(ship.GetCurLeveLToMaxLevelExp(), 38 * (2 * 38 + 100) + 39 * (2 * 39 + 100) - 100);
}

TEST_F(AccountTest, ACopyOfAUnitLearnsForItself)
{
    auto& skill = SceneObject::makeTemplate("skill", &tables).add<SkillInfo>();
    skill.levelInfoArray.resize(3);
    StaticResManager::GetInfoByID<CharInfo>(1001)->skillAttacks = {&skill};
    auto unit = std::make_shared<NetUnitInfo>();
    unit->CharInfoId = 1001;
    // The skill has three level entries and reports level 3. Asking before the copy is made means
    // the original has already handed out its skills.
    EXPECT_EQ(unit->usableSkills().at(0).skilllevel(), 3);
    auto preview = cloneOf(*unit);
    // With the original gone, a skill owner copied as it was would point to freed memory. The
    // copy's skills must name the copy.
    unit.reset();
    EXPECT_EQ(preview->usableSkills().at(0).skillOwner, preview.get());
}

// ---- friends and rewards

TEST_F(AccountTest, FriendsBringTheirPartyAndTheStrongestComeFirst)
{
    const auto player = [](int code, int level) {
        auto made = std::make_shared<NetFriendInfo>();
        // PlayerUnitInfo is a table whose first row names the columns, with numbers written as
        // text. The leader is found in it through LeaderCharInfoId; pilot 7 has no entry in the
        // reply, so LeaderPilot stays null.
        made->ReadFromJson(Json::parse(R"({"PlayerInfo":{"Nickname":"P"},"LastUpdateTime":"2026-05-01",
            "PlayerUnitInfo":[["CharInfoId","Star"],["1001","1"]],"PlayerPartyInfo":{"LeaderCharInfoId":1001,"LeaderPilotInfoId":7}})"));
        made->FriendCode = code;
        made->LeaderUnit->Level = level;
        return made;
    };
    std::vector<std::shared_ptr<NetFriendInfo>> friends{player(3, 1), player(2, 1), player(1, 9), player(4, 9)};
    // A higher leader level comes first and a lower code breaks ties: 1 and 4 have level 9, then 2
    // and 3 with level 1.
    std::ranges::sort(friends, [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
    std::string order;
    for (const auto& each : friends) order += each->Nickname + toText(each->FriendCode);
    EXPECT_EQ(order, "P1P4P2P3");
    EXPECT_EQ(friends[0]->LastUpdateTime, Date(2026, 5, 1));
    EXPECT_EQ(friends[0]->LeaderPilot, nullptr);
    friends[0]->ReadFromJson(Json::parse("{}"));
    EXPECT_TRUE(friends[0]->LeaderUnit) << "no party in the reply: the old one stays";
}

TEST_F(AccountTest, ARewardKnowsWhatItIs)
{
    // Upper and lower case do not matter, but the whole name has to fit: a part of one or a
    // leading blank gives NONE.
    for (auto [name, kind] : {std::pair{"goldcoin", ResourceDataEnum::GOLDCOIN},
                              {"GOLD", ResourceDataEnum::NONE},
                              {" CASH", ResourceDataEnum::NONE},
                              {"", ResourceDataEnum::NONE},
                              {"Cap_Shard", ResourceDataEnum::CAP_SHARD}})
        EXPECT_EQ(ResourceData::ResourceTypeOf(name), kind) << name;
    EXPECT_EQ(ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1001, 1).GetCharInfo(),
              StaticResManager::GetInfoByID<CharInfo>(1001));
    // There is a unit 1001, but the kind decides which table the id belongs to.
    EXPECT_EQ(ResourceData::of(ResourceDataEnum::PILOT, 1001, 1).GetCharInfo(), nullptr);
    const ResourceData shards = ResourceData::ConvertToRD({ResourceDataEnum::CAP_SHARD, 4, 2});
    EXPECT_EQ(shards.ResourceType, "CAP_SHARD");
    EXPECT_EQ(shards.GetDisplayName(), ResourceData::of(ResourceDataEnum::PILOT_SHARD, 4, 2).GetDisplayName())
        << "unknown: only shards";
    EXPECT_EQ(ResourceData::of(ResourceDataEnum::EVENT_ENERGY, 0, 5).GetDisplayName(), "");
}

// ---- the server's clock

TEST_F(AccountTest, TheServersClockRunsOnAndTheDayEndsAtThree)
{
    // A reset is strictly later than the time given: at three sharp the next one is a day away.
    EXPECT_EQ(nextDailyReset(Date(2026, 5, 4, 2, 59, 59)), Date(2026, 5, 4, 3));
    EXPECT_EQ(nextDailyReset(Date(2026, 5, 4, 3)), Date(2026, 5, 5, 3));

    state->setServerTime(0);
    // Second 0 is shown as eight in the morning, so the server's time runs eight hours ahead of
    // UTC.
    EXPECT_EQ(state->ServerDateTime, Date(1970, 1, 1, 8));
    // One second before the reset. The timer passes it within 2.5 seconds, and the span must start
    // again at about 24 hours instead of going below zero.
    state->ServerDateTime = Date(1970, 1, 1, 2, 59, 59);
    state->StartServerTimer();
    engine.run(2.5);
    EXPECT_NEAR(state->NextResetTimeSpan.totalHours(), 24, 0.01);
    // A single long step must count in full: 2.5 + 600 + 1.1 seconds, less the one before three,
    // is about 603.
    engine.step(600); // in the background
    engine.run(1.1);
    EXPECT_NEAR((state->ServerDateTime - Date(1970, 1, 1, 3)).totalSeconds(), 603, 2);
}

TEST_F(AccountTest, ManagersComeBackOnlyAfterARestart)
{
    SceneObject& second = SceneObject::make("second");
    second.add<InventoryNet>();
    // Taken before the step, because that is when the second manager's whole object goes. The Ref
    // then turns false, while a plain reference would dangle.
    Ref<SceneObject> gone = &second;
    engine.step(0);
    EXPECT_FALSE(gone);
    EXPECT_EQ(InventoryNet::I(), account);

    // From here on account must not be used. I() gives null and makes no replacement until
    // forget() clears the mark; the next one starts without the old items.
    account->object().destroy();
    engine.step(0);
    EXPECT_EQ(InventoryNet::I(), nullptr);
    EXPECT_TRUE(InventoryNet::IsDestroy());
    Single<InventoryNet>::forget();
    EXPECT_FALSE(InventoryNet::IsDestroy());
    ASSERT_TRUE(InventoryNet::I());
    EXPECT_EQ(InventoryNet::I()->GetItemQty(3145), 0);
}
