/*
 * Checks the numbers of a fight: damage, buffs, shields, recovery, death and return, and the
 * skills of captains and pilots. The tests of the plain formula call calcAttackDamage with bare
 * attribute values and no units. The others place a unit on the field and work on its
 * UnitAttribCPN, letting engine.run or frame pass the time in which buffs run out and points
 * recover. The last two walk through the game's own tables, so an entry that has no effect in a
 * fight makes them fail.
 */
#include "battlefield.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/stage/chest_info.h"
#include "game/battle/stage/item_on_floor.h"
#include "game/battle/units/attributes/damage_formula.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/skills/buff_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"

#include <limits>

class Strength : public Battlefield {
protected:
    // Buffs made with the default group compete with each other if they change the same attribute
    // in the same direction. A test that wants two of them side by side has to give another group.
    static BuffInfo& buff(UnitAttribModifierEnum type, int value, float duration, int group = 1, int cleanLevel = 2,
                          bool keepAtDead = false)
    {
        BuffInfo& made = SceneObject::make("Buff").add<BuffInfo>();
        made.modifierType = type;
        made.modifierValue = value;
        made.duration = duration;
        made.collisionGroup = group;
        made.cleanLevel = cleanLevel;
        made.keepAtDead = keepAtDead;
        return made;
    }
    // Passes no attacker and no target, so only the values given here count. maxHp matters for
    // damage that is a share of the target's health.
    static int hit(const UnitBattleAttrib& attacker, const UnitBattleAttrib& defender, const HitStrength& strength = {},
                   int maxHp = 1000)
    {
        return amountOf(calcAttackDamage(nullptr, DamageType::PHY_MELEE, attacker, strength, nullptr, defender, maxHp));
    }
};

TEST_F(Strength, DamageFollowsAttackDefenceAndElement)
{
    const UnitBattleAttrib strong{.phyAtk = 4000}, weak{.phyAtk = 100}, armoured{.phyDef = 400};
    // The wide margin makes room for the random parts of the damage.
    EXPECT_NEAR(hit(strong, {}), 1000, 150);
    EXPECT_LT(hit(strong, {.phyDef = 8000}), hit(strong, {}));
    EXPECT_EQ(hit(weak, armoured), 1) << "A hit always hurts";
    // An attack that can't get through the defence adds nothing here: the result is the 50 itself,
    // not 51, so the least damage of 1 is not put on top.
    EXPECT_EQ(hit(weak, armoured, {.damageAdd = 50}), 50);
    // Ten percent of 5000 health points make 500.
    EXPECT_NEAR(hit(weak, armoured, {.damagePerHpMax = 10}, 5000), 500, 1);
    // The added damage is close to the largest int, 2147483647, so a factor applied in int could
    // overflow before the limit takes hold.
    EXPECT_LE(hit(strong, {}, {.damageAdd = 2'000'000'000}), 999'999);

    // Rock beats shear and shear beats paper, while the reverse is blocked. Equal elements, or an
    // attacker without one, must set neither flag.
    struct {
        DamageElementType attacker, defender;
        DamageResult expected;
    } const elements[] = {{DamageElementType::SHEAR, DamageElementType::PAPER, DamageResult::ENHANCED},
                          {DamageElementType::PAPER, DamageElementType::SHEAR, DamageResult::BLOCKED},
                          {DamageElementType::ROCK, DamageElementType::SHEAR, DamageResult::ENHANCED},
                          {DamageElementType::PAPER, DamageElementType::PAPER, DamageResult::NOEFFECT},
                          {DamageElementType::NONE, DamageElementType::PAPER, DamageResult::NOEFFECT}};
    for (const auto& element : elements) {
        const DamageResult result =
            calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000, .damageElementType = element.attacker},
                             {}, nullptr, {.damageElementType = element.defender}, 1000);
        // A result carries its amount and its flags together, so the flags are asked for one by
        // one instead of comparing the whole value.
        EXPECT_EQ(has(result, DamageResult::ENHANCED), element.expected == DamageResult::ENHANCED)
            << nameOf(element.attacker);
        EXPECT_EQ(has(result, DamageResult::BLOCKED), element.expected == DamageResult::BLOCKED)
            << nameOf(element.attacker);
    }
}

