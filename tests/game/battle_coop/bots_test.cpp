/*
 * Lets the real client play against the test server within one process, with other players whom
 * the server's bots control. The fixture connects, opens a room, waits until three are in it and
 * starts a stage. From then on step() moves the bots, the rooms and the client by the same
 * sixtieth of a second, so every wait must go through comes(), or the server would stand still.
 * The tests check that the others play well beside the player and that the traffic stays small.
 */
#include "game/battle/battle_course.h"

#include "game/battle/minds/nl_unit_ai.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"

using enum NLHandlerType;

// One player alone in a room of the test server, where others join him, and the stage as it is played.
class AloneInRoom : public WithGameServer<BattleCourse> {
protected:
    // Counts what goes over the network for the player, both ways.
    class Counted : public Line {
    public:
        // The counter belongs to the fixture and is shared by all lines, so it must outlive them.
        Counted(std::unique_ptr<Line> line, size_t head, size_t& bytes)
            : m_Line(std::move(line)), m_Head(head), m_Bytes(bytes)
        {
        }
        void send(std::string message) override
        {
            // The size must be read before the message is moved away in the next line.
            m_Bytes += message.size() + m_Head;
            m_Line->send(std::move(message));
        }
        News poll() override
        {
            News news = m_Line->poll();
            for (const std::string& message : news.messages) m_Bytes += message.size() + m_Head;
            return news;
        }

    private:
        std::unique_ptr<Line> m_Line;
        const size_t m_Head;
        size_t& m_Bytes;
    };

    void SetUp() override
    {
        // The frame is as long as the step given to the server, so both clocks run together.
        clocks().setFixedLength(1.0 / 60);
        WithGameServer::SetUp();
        device.server.serveLines([this](const std::string& address) {
            constexpr size_t DATAGRAM_HEAD = 28, STREAM_HEAD = 44; // bytes that the network adds to each message
            // A message of 100 bytes counts as 128 over a datagram line and as 144 over any other.
            return std::make_unique<Counted>(server.rooms.connect(address),
                                             address.starts_with("udp:") ? DATAGRAM_HEAD : STREAM_HEAD, bytes);
        });
        room().ConnectToServer();
        ASSERT_TRUE(comes([] { return room().Connected; }));
        room().SendMessagePack(NLMessagePack(SYS_PLAYER_TOKEN));
        room().CreateRoom();
        ASSERT_TRUE(comes([] { return room().m_RoomId > 0; }));
        const auto self = std::make_shared<NLPlayerInfo>();
        self->playerName = "Anna";
        self->CopyFromUnitInfo(InventoryNet::I()->GetUnitInfo(1003).get());
        room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 1, 0, self));
        // The others join only after a while, so this wait is longer than the rest.
        ASSERT_TRUE(comes([] { return room().m_RoomPlayerMap.size() == 3; }, 60));
    }
    void begin(int stageId)
    {
        room().SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
        room().ReadyLoadingProgress();
        choose(stageId);
        // The server has to know the kind of stage before the scenes open and the battle asks to
        // start.
        server.realm.coopType = stage->stageType;
        Scenes::current().open(stage->levelName);
        Scenes::current().open("Tarvex_NetBattleScene", Scenes::Mode::ADD);
        ASSERT_TRUE(comes([] { return BattleManager::I() && battle().m_GameState == BattleState::RUNNING; }, 60));
    }

    void step()
    {
        server.bots.step(1.0 / 60);
        server.rooms.step(1.0 / 60);
        frame();
    }
    template<class Condition>
    bool comes(Condition holds, double seconds = 20)
    {
        // The condition is asked before each step and once more at the end: if it holds already no
        // time passes, and what the last step brings about still counts.
        for (double passed = 0; passed < seconds && !holds(); passed += 1.0 / 60) step();
        return holds();
    }
    static NLRoomManager& room() { return *NLRoomManager::I(); }
    // Throws if the current battle is of another kind, and needs one to exist, so it may be used
    // only after the scenes have opened.
    static BattleCoopManager& battle() { return dynamic_cast<BattleCoopManager&>(*BattleManager::I()); }

    size_t bytes = 0;
};

TEST_F(AloneInRoom, OthersFightBesideHimForFewBytes)
{
    constexpr int SECONDS = 60;
    constexpr size_t MOST_BYTES = 20'000; // a second
    begin(100001);
    // Begins with the player's own place. Each of the others is compared with everybody placed
    // before him, so every pair is checked once.
    std::vector<Vector3> taken{battle().OwnUnit()->object().position()};
    for (const auto& [index, mind] : battle().m_NetUnitMap) {
        for (const Vector3& place : taken)
            EXPECT_GT(glm::distance(place, mind->object().position()), 1.5f) << "Nobody begins inside another";
        taken.push_back(mind->object().position());
    }
    GameConfigManager::I()->EnableAIPlay = 1;
    std::map<int, float> ways; // the distance that each of the others has walked
    std::map<int, Vector3> places;
    size_t most = 0;
    const size_t before = bytes;
    for (int second = 0; second < SECONDS; ++second) {
        const size_t begun = bytes;
        // The condition never holds, so this just lets one second pass, with the server running.
        comes([] { return false; }, 1);
        most = std::max(most, bytes - begun);
        for (const auto& [index, mind] : battle().m_NetUnitMap) {
            ASSERT_TRUE(mind);
            const Vector3 place = mind->object().position();
            // The first look only notes the place, as there is nothing to measure from. Later ones
            // add the straight line between two seconds, so the sum is never longer than the way
            // really walked.
            if (places.contains(index)) ways[index] += glm::distance(places[index], place);
            places[index] = place;
            EXPECT_LT(glm::distance(place, battle().OwnUnit()->object().position()), 35) << "They stay together";
        }
    }
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);
    EXPECT_GE(battle().m_EnemySpawnerRoot->CurWaveNumber(), 3);
    for (const int other : {2, 3}) EXPECT_GT(ways[other], 30) << other;
    auto& scores = battle().m_NetUnitDamageMap; // light blows don't count
    // Only the sum must be positive, since one of them may have dealt no blow that counts.
    EXPECT_GT(scores[2] + scores[3], 0);
    // The limit holds for the worst second, which an average would hide. The average is only
    // reported: 600000 bytes in all would be 10000 a second.
    EXPECT_LT(most, MOST_BYTES) << "in one second; on average " << (bytes - before) / SECONDS;
    RecordProperty("bytes_a_second", int((bytes - before) / SECONDS));
}

TEST_F(AloneInRoom, TurretsAreWonTogether)
{
    begin(99902);
    GameConfigManager::I()->EnableAIPlay = 1;
    const auto owned = [] {
        return std::ranges::count_if(battle().m_NetCannonMap, [](const auto& entry) {
            return entry.second->cannonComponent->SideId() == Unit::PLAYER_SIDEID;
        });
    };
    std::vector<int> waves;
    battle().m_EnemySpawnerRoot->waveNumberChanged.add([&](int wave, int) { waves.push_back(wave); });
    EXPECT_EQ(owned(), 1);
    // One turret belongs to the players from the start, so two more have to be won.
    EXPECT_TRUE(comes([&] { return owned() >= 3; }, 90));
    // The order is checked only after a wave beyond the second has come. Repeats are allowed but
    // no step back: 1, 2, 2, 3 passes and 1, 3, 2 doesn't.
    EXPECT_TRUE(comes([&] { return waves.back() > 2; }, 60) && std::ranges::is_sorted(waves)) << "they are counted on";
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);
}
