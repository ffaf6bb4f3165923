/*
 * Checks the chests, pick-ups, generators and barricades of a stage by playing them in a small
 * simulated battle. The fixture builds an authored object and places it. The tests then strike it,
 * walk over it or let time pass, and read hit points, looks, sounds and events. Things that may
 * vanish during a test are held in a Ref, which turns false once its object is gone. Time moves
 * when a test steps the engine, so effects that need a frame are read after a run or a wait.
 */
#include "battlefield.h"

#include "engine/audio/sound_source.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/stage/attackable_static_object.h"
#include "game/battle/stage/chest.h"
#include "game/battle/stage/chest_spawned.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

class Things : public Battlefield {
protected:
    // Steps the engine by one frame after placing, so the thing has been through a frame before
    // the test touches it. The text after << is evaluated just when the expectation fails, so
    // front() is not asked of an empty list.
    SceneObject& put(const std::string& name, const Vector3& place)
    {
        SceneObject& made = content.make("battle/things/" + name);
        EXPECT_TRUE(content.problems().empty()) << content.problems().front().full();
        made.setLocalPosition(place);
        engine.step(1.0 / 60);
        return made;
    }
    static bool isHeard(const SceneObject& thing)
    {
        return std::ranges::any_of(thing.getBelow<SoundSource>(), &SoundSource::isPlaying);
    }
    // Deals a fixed number of points without an attacker. The gain of -100 cancels the share that
    // comes from attack, so the flat damageAdd remains: 1000 points arrive as exactly 1000 on the
    // generator below.
    static DamageResult hit(IAttacked& target, int points)
    {
        return target.sufferAttackDamage(nullptr, DamageType::NONE, {}, {.atkGain = -100, .damageAdd = points});
    }
};

TEST_F(Things, AChestOpensForThePlayerOnlyAndGivesSomething)
{
    Unit &unit = player(1003, {0, 0, 0}), &other = enemy(2001, {0, 0, 30});
    // The enemy is a bystander here. It has to stay at z = 30, where the spirit is put later on.
    other.unitControllerComponent->setEnabled(false);
    SceneObject& object = put("Chest", {0, 0, 2.4f});
    Chest& chest = *object.get<Chest>();
    ChestInfo& goods = SceneObject::make("Goods").add<ChestInfo>();
    goods.chestItemList = {
        content.object("battle/things/Goods")->get<ChestInfo>()->chestItemList[0]}; // a repair, for sure
    chest.init(goods);
    EnemySpawner& spawner = SceneObject::make("Spawner").add<EnemySpawner>();
    int gone = 0;
    spawner.chestDieEvent.add([&](ChestSpawned*) { ++gone; });
    object.get<ChestSpawned>()->init(spawner);
    EXPECT_TRUE(chest.isTargetType(&unit, 1, SkillTargetEnum::HOSTILE));
    EXPECT_FALSE(chest.isTargetType(&unit, 1, SkillTargetEnum::TEAM));
    EXPECT_FALSE(chest.isTargetType(&other, 2, SkillTargetEnum::HOSTILE));

    // Half the points go first, because a repair would not show on a full unit.
    unit.attrib().sufferDamage(nullptr, unit.attrib().CurHp() / 2);
    const int hurt = unit.attrib().CurHp();
    unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
    ASSERT_TRUE(waitFor([&] { return chest.IsDead(); }, 2));
    unit.object().get<UnitPlayer>()->onAttackButtonPressed(false);
    EXPECT_EQ(hit(chest, 10), DamageResult::NOEFFECT);
    frame();
    EXPECT_TRUE(isHeard(object));
    engine.run(1.5);
    EXPECT_EQ(gone, 1);
    unit.object().setPosition({0, 0, 2.4f});
    engine.run(0.3);
    EXPECT_GT(unit.attrib().CurHp(), hurt) << "what lay in it mends whoever walks over it";

    const Ref<SceneObject> prize = &put("Spirit", {0, 0, 30});
    engine.run(0.3);
    EXPECT_TRUE(prize) << "enemies leave it alone";
    const int strength = unit.attrib().CurAttrib().phyAtk;
    unit.object().setPosition({0, 0, 29.5f});
    engine.run(0.3);
    EXPECT_FALSE(prize);
    // A quarter more attack: a strength of 200 has to become 250. The tolerance of 2 leaves room
    // for rounding.
    EXPECT_NEAR(unit.attrib().CurAttrib().phyAtk, strength * 5 / 4, 2);
}

TEST_F(Things, EveryMachineOpensAChestWithItsFirstBlow)
{
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        Unit& unit = player(info->charInfoId, {0, 0, 0});
        SceneObject& chest = put("Chest", {0, 0, 2.8f});
        engine.run(0.3);
        unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
        EXPECT_TRUE(waitFor([&] { return chest.get<Chest>()->IsDead(); }, 0.8)) << info->charInfoId;
        // Both are removed before the next round, or the next machine would start among the
        // leftovers of this one.
        unit.object().destroy();
        chest.destroy();
        engine.run(0.1);
    }
}

TEST_F(Things, ChestsDoNotWaitForEver)
{
    Ref<SceneObject> chest = &put("Chest", {0, 0, 0});
    // The two checks enclose the lifetime: still there after 29.5 seconds, gone after 30.5.
    engine.run(29.5);
    EXPECT_TRUE(chest);
    engine.run(1);
    EXPECT_FALSE(chest);
}

