/*
 * Plays whole story battles in the engine and checks how they start, pause, change hands and end.
 * A test arranges the team and the stage in `state` and `stage`, then calls open, which loads the
 * scene and keeps its manager in `battle`. From there it usually waits for RUNNING before it
 * interferes, and lets time pass with engine.run, frame, reaches or waitFor. Event handlers write
 * short words into a shared diary, so that one string comparison proves both which events came and
 * in what order. The ship tests and the tests with a server build on the same fixture.
 */
#include "battle_course.h"

#include "engine/audio/sound_source.h"
#include "game/account/roster/net_ship_info.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/modes/battle_story_manager.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_info.h"

class StoryBattle : public BattleCourse {
protected:
    // Stage, team and ships have to be arranged in `stage` and `state` before this call, because
    // the battle is built from them here. The cast gives the tests access to what only a story
    // battle has.
    BattleStoryManager& open(const UnitAttrib& enemy, int count = 3,
                             EnemyDieEventEnum meaning = EnemyDieEventEnum::NONE)
    {
        battle = dynamic_cast<BattleStoryManager*>(&openBattle("Tarvex_StoryBattleScene", enemy, count, meaning));
        return *battle;
    }

    // A Ref turns empty when its object is destroyed. The replay test relies on that to notice
    // that the old manager has gone.
    Ref<BattleStoryManager> battle;
};

TEST_F(StoryBattle, GoesFromItsPreparationToItsVictoryByItself)
{
    GameConfigManager::I()->EnableAIPlay = 1;
    open(WEAK);
    // The history may already hold plays of this stage, so the test compares with the count from
    // before the battle instead of a fixed number.
    const int played = InventoryNet::I()->GetStageHistory(stage->stageId)->PlayCount;
    Component& startDisplay = SceneObject::make("StartDisplay").add<EnemySpawnPoint>();
    diary.clear();
    // The first unit has no predecessor, so `from` is null and the diary gets "control"; a later
    // change would write "switch".
    battle->controlUnitChangedEvent.add([](Unit* from, Unit*) { note(from ? "switch" : "control"); });
    battle->battleBeforeStartEvent.add([&] { note("before"), battle->SuspendBattleStart(&startDisplay); });
    battle->battleStartEvent.add([&] { note("start " + nameOf(battle->m_GameState)); });
    battle->battleStartCountDownTimeEvent.add([](int limit) { note("limit " + std::to_string(limit)); });

    // Three seconds pass and the battle is still STARTING, because the suspension asked for in
    // battleBeforeStartEvent holds it.
    engine.run(3);
    EXPECT_EQ(battle->m_GameState, BattleState::STARTING);
    startDisplay.object().destroy(); // it never took itself off the list
    // Whoever suspends the start may vanish without releasing it. Its destruction has to count as
    // a release, or the battle would wait forever.
    ASSERT_TRUE(reaches(BattleState::RUNNING, 1));
    // The word RUNNING comes from inside the start handler, so the state must change before
    // battleStartEvent fires, and the time limit is announced after it.
    EXPECT_EQ(takeDiary(), "control before start RUNNING limit " + std::to_string(stage->timeLimit));
    battle->battleWinEvent.add([] { note("won"); });
    EXPECT_TRUE(reaches(BattleState::PRE_WINNING, 90));
    // The moment between the decision and the victory runs at a fifth of the normal speed. The
    // pace must be back at 1 once WINNING is reached.
    EXPECT_EQ(clocks().scale(), 0.2);
    EXPECT_TRUE(reaches(BattleState::WINNING));
    EXPECT_FALSE(member(0).canSufferDamage(nullptr, Unit::HOSTILE_SIDEID)) << "nothing on the map hurts who has won";
    EXPECT_EQ(clocks().scale(), 1);
    EXPECT_TRUE(takeDiary().ends_with("won"));
    EXPECT_EQ(state->battleRecord->starFlag, 7);
    EXPECT_EQ(state->battleRecord->rewardCash, stage->rewardCash);
    EXPECT_EQ(InventoryNet::I()->GetStageHistory(stage->stageId)->PlayCount, played + 1);

    // Holding the old record keeps its memory from being used again, so the later comparison of
    // pointers really tells a new record from the old one.
    const auto record = state->battleRecord;
    battle->ReplayGame();
    // Between the two scenes there may be no manager at all, hence the test for null before its
    // state is read.
    EXPECT_TRUE(waitFor(
        [&] { return !battle && BattleManager::I() && BattleManager::I()->m_GameState == BattleState::RUNNING; }));
    EXPECT_EQ(state->battleStageInfo, stage);
    EXPECT_NE(state->battleRecord, record);
}

