/*
 * Plays the plain lobby scene against the scripted room, first as a guest and then as a host. The
 * lobby calls the room on its own when the scene opens, and again after the host has left, so the
 * token exchange is run twice. Each step of the server is said by hand.
 */
#include "lobby_test.h"

#include "game/lobby/ui_network_lobby_panel.h"

using enum NLHandlerType;

// The lobby for developers of the rooms. It needs no account on a server.

TEST_F(LobbyTest, ThePlainLobbyCallsTheRoomsByItself)
{
    // Must be set before the scene opens, since the lobby begins its call right then.
    GameConfig::EnableOnlineMode = false;
    const auto comeIn = [&] {
        EXPECT_TRUE(hears(SYS_PLAYER_TOKEN));
        room.says(SYS_PLAYER_TOKEN_ACK, 7);
        engine.run(0.2);
    };
    openScene("Rooms");
    comeIn();

    player.tap("Buttons/Join");
    engine.run(0.5);
    player.tap("Input/Field");
    player.type("12a");
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    engine.run(0.5);
    EXPECT_FALSE(room.hears(SYS_PLAYER_ROOM_JOIN)) << "that is no number";

    player.tap("Buttons/Match");
    EXPECT_TRUE(hears(SYS_PLAYER_ROOM_AUTO));
    room.says(SYS_PLAYER_ROOM_AUTO_ACK);
    // The player gets place 3 in room 1077, and his ready message has to carry that 3 back.
    room.says(SYS_PLAYER_ROOM_JOIN_ACK, 3, 1077);
    auto ready = hears(SYS_PLAYER_ROOM_READY);
    EXPECT_TRUE(ready && ready->Para1 == 3 && ready->Para2 == 1) << "without being asked";
    // The name contains markup, which has to appear as plain letters. Places 3 and 1 are filled,
    // so place 2 stays hidden.
    room.says(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 3, 0, member("<size=90>Korrin", 1004, 2001, true));
    room.says(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 1, 0, member("Meliva", 1009, 2002));
    engine.run(0.2);
    EXPECT_TRUE(sees("1077") && sees(literalText("<size=90>Korrin")) && sees("Meliva"));
    EXPECT_TRUE(Player::find("Players/Player3/Ready").isActive());
    EXPECT_FALSE(Player::find("Players").findChild("Player2")->isActive()) << "nobody has that place";
    savePicture("lobby_plain");

    // When the host leaves, the room is closed and the lobby starts again.
    room.says(SYS_PLAYER_LEAVE, 1);
    expectNotice("Host Leave");
    comeIn();
    player.tap("Buttons/Host");
    EXPECT_TRUE(hears(SYS_PLAYER_ROOM_HOST));
    room.says(SYS_PLAYER_ROOM_HOST_ACK, 1, 1078);
    EXPECT_FALSE(room.hears(SYS_PLAYER_ROOM_READY));
    engine.run(0.2);
    player.tap("Buttons/Start");
    EXPECT_TRUE(hears(SYS_PLAYER_ROOM_START));
    // The tap merely asks for the start; the loading scene follows the server's own message.
    room.says(SYS_PLAYER_ROOM_START);
    EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); }));
    EXPECT_TRUE(NLRoomManager::I()->Connected);
}
