/*
 * Takes the room client through whole sessions: connecting, silence, joining and leaving rooms,
 * loading and fighting. Seconds pass only where a test or a helper steps the fixture's clock. The
 * outcome is read from the client's own fields and from the fixture's lists, where `ends` has true
 * for an end the player chose and false for one that befell him. Two tests answer connections
 * themselves in place of the room server.
 */
#include "in_room.h"

#include "engine/device/log.h"
#include "expect_error.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/tables/units/pilot_info.h"

using enum NLHandlerType;

// ---- coming and going

TEST_F(InRoom, ThePlayerIsNamedOnceAndStaysAsLongAsTheServerSpeaks)
{
    // Without a connection the client calls itself host and ready; once connected it is neither
    // until something makes it so.
    EXPECT_TRUE(room->IsHost());
    EXPECT_TRUE(room->IsReady());
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_HOST)); // there is no connection
    connect();
    EXPECT_FALSE(room->IsHost());
    EXPECT_FALSE(room->IsReady());
    EXPECT_EQ(room->m_RoomId, 0);
    run(100);
    EXPECT_TRUE(room->Connected);
    // In a hundred quiet seconds no ping has reached the handlers; the client keeps them to
    // itself.
    EXPECT_EQ(count(SYS_PLAYER_PING), 0);

    rooms.isSilent = true;
    run(14);
    EXPECT_TRUE(room->Connected);
    // The limit lies between 14 and 19 seconds of silence.
    run(5);
    EXPECT_EQ(ends, std::vector<bool>{false});
    EXPECT_EQ(room->m_PlayerSenderId, 0);
    EXPECT_TRUE(room->IsHost());

    rooms.isSilent = false;
    connect();
    EXPECT_TRUE(room->Connected);
    room->Disconnect();
    // The end is told within Disconnect() itself, before any step, while the server is given a
    // second to notice.
    EXPECT_EQ(ends, (std::vector<bool>{false, true}));
    run(1);
    EXPECT_TRUE(rooms.players().empty());
}

TEST_F(InRoom, LoadingMayTakeAMinuteOfSilence)
{
    connect();
    room->CreateRoom();
    run(0.1);
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
    // The longer patience needs the start to have arrived, so the silence begins only after it.
    ASSERT_TRUE(comesTrue([this] { return count(SYS_PLAYER_ROOM_START) == 1; }));
    rooms.isSilent = true;
    run(59);
    EXPECT_TRUE(room->Connected);
    rooms.isSilent = false;
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    ASSERT_TRUE(comesTrue([this] { return count(SYS_GAME_START) == 1; }));
    // Once the game has started the short limit holds again, and 20 seconds are too many.
    rooms.isSilent = true;
    run(20);
    EXPECT_FALSE(room->Connected);
}

TEST_F(InRoom, FiveTriesAreMadeAndThenNoMore)
{
    int tries = 0;
    phone.server.serveLines([&](const std::string& address) {
        EXPECT_EQ(address, "ws://127.0.0.1:8200/ws");
        ++tries;
        // No line means a failed try.
        return nullptr;
    });
    room->ConnectToServer();
    run(5);
    room->ConnectToServer(); // already on the way
    // Three tries in 5 seconds and five in 9.9 fit one try every two seconds, and the second call
    // must not add any.
    EXPECT_EQ(tries, 3);
    run(4.9);
    EXPECT_EQ(tries, 5);
    EXPECT_TRUE(ends.empty());
    room->serverDisconnectedEvent.add([&](bool) { // like a screen that reconnects
        // The fixture's handler was added first, so `ends` already has this end. The check for 1
        // keeps a later failure from reconnecting once more.
        if (ends.size() == 1) room->ConnectToServer();
    });
    run(0.5);
    EXPECT_EQ(ends, std::vector<bool>{false});
    EXPECT_EQ(tries, 6);
    EXPECT_TRUE(room->IsHost() && room->IsReady());

    room->Disconnect(); // while it is connecting
    run(20);
    EXPECT_EQ(tries, 6);
    // Giving up while still connecting ends no connection, so no end is told.
    EXPECT_EQ(ends.size(), 1u);
}

