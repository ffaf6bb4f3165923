/*
 * Plays small stages, written as YAML, through an EnemySpawner and checks what it announces and
 * when. open() builds a map around a few programme lines and hooks up listeners that write short
 * words into a diary. engine.run moves time on, kill() sends a death to an enemy by its order of
 * arrival, and after() or takeDiary() hands back the words. Many checks compare that text as a
 * whole, so a missing, doubled or misplaced event fails them. Reading empties the diary, so a
 * reading covers only what was noted since the one before.
 */
#include "game_test.h"

#include "game/account/runtime_data_manager.h"
#include "game/battle/stage/attackable_static_object.h"
#include "game/battle/stage/chest_spawned.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner_extra.h"
#include "game/battle/stage/unit_spawned.h"

// Stages whose enemies are mere names: they come, are counted and die when the test says so.
class EnemySpawners : public GameTest {
protected:
    // The fields of a programme, and whatever else hangs below the spawner.
    void open(const std::string& programme, const std::string& more = "")
    {
        content.put("Enemy.yaml", "name: Enemy\n");
        content.put("Extra.yaml",
                    "with: {EnemySpawnerExtra: {npcUnitPrefab: Enemy, chestPrefab: battle/things/Chest}}\n");
        const std::string file = "Map" + std::to_string(++maps); // what was read once stays
        // The programme text lands inside EnemySpawnProgramme, so its lines need at least eight
        // spaces. The text in more picks its parent by its own indent: two spaces make another
        // child of Map, four a key of the Programme object. Near lies 5 from the origin, Far 21,
        // and Top hangs high up under an inactive Roof, so a position tells which point was used.
        content.put(file + ".yaml", R"(
name: Map
children:
  - {name: Lamp, active: false}
  - name: EnemySpawnRoot
    with: {EnemySpawner: {isSceneSpawner: true, spawnerExtraPrefab: Extra, spawnProgramme: /Map/Programme, mapFeatures: [/Map/Lamp]}}
    children:
      - {name: Near, place: {at: [0, 0, 5]}, with: {EnemySpawnPoint: }}
      - {name: Far, place: {at: [21, 0, 0]}, with: {EnemySpawnPoint: }}
      - {name: Roof, active: false, children: [{name: Top, place: {at: [0, 50, 40]}, with: {EnemySpawnPoint: }}]}
  - name: Programme
    with:
      EnemySpawnProgramme:
        spawnNPCInfoTable: [{npcSubIndex: grunt, npcInfo: none}, {npcSubIndex: boss, npcInfo: none, npcType: Boss}]
)" + programme + more);
        map = &content.make(file);
        // ASSERT_TRUE returns from the function it stands in, so open() has to be void.
        ASSERT_TRUE(content.problems().empty()) << content.problems().front().full();
        spawner = map->findBelow("EnemySpawnRoot")->get<EnemySpawner>();
        // The listeners go on before the wait for startup, so what is announced meanwhile is noted
        // too. Each map brings its own spawner, so a second open() doubles nothing.
        spawner->waveNumberChanged.add(
            [](int wave, int all) { note("wave" + std::to_string(wave) + "/" + std::to_string(all)); });
        spawner->waveNumberClear.add([](int wave) { note("clear" + std::to_string(wave)); });
        spawner->programmeEndEvent.add([] { note("end"); });
        // One event gives two different words; only the flag tells them apart.
        spawner->lastUnitDieEvent.add([](UnitSpawned*, bool isLast) { note(isLast ? "last" : "victory"); });
        spawner->losingUnitDieEvent.add([](UnitSpawned*) { note("lost"); });
        // The place in came is the order of arrival, and that is the number kill() takes.
        spawner->unitSpawnEvent.add([this](UnitSpawned* unit) {
            note(unit->spawnNPCIndex);
            came.push_back(unit);
        });
        ASSERT_TRUE(waitFor([&] { return spawner->StartupFinish(); }));
    }
    void kill(size_t place) { came[place]->object().send("onDie"); }
    // Also returns what was noted before the run, for example by a kill() just ahead of it.
    std::string after(double seconds)
    {
        engine.run(seconds);
        return takeDiary();
    }

