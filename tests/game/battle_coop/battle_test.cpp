/*
 * Plays cooperative battles in which the other player exists only as messages: the tests feed them
 * in with tell() and look with hears() for what the client sends. The client is host or guest, and
 * many rules differ between the two, since the host decides about waves, deaths and the end while
 * a guest follows what it is told. Tests that play several battles in a loop return to the login
 * scene and clear m_Heard after each, so that no message of one battle is taken for one of the
 * next.
 */
#include "room_battle.h"

#include "engine/text/format.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/core/text/say.h"
#include "game/net/commands/event_battle_commands.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// ---- as host

TEST_F(RoomBattle, TheHostLeadsThroughTheWavesAndReportsThem)
{
    // As host the client stops in STARTING until the start message arrives, which leaves time to
    // look at the payment.
    prepare(HOST, INFINITE, WEAK);
    EXPECT_EQ(battle().m_GameState, BattleState::STARTING);
    EXPECT_NE(state->battleRecord->battleRecordId, 0u) << "It is paid before the others hear that he is ready";
    EXPECT_EQ(tries(), 8);
    tell(NLMessagePack(SYS_GAME_START));
    ASSERT_TRUE(reaches(BattleState::RUNNING));
    run(2);
    EXPECT_TRUE(battle().m_NetEnemyMap.empty()) << "The first come after three seconds";
    const NLMessagePack* enemy = hears(ENEMY_STATUS_SPAWN);
    ASSERT_TRUE(enemy);
    EXPECT_EQ(enemy->Para1, 100);
    EXPECT_TRUE(hears(SYS_GAME_WAVE_START));

    FinishCoopFightData report;
    battle().writeBattleResultEvent.add(
        [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdFinishCoopFight&>(cmd).Data(); });
    // The clock is set far ahead so that the check after the next wave's arrival can tell a
    // restarted clock from one that simply ran on: without a restart it would show more than 70.
    battle().setBattleDuration(70);
    run(3);
    killAll();
    ASSERT_TRUE(waitFor([] { return battle().m_NetEnemyMap.size() == 2; }));
    EXPECT_LT(battle().m_BattleDuration(), 5) << "The time counts for each wave";
    EXPECT_EQ(std::ranges::count(m_Heard, SYS_GAME_WAVE_START, &NLMessagePack::MsgType), 1)
        << "Arrivals name their wave again";
    run(3);
    killAll();
    const NLMessagePack* end = hears(SYS_GAME_END);
    ASSERT_TRUE(end);
    EXPECT_EQ(end->nested<NLEndGameExtra>()->waveCleared, 2);
    ASSERT_TRUE(waitFor([&] { return state->battleRecord->isFinished; }));
    EXPECT_EQ(report.WaveCount, 2);
    // A stage without turrets reports -1 for them, not 0. A turret stage does the same with its
    // waves.
    EXPECT_EQ(report.OccupyCount, -1);
    EXPECT_EQ(report.CoopRank, 1);
    // Once the result is reported the client gives up its connection to the room.
    EXPECT_TRUE(hasNoLink());
    EXPECT_TRUE(waitFor([] { return sees("2"); })) << "The result shows the waves";
    EXPECT_FALSE(state->battleRecord->rewardData.empty());
}

// How one kind of stage can end, and how its result is counted and explained. The two flags about
// endings are checked one after the other in the same battle, so the second is also true where the
// first event has already ended it.
struct MeaningOfLoss {
    int stageId;
    bool endsWithPlayers, endsWithTurretsOrEnemies, countsStarted;
    TextName<> why;
};