TEST_F(InRoom, OddMessagesAreDroppedAndASecondNameEndsTheConnection)
{
    std::unique_ptr<Line> other;
    phone.server.serveLines([&](const std::string&) {
        LinePair pair;
        other = std::move(pair.server);
        return std::move(pair.game);
    });
    room->ConnectToServer();
    // `other` is empty until the client has connected.
    run(0.1);
    const LogReader log;
    other->send("?");
    other->send(NLMessagePack(PLAYER_SENT_EMOTION, 1, 2).ToSendBytes());
    run(0.1);
    EXPECT_TRUE(log.saw("damaged"));
    EXPECT_EQ(heard.size(), 1u);
    // Damaged messages are counted too: 1 byte for "?" and 14 for the emotion make 15.
    EXPECT_EQ(room->m_RecvTCPPackageCount, 2);
    EXPECT_EQ(room->m_PackageRevByteSize, 15);
    other->send(NLMessagePack(SYS_PLAYER_TOKEN_ACK, 5).ToSendBytes());
    run(0.1);
    EXPECT_EQ(room->m_PlayerSenderId, 5);
    expectError("Repeat Token Ack");
    other->send(NLMessagePack(SYS_PLAYER_TOKEN_ACK, 6).ToSendBytes());
    run(0.1);
    EXPECT_EQ(ends, std::vector<bool>{false});
}

// Handlers of any event may disconnect, reconnect or destroy the client.
TEST_F(InRoom, AnyHandlerMayLeave)
{
    for (const std::string when : {"connected", "disconnected", "control", "action"}) {
        ends.clear();
        friends.clear();
        bool isDue = true;
        const auto leave = [&](const std::string& now) {
            // Each pass leaves only once. Otherwise the new connection would set off the
            // "connected" handler again and never come to rest.
            if (now != when || !std::exchange(isDue, false)) return;
            room->Disconnect();
            room->ConnectToServer();
        };
        const auto tokens =
            std::tuple(room->serverConnectedEvent.add([&] { leave("connected"); }),
                       room->serverDisconnectedEvent.add([&](bool) { leave("disconnected"); }),
                       room->syncHandlerEvent.add([&](const NLMessagePack& pack) {
                           if (pack.MsgType == PLAYER_SENT_EMOTION) leave("control");
                       }),
                       room->syncActionHandlerEvent.add([&](const NLMessagePack&) { leave("action"); }));
        if (when == "connected") {
            room->ConnectToServer();
        } else {
            fight(2);
            // Several messages in a row can leave some still waiting when a handler disconnects in
            // the middle of them.
            for (int i = 0; i < 3; ++i) {
                friends[0]->say(NLMessagePack(PLAYER_SENT_EMOTION, friends[0]->index, i));
                friends[1]->say(actionOf(friends[1]->index));
            }
            if (when == "disconnected") {
                run(0.2);
                room->Disconnect();
            }
        }
        ASSERT_TRUE(comesTrue([&] { return !isDue && room->Connected; })) << when;
        // Disconnecting from within the disconnect event must not tell a second end.
        EXPECT_EQ(ends, std::vector<bool>{true}) << when;
        EXPECT_EQ(room->m_RoomId, 0);
        EXPECT_TRUE(room->m_RoomPlayerMap.empty());
        // The handlers refer to variables of this pass and have to go before the next.
        room->serverConnectedEvent.remove(std::get<0>(tokens));
        room->serverDisconnectedEvent.remove(std::get<1>(tokens));
        room->syncHandlerEvent.remove(std::get<2>(tokens));
        room->syncActionHandlerEvent.remove(std::get<3>(tokens));
        room->Disconnect();
        run(0.1);
    }

    // When a handler has destroyed the client, a new one can be made at once.
    fight(1);
    NLRoomManager* next = nullptr;
    room->syncHandlerEvent.add([&](const NLMessagePack&) {
        // From here on `room` may only be compared, not used.
        room->object().destroy();
        EXPECT_TRUE(NLRoomManager::IsDestroy());
        next = NLRoomManager::I();
    });
    friends.back()->say(NLMessagePack(PLAYER_SENT_EMOTION, friends.back()->index));
    run(0.1);
    ASSERT_TRUE(next);
    EXPECT_NE(next, room);
    EXPECT_EQ(NLRoomManager::I(), next);
    EXPECT_FALSE(NLRoomManager::IsDestroy());
}

