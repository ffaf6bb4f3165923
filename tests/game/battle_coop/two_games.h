#pragma once
#include "game/battle/battle_course.h"
#include "second_process.h"
#include "server/rooms/room_doors.h"
#include "server/rooms/room_server.h"

#include "engine/net/transport.h"
#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

#include <thread>

// What the two games tell each other past the room, for the test alone.
struct TwoGamesNotes {
    struct Game {
        int gathered = 0;
        // As it stands in this frame:
        Vector3 place{0, 0, 0}; // of the own machine
        bool isDead = false;
        Vector3 enemy{0, 0, 0}; // the first one
        bool ownsEnemy = false;
        int rank = 0; // at the end
    };
    int controlPort = 0, actionPort = 0, roomId = 0;
    Game games[2]; // by `isFirst`
};

// Two players fight one stage together, each with a game in a process of his own. They meet in a room of the test
// server and hear of each other over real sockets. Both run the same test.
class TwoGames : protected SecondProcess<TwoGamesNotes>, public WithGameServer<BattleCourse> {
protected:
    using enum NLHandlerType;
    static constexpr int ENEMY = 100; // the first one

    void SetUp() override
    {
        clocks().setFixedLength(1.0 / 60);
        WithGameServer::SetUp();
        GameConfigManager::I()->EnableAIPlay = 0;
        device.server.serveLines([real = std::shared_ptr<Transport>(makeRealTransport())](const std::string& address) {
            return real->connect(address);
        });
        if (isFirst()) {
            doors.emplace(rooms);
            notes->controlPort = doors->controlPort();
            notes->actionPort = doors->actionPort();
        }
        gather();
    }
    void enterRoom(bool isHost)
    {
        room().SetServerDetail("127.0.0.1", notes->controlPort, notes->actionPort);
        room().ConnectToServer();
        ASSERT_TRUE(comes([] { return room().Connected; }));
        room().SendMessagePack(NLMessagePack(SYS_PLAYER_TOKEN));
        ASSERT_TRUE(comes([] { return room().m_PlayerSenderId > 0; }));
        if (isHost) {
            room().CreateRoom();
        } else {
            ASSERT_TRUE(comes([this] { return notes->roomId > 0; }));
            room().JoinRoom(notes->roomId);
        }
        ASSERT_TRUE(comes([] { return room().m_RoomId > 0; }));
        notes->roomId = room().m_RoomId;
        gather();
        const auto self = std::make_shared<NLPlayerInfo>();
        self->playerName = isFirst() ? "Anna" : "Ben";
        self->CopyFromUnitInfo(InventoryNet::I()->GetUnitInfo(1003).get());
        room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, room().m_PlayerIndex, 0, self));
        ASSERT_TRUE(comes([] { return room().m_RoomPlayerMap.size() == 2; }));
        gather();
    }
    // The battle, up to its first moment.
    void begin(int enemies, const UnitAttrib& enemy = STUBBORN, bool isFirstHost = true)
    {
        const bool isHost = isFirst() == isFirstHost;
        enterRoom(isHost);
        if (isHost) room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
        room().ReadyLoadingProgress();
        choose(100001);
        server.realm.coopType = stage->stageType;
        openBattle("Tarvex_NetBattleScene", enemy, enemies);
        ASSERT_TRUE(comes([] { return battle().m_GameState == BattleState::RUNNING; }, 60));
        gather();
    }

    static NLRoomManager& room() { return *NLRoomManager::I(); }
    static BattleCoopManager& battle() { return dynamic_cast<BattleCoopManager&>(*BattleManager::I()); }
    static NLUnit& own() { return *battle().OwnUnit(); }
    static NLUnit& other() { return *battle().m_NetUnitMap.begin()->second->m_NetworkUnit; } // the other player's
    static NLUnit* enemy()
    {
        const auto found = battle().m_NetEnemyMap.find(ENEMY);
        return found == battle().m_NetEnemyMap.end() || !found->second ? nullptr : found->second->m_NetworkUnit.get();
    }
    const TwoGamesNotes::Game& there() const { return notes->games[!isFirst()]; }

    // The same frame in both games.
    void step()
    {
        if (doors) {
            doors->poll();
            rooms.step(clocks().fixedLength());
            doors->poll();
        }
        engine.step(clocks().fixedLength());
        if (BattleManager::I() && battle().OwnUnit()) write(notes->games[isFirst()]);
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // sockets keep their own time
        meet();
    }
    void steps(int count)
    {
        for (; count > 0; --count) step();
    }
    template<class Condition>
    bool comes(Condition holds, double seconds = 20)
    {
        for (double passed = 0; passed < seconds; passed += clocks().fixedLength()) {
            if (holds()) return true;
            step();
        }
        return false;
    }
    // Until both have come to this line.
    void gather()
    {
        const int times = ++notes->games[isFirst()].gathered;
        EXPECT_TRUE(comes([&] { return there().gathered >= times; }, 60));
    }
    // While neither goes on.
    template<class Check>
    void compare(Check check)
    {
        gather();
        check();
        gather();
    }

    RoomServer rooms; // of the first one
    std::optional<RoomDoors> doors;

private:
    static void write(TwoGamesNotes::Game& game)
    {
        game.place = own().object().position();
        game.isDead = own().attrib().IsDead();
        if (!enemy()) return;
        game.enemy = enemy()->object().position();
        game.ownsEnemy = enemy()->IsNetworkOwner();
    }
};