TEST_F(StoryBattle, ABossBringsTheMusicOfItsPlace)
{
    openBattle("Tarvex_StoryBattleScene", STUBBORN, 1, EnemyDieEventEnum::NONE, NPCType::Boss);
    // The clip is made here, so the music player can only have got it from bossMusic.
    const Ref<SoundClip> song = makeAsset<SoundClip>(std::vector<int16_t>(8000), 1, 8000);
    World::current().find("EnemySpawnRoot")->get<EnemySpawner>()->bossMusic = song;
    const auto* music = World::current().find("BattleManager")->findChild("Music")->get<SoundSource>();
    EXPECT_TRUE(waitFor([&] { return music->clip == song; }));
}

TEST_F(StoryBattle, EndsAtItsLimitOnceAndStandsStillInAPause)
{
    open(STUBBORN, 1);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    engine.run(2);
    EXPECT_NEAR(battle->m_BattleDuration(), 2, 0.04);
    battle->PauseGame(true);
    // Pauses are not counted: after two calls with true, a single call with false lets the battle
    // go on.
    battle->PauseGame(true);
    battle->RequestChangeTimeScale(0.5f);
    const float before = battle->m_BattleDuration();
    engine.run(2);
    EXPECT_EQ(battle->m_BattleDuration(), before);
    battle->PauseGame(false);
    EXPECT_EQ(clocks().scale(), 1) << "nobody changes the pace in a pause";

    battle->battleLoseEvent.add([] { note("lost"); });
    // The clock is set to one second before the limit. After 0.9 seconds the battle still runs;
    // 0.3 more make 1.2, and it is lost.
    battle->setBattleDuration(float(battle->battleLimitDuration) - 1);
    diary.clear();
    engine.run(0.9);
    EXPECT_EQ(battle->m_GameState, BattleState::RUNNING);
    engine.run(0.3);
    EXPECT_EQ(battle->m_GameState, BattleState::PRE_LOSING);
    engine.run(4);
    // The clock stops exactly at the limit, although four more seconds have passed, and the diary
    // holds a single "lost".
    EXPECT_EQ(battle->m_BattleDuration(), float(battle->battleLimitDuration));
    EXPECT_EQ(takeDiary(), "lost");
    EXPECT_FALSE(battle->ResAllUnit()) << "there is no time left";
}

// The frame in which a pause begins is played to its end.
TEST_F(StoryBattle, WhoFallsWhileAPauseBeginsDecidesTheBattleAfterIt)
{
    open(STUBBORN, 1);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    engine.run(2);
    // Begins a pause and kills one side before the next frame. The battle must stay PAUSED for the
    // whole second and draw its conclusion only after the pause has ended.
    const auto fallInPause = [&](int side) {
        battle->PauseGame(true);
        // Deaths change the list of living units, so the loop walks over a copy.
        for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
            if (unit->SideId() == side) kill(*unit);
        engine.run(1);
        EXPECT_EQ(battle->m_GameState, BattleState::PAUSED);
        battle->PauseGame(false);
    };
    // Those on the bench fall first. Otherwise one of them would take over and the fall of the
    // active machine would decide nothing.
    kill(member(1)), kill(member(2));
    fallInPause(Unit::PLAYER_SIDEID);
    ASSERT_TRUE(reaches(BattleState::LOSING));
    // Brings the team back and the battle with it, so that the same can be tried with the enemies.
    ASSERT_TRUE(battle->ResAllUnit());
    fallInPause(Unit::HOSTILE_SIDEID);
    EXPECT_TRUE(reaches(BattleState::WINNING));
}