// An attack of 1000 against a defence of 200 does about 200 damage. Random numbers are drawn in a fixed order; without
// a chance to miss there is no draw for it.
TEST_F(Strength, AHitCanBeForetold)
{
    using enum DamageElementType;
    // The factor is the effect of the elements alone: 1.3 for the stronger one, 0.7 for the
    // weaker. The last two rows add critical hits and misses.
    const struct {
        DamageElementType attacker, defender;
        int critical, evade;
        float factor;
    } cases[] = {{NONE, PAPER, 0, 0, 1},
                 {SHEAR, PAPER, 0, 0, 1.3f},
                 {PAPER, SHEAR, 0, 0, 0.7f},
                 {NONE, NONE, 50, 0, 1},
                 {ROCK, SHEAR, 50, 3000, 1.3f}};
    for (const auto& one : cases)
        for (int i = 0; i < 50; ++i) {
            // A copy of the generator draws the same numbers as the battle will, without moving
            // the battle's own generator on.
            Random foreseen = chance();
            const bool isMissed = one.evade > 0 && foreseen.whole(0, 10000) < one.evade;
            // The value is thrown away, but the draw must be made, or all later numbers would be
            // off by one place.
            if (!isMissed) foreseen.whole(80, 110); // the random part of the damage
            const int spread = isMissed ? 0 : foreseen.whole(95, 105);
            // The draw is made even when critical is 0. After a miss nothing more is drawn.
            const bool isCritical = !isMissed && foreseen.whole(0, 100) < one.critical;
            const DamageResult result =
                calcAttackDamage(nullptr, DamageType::PHY_MELEE,
                                 {.phyAtk = 1000, .critical = one.critical, .damageElementType = one.attacker}, {},
                                 nullptr, {.phyDef = 200, .evade = one.evade, .damageElementType = one.defender}, 1000);
            // With a spread of 100, an enhancing element and a critical hit this is 2 * 100 * 1.3
            // * 1.5 = 390. A miss has spread 0 and so expects 0. The tolerance covers rounding to
            // whole points.
            EXPECT_NEAR(float(amountOf(result)), 2 * float(spread) * one.factor * (isCritical ? 1.5f : 1), 0.51f)
                << nameOf(one.attacker);
            // If both generators give the same next number, the formula has made exactly the
            // foreseen draws. One more or one fewer would show here, even if the damage happened
            // to fit.
            EXPECT_EQ(chance().next(), foreseen.next());
        }
}

