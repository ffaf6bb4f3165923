/*
 * Plays whole matches against the server's real room code, with simulated guests in the other
 * places. The fixture enters the lobby, then directs new lines to the server's rooms. From there
 * comesTrue drives engine, rooms and guests in step, while answer lets the guests react to what
 * they receive.
 */
#include "lobby_test.h"

#include "engine/time/clocks.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "server/rooms/room_guest.h"

using enum NLHandlerType;

// The same, with the server that the game is played against.

namespace {
class Together : public LobbyTest {
protected:
    void SetUp() override
    {
        enterOnline();
        openLobby();
        // Takes the place of the handler that the scripted room set up when the fixture was built,
        // so room is not used in these tests.
        device.server.serveLines([this](const std::string& address) { return server.rooms.connect(address); });
    }
    // Moves game, rooms and guests by the same fixed length until the condition holds or the time
    // is up. The condition is checked before the first step, so one that already holds costs no
    // time. A condition that is always false makes it a plain wait.
    template<class Condition>
    bool comesTrue(Condition holds, double seconds = 10)
    {
        for (double passed = 0; passed < seconds && !holds(); passed += clocks().fixedLength()) {
            engine.step(clocks().fixedLength());
            server.rooms.step(clocks().fixedLength());
            for (const auto& guest : guests)
                for (const NLMessagePack& pack : guest->step(clocks().fixedLength())) answer(*guest, pack);
        }
        return holds();
    }
    // They do what the game does: show themselves in the room, and load when it starts.
    void answer(RoomGuest& guest, const NLMessagePack& pack)
    {
        if (pack.MsgType == SYS_PLAYER_ROOM_JOIN_ACK || pack.MsgType == SYS_PLAYER_ROOM_HOST_ACK) {
            guest.introduce(member("Guest " + std::to_string(guest.index), 1004, 2001, true));
            guest.say(NLMessagePack(SYS_PLAYER_ROOM_READY, guest.index, 1));
        }
        if (pack.MsgType == SYS_PLAYER_ROOM_START) guest.say(NLMessagePack(SYS_PLAYER_ROOM_LOADED));
    }
    void comeGuests(int count, const NLMessagePack& wish)
    {
        for (; count > 0; --count) {
            RoomGuest& guest = *guests.emplace_back(std::make_unique<RoomGuest>(server.rooms));
            // A guest has to be let in and have a sender id before he can wish for anything. The
            // reference stays good while the vector grows, because it holds pointers.
            ASSERT_TRUE(comesTrue([&] { return guest.senderId > 0; }));
            guest.say(wish);
        }
    }
    // Needs at least one guest, as it asks the first whether he is fighting too.
    bool fightBegins()
    {
        return comesTrue(
            [&] { return engine.scenes().isOpen("Tarvex_NetBattleScene") && guests.front()->isFighting(); }, 60);
    }

    std::vector<std::unique_ptr<RoomGuest>> guests;
};
}

TEST_F(Together, FriendsMeetInARoomFightAndComeBack)
{
    player.tap("Lobby/Go/Friends");
    ASSERT_TRUE(comesTrue([] { return sees(say(UIText::PLAY_WITH_FRIENDS)); }));
    comesTrue([] { return false; }, 0.5);
    player.tap("Setting/Box/Open");
    ASSERT_TRUE(comesTrue([] { return arrived("NetworkRoomPanel"); }));
    // The room number is known by now because the room panel has opened. The player holds place 1,
    // so the guests become 2 and 3.
    comeGuests(2, NLMessagePack(SYS_PLAYER_ROOM_JOIN, 0, NLRoomManager::I()->m_RoomId));
    ASSERT_TRUE(comesTrue([] { return sees("Guest 2") && sees("Guest 3"); }));
    comesTrue([] { return false; }, 0.5);
    player.tap("Foot/Start");
    ASSERT_TRUE(fightBegins());

    comesTrue([] { return false; }, 6); // he is told what it is about
    player.tap("Controls/Pause");
    comesTrue([] { return false; }, 0.5);
    player.tap("PauseMenu/Box/Ways/Leave");
    EXPECT_TRUE(comesTrue([] { return arrived("NetworkLobbyAutoPanel"); }, 30));
    const auto& rooms = server.rooms.rooms();
    // The host had place 1. Either the room is gone or that place is empty; the check for empty
    // comes first because begin() of an empty map must not be read.
    EXPECT_TRUE(comesTrue([&] { return rooms.empty() || !rooms.begin()->second.members.contains(1); }))
        << "he is still there";
}

TEST_F(Together, WhoeverComesLastFindsTheOthersAtOnce)
{
    // Level and stage, as the game itself sends them. Two guests wait already, so the player is
    // the third and the fight can begin.
    NLMessagePack wish(SYS_PLAYER_ROOM_AUTO, 30, server.realm.coopStage());
    comeGuests(2, wish);
    player.tap("Lobby/Go/Match");
    EXPECT_TRUE(fightBegins());
}
