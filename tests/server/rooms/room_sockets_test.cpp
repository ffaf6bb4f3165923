/*
 * Takes the rooms through real sockets and checks that actions keep their order, that closed
 * connections leave no descriptors or threads behind, and that a full door opens again. In the
 * fixture the player's lines lead over `network` to `doors`, which hand them to the same `rooms`
 * as elsewhere. Nothing moves by itself: comesTrue() gives the doors and the game their turns
 * until a condition holds. The last test needs no room and talks to a WebDoor directly.
 */
#include "game/net/room/in_room.h"

#include "engine/net/real_lines.h"
#include "server/rooms/room_doors.h"
#include "server/rooms/web_door.h"

#include <boost/asio.hpp>
#include <filesystem>
#include <poll.h>
#include <sys/resource.h>
#include <thread>

using enum NLHandlerType;

// The same player, but the way to the rooms leads through the sockets of this machine.
class ThroughSockets : public InRoom {
protected:
    ThroughSockets()
    {
        phone.server.serveLines([this](const std::string& address) { return network.connect(address); });
        room->SetServerDetail("127.0.0.1", doors.controlPort(), doors.actionPort());
    }
    ~ThroughSockets() override { room->Disconnect(); } // no line may outlive the network

    // The clocks move by hand, the network takes its own time.
    template<class Condition>
    bool comesTrue(Condition holds)
    {
        // Gives up after 5,000 rounds, at least five seconds of real time. The condition is asked
        // before each round and once more at the end, so it has to bear being asked again after it
        // has come true.
        for (int tries = 0; tries < 5'000 && !holds(); ++tries) {
            // The doors have a turn on either side of the game's step, so that what the game sends
            // can be picked up in the same round.
            doors.poll();
            step();
            doors.poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return holds();
    }
    static size_t entriesOf(const char* folder)
    {
        // Reading /proc/self/fd opens a descriptor which is listed too. It is in each count alike,
        // so comparing two counts still works.
        return size_t(std::distance(std::filesystem::directory_iterator(folder), {}));
    }

    RealLines network;
    // Members are built before the constructor's body runs, which already asks the doors for their
    // ports.
    RoomDoors doors{rooms};
};

TEST_F(ThroughSockets, ActionsArriveInOrderWhateverHappensToDatagrams)
{
    // A fifth of the datagrams is lost, a tenth comes twice, and uneven delays let later ones
    // overtake earlier ones.
    rooms.troubles() = {.delay = 0.05, .jitter = 0.06, .loss = 0.2, .doubled = 0.1};
    room->ConnectToServer();
    ASSERT_TRUE(comesTrue([this] { return room->Connected; }));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_TOKEN, 7, 1));
    ASSERT_TRUE(comesTrue([this] { return room->m_PlayerSenderId > 0; }));
    room->CreateRoom();
    // The join below sends this number, which has to be there first.
    ASSERT_TRUE(comesTrue([this] { return room->m_RoomId > 0; }));
    // This guest is made with `rooms` itself, not with the doors, so just the player's messages
    // cross the sockets.
    RoomGuest& other = *friends.emplace_back(std::make_unique<RoomGuest>(rooms));
    ASSERT_TRUE(comesTrue([&] { return other.senderId > 0; }));
    other.say(NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, room->m_RoomId));
    ASSERT_TRUE(comesTrue([&] { return other.room > 0; }));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
    room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    other.say(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    ASSERT_TRUE(comesTrue([&] { return count(SYS_GAME_START) == 1 && other.isFighting(); }));

    constexpr int ACTIONS = 200;
    for (int i = 0; i < ACTIONS; ++i) {
        room->SendMessagePack(actionOf(1, i));
        other.say(actionOf(2, i));
        // Waits exactly one round: the first call returns false and clears `waits`, the second
        // returns true. Thus the actions are sent one after another and not in one heap.
        comesTrue([waits = true]() mutable { return !std::exchange(waits, false); });
    }
    ASSERT_TRUE(comesTrue([this] {
        return count(UNIT_STATUS_SYNC_ACTION) == ACTIONS && listeners(UNIT_STATUS_SYNC_ACTION).size() == ACTIONS;
    }));
    // With other types gone, entry i must be the action numbered i. Together with the exact count
    // above this rules out gaps, repeats and swaps.
    std::erase_if(heard, [](const NLMessagePack& pack) { return pack.MsgType != UNIT_STATUS_SYNC_ACTION; });
    std::erase_if(heardByFriends, [](const auto& entry) { return entry.second.MsgType != UNIT_STATUS_SYNC_ACTION; });
    for (int i = 0; i < ACTIONS; ++i) {
        EXPECT_EQ(heard[i].nested<NLPendingActionSnapShot>()->actionPara, i);
        EXPECT_EQ(heardByFriends[i].second.nested<NLPendingActionSnapShot>()->actionPara, i);
    }
}

