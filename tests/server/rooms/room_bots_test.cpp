/*
 * Plays one real player in a room against a server whose bots fill other seats, and checks what
 * the player hears. Time moves in fixed steps: comesTrue() drives step(), which advances the bots
 * and then the rest of the room, until a condition holds or the time is up. The tests send
 * messages as the player's game would and read the answers from the room's player map and from the
 * heard messages.
 */
#include "game/net/room/in_room.h"

#include "game/account/roster/net_unit_info.h"
#include "game/battle/units/actions/action_enum.h"

using enum NLHandlerType;

class WithBots : public InRoom {
protected:
    // The bots go first, so what they send can be handled within the same step.
    void step()
    {
        server.bots.step(clocks().fixedLength());
        InRoom::step();
    }
    // Stops as soon as the condition holds and checks once more after the last step. With a
    // condition that is always false it simply lets that many seconds pass, which the tests use
    // for waiting.
    template<class Condition>
    bool comesTrue(Condition holds, double seconds)
    {
        for (double passed = 0; passed < seconds && !holds(); passed += clocks().fixedLength()) step();
        return holds();
    }
    // Tells the others who the player is, then sends the request without any data of its own.
    void introduce()
    {
        room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, room->m_PlayerIndex, 0, somebody("me")));
        room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO, room->m_PlayerIndex));
    }
    // Leaves out the player himself. Alone in the room this is true at once, so the tests ask for
    // three players as well.
    bool areAllReady() const
    {
        return std::all_of(room->m_RoomPlayerMap.begin(), room->m_RoomPlayerMap.end(), [this](const auto& entry) {
            return entry.first == room->m_PlayerIndex || entry.second->m_Ready;
        });
    }
    // In the order in which they were heard, so back() is the latest. Check for empty first, above
    // all after heard.clear().
    std::vector<NLPendingActionSnapShot> actionsOf(int unit) const
    {
        std::vector<NLPendingActionSnapShot> actions;
        for (const NLMessagePack& pack : heard)
            if (const auto* action = pack.nested<NLPendingActionSnapShot>(); action && pack.Para1 == unit)
                actions.push_back(*action);
        return actions;
    }
};

TEST_F(WithBots, NobodyWaitsForOthersInVain)
{
    connect();
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_AUTO, 20, 100001));
    ASSERT_TRUE(comesTrue([this] { return room->m_RoomId > 0; }, 15));
    introduce();
    comesTrue([] { return false; }, 0.2);
    EXPECT_EQ(room->m_RoomPlayerMap.size(), 2u); // the next one comes later
    ASSERT_TRUE(comesTrue([this] { return room->m_RoomPlayerMap.size() == 3; }, 15));
    // The unit is asserted since its level is read afterwards. Index 1 alone may come without a
    // pilot.
    for (const auto& [index, player] : room->m_RoomPlayerMap) {
        EXPECT_NE(player->m_PlayerName, "");
        ASSERT_TRUE(player->m_UnitInfo);
        EXPECT_TRUE(index == 1 || player->m_PilotInfo);
        EXPECT_LE(player->m_UnitInfo->Level, 20) << "nobody takes the fight out of his hands";
    }
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_READY, 1, 1));
    EXPECT_TRUE(comesTrue([this] { return count(SYS_PLAYER_ROOM_START) == 1; }, 10));

    // They also come to whoever opened a room, and go with him.
    room->Disconnect();
    connect();
    room->CreateRoom();
    run(0.2);
    introduce();
    ASSERT_TRUE(comesTrue([this] { return room->m_RoomPlayerMap.size() == 3 && areAllReady(); }, 60));
    // Half a minute more, to show that nobody else takes a seat once three are there.
    comesTrue([] { return false; }, 30);
    EXPECT_EQ(room->m_RoomPlayerMap.size(), 3u); // the other seats are for friends
    room->Disconnect();
    // The bots must leave the server along with the last real player, or players() would not
    // become empty.
    comesTrue([] { return false; }, 1);
    EXPECT_TRUE(rooms.players().empty());
}