// In fights against a shared boss, enemies use the attack value of the unit that they hit.
TEST_F(Strength, SomeBattlesHaveRulesOfTheirOwn)
{
    Unit &own = player(1003, {0, 0, 0}), &foe = enemy(2001, {0, 0, 9});
    foe.unitControllerComponent->setEnabled(false);
    auto& state = SceneObject::make("Account").add<RuntimeDataManager>();
    StageInfo& stage = SceneObject::make("Stage").add<StageInfo>();
    state.battleStageInfo = &stage;
    const auto front = std::make_shared<GuildBattleFrontResult>();
    front->bonusDamage = 50;
    state.battleRecord = front;
    // The player's unit is 1003, so only the 20 percent may count for it; the first entry makes
    // sure that the unit is looked up and not just the first one taken.
    const std::vector<BonusUnitGroup> bonus = {{.CharInfoId = 1009, .BonusDamage = 90},
                                               {.CharInfoId = 1003, .BonusDamage = 20}};
    state.SpecialEventStageData = std::make_shared<SpecialEventStageData>();
    state.SpecialEventStageData->Id = 1;
    state.SpecialEventStageData->m_BonusUnitList = bonus;
    state.XServerBossEventData = std::make_shared<XServerBossEventData>();
    state.XServerBossEventData->Id = 1;
    state.XServerBossEventData->m_BonusUnitList = bonus;

    // The enemy strikes with no attack value at all. Whatever it deals beyond the least damage of
    // 1 must come from the strength of the unit it hits.
    const UnitBattleAttrib strong{.phyAtk = 4000, .spAtk = 4000}, weak;
    using enum NPCType;
    // In an ordinary stage the enemy's own value counts, which leaves 1. In the guild battle
    // special damage is a tenth of the physical, and the player's bonus of 50 percent turns 1000
    // into 1500. In the two events the bonus of 20 percent makes 1200.
    const struct {
        StageType stage;
        NPCType enemy;
        int boss;
        int physical, special; // what the enemy deals to one who would deal 1000
        int back;              // what the player deals to it
    } cases[] = {{StageType::Normal, Boss, 0, 1, 1, 1000},
                 {StageType::GuildBattleFrontStage, Normal, 2, 900, 90, 1500},
                 {StageType::GuildBattleFrontStage, Boss, 5, 1000, 100, 1500},
                 {StageType::GuildBattleFrontStage, Boss, 6, 1300, 130, 1500},
                 {StageType::SpecialEventStage, Normal, 0, 70, 70, 1200},
                 {StageType::SpecialEventStage, Elite, 0, 100, 100, 1200},
                 {StageType::SpecialEventStage, Boss, 0, 130, 130, 1200},
                 {StageType::XServerBossStage, Normal, 0, 1, 1, 1200},
                 {StageType::XServerBossStage, Boss, 0, 100, 100, 1200}};
    for (const auto& one : cases) {
        // Stage, boss index and enemy type change while the units stay the same, so the formula
        // has to read them anew for each hit.
        stage.stageType = one.stage;
        front->bossIndex = one.boss;
        foe.object().get<NPCAttribCPN>()->npcSpawnInfo->npcType = one.enemy;
        const auto near = [&](IAttacker& from, DamageType type, const UnitBattleAttrib& attacker, IAttacked& to,
                              const UnitBattleAttrib& defender, int expected) {
            const int damage = amountOf(calcAttackDamage(&from, type, attacker, {}, &to, defender, 1000));
            // The margin is a whole number: 55 for 1000, 3 for 70, and 0 for 1, where the result
            // must fit exactly.
            EXPECT_NEAR(damage, expected, expected / 18)
                << nameOf(one.stage) << " " << nameOf(one.enemy) << " " << nameOf(type);
        };
        near(foe, DamageType::PHY_MELEE, weak, own, strong, one.physical);
        near(foe, DamageType::SP_MELEE, weak, own, strong, one.special);
        near(own, DamageType::SP_MELEE, strong, foe, weak, one.back);
    }
}

