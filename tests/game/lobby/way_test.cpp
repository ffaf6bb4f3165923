/*
 * Follows the player from the lobby through matching or a private room up to the loading scene,
 * and back again when something fails. The scripted room plays the server, so each test decides
 * which answers come, in which order, and which stay out. The helpers share one sequence: the
 * token is answered first, then a room is hosted, joined or matched, then the members tell of
 * themselves. The line must be held when a battle loads and released when the player is back in
 * the lobby.
 */
#include "lobby_test.h"

#include "engine/input/input.h"
#include "texts/UILabelText.h"

using enum NLHandlerType;

namespace {
class Way : public LobbyTest {
protected:
    void SetUp() override
    {
        enterOnline();
        openLobby();
    }

    // Press and release each get a frame of their own, so the game can see both.
    void strike(const char* key)
    {
        for (const bool isDown : {true, false}) {
            input().pressKey(key, isDown);
            frame();
        }
    }
    // The server lets the player in.
    void answerToken()
    {
        // Here FrameIndex carries the game's version and Para1 the player's id; the wait also
        // drops older messages.
        const auto token = hears(SYS_PLAYER_TOKEN);
        ASSERT_TRUE(token);
        EXPECT_EQ(token->FrameIndex, GameConfig::BundleVersion);
        EXPECT_EQ(token->Para1, account().playerInfo.Id);
        room.says(SYS_PLAYER_TOKEN_ACK, 7);
    }
    void openRoom()
    {
        player.tap("Lobby/Go/Friends");
        engine.run(1);
        player.tap("Setting/Box/Open");
        answerToken();
        EXPECT_TRUE(hears(SYS_PLAYER_ROOM_HOST));
        // Place 1 is the host's, and 1077 is the number of the room.
        room.says(SYS_PLAYER_ROOM_HOST_ACK, 1, 1077);
        ASSERT_TRUE(arrives("NetworkRoomPanel"));
    }
    // What the player tells of himself comes back to him, and two others tell of themselves.
    void meetOthers(int self, bool areReady)
    {
        // Takes the player's own message and sends its nested packet back unchanged, as the game
        // gets its own entry from the server as well. Self is 1 for a host and 2 for a guest;
        // Korrin takes the other of the two places and Meliva takes 3.
        const auto me = hears(SYS_PLAYER_ROOM_SYNC_INFO_ACK);
        ASSERT_TRUE(me && me->nested<NLPlayerInfo>());
        EXPECT_EQ(me->Para1, self);
        EXPECT_EQ(me->nested<NLPlayerInfo>()->playerName, account().playerInfo.Nickname);
        room.says(SYS_PLAYER_ROOM_SYNC_INFO_ACK, self, 0, me->NestedPacket);
        room.says(SYS_PLAYER_ROOM_SYNC_INFO_ACK, self == 1 ? 2 : 1, 0, member("Korrin", 1004, 2001, areReady));
        room.says(SYS_PLAYER_ROOM_SYNC_INFO_ACK, 3, 0, member("Meliva", 1009, 2002, areReady));
        engine.run(0.2);
    }
    void expectLaunch()
    {
        const auto graphics = Graphics::offscreen(1280, 720);
        EXPECT_TRUE(waitFor([&] {
            return sees("Korrin") && sees("Meliva") && sees(literalText(account().playerInfo.Nickname));
        })) << "a name is no markup";
        // The names have to be seen before the loading scene opens, so the order of these two
        // waits matters.
        EXPECT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); }));
        EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, server.realm.coopStage());
        EXPECT_TRUE(NLRoomManager::I()->Connected) << "the battle needs it";
        keepPicture("lobby_loading");
    }
};
}

TEST_F(Way, StrangersAreMatchedAndGoIntoAFight)
{
    savePicture("lobby_lobby");
    player.tap("Lobby/Go/Match");
    answerToken();
    const auto request = hears(SYS_PLAYER_ROOM_AUTO);
    ASSERT_TRUE(request);
    // The request carries the player's level and stage, and the leader's strength in FrameIndex.
    EXPECT_EQ(request->Para1, account().playerInfo.Level);
    EXPECT_EQ(request->Para2, server.realm.coopStage());
    EXPECT_GT(request->FrameIndex, 0) << "how strong his leader is";
    room.says(SYS_PLAYER_ROOM_AUTO_ACK);
    EXPECT_TRUE(waitFor([&] { return sees(say(UIText::WAITED_SECONDS, 2)); }));
    savePicture("lobby_match");
    room.says(SYS_PLAYER_ROOM_JOIN_ACK, 2, 12);
    meetOthers(2, false);
    // Nobody taps a ready button here: after a match the game reports ready by itself, with its
    // place 2 and a 1 for ready.
    const auto ready = hears(SYS_PLAYER_ROOM_READY);
    EXPECT_TRUE(ready && ready->Para1 == 2 && ready->Para2 == 1);
    savePicture("lobby_ready");
    room.says(SYS_PLAYER_ROOM_START);
    expectLaunch();
}