TEST_F(WithBots, TheyFightFallAndGetUpAgain)
{
    connect();
    room->CreateRoom();
    run(0.2);
    introduce();
    ASSERT_TRUE(comesTrue([this] { return room->m_RoomPlayerMap.size() == 3 && areAllReady(); }, 60));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    ASSERT_TRUE(comesTrue([this] { return count(SYS_GAME_START) == 1; }, 20));

    // Reports a unit's state as its owner would; the player uses it for himself as unit 1 and for
    // enemies that he moves.
    const auto act = [this](int unit, ActionEnum what, Vector3 place, int hp) {
        auto action = std::make_shared<NLPendingActionSnapShot>();
        action->curHp = hp;
        action->actionEnum = int(what);
        action->setSnapShotPosition(place);
        room->SendMessagePack(NLMessagePack(UNIT_STATUS_SYNC_ACTION, unit, room->m_RoomId, action));
    };
    // They come beside the player and keep up with him.
    act(1, ActionEnum::IDLE, {0, 0, 0}, 1000);
    comesTrue([] { return false; }, 1);
    ASSERT_FALSE(actionsOf(2).empty());
    // The player stands at the origin, so the length of the position is the distance to him.
    EXPECT_NEAR(glm::length(actionsOf(2).back().snapShotPosition()), 3, 0.1f);
    act(1, ActionEnum::IDLE, {0, 0, 30}, 1000);
    comesTrue([] { return false; }, 8);
    // He went 30 away. The bot must have caught up and be standing still again, at the same
    // distance of 3 but with more tolerance.
    EXPECT_NEAR(glm::distance(actionsOf(2).back().snapShotPosition(), Vector3(0, 0, 30)), 3, 0.6f);
    EXPECT_EQ(actionsOf(2).back().actionEnum, int(ActionEnum::IDLE));

    // An enemy that is handed over is moved by its new owner, who lets it fall at last.
    for (const int enemy : {100, 101})
        room->SendMessagePack(NLMessagePack(ENEMY_STATUS_SPAWN, enemy, 0, std::make_shared<NLEnemyInfo>()));
    comesTrue([] { return false; }, 0.2);
    // The enemy gets its place and its 20,000 hit points from this report, 15 beyond the player.
    act(100, ActionEnum::IDLE, {0, 0, 45}, 20'000);
    comesTrue(
        [this] { return !actionsOf(2).empty() && actionsOf(2).back().actionEnum == int(ActionEnum::MELEE_ATTACK); },
        20);
    EXPECT_LT(glm::distance(actionsOf(2).back().snapShotPosition(), Vector3(0, 0, 45)), 9.1f);
    // Hands enemy 100 to unit 2. From then on its actions must come from the server, even though a
    // late report by the player follows.
    room->SendMessagePack(NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, 100, 2));
    step();
    act(100, ActionEnum::MELEE_ATTACK, {0, 0, 45}, 20'000); // its old owner had not heard the answer yet
    EXPECT_TRUE(comesTrue([this] { return !actionsOf(100).empty(); }, 1));
    EXPECT_TRUE(comesTrue([this] { return count(ENEMY_STATUS_SYNC_DEAD) == 1; }, 60));

    // A strong one fells them; they get up again.
    heard.clear();
    // At most 400 blows, 0.3 seconds apart, make two minutes; the first death ends it. Each blow
    // lands where unit 2 was last heard.
    for (int blows = 0; blows < 400 && count(PLAYER_STATUS_SYNC_DEAD) == 0; ++blows) {
        const Vector3 place = actionsOf(2).empty() ? Vector3(0, 0, 40) : actionsOf(2).back().snapShotPosition();
        act(101, ActionEnum::MELEE_ATTACK, place, 1'000'000);
        comesTrue([] { return false; }, 0.3);
    }
    ASSERT_GE(count(PLAYER_STATUS_SYNC_DEAD), 1);
    // Any bot near the blow may be the one, so the message tells who fell. The assertion above
    // makes sure that there is one to find.
    const int fallen = std::find_if(heard.begin(), heard.end(), [](const NLMessagePack& pack) {
                           return pack.MsgType == PLAYER_STATUS_SYNC_DEAD;
                       })->Para1;
    EXPECT_TRUE(comesTrue([&] { return !actionsOf(fallen).empty() && actionsOf(fallen).back().curHp > 0; }, 20));

    // One has left, and the host moves his machine. Nobody hands an enemy to him: it could never fall.
    rooms.cutOff(2);
    room->SendMessagePack(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, 1));
    comesTrue([] { return false; }, 0.2);
    room->SendMessagePack(NLMessagePack(ENEMY_STATUS_SPAWN, 102, 0, std::make_shared<NLEnemyInfo>()));
    comesTrue([] { return false; }, 0.2);
    act(102, ActionEnum::IDLE, {0, 0, 45}, 1'000'000);
    comesTrue([] { return false; }, 0.2);
    room->SendMessagePack(NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, 102, 3));
    Vector3 place(0, 0, 45);
    // The player now strikes for unit 2, following the enemy to its last known place. Clearing at
    // blow 40 leaves the last 20 blows, about six seconds, so the final check needs fresh actions
    // of 102 and not those from before the handover was settled.
    for (int blows = 0; blows < 60; ++blows) {
        act(2, ActionEnum::MELEE_ATTACK, place, 1000);
        if (blows == 40) heard.clear();
        comesTrue([] { return false; }, 0.3);
        if (!actionsOf(102).empty()) place = actionsOf(102).back().snapShotPosition();
    }
    EXPECT_FALSE(actionsOf(102).empty()) << "it is still moved by the one who had it";
}