TEST_F(Strength, TheGreatestBossesStandOnFirmNumbers)
{
    // Twice this health no longer fits into an int, so each sum and percentage below could
    // overflow.
    constexpr int MOST = std::numeric_limits<int>::max(), HP = 1'500'000'000;
    UnitAttribCPN& attrib = enemy(2101, {0, 0, 0}, {.hpMax = HP}).attrib();
    EXPECT_EQ(attrib.CurHp(), HP);
    attrib.sufferDamage(nullptr, 10);
    EXPECT_EQ(attrib.CurHp(), HP - 10);
    // Half of the health would be 750 million, but a single heal is limited like a single hit. The
    // result tells the limited amount, although only 10 points were missing.
    EXPECT_EQ(amountOf(attrib.sufferHeal(nullptr, 0, 50, false, true)), 999'999);
    EXPECT_EQ(attrib.CurHp(), HP);
    EXPECT_EQ(hit({}, {}, {.damagePerHpMax = 50}, HP), 999'999);
    attrib.addBuff(buff(UnitAttribModifierEnum::HP_MAX_GAIN, 100, 9), 0, 0, true);
    // A gain of 100 percent would make 3000 million, so the value stops at the largest int instead
    // of turning negative.
    EXPECT_EQ(attrib.CurAttrib().hpMax, MOST);
    // The shield is given as 150 percent of a maximum that already is the largest int, so it has
    // to stop there, too.
    EXPECT_TRUE(attrib.addDamageShield(0, 150, 9, nullptr, "", true));
    EXPECT_EQ(attrib.DamageShieldRemain(), MOST);
    EXPECT_FALSE(attrib.IsDead());

    UnitAttrib grown;
    grown.applyLevel({.hpMax = HP, .luck = 100}, {.luck = 10}, 9, 7, 1);
    EXPECT_EQ(grown.hpMax, MOST);
    // The sum is 270, and 190 percent of it, in whole numbers, are 513.
    EXPECT_EQ(grown.luck, (100 + 80 + 90) * 190 / 100);
    // The sum is made in 64 bits because health alone fills an int already: 2147483647 + 513 +
    // 608, divided by 5, gives 429496953.
    EXPECT_EQ(grown.GetTotalBattlePoint(), int((int64_t(MOST) + grown.luck + 4 * (80 * 190 / 100)) / 5));
}

TEST_F(Strength, LuckAndEvasionDecideByChance)
{
    int misses = 0, criticals = 0;
    constexpr int HITS = 4000;
    for (int i = 0; i < HITS; ++i) {
        const DamageResult result = calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000, .critical = 100},
                                                     {}, nullptr, {.evade = 5000}, 1000);
        // A miss equals the bare flag, so it carries no amount and no other flag.
        misses += result == DamageResult::MISS;
        criticals += has(result, DamageResult::CRITICAL);
    }
    EXPECT_NEAR(misses, HITS / 2, HITS / 20);
    // The share is taken of the hits that landed, since a miss can't be critical. Even a value of
    // 100 makes only about four of five critical.
    EXPECT_NEAR(double(criticals) / (HITS - misses), 0.8, 0.05) << "Some hits are never critical";
    // An evasion of 10000 leaves no chance to hit, so a single try is enough.
    EXPECT_EQ(calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000}, {}, nullptr, {.evade = 10000}, 1000),
              DamageResult::MISS);
}

TEST_F(Strength, BuffsOfOneKindGiveWayToTheStronger)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 1000, .phyAtk = 100, .moveSpeed = 20});
    UnitAttribCPN& attrib = unit.attrib();
    using enum UnitAttribModifierEnum;
    int changes = 0;
    attrib.buffChangedEvent.add([&](Unit*) { ++changes; });

    EXPECT_TRUE(attrib.addBuff(buff(PHY_ATK_GAIN, 20, 2), 0, 0, true));
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 120);
    EXPECT_TRUE(attrib.addBuff(buff(PHY_ATK_GAIN, 30, 1), 0, 0, true));
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 130) << "The stronger one takes its place";
    EXPECT_FALSE(attrib.addBuff(buff(PHY_ATK_GAIN, 10, 9), 0, 0, true));
    EXPECT_TRUE(attrib.addBuff(buff(PHY_ATK_GAIN, -20, 9), 0, 0, true)) << "Good and bad stand together";
    // The gain of 30 and the loss of 20 are added up before they are applied to 100.
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 110);
    engine.run(1.5);
    // The gain of 30 has run out after its one second. The gain of 20 that it replaced does not
    // come back, though its two seconds would not be over yet, so only the loss remains.
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 80);
    // The clean level of 4 lies above the range from 1 to 3 that is cleaned next, while the loss
    // has the default level 2 and goes.
    EXPECT_TRUE(attrib.addBuff(buff(LUCK_ADD, 5, 9, 2, 4), 0, 0, true));
    EXPECT_TRUE(attrib.cleanBuff(1, 3, true));
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 100);
    EXPECT_EQ(attrib.buffArray().size(), 1u) << "What sits deeper stays";
    // Four buffs were accepted, one ran out and one was cleaned. A replacement counts once, and
    // the refused buff not at all.
    EXPECT_EQ(changes, 6);
}

