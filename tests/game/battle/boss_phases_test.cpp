/*
 * Lets the hit points of a boss fall step by step and checks which scripted life events answer.
 * The stage is written as text, with a spawner, a programme and the things that the events use.
 * The spawner is given a boss who already exists, so the test keeps hold of him while the stage
 * counts him as its own. From then on the order of the blows matters, because some events are
 * spent after their first use.
 */
#include "battlefield.h"

#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/hud/ui_unit_radar.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/unit_controller_base.h"

class BossPhases : public Battlefield {};

// The script of an enemy reacts to its hit points: once or each time, for itself or for its whole group.
TEST_F(BossPhases, FollowItsHitPoints)
{
    content.put("Stage.yaml", R"(
children:
  - name: EnemySpawnRoot
    with: {EnemySpawner: {isSceneSpawner: true, spawnProgramme: /Stage/Programme}}
    children: [{name: Point, with: {EnemySpawnPoint: }}]
  - name: Programme
    with:
      EnemySpawnProgramme:
        spawnNPCInfoTable: [{npcSubIndex: boss, npcInfo: none, npcType: Boss}]
        spawnEvents: [{waveNumber: 1, spawnNPCIndex: boss, headCount: 1}]
      StageProgramme:
        unitEvents:
          - spawnNPCIndex: boss
            lifeEvents:
              - {conditionPara1: 50, selfActions: [{actionType: ADD_BUFF, paraObject: /Stage/Wrath, para2: 5, para3: 2}]}
              - {conditionPara1: 30, multiTrigger: true, mapActions: [{actionType: INSTANTIATE, paraObject: /Stage/Shout}]}
              - {conditionPara1: 20, selfActions: [{actionType: HEAL_LEVEL, para1: 60}, {actionType: CHANGE_AI_INFO, paraObject: /Stage/Wrath}]}
              - {conditionPara1: 10, unitGroupActions: [{spawnNPCIndex: boss, unitActions: [{actionType: CHANGE_SIDE, para1: 1, para2: 3}]}]}
  - {name: Shout}
  - name: Wrath
    with:
      BuffInfo: {modifierType: PAIN_DEF_ADD, modifierValue: 2, duration: 1}
      NPCAiInfo: {paraRec: {activeSearchAttackTarget: false}}
)");
    // So many hit points that a hundred times as many don't fit into 32 bits.
    const Ref<Unit> boss = &enemy(2001, {0, 0, 0}, {.hpMax = 50000000});
    SceneObject::make("Account").add<RuntimeDataManager>();
    SceneObject& stage = content.make("Stage");
    ASSERT_TRUE(content.problems().empty()) << content.problems().front().full();
    EnemySpawner& spawner = *stage.getFirstBelow<EnemySpawner>();
    NPCSpawnInfo& entry = *spawner.spawnProgramme->spawnNPCInfoTable[0];
    // The entry takes over the boss's own data, including his index, so the word that the events
    // look for is put back afterwards.
    entry = *boss->object().get<NPCAttribCPN>()->npcSpawnInfo;
    entry.npcSubIndex = "boss";
    // Instead of making a new enemy, the spawner receives the boss from above.
    spawner.spawnUnitExternalHandler = [boss](const auto&, const Vector3&) { return &boss->object(); };
    ASSERT_TRUE(waitFor([&] { return spawner.TreeHeadCount() == 1; }));
    // Without his controller he does nothing of his own accord, so changes come from the script.
    boss->unitControllerComponent->setEnabled(false);
    boss->setTarget(&player(1003, {0, 0, 30}));
    // One percent of 50 million is 500000. The hit points are set first and the event of a blow is
    // raised after, since the script looks at what is left; the result is the percentage after the
    // script has acted.
    const auto hitTo = [&](int percent) {
        boss->attrib().initializeHpSp(500000 * percent, 0, 0);
        AttackDamageEventArgs args{.damageResult = damageOf(1)};
        boss->onSufferDamage(args);
        return boss->attrib().CurHp() / 500000;
    };
    // Each INSTANTIATE leaves another root object of this name, so counting them counts the
    // events.
    const auto shouts = [] {
        int count = 0;
        for (const SceneObject* root : World::current().roots()) count += root->name() == "Shout";
        return count;
    };
    const auto steadiness = [&] { return boss->attrib().getModifier(UnitAttribModifierEnum::PAIN_DEF_ADD); };
    const int before = steadiness();
    hitTo(50);
    EXPECT_EQ(steadiness(), before) << "not below yet";
    hitTo(40);
    // The 7 are the buff's own 2 and the 5 of para2.
    EXPECT_EQ(steadiness(), before + 7) << "a blow that left just the half has not spent it";
    // The buff lasts its own second and the 2 of para3, so it is over after 3.1 s.
    engine.run(3.1);
    hitTo(35);
    EXPECT_EQ(steadiness(), before) << "once";
    // Both blows are below 30, and multiTrigger lets the event answer each of them.
    hitTo(29);
    hitTo(28);
    EXPECT_EQ(shouts(), 2) << "each time";
    // Falling below 20 heals and also changes the AI info, which makes him drop the target set
    // above.
    EXPECT_GT(hitTo(15), 15) << "as much as one heal can bring";
    EXPECT_FALSE(boss->getTarget()) << "its new temper looks for nobody";
    EXPECT_EQ(boss->SideId(), Unit::HOSTILE_SIDEID);
    hitTo(5);
    EXPECT_EQ(boss->SideId(), Unit::PLAYER_SIDEID);
    EXPECT_FALSE(boss->object().get<UIUnitRadarClient>()->isEnabled()) << "no enemy's arrow leads to a friend";
}