    int maps = 0;
    SceneObject* map = nullptr;
    EnemySpawner* spawner = nullptr;
    // open() does not empty this. A test that opens several maps clears it first, or kill(0) would
    // mean an enemy of an earlier map.
    std::vector<Ref<UnitSpawned>> came;
};

TEST_F(EnemySpawners, WavesWaitForRoomAndForTheScriptAndTheStageBeginsAgain)
{
    // Three waves with room for two enemies at once. The first wave asks for three, so its last
    // grunt has to wait for a death; the second waits for a condition; the third has its own group
    // of points and switches the Lamp.
    open(R"(
        initMostHeadCount: 2
        looping: true
        spawnEvents:
          - {waveNumber: 1, spawnNPCIndex: grunt, headCount: 2}
          - {waveNumber: 1, spawnNPCIndex: grunt, headCount: 1}
          - {eventSpawnTime: 1, waveNumber: 2, spawnNPCIndex: grunt, headCount: 1}
          - {eventSpawnTime: 1, waveNumber: 3, spawnNPCIndex: boss, headCount: 1}
        waveActions:
          - {waveNumber: 2, waitProgrammeConditionName: gate}
          - {waveNumber: 3, enemySpawnPointGroup: Roof, startEvent: {activeMapFeatureName: [Lamp]}, clearEvent: {inactiveMapFeatureName: [Lamp]}}
)");
    EXPECT_EQ(after(5), "wave1/3 wave1/3 wave1/3 grunt grunt"); // announced, begun, and told with its enemies
    // Far stands at x 21 and Near at x 0, so more than 15 means Far was chosen.
    EXPECT_GT(came[0]->object().position().x, 15) << "nobody appears before the player's nose";
    kill(0);
    // One death frees one of the two places, and the grunt held back fills it.
    EXPECT_EQ(after(0.1), "wave1/3 grunt");
    kill(1);
    kill(2);
    EXPECT_EQ(after(2), "clear1"); // the clock stood while there was no room; now the next wave waits for the gate
    spawner->SetProgrammeConditionName("gate");
    // The two seconds spent waiting do not count towards eventSpawnTime: 1. If they did, the wave
    // would come as soon as the gate opens.
    EXPECT_EQ(after(0.5), "");
    // Waves 2 and 3 share the same time, so both come in one run. The end is told once the last
    // event has brought its enemy, while both are still alive.
    EXPECT_EQ(after(0.7), "wave2/3 wave2/3 grunt wave3/3 wave3/3 boss end");
    // Arrivals 0 to 2 were the first wave and 3 the grunt of the second, so 4 is the boss. Its
    // group is Roof, whose point serves although Roof itself is inactive.
    EXPECT_GT(came[4]->object().position().y, 50);
    EXPECT_TRUE(map->findBelow("Lamp")->isActive());
    kill(3);
    kill(4);
    // With looping on, clearing the third wave leads back to the first, and no "last" is told in
    // between.
    EXPECT_EQ(after(0.1), "clear2 clear3 wave1/3 wave1/3 grunt grunt");
    EXPECT_FALSE(map->findBelow("Lamp")->isActive());
}