TEST_F(Strength, ABuffGivenAgainLastsAnew)
{
    UnitAttribCPN& attrib = enemy(2001, {0, 0, 0}, {.hpMax = 1000, .phyAtk = 100}).attrib();
    using enum UnitAttribModifierEnum;
    // Both change the same attribute, but they belong to the groups 1 and 7, so the weaker one is
    // not pushed out.
    BuffInfo &strong = buff(PHY_ATK_GAIN, 20, 2), &other = buff(PHY_ATK_GAIN, 5, 2, 7);
    attrib.addBuff(strong, 0, 0, true);
    attrib.addBuff(other, 0, 0, true);
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 125) << "Another group stands beside it";
    EXPECT_FALSE(attrib.addBuff(strong, 0, 0, true)) << "Nothing is gained";
    engine.run(1.5);
    // Half a second is left, so giving the buff again starts a full two seconds from now. It then
    // lasts until 3.5 seconds after the beginning.
    EXPECT_TRUE(attrib.addBuff(strong, 0, 0, true));
    EXPECT_FALSE(attrib.addBuff(strong, 0, -1, true)) << "It would end sooner";
    engine.run(1.5);
    // Three seconds have passed: the other buff ended after two, and the renewed one still holds
    // with its 20 percent.
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 120);
    EXPECT_EQ(attrib.buffArray().size(), 1u);
}

TEST_F(Strength, WhatOneSeesOfABuffGoesWithIt)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 1000});
    UnitAttribCPN& attrib = unit.attrib();
    SceneObject& look = SceneObject::makeTemplate("Halo");
    // Returns what was attached for the newest buff. The Ref turns empty with the object, so the
    // test can see that it has really gone and wasn't just hidden.
    const auto give = [&](int value, float duration) {
        BuffInfo& info = buff(UnitAttribModifierEnum::LUCK_ADD, value, duration);
        info.attachmentPrefab = &look;
        attrib.addBuff(info, 0, 0, true);
        return attrib.buffArray().back().attachment;
    };
    // The fall has to be last, because the unit does not get up again and the other ways need it
    // alive.
    const struct {
        const char* how;
        std::function<void()> end;
    } ways[] = {{"its time is over", [&] { engine.run(1.1); }},
                {"a stronger one comes", [&] { give(9, 0.1f); }},
                {"it is cleaned", [&] { attrib.cleanBuff(0, 9, true); }},
                {"it falls", [&] { attrib.sufferDamage(nullptr, 5000); }}};
    for (const auto& way : ways) {
        // The stronger buff of the second way lasts 0.1 seconds. It has to be over before the next
        // round, or the weaker one given there would be refused.
        engine.run(0.2);
        const Ref<SceneObject> halo = give(5, 1);
        ASSERT_TRUE(halo) << way.how;
        // Only what hangs below the unit moves along with it.
        EXPECT_TRUE(halo->isBelow(unit.object())) << way.how;
        way.end();
        frame();
        EXPECT_FALSE(halo) << way.how;
    }
}