TEST_F(Way, WhateverGoesWrongLeadsBackToTheLobby)
{
    const auto joinMatch = [&] {
        answerToken();
        hears(SYS_PLAYER_ROOM_AUTO);
        room.says(SYS_PLAYER_ROOM_AUTO_ACK);
        EXPECT_TRUE(waitFor([&] { return sees(say(UIText::WAITED_SECONDS, 0)); }));
    };
    // Stops with the player alone in the room, so the game waits for members who don't come.
    const auto findRoom = [&] {
        joinMatch();
        room.says(SYS_PLAYER_ROOM_JOIN_ACK, 2, 12);
        EXPECT_TRUE(hears(SYS_PLAYER_ROOM_SYNC_INFO));
    };
    const auto stopsAt = [](const char* step) { return say(UIText::COOP_NOT_CONNECTED, step); };
    const struct {
        const char* what;
        std::function<void()> happens;
        std::string notice; // empty if the player has cancelled
    } TROUBLES[] = {
        {"nobody answers", [&] { room.isAway = true; }, stopsAt("CONNECTION_ERROR")},
        {"the server hangs up",
         [&] {
             joinMatch();
             room.hangUp();
         },
         stopsAt("CONNECTION_ERROR")},
        {"a room is refused",
         [&] {
             joinMatch();
             // Room number 0 in the answer means that the place was not given.
             room.says(SYS_PLAYER_ROOM_JOIN_ACK, 2, 0);
         },
         stopsAt("CONNECTION_ERROR")},
        {"he gives up",
         [&] {
             // The token is heard but left unanswered, so the player cancels while the connection
             // is still being made.
             EXPECT_TRUE(hears(SYS_PLAYER_TOKEN));
             engine.run(0.5);
             player.tap("ConfirmPanel/Box/Buttons/Red");
         }},
        {"he tires of waiting",
         [&] {
             joinMatch();
             engine.run(0.5);
             player.tap("MatchPopup/Box/Cancel");
         }},
        {"the game is put away",
         [&] {
             joinMatch();
             device.setPaused(true);
             frame();
             device.setPaused(false);
         }},
        {"too few come", findRoom, stopsAt("MATCH_MAKING_SYNC")},
        {"the start never comes",
         [&] {
             joinMatch();
             // Everybody is there and ready, but no start message follows, which has its own
             // notice.
             room.says(SYS_PLAYER_ROOM_JOIN_ACK, 2, 12);
             meetOthers(2, true);
         },
         say(UIText::COOP_NO_START)},
    };
    for (const auto& [what, happens, notice] : TROUBLES) {
        SCOPED_TRACE(what);
        // The first row makes the room unreachable; without this reset the later rows would fail
        // to connect too.
        room.isAway = false;
        player.tap("Lobby/Go/Match");
        happens();
        // The server must not fall silent meanwhile.
        for (int second = 0; second < 25 && !notice.empty() && !sees(notice); ++second) {
            engine.run(1);
            // Asking first matters: after a hang-up there is no line left to speak on.
            if (room.isCalled()) room.says(SYS_PLAYER_PING);
        }
        if (notice.empty()) engine.run(1);
        // A popup must be open exactly when a notice is expected, so a cancelled attempt may leave
        // none behind.
        EXPECT_EQ(PopupPanel::Instance()->IsAnyPopupDispay(), !notice.empty());
        if (!notice.empty()) expectNotice(notice);
        EXPECT_FALSE(room.isCalled());
        EXPECT_EQ(device.screenSleep, -2);
    }
}