// ---- in a room

TEST_F(InRoom, MembersKnowEachOther)
{
    connect();
    RoomGuest& host = addFriend();
    host.say(NLMessagePack(SYS_PLAYER_ROOM_HOST));
    run(0.1);
    ASSERT_EQ(host.index, 1);
    host.introduce(somebody("Ada"));

    // No room has this number: the server still answers, but the client stays outside.
    room->JoinRoom(host.room + 1);
    run(0.1);
    EXPECT_EQ(count(SYS_PLAYER_ROOM_JOIN_ACK), 1); // there is no such room
    EXPECT_EQ(room->m_RoomId, 0);
    // Set beforehand to show that joining clears it.
    room->m_IsReady = true;
    room->JoinRoom(host.room);
    run(0.1);
    EXPECT_EQ(room->m_RoomId, host.room);
    EXPECT_EQ(room->m_PlayerIndex, 2);
    EXPECT_FALSE(room->IsReady() || room->IsHost());
    room->CreateRoom(); // refused while the player is in a room

    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 2, 0, somebody("me")));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_SYNC_INFO, 2));
    run(0.1);
    // The player is in his own map too, next to Ada.
    ASSERT_EQ(room->m_RoomPlayerMap.size(), 2u);
    const NLPlayerClient& ada = *room->m_RoomPlayerMap[1];
    EXPECT_EQ(ada.m_PlayerName, "Ada");
    ASSERT_TRUE(ada.m_UnitInfo);
    EXPECT_EQ(ada.m_UnitInfo->Level, 20);
    // The unknown pilot leaves the member with a unit but no pilot.
    EXPECT_FALSE(ada.m_PilotInfo);

    host.say(NLMessagePack(SYS_PLAYER_ROOM_READY, 1, 1));
    host.say(NLMessagePack(SYS_PLAYER_ROOM_READY, 2, 1)); // the server ignores messages in another player's name
    run(0.1);
    EXPECT_TRUE(ada.m_Ready);
    EXPECT_FALSE(room->m_RoomPlayerMap[2]->m_Ready);

    // The client answers questions of other players by itself.
    room->m_IsReady = true;
    RoomGuest& third = addFriend();
    third.say(NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, host.room));
    run(0.1);
    heardByFriends.clear();
    third.introduce(somebody("Bo"));
    run(0.1);
    // Para1 says whose record it is and Para2 who asked, so this looks for player 2's answer as
    // friend 3 heard it. It carries the name sent earlier and the present readiness.
    const auto answer = std::find_if(heardByFriends.begin(), heardByFriends.end(), [](const auto& entry) {
        return entry.first == 3 && entry.second.MsgType == SYS_PLAYER_ROOM_SYNC_INFO_ACK && entry.second.Para1 == 2;
    });
    ASSERT_NE(answer, heardByFriends.end());
    EXPECT_EQ(answer->second.Para2, 3);
    EXPECT_TRUE(answer->second.nested<NLPlayerInfo>()->ready);
    EXPECT_EQ(answer->second.nested<NLPlayerInfo>()->playerName, "me");

    // A player who leaves the room is removed. While the battle loads, his place is kept.
    RoomGuest& fourth = addFriend();
    fourth.say(NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, host.room));
    run(0.1);
    fourth.introduce(somebody("Cy"));
    run(0.1);
    EXPECT_EQ(room->m_RoomPlayerMap.size(), 4u);
    third.leave();
    run(0.1);
    EXPECT_EQ(room->m_RoomPlayerMap.size(), 3u);
    host.say(NLMessagePack(SYS_PLAYER_ROOM_START));
    run(0.1);
    // From this call on, a member who leaves stays in the map and is only marked as not connected.
    room->ReadyLoadingProgress();
    fourth.leave();
    run(0.1);
    ASSERT_EQ(room->m_RoomPlayerMap.size(), 3u);
    EXPECT_FALSE(room->m_RoomPlayerMap[4]->m_Connected);

    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    host.say(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    ASSERT_TRUE(comesTrue([this] { return count(SYS_GAME_START) == 1; }));
    EXPECT_EQ(room->m_FrameIndex, 15); // the frames since the host began at 0
    EXPECT_FALSE(room->IsHost());
    host.leave();
    run(0.1);
    // Player 2 is next in line once 1 has left.
    EXPECT_TRUE(room->IsHost());
}