TEST_F(EnemySpawners, TheKindOfADeathDecidesWhatItMeans)
{
    // One enemy a second, each of its kind. A digit kills that one, a dot waits for the next one.
    constexpr struct {
        // Unused places are null and end the loop that writes the events; the bound of 4 is for
        // the case that fills them all.
        const char* kinds[4];
        const char* course;
        // What is left of the diary without arrivals and wave calls. In "0.1" the first enemy dies
        // while the second is still to come, and that must not count as the last death. Where
        // PROGRAMME_END takes part no "end" is expected, and where VICTORY and LOSE meet only the
        // victory is told.
        const char* told;
    } CASES[] = {
        {{"NONE", "NONE"}, ".01", "end last"},
        {{"NONE", "NONE"}, "0.1", "end last"},
        {{"VICTORY", "NONE"}, ".01", "end victory last"},
        {{"VICTORY_GROUP_MEMBER", "VICTORY_GROUP_MEMBER", "VICTORY_GROUP_MEMBER_FINAL", "NONE"},
         ".01..23",
         "end victory last"},
        {{"[VICTORY_GROUP_MEMBER, PROGRAMME_END]", "[VICTORY_GROUP_MEMBER_FINAL, PROGRAMME_END]", "NONE"},
         ".01",
         "last"},
        {{"LOSE", "NONE"}, ".01", "end lost last"},
        {{"[VICTORY, LOSE]", "NONE"}, ".01", "end victory last"},
        {{"PROGRAMME_END", "NONE"}, "0.", "last"},
    };
    for (const auto& [kinds, course, told] : CASES) {
        std::string events = "        spawnEvents:\n";
        // Enemy i comes at second i, so its digit in the course is also its place in came.
        for (int i = 0; i < 4 && kinds[i]; ++i)
            events += "          - {eventSpawnTime: " + std::to_string(i) +
                      ", spawnNPCIndex: grunt, headCount: 1, npcDieEventEnum: " + kinds[i] + "}\n";
        came.clear();
        open(events);
        // The small lead puts each later step just behind an arrival: ".01" kills both at 1.1
        // seconds, when the second has come. ".01..23" kills two at 1.1 and the others at 3.1.
        engine.run(0.1);
        for (const char* act = course; *act; ++act) *act == '.' ? engine.run(1) : kill(size_t(*act - '0'));
        std::string heard = takeDiary();
        // The form with the space goes first so that the separator disappears with the word; the
        // bare one catches a grunt at the very end. The events name no wave, hence a total of 0.
        for (const char* plain : {"grunt ", "grunt", "wave1/0 "})
            for (size_t at; (at = heard.find(plain)) != std::string::npos;) heard.erase(at, strlen(plain));
        EXPECT_EQ(heard, told) << kinds[0] << " " << kinds[1] << " " << course;
        // The next map has the same name and is searched by paths such as /Map/Programme, so this
        // one gets a moment to disappear first.
        map->destroy();
        engine.run(0.1);
    }
}

TEST_F(EnemySpawners, ABossBringsHelpWhileItLives)
{
    for (const bool reports : {false, true}) {
        came.clear();
        // The boss comes with a grunt as companion, so came[0] is the boss and came[1] the grunt.
        // The programme Help hangs below Programme and brings one helper at a time, again and
        // again.
        open(R"(
        spawnEvents: [{spawnNPCIndex: boss, headCount: 1, spawnNPCIndex2: grunt, headCount2: 1, npcDieEventEnum: VICTORY_GROUP_MEMBER_FINAL, extraProgramme: Help}]
)",
             R"(
    children:
      - name: Help
        with:
          EnemySpawnProgramme:
            looping: true
            initMostHeadCount: 1
            reportUnitToParentSpawner: )" +
                 std::string(reports ? "true" : "false") + R"(
            spawnNPCInfoTable: [{npcSubIndex: helper, npcInfo: none}]
            spawnEvents: [{eventSpawnTime: 1, spawnNPCIndex: helper, headCount: 1}]
)");
        engine.run(0.2);
        auto* extra = spawner->object().getFirstBelow<EnemySpawnerExtra>();
        ASSERT_TRUE(extra);
        std::vector<Ref<UnitSpawned>> helpers;
        // Early enough, since the first helper is not due before second 1.
        extra->unitSpawnEvent.add([&](UnitSpawned* unit) { helpers.push_back(unit); });
        engine.run(3);
        // Help is looping, but its limit of one head keeps a second helper away while the first
        // lives.
        ASSERT_EQ(helpers.size(), 1u);
        helpers[0]->object().send("onDie");
        engine.run(1.5);
        ASSERT_EQ(helpers.size(), 2u) << "as long as the boss lives others come";
        // Two of its own and one helper: the helper is in the living count only if it is reported,
        // but in the count of the tree either way.
        EXPECT_EQ(spawner->LivingHeadCount(), reports ? 3 : 2);
        EXPECT_EQ(spawner->TreeHeadCount(), 3);
        takeDiary();
        kill(0);
        EXPECT_EQ(takeDiary(), "victory"); // its companion has no part in that
        kill(1);
        // A reported helper is still counted, so the companion was not the last. An unreported one
        // is not, and "last" is told here and again when the helper dies.
        EXPECT_EQ(takeDiary(), reports ? "" : "last");
        engine.run(0.1);
        EXPECT_TRUE(spawner->object().getFirstBelow<EnemySpawnerExtra>()) << "it stays until its last one is dead";
        helpers[1]->object().send("onDie");
        EXPECT_EQ(takeDiary(), "last");
        engine.run(3);
        EXPECT_FALSE(spawner->object().getFirstBelow<EnemySpawnerExtra>());
        // Help would have looped on, but with the boss dead no third helper came.
        EXPECT_EQ(helpers.size(), 2u);
        map->destroy();
        engine.run(0.1);
    }
}

