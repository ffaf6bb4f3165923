#include "battlefield.h"

#include "engine/math/random.h"
#include "game/battle/attributes/damage_formula.h"
#include "game/tables/skills/buff_info.h"

class Strength : public Battlefield {
protected:
    static BuffInfo& buff(UnitAttribModifierEnum type, int value, float duration, int group = 1, int cleanLevel = 2, bool keepAtDead = false)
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
    static int hit(const UnitBattleAttrib& attacker, const UnitBattleAttrib& defender, const HitStrength& strength = {}, int maxHp = 1000)
    {
        return amountOf(calcAttackDamage(nullptr, DamageType::PHY_MELEE, attacker, strength, nullptr, defender, maxHp));
    }
};

TEST_F(Strength, DamageFollowsAttackDefenceAndElement)
{
    const UnitBattleAttrib strong{.phyAtk = 4000}, weak{.phyAtk = 100}, armoured{.phyDef = 400};
    EXPECT_NEAR(hit(strong, {}), 1000, 150);
    EXPECT_LT(hit(strong, {.phyDef = 8000}), hit(strong, {}));
    EXPECT_EQ(hit(weak, armoured), 1) << "A hit always hurts";
    EXPECT_EQ(hit(weak, armoured, {.damageAdd = 50}), 50);
    EXPECT_NEAR(hit(weak, armoured, {.damagePerHpMax = 10}, 5000), 500, 1);
    EXPECT_LE(hit(strong, {}, {.damageAdd = 2'000'000'000}), 999'999);

    struct {
        DamageElementType attacker, defender;
        DamageResult expected;
    } const elements[] = {{DamageElementType::SHEAR, DamageElementType::PAPER, DamageResult::ENHANCED},
                          {DamageElementType::PAPER, DamageElementType::SHEAR, DamageResult::BLOCKED},
                          {DamageElementType::ROCK, DamageElementType::SHEAR, DamageResult::ENHANCED},
                          {DamageElementType::PAPER, DamageElementType::PAPER, DamageResult::NOEFFECT},
                          {DamageElementType::NONE, DamageElementType::PAPER, DamageResult::NOEFFECT}};
    for (const auto& element : elements) {
        const DamageResult result = calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000, .damageElementType = element.attacker}, {},
                                                     nullptr, {.damageElementType = element.defender}, 1000);
        EXPECT_EQ(has(result, DamageResult::ENHANCED), element.expected == DamageResult::ENHANCED) << nameOf(element.attacker);
        EXPECT_EQ(has(result, DamageResult::BLOCKED), element.expected == DamageResult::BLOCKED) << nameOf(element.attacker);
    }
}

TEST_F(Strength, LuckAndEvasionDecideByChance)
{
    int misses = 0, criticals = 0;
    constexpr int HITS = 4000;
    for (int i = 0; i < HITS; ++i) {
        const DamageResult result = calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000, .critical = 100}, {}, nullptr, {.evade = 5000}, 1000);
        misses += result == DamageResult::MISS;
        criticals += has(result, DamageResult::CRITICAL);
    }
    EXPECT_NEAR(misses, HITS / 2, HITS / 20);
    EXPECT_NEAR(double(criticals) / (HITS - misses), 0.8, 0.05) << "Some hits are never critical";
    EXPECT_EQ(calcAttackDamage(nullptr, DamageType::PHY_MELEE, {.phyAtk = 4000}, {}, nullptr, {.evade = 10000}, 1000), DamageResult::MISS);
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
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 110);
    engine.run(1.5);
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 80);
    EXPECT_TRUE(attrib.addBuff(buff(LUCK_ADD, 5, 9, 2, 4), 0, 0, true));
    EXPECT_TRUE(attrib.cleanBuff(1, 3, true));
    EXPECT_EQ(attrib.CurAttrib().phyAtk, 100);
    EXPECT_EQ(attrib.buffArray().size(), 1u) << "What sits deeper stays";
    EXPECT_EQ(changes, 6);
}

TEST_F(Strength, ShieldsTakeWhatTheyCan)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 100000});
    UnitAttribCPN& attrib = unit.attrib();
    const auto strike = [&](int damage) {
        return attrib.sufferAttackDamage(nullptr, DamageType::NONE, {}, {.damageAdd = damage});
    };
    EXPECT_TRUE(attrib.addDamageShield(100, 0, 10, nullptr, "", true));
    EXPECT_TRUE(attrib.addDamageShield(300, 0, 5, nullptr, "", true));
    const DamageResult held = strike(200);
    EXPECT_EQ(amountOf(held), 0);
    EXPECT_TRUE(has(held, DamageResult::BLOCKED));
    EXPECT_EQ(attrib.DamageShieldRemain(), 100) << "Each of them takes the whole blow";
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
    EXPECT_EQ(Unit::livingUnits().size(), 1u);
}