TEST_F(ThroughSockets, NothingIsLeftOfAHundredConnections)
{
    // Leaves in one of four ways: 0 before the connection stands, 1 once it does, 2 cut off by the
    // server in battle, 3 by destroying the manager. A failed ASSERT ends just this visit, not the
    // test.
    const auto visit = [this](int way) {
        room->ConnectToServer();
        if (way == 0) return room->Disconnect(); // before it is there
        ASSERT_TRUE(comesTrue([this] { return room->Connected; }));
        if (way == 1) return room->Disconnect();
        room->SendMessagePack(NLMessagePack(SYS_PLAYER_TOKEN, 7, 1));
        room->CreateRoom();
        room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_START));
        room->SendMessagePack(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
        // Without this the start of an earlier visit's battle would be counted as well.
        heard.clear();
        ASSERT_TRUE(comesTrue([this] { return count(SYS_GAME_START) == 1; }));
        room->SendMessagePack(actionOf(1));
        if (way == 2) rooms.cutOff(1);
        if (way == 3) room->object().destroy();
        // IsDestroy() comes first, so that `room` isn't touched once its object is gone.
        ASSERT_TRUE(comesTrue([this] { return NLRoomManager::IsDestroy() || !room->Connected; }));
        if (way != 3) return;
        // The new manager knows neither the ports nor this listener. Without them the next visit
        // could not connect, or would wait in vain for SYS_GAME_START.
        room = NLRoomManager::I();
        room->SetServerDetail("127.0.0.1", doors.controlPort(), doors.actionPort());
        room->syncHandlerEvent.add([this](const NLMessagePack& pack) { heard.push_back(pack); });
    };
    for (int i = 0; i < 4; ++i) visit(i); // the first ones also open what stays for all
    ASSERT_TRUE(comesTrue([this] { return rooms.players().empty(); }));
    const size_t sockets = entriesOf("/proc/self/fd"), threads = entriesOf("/proc/self/task");
    for (int i = 0; i < 100; ++i) visit(i % 4);
    EXPECT_TRUE(comesTrue([&] { return rooms.players().empty() && entriesOf("/proc/self/fd") == sockets; }))
        << entriesOf("/proc/self/fd") - sockets;
    EXPECT_EQ(entriesOf("/proc/self/task"), threads);
}

TEST_F(ThroughSockets, ACrowdAtTheDoorLocksNobodyOut)
{
    using namespace boost::asio;
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    // Leaves room for about twenty more descriptors. The hard limit stays as it was, so the soft
    // one can be raised again below.
    const rlimit few{entriesOf("/proc/self/fd") + 20, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &few);
    {
        io_context io;
        std::vector<ip::tcp::socket> crowd;
        const ip::tcp::endpoint door(ip::address_v4::loopback(), uint16_t(doors.controlPort()));
        // The system completes these connections before anybody accepts them, so the loop goes on
        // until this process has no descriptor left for another socket.
        for (boost::system::error_code isFull; !isFull;) crowd.emplace_back(io).connect(door, isFull);
        doors.poll(); // none of them can come in
    }
    // The block above has closed the crowd. The door must still accept newcomers after it had no
    // descriptor for the earlier ones.
    setrlimit(RLIMIT_NOFILE, &usual);
    room->ConnectToServer();
    EXPECT_TRUE(comesTrue([this] { return room->Connected; }));
}

TEST(WebDoor, SendsAwayWebPagesAndWhoDoesNotListen)
{
    using namespace boost::asio;
    std::unique_ptr<Line> line;
    WebDoor door(0, [&](std::unique_ptr<Line> visitor, auto&) { line = std::move(visitor); });
    io_context io;
    const auto come = [&](const std::string& fields) {
        ip::tcp::socket visitor(io);
        visitor.connect({ip::address_v4::loopback(), uint16_t(door.port())});
        write(visitor, buffer("GET / HTTP/1.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                              "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n" +
                              fields + "\r\n"));
        return visitor;
    };
    // The first visitor names the web page it comes from. The second has a host that merely begins
    // like the local address, which a comparison of the beginning would let through.
    for (const char* fields :
         {"Host: 127.0.0.1\r\nOrigin: http://anywhere.example\r\n", "Host: 127.0.0.1.example:80\r\n"}) {
        ip::tcp::socket page = come(fields);
        // A socket becomes readable when an answer arrives or the other side closes. The door runs
        // on this same thread, so it gets its turn between waits of 1 ms.
        for (pollfd closed{page.native_handle(), POLLIN, 0}; poll(&closed, 1, 1) == 0;) door.poll();
        EXPECT_FALSE(line) << fields;
    }

    const ip::tcp::socket visitor = come("Host: 127.0.0.1:80\r\n");
    while (!line) door.poll();
    // The visitor never reads, so what is sent piles up, 1 MiB a turn. The line must close before
    // 40 of them; the bound of 100 ends the loop if it doesn't.
    int megabytes = 0;
    for (; megabytes < 100 && line->poll().isOpen; ++megabytes) {
        line->send(std::string(1 << 20, 'x'));
        door.poll();
    }
    EXPECT_LT(megabytes, 40);
}