// Machines on the bench still recover, and damage over time continues.
TEST_F(Strength, OnTheBenchOneRecoversAndMayStillFall)
{
    Unit& unit = player(1003, {0, 0, 0});
    UnitAttribCPN& attrib = unit.attrib();
    // Starts from 100 health points and nothing else, and plays 180 frames, which are three
    // seconds.
    const auto inThreeSeconds = [&] {
        attrib.initializeHpSp(100, 0, 0);
        for (int i = 0; i < 180; ++i) {
            frame();
            // The engine doesn't update an inactive object, so the test does it. An active one
            // must not be updated here as well, or it would recover twice as fast.
            if (!unit.object().isActive()) attrib.onUpdate();
        }
    };
    inThreeSeconds();
    // In the field health stays as it is, while special points grow by 3 a second.
    EXPECT_EQ(attrib.CurHp(), 100);
    EXPECT_EQ(attrib.CurSp(), 9);
    const int dash = 3 * (40 + attrib.getCharInfo()->dashPtRegen);
    EXPECT_EQ(attrib.CurDashPt(), dash);
    unit.object().setOn(false);
    inThreeSeconds();
    // On the bench three seconds bring 6 points and 1.5 percent of the maximum. Special points
    // come three times as fast as in the field, 27 instead of 9, and dash points at the same pace.
    EXPECT_NEAR(float(attrib.CurHp()), 106 + 0.015f * float(attrib.CurAttrib().hpMax), 1);
    EXPECT_EQ(attrib.CurSp(), 27);
    EXPECT_EQ(attrib.CurDashPt(), dash);

    int deaths = 0;
    unit.dieEvent.add([&](IAttacker*) { ++deaths; });
    // A negative recovery works as damage over time. It goes on for all 180 frames, yet the death
    // may be announced only once.
    attrib.addBuff(buff(UnitAttribModifierEnum::HP_REGEN_ADD, -5000, 9), 0, 0, true);
    inThreeSeconds();
    EXPECT_TRUE(attrib.IsDead());
    EXPECT_EQ(deaths, 1);
}

TEST_F(Strength, ShieldsTakeWhatTheyCan)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 100000});
    UnitAttribCPN& attrib = unit.attrib();
    // The attacker has no strength of its own, so the added damage alone decides and the amounts
    // below are exact.
    const auto strike = [&](int damage) {
        return attrib.sufferAttackDamage(nullptr, DamageType::NONE, {}, {.damageAdd = damage});
    };
    EXPECT_TRUE(attrib.addDamageShield(100, 0, 10, nullptr, "", true));
    EXPECT_TRUE(attrib.addDamageShield(300, 0, 5, nullptr, "", true));
    const DamageResult held = strike(200);
    EXPECT_EQ(amountOf(held), 0);
    EXPECT_TRUE(has(held, DamageResult::BLOCKED));
    // The blow of 200 uses up the shield of 100 and takes 200 from the one of 300 at the same
    // time. If they shared it, 200 would be left instead of 100.
    EXPECT_EQ(attrib.DamageShieldRemain(), 100) << "Each of them takes the whole blow";
    // The last 100 points of the shield take their part of the 250, and the other 150 reach the
    // health.
    EXPECT_EQ(amountOf(strike(250)), 150);
    EXPECT_EQ(attrib.CurHp(), 100000 - 150);
    EXPECT_EQ(attrib.DamageShieldRemainRatio(), 0);
}

TEST_F(Strength, TheFallenLeaveTheFieldAndMayReturn)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 1000});
    UnitAttribCPN& attrib = unit.attrib();
    engine.run(0.2);
    int deaths = 0, returns = 0;
    unit.dieEvent.add([&](IAttacker*) { ++deaths; });
    unit.reviveEvent.add([&] { ++returns; });
    EXPECT_EQ(attrib.sufferHeal(nullptr, 100, 0, false, true), DamageResult::MISS) << "It is full";
    attrib.sufferDamage(nullptr, 5000);
    // Hitting the fallen again must not count as a second death.
    attrib.sufferDamage(nullptr, 5000);
    EXPECT_TRUE(attrib.IsDead());
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(Unit::livingUnits().empty());
    EXPECT_FALSE(unit.Targetable());
    attrib.sufferHeal(nullptr, 100, 0, false, true);
    EXPECT_TRUE(attrib.IsDead()) << "A plain heal raises nobody";
    EXPECT_TRUE(attrib.revive(true));
    EXPECT_FALSE(attrib.IsDead());
    EXPECT_EQ(returns, 1);
    // Returning puts the unit back on the list of the living, from which its death had removed it.
    EXPECT_EQ(Unit::livingUnits().size(), 1u);
}

