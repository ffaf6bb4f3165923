/*
 * Sets up the room client against the test server and moves it, the rooms and the friends
 * together, one fixed step at a time. What each side hears is collected in lists that the helpers
 * search and that tests clear before they count. connect() has to come before a room is opened,
 * and fight() goes the whole way from connecting to the first actions.
 */
#pragma once
#include "game/net/room/nl_room_manager.h"
#include "server/rooms/room_guest.h"
#include "server/with_server.h"

// A player whose room client meets the rooms of the test server, and friends of his. Time moves by hand for all of
// them.
class InRoom : public WithServer {
protected:
    InRoom()
    {
        phone.server.serveLines([this](const std::string& address) { return rooms.connect(address); });
        room = NLRoomManager::I();
        // Both events fill one list, so tests see control messages and actions in the order the
        // client hands them on.
        room->syncHandlerEvent.add([this](const NLMessagePack& pack) { heard.push_back(pack); });
        room->syncActionHandlerEvent.add([this](const NLMessagePack& pack) { heard.push_back(pack); });
        room->serverDisconnectedEvent.add([this](bool isNormal) { ends.push_back(isNormal); });
    }
    ~InRoom() override
    {
        // IsDestroy() is asked first because I() would make a new client, and `room` may point to
        // one that a test has destroyed.
        if (!NLRoomManager::IsDestroy()) NLRoomManager::I()->Disconnect(); // while `ends` is still there to be told
    }

    void step()
    {
        engine.step(clocks().fixedLength());
        rooms.step(clocks().fixedLength());
        for (const auto& friendly : friends)
            for (NLMessagePack& pack : friendly->step(clocks().fixedLength()))
                heardByFriends.emplace_back(friendly->index, std::move(pack));
    }
    void run(double seconds)
    {
        // Rounding to the nearest step matters: 0.1 seconds in steps of 0.02, for example, could
        // come out just below 5 and be cut to 4.
        for (int frames = int(seconds / clocks().fixedLength() + 0.5); frames > 0; --frames) step();
    }
    template<class Condition>
    bool comesTrue(Condition holds, double seconds = 10)
    {
        // The condition is tried before the first step, so no time passes if it already holds.
        for (double passed = 0; passed < seconds && !holds(); passed += clocks().fixedLength()) step();
        return holds();
    }

    void connect()
    {
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        room->ConnectToServer();
        ASSERT_TRUE(comesTrue([this] { return room->Connected; }));
        room->SendMessagePack(NLMessagePack(NLHandlerType::SYS_PLAYER_TOKEN, 7, 1));
        ASSERT_TRUE(comesTrue([this] { return room->m_PlayerSenderId > 0; }));
    }
    RoomGuest& addFriend()
    {
        friends.push_back(std::make_unique<RoomGuest>(rooms));
        comesTrue([this] { return friends.back()->senderId > 0; });
        // The guest stays at its address when more friends are added, since the list holds
        // pointers.
        return *friends.back();
    }
    static std::shared_ptr<NLPlayerInfo> somebody(const std::string& name)
    {
        auto info = std::make_shared<NLPlayerInfo>();
        info->playerName = name;
        info->CharInfoId = 1003;
        info->Level = 20;
        info->PilotInfoId = 9999; // no such pilot
        return info;
    }
    // The player opens a room, so many friends join, and all of them fight.
    void fight(int friendly)
    {
        connect();
        room->CreateRoom();
        ASSERT_TRUE(comesTrue([this] { return room->m_RoomId > 0; }));
        while (friendly-- > 0) addFriend().say(NLMessagePack(NLHandlerType::SYS_PLAYER_ROOM_JOIN, 0, room->m_RoomId));
        run(0.1);
        room->SendMessagePack(NLMessagePack(NLHandlerType::SYS_PLAYER_ROOM_START));
        run(0.1);
        room->SendMessagePack(NLMessagePack(NLHandlerType::SYS_PLAYER_ROOM_LOADED));
        for (const auto& one : friends) one->say(NLMessagePack(NLHandlerType::SYS_PLAYER_ROOM_LOADED));
        // Cleared after everyone has reported, so that the count below sees only the start of this
        // fight.
        heard.clear();
        heardByFriends.clear();
        ASSERT_TRUE(comesTrue([this] { return count(NLHandlerType::SYS_GAME_START) == 1; }));
        EXPECT_EQ(room->m_FrameIndex, 0);
        // The server knows where to send actions once it has heard one.
        room->SendMessagePack(actionOf(1));
        for (const auto& one : friends) one->say(actionOf(one->index));
        run(0.2);
    }
    static NLMessagePack actionOf(int unit, int para = 0)
    {
        auto action = std::make_shared<NLPendingActionSnapShot>();
        action->curHp = 100;
        action->actionPara = para;
        return NLMessagePack(NLHandlerType::UNIT_STATUS_SYNC_ACTION, unit, 0, action);
    }
    int count(NLHandlerType type) const
    {
        return int(
            std::count_if(heard.begin(), heard.end(), [&](const NLMessagePack& pack) { return pack.MsgType == type; }));
    }
    // Which friends have heard it.
    std::vector<int> listeners(NLHandlerType type) const
    {
        // A friend is listed once for each message, so three messages give his index three times.
        std::vector<int> indices;
        for (const auto& [index, pack] : heardByFriends)
            if (pack.MsgType == type) indices.push_back(index);
        return indices;
    }

    RoomServer& rooms = server.rooms;
    NLRoomManager* room = nullptr;
    std::vector<std::unique_ptr<RoomGuest>> friends;
    std::vector<NLMessagePack> heard;
    std::vector<std::pair<int, NLMessagePack>> heardByFriends;
    std::vector<bool> ends; // as the client told them
};