TEST_F(RoomBattle, EachKindOfStageEndsInItsOwnWay)
{
    for (const MeaningOfLoss& one : {MeaningOfLoss{INFINITE, true, true, false, UILabelText::ALL_OF_US_DOWN},
                                     {PROTECT, true, true, false, UILabelText::ALL_OF_US_DOWN},
                                     {OCCUPY, false, false, false, UILabelText::TIME_IS_UP},
                                     {TARGET, false, true, true, UILabelText::ENEMIES_BEATEN}}) {
        begin(HOST, one.stageId);
        run(4);
        ASSERT_EQ(battle().m_NetEnemyMap.size(), 2u);
        FinishCoopFightData report;
        battle().writeBattleResultEvent.add(
            [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdFinishCoopFight&>(cmd).Data(); });
        // The player falls first and the other one only by message. This shows that one death is
        // not enough in any kind of stage.
        kill(*battle().m_ControlUnit);
        run(1);
        EXPECT_EQ(battle().m_GameState, BattleState::RUNNING) << "Somebody still stands";
        tell(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, OTHER));
        run(1);
        EXPECT_EQ(battle().m_GameState != BattleState::RUNNING, one.endsWithPlayers) << one.stageId;
        // For the first two kinds the battle is over before this call, so it changes nothing
        // there. Only for TARGET does the call itself bring the end, and OCCUPY goes on in spite
        // of it.
        battle().OnLastEnemyDie(nullptr, true);
        EXPECT_EQ(battle().m_GameState != BattleState::RUNNING, one.endsWithTurretsOrEnemies) << one.stageId;
        // This ends the kind that nothing has stopped so far, which is why OCCUPY gives the time
        // as its reason. For the others the end is already settled.
        battle().setBattleDuration(float(battle().battleLimitDuration));
        ASSERT_TRUE(reaches(BattleState::WINNING));
        // No wave has been beaten here, so a count of beaten waves gives 0, while the kind that
        // counts the wave in progress gives 1.
        EXPECT_EQ(report.WaveCount, one.countsStarted ? 1 : 0) << one.stageId;
        EXPECT_EQ(say(battle().WhyOver()), say(one.why)) << one.stageId;
        openScene("Tarvex_LoginScene");
        m_Heard.clear();
    }
}

// ---- what the others say

// What a message may change.
struct Facts {
    // Time is kept as whole hundredths of a second, so that two snapshots can be compared exactly.
    // The damage is that of the other player alone.
    int wave = 0, cleared = 0, step = 0, hundredths = 0, enemies = 0, dealt = 0;
    BattleState state = BattleState::RUNNING;
    bool operator==(const Facts&) const = default;
    // The test library finds this function by its name and uses it to print both snapshots when
    // they differ.
    friend void PrintTo(const Facts& facts, std::ostream* out)
    {
        *out << "wave " << facts.wave << " cleared " << facts.cleared << " step " << facts.step << " time "
             << facts.hundredths << " enemies " << facts.enemies << " dealt " << facts.dealt << " state "
             << int(facts.state);
    }
};

template<class Packet, class... Values>
static std::shared_ptr<Packet> packet(Values... values)
{
    auto made = std::make_shared<Packet>();
    // Assigns the values to the fields in order. Their number must match, or the call doesn't
    // compile: three for an enemy, two for the other kind of packet.
    const auto fill = [&](auto&... fields) { ((fields = values), ...); };
    if constexpr (std::is_same_v<Packet, NLEnemyInfo>)
        fill(made->npcSpawnId, made->npcSubIndex, made->unitPos);
    else
        fill(made->waveStarted, made->waveCleared);
    return made;
}