TEST_F(Strength, WhoFallsAndRisesAtOnceLosesOnlyWhatItCarried)
{
    Unit &unit = enemy(2001, {0, 0, 0}, {.hpMax = 1000}), &other = player(1003, {0, 0, 30});
    unit.unitControllerComponent->setEnabled(false);
    ChestInfo& goods = SceneObject::make("Goods").add<ChestInfo>();
    // With a probability of 1 the drop is certain, so a missing item can't be put down to chance.
    goods.chestItemList = {
        {.probability = 1, .itemOnFloorPrefab = content.object("battle/things/Spirit")->get<ItemOnFloor>()}};
    unit.dropList = &goods;
    engine.run(0.2);
    // Counts the dropped items that stand directly in the world, below no other object.
    const auto onTheFloor = [] {
        size_t count = 0;
        for (const SceneObject* root : World::current().roots()) count += root->get<ItemOnFloor>() != nullptr;
        return count;
    };
    for (int life = 0; life < 2; ++life) {
        other.setTarget(&unit);
        unit.attrib().sufferDamage(&other, 5000);
        // The target has to be let go at the moment of the fall, with no frame in between, since
        // the unit rises again right after this.
        EXPECT_FALSE(other.getTarget());
        EXPECT_TRUE(unit.RefererList().empty() && unit.TargetByList().empty());
        unit.attrib().revive(true);
        // Time for whatever the fall has set going. None of it may catch up with the unit that
        // lives again, which must still stand idle and be a possible target.
        engine.run(3);
        EXPECT_EQ(unit.attrib().CurHp(), 2);
        EXPECT_TRUE(unit.Targetable());
        EXPECT_EQ(unit.LatestActionEnum(), ActionEnum::IDLE);
        // The number is 1 after the second life as well, so the goods are dropped only at the
        // first fall.
        EXPECT_EQ(onTheFloor(), 1u);
    }
}

// Each of the first three stars of a captain brings a habit. Somebody has to feel it in a fight at once.
TEST_F(Strength, NoHabitOfACaptainIsInVain)
{
    auto& machine = *player(1003, {0, 0, 0}).get<CharAttribCPN>();
    // Collects what a habit can change: the attributes, the special points won by one hit, and two
    // modifiers that are looked at separately. Two stars differ if any of these differ.
    const auto strengthUnder = [&](const ShipCaptainInfo& captain, int star) {
        machine.shipCaptainInfo = std::make_shared<NetShipCaptainInfo>();
        machine.shipCaptainInfo->ShipCaptainInfoId = captain.shipCaptainInfoId;
        machine.shipCaptainInfo->Star = star;
        // Attributes and modifiers are kept once they are worked out. Without these two calls the
        // machine would go on with the values of the star before.
        machine.setBaseAttribOutdate();
        machine.setModifierVectorOutdate();
        UnitAttrib own = machine.CurAttrib();
        // Left in, a change of luck would make a habit look as if it were felt in the fight.
        own.luck = 0; // counts for power only
        // Starting from zero, the points after one hit show just what that hit has brought.
        machine.setCurSp(0);
        machine.absorbSpByHit();
        return std::tuple(own, machine.CurSp(), machine.getModifier(UnitAttribModifierEnum::EVADE_ADD),
                          machine.getModifier(UnitAttribModifierEnum::DP_REGEN_GAIN));
    };
    const auto& units = StaticResManager::GetInfoList<CharInfo>();
    const auto& pilots = StaticResManager::GetInfoList<PilotInfo>();
    for (const Ref<ShipCaptainInfo>& captain : StaticResManager::GetInfoList<ShipCaptainInfo>())
        for (int star = 1; star <= 3; ++star) {
            using enum ShipCaptainPassiveSkillInfo::EffectType;
            // The last active effect is the one that this star has added. The comparison relies on
            // the order of the enum: whatever stands after EVADE is skipped, so the place of a new
            // effect decides whether it is tested here.
            if (captain->ActiveEffects(star).back()->effectType > EVADE) continue; // for his ship, or after the fight
            bool isFelt = false;
            // A habit may suit only certain machines or pilots, so pairs are tried until one feels
            // it. The longer list sets the number of rounds and the shorter one starts over: 3
            // units and 5 pilots make 5 pairs, not 15.
            for (size_t place = 0; place < std::max(units.size(), pilots.size()) && !isFelt; ++place) {
                machine.charUnitInfo = std::make_shared<NetUnitInfo>();
                machine.charUnitInfo->CharInfoId = units[place % units.size()]->charInfoId;
                machine.charUnitInfo->Level = 20;
                machine.charPilotInfo = std::make_shared<NetPilotInfo>();
                machine.charPilotInfo->PilotInfoId = pilots[place % pilots.size()]->pilotInfoId;
                // Each star is compared with the one before it, so a habit is not credited with
                // what an earlier star has brought.
                isFelt = strengthUnder(*captain, star) != strengthUnder(*captain, star - 1);
            }
            EXPECT_TRUE(isFelt) << captain->shipCaptainInfoId << " with star " << star;
        }
}