// Invalid numbers in a member's record must not break the screens and battles that use it.
TEST_F(InRoom, MembersWithImpossibleNumbersAreBorne)
{
    // The fields are sent in two bytes, so -1 goes out with the same bytes as 65,535.
    for (const int number : {-1, 0, 7, 65'535}) {
        NLPlayerInfo info = *somebody("Di");
        info.PilotInfoId = StaticResManager::GetInfoList<PilotInfo>()[0]->InfoId();
        for (int* field :
             {&info.Level, &info.Star, &info.Quality, &info.GemLevelHp, &info.GemLevelPhyAtk, &info.PilotLevel,
              &info.PilotStar, &info.SkillLevel1, &info.SkillMaxLevel1, &info.SkillLevel4})
            *field = number;
        NLPlayerInfo arrived;
        ASSERT_TRUE(arrived.SetFromBytes(info.ToSendBytes()));
        NLPlayerClient member;
        member.InitByPlayerInfo(arrived);
        ASSERT_TRUE(member.m_UnitInfo && member.m_PilotInfo);
        EXPECT_GE(member.m_UnitInfo->GetBattlePoint(member.m_PilotInfo.get()), 0) << number;
        // This only has to come back without a crash.
        member.m_UnitInfo->usableSkills();
        // The odd numbers are kept as they came, so the record can be passed on unchanged.
        EXPECT_EQ(member.GetPlayerInfo()->ToSendBytes(), arrived.ToSendBytes());
    }
}

TEST_F(InRoom, AFightRunsOnTwoChannels)
{
    fight(2);
    const int frame = room->m_FrameIndex, packages = room->m_PackageCount, received = room->m_RecvKCPPackageCount;
    run(0.1);
    EXPECT_EQ(room->m_FrameIndex, frame + 5);
    heard.clear();
    heardByFriends.clear();
    for (int i = 0; i < 3; ++i) {
        room->SendMessagePack(actionOf(1, i));
        friends[0]->say(actionOf(2, i));
    }
    // Nobody hears his own actions. The player gets the three of friend 2; friend 2 gets the
    // player's three and friend 3 all six, which makes 9.
    ASSERT_TRUE(comesTrue([this] { return heard.size() == 3 && listeners(UNIT_STATUS_SYNC_ACTION).size() == 9; }));
    for (int i = 0; i < 3; ++i) EXPECT_EQ(heard[i].nested<NLPendingActionSnapShot>()->actionPara, i);
    EXPECT_EQ(room->m_PackageCount, packages + 3);
    EXPECT_EQ(room->m_RecvKCPPackageCount, received + 3);

    // When the host is gone, the next one takes over.
    room->Disconnect();
    run(0.1);
    // Both friends hear of it once, and the lowest index left, 2, becomes host.
    EXPECT_EQ(listeners(SYS_PLAYER_LEAVE), (std::vector<int>{2, 3}));
    EXPECT_EQ(listeners(PLAYER_BATTLE_HOST_TRANSFER), (std::vector<int>{2, 3}));
    EXPECT_TRUE(friends[0]->isHost);
    EXPECT_FALSE(friends[1]->isHost);
}