TEST_F(EnemySpawners, TheyComeFromWhereNobodyCameAMomentAgoAndChestsKeepApart)
{
    open(R"(
        spawnEvents:
          - {spawnNPCIndex: grunt, headCount: 1}
          - {spawnNPCIndex: grunt, headCount: 1}
          - {eventSpawnTime: 3, spawnChest: true}
          - {eventSpawnTime: 3, spawnChest: true, preferSpawnHotRate: 2}
)",
         "  - {name: Other, place: {at: [-21, 0, 0]}}\n");
    auto& other = map->findBelow("Other")->add<EnemySpawnPoint>();
    // Keep::WORLD leaves the point at x -21 when it moves below the spawner.
    other.object().setParent(&spawner->object(), Keep::WORLD);
    spawner->AddSpawnPointGroup(&other.object());
    engine.run(0.2);
    ASSERT_EQ(came.size(), 2u);
    // A negative product means one came from each side, x 21 and x -21. Near, at x 0, would not
    // give that.
    EXPECT_LT(came[0]->object().position().x * came[1]->object().position().x, 0);
    int chests = 0;
    spawner->chestSpawnEvent.add([&](ChestSpawned*) { ++chests; });
    engine.run(4);
    EXPECT_EQ(chests, 1) << "the second would stand in the first";
}

TEST_F(EnemySpawners, WhatTheyFightOverIsToldOfUntilItIsGone)
{
    open("        looping: false\n", "  - {name: Gate, children: [{name: Door, with: {BoxCollider: , SphereCollider: , "
                                     "AttackableStaticObject: {maxHp: 5}}}]}\n");
    SceneObject &gate = *map->findBelow("Gate"), &door = *map->findBelow("Door");
    // The names used below are looked up among these features, so both objects have to be listed.
    spawner->mapFeatures = {&gate, &door};
    spawner->primaryTargetSurvivedEvent.add([](IAttacked*) { note("kept"); });
    spawner->primaryTargetDecreaseEvent.add([](IAttacked*) { note("less"); });
    spawner->primaryTargetEmptyEvent.add([] { note("none"); });
    takeDiary();
    spawner->AddPrimaryTarget({"Gate", "Door"});
    // Door has two colliders and is also reached through Gate, yet it makes two entries and not
    // four.
    EXPECT_EQ(spawner->PrimaryTargets().size(), 2u) << "once for each collider";
    spawner->RemovePrimaryTarget("Door");
    // Removing by the one name takes both entries away, and each is told as kept.
    EXPECT_EQ(after(0.1), "kept kept");

    // Orders for the player's side: those that need a place or a target wait for one that is there.
    spawner->playerAICommandHandler = [](CommandEnum type, IAttacked* target, const Vector3&) {
        note(std::to_string(int(type)) + (target ? "!" : ""));
    };
    using enum CommandEnum;
    for (const CommandEnum order :
         {STOP, STAND, PATROL, MOVE_POS, CHASE_TARGET, PLAYER_MOVE, NORMAL_ATTACK, SKILL, INTERACT, PATROL_WORLD})
        for (const char* feature : {"Door", "Gate", "Nowhere"}) spawner->ChangePlayerAICommand({order, feature});
    // Three entries mean an order passes with whatever name, two that it needs a feature that
    // exists, and one with a mark that it also needs a target. PLAYER_MOVE, SKILL and INTERACT
    // leave nothing. That makes 15 entries out of 30 calls.
    EXPECT_EQ(takeDiary(), "0 0 0 1 1 1 2 2 3 3 4! 6! 9 9 9");

    spawner->AddPrimaryTarget({"Gate", "Door"});
    door.get<AttackableStaticObject>()->setDead(nullptr);
    EXPECT_EQ(takeDiary(), "less less");
    // The losses are told at once, one for each entry, but that none is left comes later and only
    // once.
    EXPECT_EQ(after(0.1), "none");
}

