/*
 * Plays battles and matchmaking with one player, `room`, and simulated `friends`, and checks whom
 * the server lets hear what. Messages travel while run() lets time pass; afterwards count() tells
 * what reached the player and listeners() which friends were reached. Both read records that grow
 * during a test, so these are emptied where an older message could pass for a new one.
 */
#include "game/net/room/in_room.h"

using enum NLHandlerType;

TEST_F(InRoom, TheServerMakesTroubleWhenItIsTold)
{
    fight(2);
    EXPECT_EQ(server.answer("/rooms?delay=0.25").status, 200);
    // Each way takes 0.25 s, 0.5 s in all: the message is still under way after 0.4 s and there
    // after 0.6 s.
    friends[0]->say(NLMessagePack(PLAYER_SENT_EMOTION, 2, 1));
    run(0.4);
    EXPECT_EQ(count(PLAYER_SENT_EMOTION), 0); // to the server, and on to the others
    run(0.2);
    EXPECT_EQ(count(PLAYER_SENT_EMOTION), 1);
    server.answer("/rooms?delay=0&cut=2");
    run(0.4);
    EXPECT_TRUE(friends[0]->isGone());
    EXPECT_EQ(count(SYS_PLAYER_LEAVE), 1);
    // The player is number 1 and the host, so this cut must both end the battle here and make the
    // remaining friend the host.
    server.answer("/rooms?cut=1");
    run(0.1);
    EXPECT_EQ(ends, std::vector<bool>{false});
    EXPECT_TRUE(friends[1]->isHost);
    EXPECT_EQ(server.answer("/rooms?rain=1").status, 404);
}

TEST_F(InRoom, TheServerPassesOnWhatEachMaySay)
{
    fight(3); // the player is the host, friends have 2, 3 and 4
    const std::vector<int> NOBODY, OTHERS{3, 4};
    // Player 2 says each of these. A 2 in friendsHear means that the speaker gets the message
    // back, and hostHears is compared with a count, so true stands for exactly one message.
    const struct {
        NLHandlerType type;
        int para1, para2;
        std::vector<int> friendsHear; // messages of player 2
        bool hostHears;
    } CASES[] = {
        {SYS_PLAYER_LEAVE, 2, 0, NOBODY, false},
        {SYS_PLAYER_ROOM_SYNC_INFO, 2, 0, OTHERS, true},
        {SYS_PLAYER_ROOM_SYNC_INFO_ACK, 2, 0, {2, 3, 4}, true},
        {SYS_PLAYER_ROOM_SYNC_INFO_ACK, 3, 0, NOBODY, false},
        {SYS_PLAYER_ROOM_READY, 2, 1, OTHERS, true},
        {SYS_PLAYER_ROOM_START, 0, 0, NOBODY, false},
        {SYS_GAME_START, 0, 0, NOBODY, false},
        {SYS_GAME_WAVE_START, 1, 0, NOBODY, false},
        {SYS_GAME_END, 0, 0, NOBODY, false},
        {PLAYER_STATUS_STATISTIC, 0, 0, NOBODY, false},
        {PLAYER_BATTLE_HOST_TRANSFER, 0, 2, NOBODY, false},
        {PLAYER_SENT_EMOTION, 2, 1, OTHERS, true},
        {PLAYER_SENT_EMOTION, 3, 1, NOBODY, false},
        {PLAYER_STATUS_SYNC_DEAD, 2, 0, OTHERS, true},
        {PLAYER_STATUS_SYNC_DEAD, 3, 0, NOBODY, false},
        {ENEMY_STATUS_SYNC_DEAD, 100, 0, OTHERS, true},
        {ENEMY_STATUS_SPAWN, 100, 0, NOBODY, false},
        {ENEMY_STATUS_TARGET_CHANGE, 100, 4, {4}, false},
        {ENEMY_STATUS_TARGET_CHANGE, 100, 1, NOBODY, true},
        {UNIT_STATUS_SYNC_ACTION, 2, 0, OTHERS, true},
        {UNIT_STATUS_SYNC_ACTION, 3, 0, NOBODY, false},
        {UNIT_STATUS_SYNC_ACTION, 100, 0, OTHERS, true},
        {UNIT_STATUS_SYNC_ROTATION, 2, 0, OTHERS, true},
        {NLHandlerType(99), 0, 0, NOBODY, false},
    };
    // Speaking for player 3 reaches nobody in any row. A target change goes to the one player
    // named in para2: 4 reaches just that friend, 1 just the host.
    for (const auto& [type, para1, para2, friendsHear, hostHears] : CASES) {
        heard.clear();
        heardByFriends.clear();
        friends[0]->say(NLMessagePack(type, para1, para2));
        run(0.2);
        EXPECT_EQ(listeners(type), friendsHear) << int(type) << " " << para1;
        EXPECT_EQ(count(type), hostHears) << int(type) << " " << para1;
    }
    // The host also moves whom a player left behind.
    friends[0]->leave();
    run(0.1);
    // The player now acts for unit 2, whose owner is gone; in the table nobody heard player 2 act
    // for unit 3.
    room->SendMessagePack(actionOf(2));
    run(0.2);
    EXPECT_EQ(listeners(UNIT_STATUS_SYNC_ACTION), OTHERS);
    for (const NLHandlerType type : {SYS_GAME_WAVE_START, SYS_GAME_WAVE_CLEAR, SYS_GAME_WAVE_PROGRAMSTEP,
                                     PLAYER_STATUS_STATISTIC, ENEMY_STATUS_SPAWN, SYS_GAME_END}) {
        room->SendMessagePack(NLMessagePack(type));
        run(0.1);
        EXPECT_EQ(listeners(type), OTHERS) << int(type);
        EXPECT_EQ(count(type), 0) << int(type);
    }
}