TEST_F(RoomBattle, MessagesChangeWhatTheyAreAboutAndNothingElse)
{
    // A place that is not a number stands for a damaged message, which must not put an enemy on
    // the field.
    constexpr float NOWHERE = std::numeric_limits<float>::quiet_NaN();
    const Vector3 field{0, 0, 30};
    const auto statistics = std::make_shared<NLStatistics>();
    // The second entry names a player who isn't in this battle, and the look at the damage reads
    // only the first, 500.
    statistics->statList = {{OTHER, 500}, {99, 7}};
    struct Case {
        const char* what;
        NLMessagePack pack;
        // Changes the facts seen before the message into those expected after it, so a case names
        // only what differs.
        std::function<void(Facts&)> onGuest;
        std::function<void(Facts&)> onHost;
    };
    // Used for every case on the host's side: a host decides these things itself and takes none of
    // them from others.
    const auto nothing = [](Facts&) {};
    // The order matters, because each case starts from what the earlier ones left behind. The
    // enemy sent twice must be there already the second time, its death must come after its
    // arrival, and the last message must find the battle ended. Bad values are treated in two
    // ways: step 99 is ignored and the step stays 1, while the time of -5 sent with it becomes 0.
    const Case cases[] = {
        {"no such wave", NLMessagePack(SYS_GAME_WAVE_START, 0), nothing, nothing},
        {"nor this one", NLMessagePack(SYS_GAME_WAVE_START, 99), nothing, nothing},
        {"the first wave", NLMessagePack(SYS_GAME_WAVE_START, 1), [](Facts& f) { f.wave = 1, f.hundredths = 0; },
         nothing},
        {"steps and time", NLMessagePack(SYS_GAME_WAVE_PROGRAMSTEP, 1, 1234),
         [](Facts& f) { f.step = 1, f.hundredths = 1234; }, nothing},
        {"no such step, no such time", NLMessagePack(SYS_GAME_WAVE_PROGRAMSTEP, 99, -5),
         [](Facts& f) { f.hundredths = 0; }, nothing},
        {"a wave beaten that there is not", NLMessagePack(SYS_GAME_WAVE_CLEAR, 99), nothing, nothing},
        {"a wave beaten", NLMessagePack(SYS_GAME_WAVE_CLEAR, 1), [](Facts& f) { f.cleared = 1; }, nothing},
        {"damage", NLMessagePack(PLAYER_STATUS_STATISTIC, 0, 0, statistics), [](Facts& f) { f.dealt = 500; }, nothing},
        {"damage without numbers", NLMessagePack(PLAYER_STATUS_STATISTIC), nothing, nothing},
        {"an enemy without an id", NLMessagePack(ENEMY_STATUS_SPAWN, 0, 0, packet<NLEnemyInfo>(0, 0, field)), nothing,
         nothing},
        {"an enemy in a player's place", NLMessagePack(ENEMY_STATUS_SPAWN, 2, 0, packet<NLEnemyInfo>(OTHER, 0, field)),
         nothing, nothing},
        {"an enemy of no kind", NLMessagePack(ENEMY_STATUS_SPAWN, 100, 0, packet<NLEnemyInfo>(100, 65535, field)),
         nothing, nothing},
        {"an enemy nowhere",
         NLMessagePack(ENEMY_STATUS_SPAWN, 100, 0, packet<NLEnemyInfo>(100, 0, Vector3(NOWHERE, 0, 0))), nothing,
         nothing},
        {"an enemy untold", NLMessagePack(ENEMY_STATUS_SPAWN, 100), nothing, nothing},
        {"an enemy", NLMessagePack(ENEMY_STATUS_SPAWN, 100, 0, packet<NLEnemyInfo>(100, 0, field)),
         [](Facts& f) { f.enemies = 1; }, nothing},
        {"the same once more", NLMessagePack(ENEMY_STATUS_SPAWN, 100, 0, packet<NLEnemyInfo>(100, 0, field)), nothing,
         nothing},
        {"a call", NLMessagePack(PLAYER_SENT_EMOTION, OTHER, 3), nothing, nothing},
        {"a call of nobody", NLMessagePack(PLAYER_SENT_EMOTION, 77, 3), nothing, nothing},
        {"somebody unknown dies", NLMessagePack(ENEMY_STATUS_SYNC_DEAD, 4711), nothing, nothing},
        {"a player dies as an enemy", NLMessagePack(ENEMY_STATUS_SYNC_DEAD, OTHER), nothing, nothing},
        {"another player is asked", NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, 100, OTHER), nothing, nothing},
        {"the enemy dies", NLMessagePack(ENEMY_STATUS_SYNC_DEAD, 100), [](Facts& f) { f.enemies = 0; }, nothing},
        {"a second start", NLMessagePack(SYS_GAME_START), nothing, nothing},
        {"the end", NLMessagePack(SYS_GAME_END, 0, 777),
         [](Facts& f) { f.hundredths = 777, f.state = BattleState::PRE_WINNING; }, nothing},
        {"after the end", NLMessagePack(SYS_GAME_WAVE_PROGRAMSTEP, 0, 99), nothing, nothing},
    };
    for (const Role role : {GUEST, HOST}) {
        prepare(role);
        int cleared = 0;
        // Nothing but this event tells which wave was beaten, so the number is noted here for the
        // snapshot to include.
        spawner().waveNumberClear.add([&](int wave) { cleared = wave; });
        const auto look = [&] {
            return Facts{spawner().CurWaveNumber(),
                         cleared,
                         spawner().ProgrammeStep(),
                         int(std::lround(battle().m_BattleDuration() * 100)),
                         int(battle().m_NetEnemyMap.size()),
                         battle().m_NetUnitDamageMap[OTHER],
                         battle().m_GameState};
        };
        // Lets a tenth of a second pass after each message, so that its effect is there before the
        // next look.
        const auto say = [&](const NLMessagePack& pack) {
            tell(pack);
            engine.run(0.1);
            heard();
        };
        const Facts before = look();
        // Before the fight, every message but the start is tried, even the end, and none may leave
        // a trace. The start is left out since it would begin the fight.
        for (const Case& one : cases)
            if (one.pack.MsgType != SYS_GAME_START) say(one.pack);
        EXPECT_EQ(look(), before) << "Nobody fights yet";

        say(NLMessagePack(SYS_GAME_START));
        ASSERT_EQ(battle().m_GameState, BattleState::RUNNING);
        // The clock is stopped so that only messages can move it. Otherwise the hundredths would
        // drift between two looks.
        battle().BattleTimerPause(true);
        // Without this the host's own enemies would arrive during the cases and change the count.
        battle().cancelCalls(&BattleCoopManager::DelaySpawn);
        for (const Case& one : cases) {
            // The expectation is built from the state just before the message, so one failed case
            // doesn't make all later ones fail.
            Facts expected = look();
            (role == GUEST ? one.onGuest : one.onHost)(expected);
            say(one.pack);
            EXPECT_EQ(look(), expected) << one.what << (role == GUEST ? " to a guest" : " to the host");
        }
        openScene("Tarvex_LoginScene");
        m_Heard.clear();
    }
}