TEST_F(EnemySpawners, AStageWithoutAnybodyLeftIsWon)
{
    open("        spawnEvents: [{waveNumber: 1, spawnNPCIndex: grunt, headCount: 1}, {eventSpawnTime: 1, waveNumber: "
         "2}]\n");
    engine.run(0.1);
    kill(0);
    takeDiary();
    // The second wave names no enemy, so it is called once, not a second time with arrivals, and
    // is cleared at once. "last" has to come although nobody dies at that moment.
    EXPECT_EQ(after(1.1), "wave2/2 clear2 end last");
}

TEST_F(EnemySpawners, PartOfAStageRunsFromOneWaveToAnother)
{
    // Set before open(), because the spawner has finished starting when that returns.
    RuntimeDataManager::I()->battleStageStartWave = 2;
    RuntimeDataManager::I()->battleStageEndWave = 3;
    const std::string events =
        "        spawnEvents: [{waveNumber: 1}, {waveNumber: 2, spawnNPCIndex: grunt, headCount: 1}, {waveNumber: 3, "
        "spawnNPCIndex: boss, headCount: 1}]\n";
    open(events);
    // The start wave is played and the end wave is not: no boss comes. The total still says 3.
    EXPECT_EQ(after(1), "wave2/3 wave2/3 grunt end");
    kill(0);
    EXPECT_EQ(takeDiary(), "last");
    // What other machines tell may be beyond the stage.
    for (const int wrong : {-1, 4}) {
        spawner->onProgramStep(wrong);
        spawner->onWaveStart(wrong);
        spawner->onWaveCleared(wrong);
    }
    EXPECT_EQ(takeDiary(), "");
    EXPECT_EQ(spawner->ProgrammeStep(), 2);
    EXPECT_EQ(spawner->CurWaveNumber(), 2);
}

