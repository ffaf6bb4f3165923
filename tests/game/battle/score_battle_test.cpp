/*
 * Plays fights against a single boss on several kinds of stage and checks what is reported or
 * shown at the end. against() opens the fight and passes the finished command on to read, strike()
 * deals damage as a blow would, and runOutOfTime() ends the fight by the clock. A test sets read
 * after against() has returned but before the fight ends, because the report is written at that
 * point.
 */
#include "battle_course.h"

#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/modes/battle_score_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/guild_activity_commands.h"
#include "texts/UILabelText.h"

// Fights that end with a report, whatever happens in them.
struct ScoreBattle : WithGameServer<BattleCourse> {
    // Opens a fight against one boss and waits until he has appeared.
    Unit& against(int stageId, const char* scene, std::shared_ptr<ClientBattleResult> record, int hpMax = 50000)
    {
        choose(stageId);
        // The stage and its record are in place before the battle opens, since the battle starts
        // from them.
        state->battleRecord = std::move(record);
        GameConfigManager::I()->EnableAIPlay = 0;
        BattleManager& battle = openBattle(scene, {.hpMax = hpMax}, 1, EnemyDieEventEnum::NONE, NPCType::Boss);
        // Looks up read when the command arrives and not now, so a test can still exchange it
        // during the fight.
        battle.writeBattleResultEvent.add([this](IHttpCommandBase& cmd) { read(cmd); });
        EXPECT_TRUE(reaches(BattleState::RUNNING));
        // The battle can be running before the boss is there, so his appearance is awaited
        // separately.
        EXPECT_TRUE(waitFor([&] { return battle.m_EnemySpawnerRoot->LivingHeadCount() == 1; }));
        Unit* boss = nullptr;
        for (const Ref<Unit>& unit : Unit::livingUnits())
            if (unit->SideId() == Unit::HOSTILE_SIDEID) boss = unit.get();
        return *boss;
    }
    // As a blow of the player's machine does.
    void strike(Unit& boss, int damage, DamageType type = DamageType::PHY_MELEE)
    {
        // The event is a member because args keeps a pointer to it. Its type is set anew with each
        // strike, so an earlier one leaves no trace.
        event.paraDamageType = type;
        AttackDamageEventArgs args{.attacker = BattleManager::I()->m_ControlUnit.get(),
                                   .skillEvent = &event,
                                   .damageResult = damageOf(damage)};
        // Life is taken before the hit is told, so whoever listens to the event finds the boss
        // already hurt.
        boss.attrib().sufferDamage(nullptr, damage);
        boss.beingHitEvent(&boss, &args);
    }
    void runOutOfTime()
    {
        // Sets the clock to its limit. Time running out counts as WINNING here, even though the
        // boss still stands.
        BattleManager::I()->setBattleDuration(float(BattleManager::I()->battleLimitDuration));
        EXPECT_TRUE(reaches(BattleState::WINNING));
    }

    // What the server says about the boss of the world.
    static std::shared_ptr<WorldBossResult> strengthOf(int hp)
    {
        const auto record = std::make_shared<WorldBossResult>();
        record->bossHP = hp;
        return record;
    }

    SkillEvent event;
    std::function<void(IHttpCommandBase&)> read = [](IHttpCommandBase&) {};
};

TEST_F(ScoreBattle, TheWorldBossIsReportedEvenWhenTimeRunsOut)
{
    Unit& boss = against(90001, "Tarvex_WorldBossBattleScene", strengthOf(50000));
    strike(boss, 700);
    BattleManager::I()->BattleTimerPause(true);
    // Falls while the clock is paused, so 700 is reported and not 800.
    strike(boss, 100);
    BattleManager::I()->BattleTimerPause(false);
    StageFightReport report;
    // The cast to a reference throws if another kind of command arrives, so it checks the kind as
    // well. The data is copied out for use after the event.
    read = [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdFinishWorldBossFight&>(cmd).Data(); };
    runOutOfTime();
    EXPECT_EQ(report.DamageDeal, 700) << "Nothing counts while the clock stands";
    EXPECT_EQ(report.MaxBossDamage, 700);
    EXPECT_EQ(report.UnitAlive, 1);
    EXPECT_EQ(report.BossKilled, 0);
    EXPECT_EQ(report.StageId, 90001);
    EXPECT_EQ(report.BattleDuration, BattleManager::I()->battleLimitDuration);
}