TEST_F(RoomBattle, AStartThatComesTooEarlyWaitsForThePlayer)
{
    enterRoom(GUEST);
    open(INFINITE);
    ASSERT_EQ(battle().m_GameState, BattleState::INIT);
    // The start arrives while the client is still in INIT. It must be remembered, because no
    // second one is sent: as soon as the client reports that it has loaded, the battle has to be
    // running.
    tell(NLMessagePack(SYS_GAME_START));
    EXPECT_TRUE(hears(SYS_PLAYER_ROOM_LOADED));
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);
}

// ---- when somebody is gone

TEST_F(RoomBattle, WhoeverLosesTheRoomFightsOnAlone)
{
    // The moments stand in the order in which a battle passes through them, and the code below
    // compares them with >=, so a new one must go in its proper place.
    enum Moment { PREPARING, PAYING, WAITING, FIGHTING, WON };
    struct Case {
        Moment moment;
        Role role;
        BattleState then;
        bool isPaid;
        // A guest who takes over goes back from 40 to 25 seconds, while a host keeps its clock.
        // The value is compared only where the battle goes on, so the one for WON has no effect.
        float time; // on the clock after forty seconds
    };
    for (const Case& one : {Case{PREPARING, GUEST, BattleState::INIT, false, 0},
                            {PAYING, GUEST, BattleState::RUNNING, true, 0},
                            {WAITING, GUEST, BattleState::RUNNING, true, 0},
                            {FIGHTING, GUEST, BattleState::RUNNING, true, 25},
                            {FIGHTING, HOST, BattleState::RUNNING, true, 40},
                            {WON, HOST, BattleState::PRE_WINNING, true, 40}}) {
        SCOPED_TRACE(testing::Message() << "moment " << one.moment << " role " << one.role);
        const int before = tries();
        // The server's answer is held back, so that the connection breaks while the payment is
        // still on its way.
        if (one.moment == PAYING) server.troubles.push_back({.command = "Activity startCoopStage", .late = 2});
        if (one.moment >= WAITING) {
            prepare(one.role, PROTECT);
        } else {
            enterRoom(one.role);
            open(PROTECT);
            // While preparing, the connection has to break before STARTING, so that case doesn't
            // wait for it.
            ASSERT_TRUE(one.moment == PREPARING || reaches(BattleState::STARTING));
        }
        if (one.moment >= FIGHTING) {
            tell(NLMessagePack(SYS_GAME_START));
            ASSERT_TRUE(reaches(BattleState::RUNNING));
            // A guest makes no enemies of its own, so one must be announced to it.
            if (one.role == GUEST) bringEnemy(100);
            run(4);
            battle().setBattleDuration(40);
        }
        // Starts the end of the battle directly, so that the connection breaks after the victory
        // but before the result.
        if (one.moment == WON) battle().start(battle().FinishProgress());
        m_Link.reset();
        ASSERT_TRUE(waitFor([] { return hasNoLink(); }));
        engine.run(0.2);
        EXPECT_TRUE(reaches(one.then, 4));
        // Only somebody who hasn't begun is told that the room is lost. From the payment on, the
        // battle simply continues without the others.
        EXPECT_EQ(sees(say(UIText::COOP_ROOM_LOST)), one.moment == PREPARING);
        if (one.then == BattleState::RUNNING) {
            EXPECT_NEAR(battle().m_BattleDuration(), one.time, 0.5f);
            // With nobody left on the other side, this client must decide about the other player's
            // unit as well.
            EXPECT_TRUE(battle().m_NetUnitMap[OTHER]->m_NetworkUnit->IsNetworkOwner()) << "The other machine fights on";
            killAll();
            EXPECT_TRUE(waitFor([] { return battle().m_NetEnemyMap.size() == 2; }, 5)) << "Enemies go on coming";
        }
        engine.run(3);
        // Counted after three more seconds, so that a late or a second payment would show: the
        // difference must be exactly one try, or none if the battle never began.
        EXPECT_EQ(before - tries(), int(one.isPaid));
        openScene("Tarvex_LoginScene");
        m_Heard.clear();
    }
}