// Actions kill, bring and call others while they run themselves.
TEST_F(EnemySpawners, AScriptAnswersToWhatHappens)
{
    // StageProgramme sits on the same object as the spawn programme. The later time event stands
    // first on purpose, the first wave's clearAction opens the gate of the second, and the grunts
    // plan signal 0, which would remove all signs, for their fifth second.
    open(R"(
        spawnEvents:
          - {waveNumber: 1, spawnNPCIndex: grunt, headCount: 3}
          - {eventSpawnTime: 0.1, waveNumber: 2, spawnNPCIndex: boss, headCount: 1}
        waveActions: [{waveNumber: 2, waitProgrammeConditionName: open}]
      StageProgramme:
        waveEvents:
          - waveNumber: 1
            timeEvents:
              - {time: 2, mapActions: [{actionType: INSTANTIATE, paraObject: /Map/Sign, paraString: sign}]}
              - {time: 1, mapActions: [{actionType: INSTANTIATE, paraObject: /Map/Sign, paraString: sign}, {actionType: STAGE_SIGNAL, para1: 1, para2: 2}]}
            clearAction: {mapActions: [{actionType: DESTROY_ONE, paraString: sign}, {actionType: PROGRAMME_CONDITION, paraString: open}]}
        unitEvents:
          - spawnNPCIndex: grunt
            timeEvents: [{conditionPara1: 5, mapActions: [{actionType: STAGE_SIGNAL, para1: 0}]}]
            dieActions: {unitGroupActions: [{spawnNPCIndex: grunt, unitActions: [{actionType: SEND_MESSAGE, paraString: onDie}]}]}
          - spawnNPCIndex: boss
            timeEvents:
              - {conditionPara1: 1, selfActions: [{actionType: SEND_MESSAGE, paraString: onDie}], mapActions: [{actionType: MAP_FEATURE_ACTIVE, paraString: Lamp}]}
              - {conditionPara1: 1, mapActions: [{actionType: MAP_FEATURE_INACTIVE, paraString: Lamp}]}
        stageSignalActions:
          - {mapActions: [{actionType: DESTROY_ALL, paraString: sign}]}
          - {mapActions: [{actionType: MAP_FEATURE_ACTIVE, paraString: Lamp}, {actionType: STAGE_SIGNAL, para1: 7}]}
)",
         "  - {name: Sign}\n");
    // Counts roots only, so the Sign below Map, which serves as the pattern, is left out.
    const auto signs = [] {
        int count = 0;
        for (const SceneObject* root : World::current().roots()) count += root->name() == "Sign";
        return count;
    };
    SceneObject& lamp = *map->findBelow("Lamp");
    engine.run(1.1);
    EXPECT_EQ(signs(), 1) << "each action at its own time, whatever stands first";
    engine.run(1);
    EXPECT_EQ(signs(), 2);
    EXPECT_FALSE(lamp.isActive());
    engine.run(1);
    // Signal 1, sent at second 1 with para2: 2, is carried out near second 3. It is the second
    // entry, as they count from 0. It sends signal 7, for which there is no entry.
    EXPECT_TRUE(lamp.isActive()) << "a signal comes later, and one that nobody knows does nothing";
    // Off again, so that a lit Lamp at the end can only come from the boss.
    lamp.setOn(false);
    takeDiary();
    kill(1);
    // The dying grunt sends onDie to its whole kind, itself included, while its own death is still
    // being handled. The wave must still be cleared only once.
    EXPECT_EQ(takeDiary(), "clear1");
    EXPECT_EQ(spawner->LivingHeadCount(), 0) << "one death takes them all, each once";
    engine.run(0.3);
    // DESTROY_ONE took one of the two signs.
    EXPECT_EQ(signs(), 1);
    EXPECT_EQ(takeDiary(), "wave2/2 wave2/2 boss end");
    engine.run(1);
    EXPECT_EQ(takeDiary(), "clear2 last") << "it ended itself";
    engine.run(2);
    // The boss's first time event kills it and then lights the Lamp; its second, due at the same
    // time, would put it out again.
    EXPECT_TRUE(lamp.isActive()) << "the rest of that moment still came, and nothing after it";
    // More than six seconds have passed, so the grunts' signal for second 5 would have removed
    // this sign.
    EXPECT_EQ(signs(), 1) << "what the dead had planned does not happen";
}

TEST_F(EnemySpawners, ProgrammesThatWouldNeverEndAreRefused)
{
    const std::pair<const char*, const char*> cases[] = {
        {"headCount: 17, spawnNPCIndex: grunt", "17 at once would wait for ever"},
        {"headCount: 2, assignEnemyWeight: 90, spawnNPCIndex: grunt", "a weight of 180 would wait for ever"},
        {"headCount: 1, spawnNPCIndex: nobody", "nobody is called nobody"},
        {"waveNumber: -1", "there is no wave -1"},
    };
    for (const auto& [event, wrong] : cases) {
        // A content of its own for each case, so that problems do not add up from one case to the
        // next.
        Content authored(&content);
        authored.put("Wrong.yaml", std::string("with: {EnemySpawnProgramme: {spawnNPCInfoTable: [{npcSubIndex: grunt, "
                                               "npcInfo: none}], spawnEvents: [{") +
                                       event + "}]}}\n");
        authored.object("Wrong");
        // Exactly one, so the valid rest of the programme may not raise a complaint of its own.
        ASSERT_EQ(authored.problems().size(), 1u) << wrong;
        EXPECT_NE(authored.problems()[0].full().find(wrong), std::string::npos) << authored.problems()[0].full();
    }
}
