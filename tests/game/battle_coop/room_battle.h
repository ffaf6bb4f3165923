/*
 * The game under test runs as one player of a coop battle, while the test holds the server ends of
 * its two lines and speaks for the room and the second player. A battle comes about in a fixed
 * order: `enterRoom`, then `open`, then `SYS_GAME_START`; `prepare` stops before that last message
 * and `begin` sends it. Messages reach the game through `tell`, and its own are gathered in
 * `m_Heard` by `hears` and `run`. Both answer pings on the way, through `heard`, whereas a bare
 * `waitFor` leaves them unanswered.
 */
#pragma once
#include "game/battle/battle_course.h"

#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

// A battle of two players. The test is the room and the other player.
struct RoomBattle : WithGameServer<BattleCourse> {
    using enum NLHandlerType;
    enum Role { GUEST, HOST };
    static constexpr int OWN = 1, OTHER = 2, ROOM = 1000;
    static constexpr int INFINITE = 100001, PROTECT = 99901, OCCUPY = 99902, TARGET = 99903;

    void SetUp() override
    {
        WithGameServer::SetUp();
        today().set("CoopPlayRemainCount", 9);
        GameConfigManager::I()->EnableAIPlay = 0;
        // The game asks for its lines itself when it connects, so both pointers are null until
        // then. A new connection replaces the end that was kept before.
        device.server.serveLines([this](const std::string& address) {
            LinePair pair;
            if (address.starts_with("ws:"))
                m_Link = std::move(pair.server);
            else
                m_Actions = std::move(pair.server);
            // A member of a local object is not moved implicitly on return, so the move is spelled
            // out.
            return std::move(pair.game);
        });
    }

    void choose(int stageId)
    {
        WithGameServer::choose(stageId);
        server.realm.coopType = stage->stageType; // or the server lets nobody begin
    }
    Row& today() { return server.realm.account(InventoryNet::I()->playerInfo.Id)->record("PlayerDailyInfo"); }
    int tries() { return today().number("CoopPlayRemainCount"); }
    static NLRoomManager& room() { return *NLRoomManager::I(); }
    // Needs an open coop battle: with a manager of another mode the cast throws `std::bad_cast`.
    static BattleCoopManager& battle() { return dynamic_cast<BattleCoopManager&>(*BattleManager::I()); }
    static EnemySpawner& spawner() { return *battle().m_EnemySpawnerRoot; }
    static bool hasNoLink() { return !room().Connected; }

    void tell(const NLMessagePack& pack) { m_Link->send(NLMessagePack(pack).ToSendBytes()); }
    // What has been told since this was asked last.
    std::vector<NLMessagePack> heard()
    {
        std::vector<NLMessagePack> packs;
        for (const std::string& bytes : m_Link->poll().messages) {
            NLMessagePack pack;
            EXPECT_TRUE(pack.SetFromBytes(bytes));
            if (pack.MsgType == SYS_PLAYER_PING)
                tell(pack); // or the game believes that the room is gone
            else
                packs.push_back(pack);
        }
        return packs;
    }
    // Gives the first message of this type since `m_Heard` was last cleared, or null when the time
    // is up. A message found stays in the list, so asking again for the same type finds the same
    // one at once. The pointer leads into `m_Heard` and holds only until more is added to it.
    const NLMessagePack* hears(NLHandlerType type, double seconds = 10)
    {
        const auto find = [&] { return std::ranges::find(m_Heard, type, &NLMessagePack::MsgType); };
        const auto listen = [&] {
            std::ranges::move(heard(), std::back_inserter(m_Heard));
            return find() != m_Heard.end();
        };
        return waitFor(listen, seconds) ? &*find() : nullptr;
    }
    // Frames with a room that answers.
    void run(double seconds)
    {
        // Time passes in halves of a second and is rounded up: 1.2 makes three turns, which are
        // 1.5 seconds.
        for (double passed = 0; passed < seconds; passed += 0.5) {
            engine.run(0.5);
            if (m_Link && room().Connected) std::ranges::move(heard(), std::back_inserter(m_Heard));
        }
    }

    // A failed ASSERT leaves only this method, not the test, and the caller goes on; the same
    // holds for `prepare` and `begin`.
    void enterRoom(Role role)
    {
        room().ConnectToServer();
        ASSERT_TRUE(waitFor([] { return room().Connected; }));
        tell(NLMessagePack(SYS_PLAYER_TOKEN_ACK, 7));
        tell(NLMessagePack(role == HOST ? SYS_PLAYER_ROOM_HOST_ACK : SYS_PLAYER_ROOM_JOIN_ACK, OWN, ROOM));
        for (const int player : {OWN, OTHER}) {
            const auto info = std::make_shared<NLPlayerInfo>();
            info->playerName = player == OWN ? "Anna" : "Ben";
            info->CopyFromUnitInfo(InventoryNet::I()->GetUnitInfo(player == OWN ? 1003 : 1004).get());
            tell(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, player, 0, info));
        }
        tell(NLMessagePack(SYS_PLAYER_ROOM_START));
        // Two entries in the map show that the game has taken in both players; only then does it
        // report its loading.
        ASSERT_TRUE(waitFor([] { return room().m_RoomPlayerMap.size() == 2; }));
        room().ReadyLoadingProgress();
    }
    // Up to the moment when the battle only waits for the others.
    void prepare(Role role, int stageId = INFINITE, const UnitAttrib& enemy = STUBBORN, int waves = 2)
    {
        enterRoom(role);
        open(stageId, enemy, waves);
        ASSERT_TRUE(hears(SYS_PLAYER_ROOM_LOADED));
    }
    void open(int stageId, const UnitAttrib& enemy = STUBBORN, int waves = 2)
    {
        choose(stageId);
        openBattle("Tarvex_NetBattleScene", enemy, 2);
        // The programme is there only after `openBattle`, and its first event is the pattern for
        // the later waves. With `waves` 2 one copy is added, as wave 2; with 1 none.
        std::vector<EnemySpawnEvent>& events = stage->spawnProgrammeRef.resRef->spawnEvents;
        for (int wave = 2; wave <= waves; ++wave) {
            events.push_back(events[0]);
            events.back().waveNumber = wave;
            events.back().mostHeadCount = 2; // when the others are gone
        }
    }
    void begin(Role role, int stageId = INFINITE, const UnitAttrib& enemy = STUBBORN, int waves = 2)
    {
        prepare(role, stageId, enemy, waves);
        tell(NLMessagePack(SYS_GAME_START));
        ASSERT_TRUE(reaches(BattleState::RUNNING));
    }
    void bringEnemy(int id, int row = 0, Vector3 place = {0, 0, 30})
    {
        const auto enemy = std::make_shared<NLEnemyInfo>();
        enemy->npcSpawnId = id;
        enemy->npcSubIndex = row;
        enemy->unitPos = place;
        tell(NLMessagePack(ENEMY_STATUS_SPAWN, id, 0, enemy));
    }
    void killAll()
    {
        // Goes through a copy, so that the map may change while its enemies die.
        for (const auto& [id, enemy] : std::map(battle().m_NetEnemyMap))
            if (enemy) kill(*enemy->m_NetworkUnit);
    }

    std::unique_ptr<Line> m_Link, m_Actions;
    std::vector<NLMessagePack> m_Heard;
};