// When the host has left, this client becomes the host: in the middle of a stage, or in its last wave.
TEST_F(RoomBattle, ANewHostWinsWhatTheOldOneHasBegun)
{
    // The stage has two waves, so the first round must still bring a new wave and the second must
    // end the battle.
    for (const int wave : {1, 2}) {
        begin(GUEST, PROTECT);
        tell(NLMessagePack(SYS_GAME_WAVE_START, wave));
        // The time is given in hundredths, so the old host's clock stood at 40 seconds.
        tell(NLMessagePack(SYS_GAME_WAVE_PROGRAMSTEP, wave, 4000));
        // The numbers have a gap on purpose: a new host that only counted its enemies would choose
        // a number too low to pass the check below.
        bringEnemy(100);
        bringEnemy(104);
        ASSERT_TRUE(waitFor([] { return battle().m_NetEnemyMap.size() == 2; }));
        EXPECT_FALSE(battle().m_NetEnemyMap[100]->m_NetworkUnit->IsNetworkOwner());

        // The old host leaves before its role is handed on, so for a moment the room has no host.
        tell(NLMessagePack(SYS_PLAYER_LEAVE, OTHER));
        tell(NLMessagePack(PLAYER_BATTLE_HOST_TRANSFER, 0, OWN));
        run(1);
        EXPECT_TRUE(battle().m_NetEnemyMap[100]->m_NetworkUnit->IsNetworkOwner());
        EXPECT_TRUE(battle().m_NetUnitMap[OTHER]->m_NetworkUnit->IsNetworkOwner());
        // The clock has gone back to 25 on taking over, and one second has passed since.
        EXPECT_NEAR(battle().m_BattleDuration(), 26, 1);
        run(2);
        EXPECT_EQ(battle().m_NetEnemyMap.size(), 2u) << "Nobody comes while the old ones stand";
        // The wave must count as beaten even though one of its enemies never died, or the new host
        // would wait for it forever.
        battle().m_NetEnemyMap[104]->object().destroy(); // it disappears without a message
        killAll();
        if (wave == 1) {
            const NLMessagePack* next = hears(ENEMY_STATUS_SPAWN);
            ASSERT_TRUE(next);
            EXPECT_GT(next->Para1, 104) << "Ids of the old host's enemies stay theirs";
            run(2);
            killAll();
        }
        const NLMessagePack* end = hears(SYS_GAME_END);
        ASSERT_TRUE(end);
        // The waves beaten under the old host count as well: 2 in both rounds, though in the
        // second this client led only the last.
        EXPECT_EQ(end->nested<NLEndGameExtra>()->waveCleared, 2);
        ASSERT_TRUE(waitFor([&] { return state->battleRecord->isFinished; }));
        openScene("Tarvex_LoginScene");
        m_Heard.clear();
    }
}