TEST_F(Things, PrizesComeByTheirWeight)
{
    ChestInfo& goods = SceneObject::make("Goods").add<ChestInfo>();
    EXPECT_FALSE(goods.randomChestItem());
    goods.chestItemList = {{.probability = 30}, {.probability = 20}};
    goods.failProbability = 50;
    int counts[3] = {};
    for (int i = 0; i < 10000; ++i) {
        const ChestItem* item = goods.randomChestItem();
        // The pointer's distance from the start of the list is the item's index; a null result,
        // meaning no prize, is counted in slot 2.
        ++counts[item ? item - goods.chestItemList.data() : 2];
    }
    // The weights and the chance of nothing add up to 30 + 20 + 50 = 100, so 10000 draws should
    // give about 3000 and 2000. A margin of 200 is over four standard deviations, so chance alone
    // hardly ever fails this.
    EXPECT_NEAR(counts[0], 3000, 200);
    EXPECT_NEAR(counts[1], 2000, 200);
}

TEST_F(Things, AGeneratorShowsHowItStandsAndStaysAsAWreck)
{
    SceneObject& object = put("Generator", {0, 0, 0});
    auto& generator = *object.get<AttackableStaticObject>(); // 5000 points
    Unit& unit = player(1003, {0, 0, 5});
    const auto mends = [&] { return unit.attrib().getModifier(UnitAttribModifierEnum::HP_REGEN_PERMAX) > 0; };
    engine.run(0.1);
    EXPECT_TRUE(mends());
    const auto look = [&] {
        std::string shown;
        for (const char* part : {"Whole", "Smoke", "Hurt", "Wreck"})
            if (object.findChild(part)->isActive()) shown += std::string(part) + " ";
        return shown;
    };
    // Striking takes two calls: the hit yields the result, and onSufferDamage is then handed that
    // result.
    const auto strike = [&](int points) {
        AttackDamageEventArgs args;
        args.damageResult = hit(generator, points);
        generator.onSufferDamage(args);
        return args.damageResult;
    };
    EXPECT_EQ(amountOf(strike(1000)), 1000);
    EXPECT_EQ(look(), "Whole ");
    strike(1000);
    EXPECT_EQ(look(), "Whole Smoke ");
    strike(2000);
    EXPECT_EQ(look(), "Smoke Hurt ");
    // Healing doesn't revive it, and reviving doesn't heal it.
    SkillInfo& mending = SceneObject::make("Mending").add<SkillInfo>();
    mending.levelInfoArray.resize(1);
    // Both events carry 10 percent, which is 500 of 5000 points. para3 = 1 turns the heal into a
    // revival, which has no effect on a generator that still stands.
    const SkillEvent heal{.para2 = 10}, raise{.para2 = 10, .para3 = 1};
    EXPECT_EQ(generator.receiveHeal(nullptr, &mending, 1, raise), DamageResult::NOEFFECT);
    EXPECT_EQ(generator.receiveHeal(nullptr, &mending, 1, heal), damageOf(500));
    EXPECT_EQ(generator.CurHp(), 1500);
    int last = -1;
    generator.hpMpChangedEvent.add([&](AttackableStaticObject* self) { last = self->CurHp(); });
    // Exactly the 1500 points that are left, so this also covers the edge where the count lands on
    // zero.
    EXPECT_TRUE(has(strike(1500), DamageResult::KILL));
    EXPECT_EQ(last, 0);
    engine.run(3);
    EXPECT_EQ(look(), "Smoke Wreck ");
    EXPECT_FALSE(mends());
    EXPECT_FALSE(generator.Targetable());
    EXPECT_EQ(strike(100), DamageResult::NOEFFECT);
    EXPECT_EQ(generator.receiveHeal(nullptr, &mending, 1, heal), DamageResult::NOEFFECT);
    // A successful revival is reported with the KILL flag too, so that flag alone doesn't tell a
    // death from a return.
    EXPECT_TRUE(has(generator.receiveHeal(nullptr, &mending, 1, raise), DamageResult::KILL));
    EXPECT_TRUE(generator.Targetable());
}

TEST_F(Things, ABarricadeFallsAndTheWayIsFree)
{
    Unit& unit = player(1003, {0, 0, -2});
    const Ref<SceneObject> object = &put("Barricade", {0, 0, 0});
    auto& barricade = *object->get<AttackableStaticObject>();
    EXPECT_TRUE(barricade.isTargetType(&unit, -1, SkillTargetEnum::HOSTILE));
    // Read by side number, {1, 0} holds 0 for side 1 and nothing for side 2: the first is refused,
    // the second accepted. The empty list before it let even side -1 through.
    barricade.attackableSide = {1, 0};
    EXPECT_FALSE(barricade.isTargetType(&unit, 1, SkillTargetEnum::HOSTILE));
    EXPECT_TRUE(barricade.isTargetType(&unit, 2, SkillTargetEnum::HOSTILE));
    barricade.attackableSide.clear();
    unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
    ASSERT_TRUE(waitFor([&] { return barricade.IsDead(); }, 60));
    frame();
    // The fallen barricade must outlast the frame of its death, as the next line dereferences it
    // to look for its sound.
    ASSERT_TRUE(object);
    EXPECT_TRUE(isHeard(*object));
    engine.run(1.1); // it falls over first
    EXPECT_FALSE(object);
}