TEST_F(ScoreBattle, TheGuildsBossComesWounded)
{
    auto front = std::make_shared<GuildBattleFrontResult>();
    // A percentage: 37 of 100 on a boss with 10000 leaves him 3700.
    front->startHpDisplay = 37;
    front->bossIndex = 4;
    Unit& wounded = against(70111, "Tarvex_GBFBattleScene", front, 10000);
    EXPECT_EQ(wounded.attrib().CurHp(), 3700);
    EXPECT_EQ(wounded.attrib().CurSp(), 0);
    GuildFinishBattleFrontStageData report;
    read = [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdGuildFinishBattleFrontStage&>(cmd).Data(); };
    strike(wounded, 300);
    runOutOfTime();
    EXPECT_EQ(report.DamageRecord, 300);
    EXPECT_EQ(report.BossIndex, 4);
}

TEST_F(ScoreBattle, InTheContestOnlyBlowsCountAndTheBossStands)
{
    Unit& boss = against(90201, "Tarvex_SpecialEventBattleScene", std::make_shared<SpecialEventResult>());
    strike(boss, 300);
    // The 300 went into the total and his life is full again. Damage of type NONE is treated the
    // other way round: it is not counted, but it stays, and 50000 - 200 leaves 49800.
    EXPECT_EQ(boss.attrib().CurHp(), 50000);
    strike(boss, 200, DamageType::NONE);
    EXPECT_EQ(boss.attrib().CurHp(), 49800);
    int total = 0;
    read = [&](IHttpCommandBase& cmd) {
        total = dynamic_cast<CmdFinishSpecialEventStageBattle&>(cmd).Data().TotalDamage;
    };
    runOutOfTime();
    EXPECT_EQ(total, 300);
}

TEST_F(ScoreBattle, TheStarWarCountsWhoFell)
{
    choose(50101);
    // The stage is begun first, because the fight below takes over the record that then lies in
    // the state.
    beginStage();
    Unit& boss = against(50101, "Tarvex_StarWarBattleScene", state->battleRecord);
    EXPECT_EQ(BattleManager::I()->battleLimitDuration, 420);
    WinStarWarStageData report;
    read = [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdWinStarWarStage&>(cmd).Data(); };
    BattleManager::I()->PauseGame(true);
    // The death falls into the pause and must not get lost: once the pause is lifted, the battle
    // still has to be won and the kill reported.
    kill(boss); // in the frame in which the pause begins
    engine.run(0.1);
    BattleManager::I()->PauseGame(false);
    EXPECT_TRUE(reaches(BattleState::WINNING));
    EXPECT_EQ(report.BattleResult, 1);
    EXPECT_EQ(report.BattleEnemyKilled, 1);
    EXPECT_EQ(report.BattleBossKilled, 1);
    // The report has gone out by now; this waits until the record is marked as finished too.
    EXPECT_TRUE(waitFor([&] { return state->battleRecord->isFinished; }));
}

TEST_F(ScoreBattle, EachEndsWithItsOwnPanelAlsoWithoutAServer)
{
    const struct {
        int stage;
        const char* scene;
        TextName<> title;
    } fights[] = {{70111, "Tarvex_GBFBattleScene", UILabelText::BOSS_STILL_STANDS},
                  {90201, "Tarvex_SpecialEventBattleScene", UILabelText::WELL_FOUGHT},
                  {90001, "Tarvex_WorldBossBattleScene", UILabelText::WELL_FOUGHT}};
    GameConfig::EnableOnlineMode = false;
    for (const auto& [stage, scene, title] : fights) {
        // A plain ClientBattleResult takes the place of the stage's own kind of record, so the
        // fight has to end properly without the details a server would add.
        strike(against(stage, scene, std::make_shared<ClientBattleResult>()), 7);
        runOutOfTime();
        EXPECT_TRUE(waitFor([&] { return sees(say(title)); })) << scene;
        // Leaves the fight before the next one opens. The last two share a title, so a panel left
        // standing would be taken for the new one.
        openScene("Map_Practice");
    }
}