// The player who hits an enemy also moves it. When he has left, the host must take it over, or it can't be beaten.
TEST_F(RoomBattle, TheHostTakesBackWhatALeaverMoved)
{
    begin(HOST, PROTECT);
    ASSERT_TRUE(waitFor([] { return battle().m_NetEnemyMap.size() == 2; }));
    // This reference is good only while the enemy exists, so after the killing the test asks the
    // map instead.
    NLUnitAI& mind = *battle().m_NetEnemyMap.at(100);
    // The change of owner is asked for again until it is accepted.
    ASSERT_TRUE(waitFor([&] { return mind.ChangeNetworkOwner(battle().m_NetUnitMap[OTHER]->m_NetworkUnit.get()); }));
    const auto word = std::make_shared<NLPendingActionSnapShot>();
    word->curHp = 500;
    // The message goes straight to the handler, as the news of an enemy that somebody else now
    // moves, and the host must still not be its owner afterwards.
    battle().NetworkActionMessageHandler(NLMessagePack(UNIT_STATUS_SYNC_ACTION, 100, ROOM, word));
    ASSERT_FALSE(mind.m_NetworkUnit->IsNetworkOwner());
    tell(NLMessagePack(SYS_PLAYER_LEAVE, OTHER));
    run(1);
    killAll();
    // That the enemy disappears proves that the host has it again, since the blow of somebody who
    // doesn't own it would not count.
    EXPECT_TRUE(waitFor([] { return !battle().m_NetEnemyMap.contains(100); }, 3));
    // The leaver's unit stays on the field and has passed to the host too, so its death must be
    // reported under the leaver's number.
    kill(*battle().m_NetUnitMap.at(OTHER)->m_NetworkUnit);
    const NLMessagePack* fall = hears(PLAYER_STATUS_SYNC_DEAD);
    EXPECT_TRUE(fall && fall->Para1 == OTHER) << "Nobody else can tell the others";
}

// ---- getting up again

TEST_F(RoomBattle, ThePlayerGetsUpForMoneyOnceAndWithEachWave)
{
    begin(GUEST);
    const auto coins = [] { return InventoryNet::I()->playerInfo.Pibocoin; };
    const int before = coins();
    UnitAttribCPN& own = battle().m_ControlUnit->attrib();
    kill(*battle().m_ControlUnit);
    EXPECT_TRUE(hears(PLAYER_STATUS_SYNC_DEAD));
    ASSERT_TRUE(waitFor([] { return sees(say(PopupText::COOP_REVIVE, 50)); }));
    engine.run(0.5);
    player.tap("Buttons/Ok");
    ASSERT_TRUE(waitFor([&] { return !own.IsDead(); }));
    EXPECT_EQ(before - coins(), 50);
    // Getting up for money restores all hit points, while a new wave gives back about half.
    EXPECT_EQ(own.CurHp(), own.CurAttrib().hpMax);
    engine.run(4);
    kill(*battle().m_ControlUnit);
    run(1);
    // The offer is made only once. After the second death there is nothing to buy, and the player
    // lies until the next wave.
    EXPECT_FALSE(sees(say(PopupText::COOP_REVIVE, 50)));
    tell(NLMessagePack(SYS_GAME_WAVE_START, 2));
    run(1);
    EXPECT_FALSE(own.IsDead());
    // The tolerance is a tenth of the maximum: with 1000 hit points anything from 400 to 600
    // passes.
    EXPECT_NEAR(own.CurHp(), own.CurAttrib().hpMax / 2, own.CurAttrib().hpMax / 10);
}

TEST_F(RoomBattle, InTheLastWaveNobodyIsToldToWaitForAnother)
{
    begin(GUEST);
    // The number of waves is also the number of the last one, since they are counted from 1. The
    // offer keeps its price but has another text.
    tell(NLMessagePack(SYS_GAME_WAVE_START, battle().m_EnemySpawnerRoot->TotalWave()));
    run(1);
    kill(*battle().m_ControlUnit);
    EXPECT_TRUE(waitFor([] { return sees(say(PopupText::COOP_REVIVE_LAST, 50)); }));
}

// ---- turrets that change hands