TEST_F(StoryBattle, AnotherMachineTakesOver)
{
    open(STUBBORN, 1);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    ASSERT_EQ(battle->PlayerTeamList().size(), 3u);
    EXPECT_FALSE(member(1).object().isActive());

    // A press in the middle of a blow waits for its end.
    UISceneBattle& controls = *UISceneBattle::I();
    controls.attackButtonOneTimePressedEvent();
    engine.run(0.1);
    ASSERT_EQ(member(0).LatestActionEnum(), ActionEnum::MELEE_ATTACK);
    // The wish to change comes during the blow. One frame later the old machine still has control,
    // and it leaves the field only when the change is made.
    controls.controlMemberChangedEvent(1);
    frame();
    EXPECT_EQ(battle->m_ControlUnit, &member(0));
    EXPECT_TRUE(waitFor([&] { return battle->m_ControlUnit == &member(1); }, 3));
    EXPECT_FALSE(member(0).object().isActive());

    // A defeated machine is replaced after a moment, and the next one is protected at first.
    kill(member(1));
    // The replacement comes between 2.4 and 2.6 seconds after the fall. The protection of the
    // newcomer is over 3.1 seconds later.
    engine.run(2.4);
    EXPECT_EQ(battle->m_ControlUnit, &member(1));
    engine.run(0.2);
    EXPECT_EQ(battle->m_ControlUnit, &member(0));
    EXPECT_FALSE(member(0).canSufferDamage(nullptr, Unit::HOSTILE_SIDEID));
    engine.run(3.1);
    EXPECT_TRUE(member(0).canSufferDamage(nullptr, Unit::HOSTILE_SIDEID));

    // A frozen machine can't be replaced yet.
    member(0).addControlDisabledTime(3);
    kill(member(0));
    // Without the freeze the change would have come by 2.6 seconds. Member 1 is already dead, so
    // the turn passes to member 2.
    engine.run(2.7);
    EXPECT_EQ(battle->m_ControlUnit, &member(0));
    EXPECT_TRUE(waitFor([&] { return battle->m_ControlUnit == &member(2); }, 2));

    kill(member(2));
    // Nobody is left to take over, so the usual delay is skipped and the battle is decided within
    // a frame.
    frame();
    EXPECT_EQ(battle->m_GameState, BattleState::PRE_LOSING);
    ASSERT_TRUE(reaches(BattleState::LOSING, 4));
    EXPECT_TRUE(battle->ResAllUnit());
    for (size_t i = 0; i < 3; ++i) EXPECT_EQ(member(i).attrib().CurHp(), member(i).attrib().CurAttrib().hpMax);
    EXPECT_EQ(battle->m_GameState, BattleState::RUNNING);
}

TEST_F(StoryBattle, WhoComesAlongStandsBesideTheOthers)
{
    auto& team = state->battleUnitArray;
    // The companions are copied before the team is cut down to one; the other way round there
    // would be nobody left to copy.
    state->battleAIUnitArray.assign(team.begin() + 1, team.end());
    team.resize(1);
    open(STUBBORN, 1);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    std::vector<Vector3> places{member(0).object().position()};
    for (const Ref<Unit>& guest : battle->GuestTeamList()) places.push_back(guest->object().position());
    ASSERT_EQ(places.size(), 3u);
    // The remainder closes the circle, so the pairs are 0 and 1, 1 and 2, 2 and 0.
    for (size_t i : {0, 1, 2})
        EXPECT_GT(Vector3B::HDistance(places[i], places[(i + 1) % 3]), 1.5f) << "they stood in each other";
}