TEST_F(InRoom, WhoFloodsTheRoomHoldsUpNobodyElse)
{
    fight(4);
    const auto heardOfLast = [&] { return std::ranges::count(heard, 5, &NLMessagePack::Para1); };
    constexpr int LATE = 1'000, MANY = 5'000;
    heard.clear();
    for (int i = 0; i < LATE; ++i) friends[3]->say(actionOf(5));
    run(8);
    EXPECT_EQ(heardOfLast(), LATE) << "a game that catches up after a hiccup loses nothing";

    // These are 15,000 messages, queued before time moves on. What becomes of them is not checked,
    // just that one action of player 5 still arrives within half a second.
    for (int i = 0; i < MANY; ++i)
        for (int flooder : {0, 1, 2}) friends[size_t(flooder)]->say(actionOf(flooder + 2));
    run(4);
    heard.clear();
    friends[3]->say(actionOf(5));
    run(0.5);
    EXPECT_EQ(heardOfLast(), 1);
}

TEST_F(InRoom, TheServerFindsPlayersForEachOther)
{
    connect();
    const auto look = [](int stage) {
        NLMessagePack pack(SYS_PLAYER_ROOM_AUTO, 20, stage);
        pack.FrameIndex = 5'000; // battle points
        return pack;
    };
    room->SendMessagePack(look(17));
    addFriend().say(look(18));
    run(1);
    // The two asked for different stages, 17 and 18, so the player gets an answer but no room yet.
    EXPECT_EQ(count(SYS_PLAYER_ROOM_AUTO_ACK), 1);
    EXPECT_EQ(room->m_RoomId, 0);
    addFriend().say(look(17));
    run(0.1);
    EXPECT_TRUE(room->m_IsHost);
    EXPECT_EQ(room->m_PlayerIndex, 1);
    addFriend().say(look(17));
    run(0.1);
    EXPECT_EQ(friends[2]->room, room->m_RoomId);
    EXPECT_EQ(friends[0]->room, 0);

    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_READY, 1, 1));
    friends[1]->say(NLMessagePack(SYS_PLAYER_ROOM_READY, 2, 1));
    run(0.1);
    EXPECT_EQ(count(SYS_PLAYER_ROOM_START), 0);
    friends[2]->say(NLMessagePack(SYS_PLAYER_ROOM_READY, 3, 1));
    run(0.1);
    EXPECT_EQ(count(SYS_PLAYER_ROOM_START), 1);
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    // Two of the three have loaded, which is not enough. Once the third has left, everyone still
    // in the room has loaded and the battle starts.
    friends[1]->say(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    run(0.1);
    EXPECT_EQ(count(SYS_GAME_START), 0);
    friends[2]->leave(); // the battle doesn't wait for players who have left
    run(0.1);
    EXPECT_EQ(count(SYS_GAME_START), 1);
}