TEST_F(Way, AGuestOfARoomSaysWhenHeIsReady)
{
    player.tap("Lobby/Go/Friends");
    ASSERT_TRUE(waitFor([&] { return sees(say(UIText::PLAY_WITH_FRIENDS)); }));
    engine.run(0.5);
    savePicture("lobby_choice");
    player.tap("Setting/Box/Number");
    player.type("x");
    player.tap("Setting/Box/Enter");
    expectNotice(say(UIText::NO_SUCH_ROOM));

    // Somebody else was faster.
    const auto enter = [&](int answer) {
        player.tap("Setting/Box/Number");
        // Clears what an earlier try left in the field, at most the four digits of 1077; a
        // backspace too many does no harm.
        for (int i = 0; i < 5; ++i) strike("Backspace");
        player.type("1077");
        strike("Return");
        strike("Return"); // one press too many
        answerToken();
        const auto join = hears(SYS_PLAYER_ROOM_JOIN);
        EXPECT_TRUE(join && join->Para2 == 1077);
        // The second Return must not have sent another request.
        EXPECT_FALSE(room.hears(SYS_PLAYER_ROOM_JOIN));
        room.says(SYS_PLAYER_ROOM_JOIN_ACK, 2, answer);
    };
    // The same entry is tried twice: answer 0 refuses it, answer 1077 opens the room.
    enter(0);
    expectNotice(say(UIText::COOP_JOIN_FAILED));
    enter(1077);
    ASSERT_TRUE(arrives("NetworkRoomPanel"));
    meetOthers(2, false);
    EXPECT_TRUE(sees("ID:1077") && sees("Korrin") && !sees(say(UILabelText::CALL_GUILD)));
    savePicture("lobby_guest");

    player.tap("Foot/Ready");
    const auto ready = hears(SYS_PLAYER_ROOM_READY);
    EXPECT_TRUE(ready && ready->Para1 == 2 && ready->Para2 == 1);
    EXPECT_TRUE(Player::find("Seats/Two/Ready").isActive()) << "without an echo of the server";

    // A guest who leaves just empties his place, but when place 1 leaves, the host is gone and the
    // room closes.
    room.says(SYS_PLAYER_LEAVE, 3);
    EXPECT_TRUE(waitFor([&] { return !sees("Meliva"); }));
    room.says(SYS_PLAYER_LEAVE, 1);
    expectNotice(say(PopupText::COOP_ROOM_CLOSED));
    EXPECT_TRUE(arrives("NetworkLobbyAutoPanel"));
    EXPECT_FALSE(room.isCalled());
}

TEST_F(Way, AHostStartsWhenEverybodyIsReady)
{
    openRoom();
    // The host is still alone, so the tap brings a notice and no request.
    player.tap("Foot/Start");
    expectNotice(say(PopupText::COOP_NEEDS_THREE));
    player.tap("Foot/Guild");
    expectNotice(say(PopupText::COOP_GUILD_CALLED));

    meetOthers(1, false);
    player.tap("Foot/Start");
    engine.run(0.5);
    EXPECT_FALSE(room.hears(SYS_PLAYER_ROOM_START)) << "two are not ready";
    // Places 2 and 3 report ready one by one; with both, the same button sends the request.
    room.says(SYS_PLAYER_ROOM_READY, 2, 1);
    room.says(SYS_PLAYER_ROOM_READY, 3, 1);
    engine.run(0.2);
    savePicture("lobby_host");
    player.tap("Foot/Start");
    EXPECT_TRUE(hears(SYS_PLAYER_ROOM_START));
    // The request has gone out but the server hasn't answered, so the room must still be on
    // screen.
    player.tap("Foot/Rules");
    engine.run(0.5);
    EXPECT_TRUE(arrived("NetworkRoomPanel")) << "the start is the server's";
    room.says(SYS_PLAYER_ROOM_START);
    expectLaunch();
}

TEST_F(Way, WhoLeavesARoomOrLosesItIsBackInTheLobby)
{
    const struct {
        const char* what;
        std::function<void()> leaves;
        // Left out in the first two rows and therefore false: whoever leaves by choice gets no
        // notice.
        bool isTold;
    } WAYS[] = {
        {"the button", [&] { player.tap("Foot/Leave"); }},
        {"the bar", [&] { player.tap("TitleBar/Back"); }},
        {"the line", [&] { room.hangUp(); }, true},
    };
    for (const auto& [what, leaves, isTold] : WAYS) {
        SCOPED_TRACE(what);
        // Each round starts in the lobby and relies on the one before having come back there.
        openRoom();
        leaves();
        if (isTold) expectNotice(say(UIText::COOP_NOT_CONNECTED, "CONNECTION_ERROR"));
        EXPECT_TRUE(arrives("NetworkLobbyAutoPanel"));
        // Leaves time for a late popup to appear before its absence is checked.
        engine.run(0.5);
        EXPECT_FALSE(room.isCalled());
        EXPECT_FALSE(PopupPanel::Instance()->IsAnyPopupDispay());
    }
}