// Hurts a team, of which so many take turns while the others fight beside them, and lets the ship mend it.
class ShipHelp : public StoryBattle {
protected:
    // With 3 the whole team takes turns and there are no guests; with 1 the other two fight along
    // as guests. In both cases each of the three must gain between 330 and 470 points.
    void expectMends(size_t takingTurns)
    {
        constexpr int AMOUNT = 400, BY_ITSELF = 70; // whoever waits for his turn mends a little, too
        const std::vector<RuntimeDataManager::BattleUnitInfo> team = state->battleUnitArray;
        state->battleUnitArray.assign(team.begin(), team.begin() + ptrdiff_t(takingTurns));
        state->battleAIUnitArray.assign(team.begin() + ptrdiff_t(takingTurns), team.end());
        const auto ship = std::make_shared<NetShipInfo>();
        ship->ShipInfoId = 5001, ship->Level = 1;
        state->battleShipArray = {ship};
        open(STUBBORN, 1);
        ASSERT_TRUE(reaches(BattleState::RUNNING));
        std::vector<Ref<Unit>> all = battle->PlayerTeamList();
        std::ranges::copy(battle->GuestTeamList(), std::back_inserter(all));
        ASSERT_EQ(all.size(), 3u);
        std::vector<int> hurt;
        for (const Ref<Unit>& unit : all) {
            unit->attrib().sufferDamage(nullptr, 900);
            hurt.push_back(unit->attrib().CurHp());
        }
        battle->UseShipSkill();
        EXPECT_TRUE(waitFor([&] { return all[0]->attrib().CurHp() > hurt[0]; }, 3));
        // The wait above ends as soon as the first one is mended; this moment lets the help reach
        // the others, too.
        engine.run(0.1);
        for (size_t one = 0; one < all.size(); ++one)
            EXPECT_NEAR(all[one]->attrib().CurHp() - hurt[one], AMOUNT, BY_ITSELF) << one;
    }
};

TEST_F(ShipHelp, ReachesThoseWhoWaitForTheirTurn) { expectMends(3); }
TEST_F(ShipHelp, ReachesThoseWhoFightAtOnce) { expectMends(1); }

TEST_F(StoryBattle, TurretsChangeHandsAndTheLastOneDecides)
{
    open(STUBBORN, 1);
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    EnemySpawner& spawner = *battle->m_EnemySpawnerRoot;
    SceneObject& feature = SceneObject::make("MapCannons");
    std::vector<Cannon2*> cannons;
    // The first turret belongs to the player and the other two to the enemy. Their names, A to C,
    // follow from how many were made before.
    for (const int side : {1, 2, 2}) {
        SceneObject& turret = SceneObject::make(std::string(1, char('A' + cannons.size())), &feature);
        turret.setLocalPosition({200, 0, 0}); // out of everybody's reach
        turret.add<Cannon2AttribCPN>().baseAttrib = {.hpMax = 500};
        turret.add<Cannon2Controller>();
        cannons.push_back(&turret.add<Cannon2>());
        cannons.back()->sideId = side;
        cannons.back()->fireSkillInfo = &turret.add<SkillInfo>();
    }
    spawner.mapFeatures = {&feature};
    frame();
    // The battle was already running before the turrets existed, so the mode is set up by hand and
    // the start is announced again.
    battle->TryInitOccupyMode();
    battle->battleStartEvent();
    ASSERT_EQ(spawner.PrimaryTargets().size(), 1u);
    EXPECT_EQ(&spawner.PrimaryTargets()[0]->object(), &cannons[0]->object());

    cannons[1]->attribComponent->sufferDamage(&member(0), 1000);
    // A beaten turret changes sides about a second after its fall and then has its full 500 points
    // again.
    engine.run(0.9);
    EXPECT_EQ(cannons[1]->SideId(), Unit::HOSTILE_SIDEID);
    engine.run(0.2);
    EXPECT_EQ(cannons[1]->SideId(), Unit::PLAYER_SIDEID);
    EXPECT_EQ(cannons[1]->attribComponent->CurHp(), 500);
    EXPECT_EQ(spawner.PrimaryTargets().size(), 2u);
    ASSERT_EQ(spawner.SpawnPoints().size(), 1u);
    EXPECT_EQ(spawner.SpawnPoints()[0]->object().name(), "Point3") << "the front has moved on";

    Unit& enemy = *Unit::livingUnits().back();
    ASSERT_EQ(enemy.SideId(), Unit::HOSTILE_SIDEID);
    cannons[0]->attribComponent->sufferDamage(&enemy, 1000);
    engine.run(1.1);
    // The turret won before still belongs to the player, so losing the first one decides nothing
    // yet. Losing that one as well does.
    EXPECT_EQ(battle->m_GameState, BattleState::RUNNING);
    cannons[1]->attribComponent->sufferDamage(&enemy, 1000);
    engine.run(1.1);
    EXPECT_EQ(battle->m_GameState, BattleState::PRE_LOSING);
}