TEST_F(RoomBattle, TurretsAreHeldTogether)
{
    // The turrets after this one have the next numbers, and the test also uses the two that
    // follow.
    constexpr int TURRET = 26;
    // Looks for the score as the screen writes it, with the turrets held first. The colours are
    // part of the text, so they must match too.
    const auto shows = [](int held, int others) {
        return sees(format("<color=blue>{0}</color><color=white>-</color><color=red>{1}</color>", held, others));
    };
    for (const Role role : {HOST, GUEST}) {
        SCOPED_TRACE(role);
        enterRoom(role);
        choose(OCCUPY);
        Scenes::current().open(stage->levelName);
        Scenes::current().open("Tarvex_NetBattleScene", Scenes::Mode::ADD);
        ASSERT_TRUE(hears(SYS_PLAYER_ROOM_LOADED, 30));
        tell(NLMessagePack(SYS_GAME_START));
        // The host begins the wave by itself, while a guest has to be told.
        if (role == GUEST) tell(NLMessagePack(SYS_GAME_WAVE_START, 1));
        ASSERT_TRUE(waitFor([&] { return shows(1, 3); }));
        Cannon2AttribCPN& turret = *battle().m_NetCannonMap.at(TURRET)->cannonComponent->attribComponent;
        const auto fall = std::make_shared<NLOccupyInfo>();
        // The message names the side that struck the blow, because the turret passes to that side.
        fall->attackerSideId = Unit::PLAYER_SIDEID;
        if (role == HOST) {
            turret.sufferDamage(battle().OwnUnit(), 1000000);
            const NLMessagePack* told = hears(ENEMY_STATUS_SYNC_DEAD);
            ASSERT_TRUE(told && told->nested<NLOccupyInfo>());
            EXPECT_EQ(told->Para1, TURRET);
            EXPECT_EQ(told->nested<NLOccupyInfo>()->attackerSideId, fall->attackerSideId);
        } else {
            turret.sufferDamage(battle().OwnUnit(), 1000000);
            EXPECT_FALSE(turret.IsDead()) << "Only the host takes hit points off";
            // For a guest hit points change only through such news, so an odd value like 321 can
            // have come from nowhere else.
            const auto hit = std::make_shared<NLPendingActionSnapShot>();
            hit->curHp = 321;
            NLMessagePack news(UNIT_STATUS_SYNC_ACTION, TURRET, ROOM, hit);
            news.FrameIndex = room().m_FrameIndex;
            battle().NetworkActionMessageHandler(news);
            EXPECT_TRUE(waitFor([&] { return turret.CurHp() == 321; }));
            tell(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, TURRET, ROOM, fall));
        }
        run(2);
        // One of the four turrets has changed hands, so 1 to 3 becomes 2 to 2.
        EXPECT_TRUE(shows(2, 2));
        FinishCoopFightData report;
        battle().writeBattleResultEvent.add(
            [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdFinishCoopFight&>(cmd).Data(); });
        // A turret that falls at the last moment counts for both, and one that falls after it for nobody.
        const auto destroy = [&](int id) {
            battle().m_NetCannonMap.at(id)->cannonComponent->attribComponent->sufferDamage(battle().OwnUnit(), 1000000);
        };
        // This comes before the clock is set to its limit, so that for the host the turret still
        // falls in time.
        destroy(TURRET + 1); // a guest's blow alone does nothing
        battle().setBattleDuration(float(battle().battleLimitDuration));
        run(1);
        // A guest fights on although its own clock has run out, so a death that the host reports
        // late can still count.
        EXPECT_EQ(battle().m_GameState == BattleState::RUNNING, role == GUEST) << "The host says when it is over";
        if (role == GUEST) {
            // The death must arrive before the end, or the guest would count one turret less than
            // the host.
            tell(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, TURRET + 1, ROOM, fall));
            tell(NLMessagePack(SYS_GAME_END, 0, 30000));
        }
        ASSERT_TRUE(reaches(BattleState::PRE_WINNING));
        // The battle is already won but its result isn't written yet. This is the gap in which a
        // fall must no longer count.
        destroy(TURRET + 2);
        ASSERT_TRUE(reaches(BattleState::WINNING));
        EXPECT_EQ(report.WaveCount, -1);
        // One turret was held from the start and two fell in time. The third one destroyed came
        // too late.
        EXPECT_EQ(report.OccupyCount, 3);
        openScene("Tarvex_LoginScene");
        m_Heard.clear();
    }
}