// Whatever his machine, and whomever it meets.
TEST_F(Strength, EachLevelOfAPilotsSkillIsFelt)
{
    auto& machine = *player(1003, {0, 0, 0}).get<CharAttribCPN>();
    for (const Ref<PilotInfo>& pilot : StaticResManager::GetInfoList<PilotInfo>())
        for (size_t slot = 0; slot < pilot->passiveSkillInfo.size(); ++slot) {
            const PilotPassiveSkillInfo& skill = *pilot->passiveSkillInfo[slot];
            // Skills meant for particular targets might rightly do nothing for this machine, so
            // only those for everyone are held to the rule.
            if (skill.passiveSkillInfo[0].targetType != PilotPassiveSkillInfo::TargetType::CHAR_ALL) continue;
            const auto strengthAt = [&](int level) {
                // A new pilot for each call keeps the levels of the other slots from carrying
                // over.
                machine.charPilotInfo = std::make_shared<NetPilotInfo>();
                machine.charPilotInfo->PilotInfoId = pilot->pilotInfoId;
                // Leads from the number of a slot to the field that holds its level. There are
                // four entries, so a pilot must not have more than four passive skills.
                int NetPilotInfo::*const LEVELS[] = {&NetPilotInfo::SkillLevel1, &NetPilotInfo::SkillLevel2,
                                                     &NetPilotInfo::SkillLevel3, &NetPilotInfo::SkillLevel4};
                (*machine.charPilotInfo).*LEVELS[slot] = level;
                machine.setBaseAttribOutdate();
                machine.setModifierVectorOutdate();
                machine.setCurSp(0);
                machine.absorbSpByHit();
                // Skills may also work outside the attributes, so the points won by a hit and
                // these modifiers are compared along with them.
                std::vector<int> rest{machine.CurSp()};
                using enum UnitAttribModifierEnum;
                for (auto modifier :
                     {EVADE_ADD, DP_REGEN_ADD, DP_REGEN_GAIN, HP_REGEN_ADD, SP_COST_DOWN, FREE_SP_CHANCE})
                    rest.push_back(machine.getModifier(modifier));
                return std::pair(machine.CurAttrib(), rest);
            };
            // The rarity of a pilot sets his highest level. Level 1 is compared with level 0, so
            // the first step has to be felt, too.
            for (int level = 1; level <= GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum(pilot->rare)); ++level)
                EXPECT_NE(strengthAt(level), strengthAt(level - 1)) << skill.DisplayName() << " " << level;
        }
}