TEST_F(StoryBattle, ShowsWhatMayHappenOnlySoOften)
{
    stage->stageStarArray = {{.starType = StarTypeEnum::UNIT_HURT_LE, .para = 40},
                             {.starType = StarTypeEnum::UNIT_SWITCH_LE, .para = 0},
                             {.starType = StarTypeEnum::DASH_TIME_LE, .para = 1}};
    open(STUBBORN, 1);
    // The counters must not show before the battle runs.
    EXPECT_FALSE(sees("0/0"));
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    frame();
    EXPECT_TRUE(sees("<color=lime>0/40"));
    EXPECT_TRUE(sees("<color=lime>0/0")) << "the first machine came before the battle";
    EXPECT_TRUE(battle->SwitchControlPlayer(1));
    EXPECT_TRUE(sees("<color=red>1/0"));
    EXPECT_FALSE(sees("<color=red>X"));
    // One dash is allowed, so the second breaks the condition and the red X appears.
    for (int i = 0; i < 2; ++i) {
        UISceneBattle::I()->dashButtonPressedEvent(true);
        engine.run(1.5);
    }
    EXPECT_TRUE(sees("<color=red>X"));
}

TEST_F(StoryBattle, IsLostWhenNobodyCouldCome)
{
    state->battleUnitArray.clear();
    open(WEAK);
    EXPECT_TRUE(reaches(BattleState::LOSING));
}

// ---- with a server

struct StoryBattleOnline : WithGameServer<StoryBattle> {
    // The stage is begun only after the base has set up the server that has to answer.
    void SetUp() override
    {
        WithGameServer::SetUp();
        beginStage();
    }
};

TEST_F(StoryBattleOnline, TellsTheServerAndShowsWhatItGives)
{
    open(WEAK);
    battle->writeBattleResultEvent.add([](IHttpCommandBase& cmd) {
        const WinStageData& report = dynamic_cast<CmdWinStage&>(cmd).Data();
        note("stars " + std::to_string(report.BattleStarFlag) + (report.BattleRecordId ? " record" : ""));
    });
    diary.clear();
    battle->battleWinEvent.add([] { note("won"); });
    ASSERT_TRUE(reaches(BattleState::WINNING, 90));
    // Victory does not mean that the server has answered yet; isFinished tells when it has.
    EXPECT_TRUE(waitFor([&] { return state->battleRecord->isFinished; }));
    // The report stands first in the diary, so it was written before the victory was announced.
    EXPECT_TRUE(takeDiary().starts_with("stars 7 record"));
    EXPECT_GT(state->battleRecord->rewardCash, 0);
}

TEST_F(StoryBattleOnline, LeadsOutWhenTheServerRefusesTheResult)
{
    // Makes the server refuse the command that reports the victory. The player must see a message
    // and get out by confirming it, not stay in a finished battle.
    server.troubles.push_back({.command = "Stage winStage", .code = 550});
    open(WEAK);
    ASSERT_TRUE(reaches(BattleState::WINNING, 90));
    EXPECT_TRUE(waitFor([] { return sees("服务器没有答应"); }));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_TRUE(waitFor([] { return Scenes::current().isOpen("Tarvex_LoadingScene"); }));
}
