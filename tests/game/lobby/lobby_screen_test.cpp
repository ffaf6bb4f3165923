/*
 * Tests the lobby screen up to the moment a room is asked for: refusals, the price of further
 * plays, the choice of a team, an invitation, and the game without a server. The tests write
 * straight into the live event and account data, tap buttons, and then look at the texts shown,
 * the account and the scripted room. A token message heard by the room proves that the player was
 * let through. Event times are set relative to the server clock, so the day of the run doesn't
 * matter.
 */
#include "lobby_test.h"

#include "game/account/server_clock.h"
#include "game/lobby/room_entry.h"

using enum NLHandlerType;

namespace {
class Lobby : public LobbyTest {
protected:
    // Hands out the game's own object and not a copy, so what a test writes here is what the lobby
    // reads.
    static CoopBattleEventData& event() { return *RuntimeDataManager::I()->CoopBattleEventData; }
    static std::string inHours(double hours) { return (serverTime() + Span::ofHours(hours)).text(); }
    // Sets the server's record and the game's own copy together; with just one changed, the two
    // would disagree on whether a play is left.
    void haveNoPlays()
    {
        server.realm.account(account().playerInfo.Id)->record("PlayerDailyInfo").set("CoopPlayRemainCount", 0);
        account().dailyStatusInfo.CoopPlayRemainCount = 0;
    }
    static int coins() { return account().playerInfo.Pibocoin; }
};
}

TEST_F(Lobby, WhoCannotGoIsToldWhyBeforeAnythingIsSentOrPaid)
{
    enterOnline();
    openLobby();
    // A copy on purpose: the loop writes it back after each tap, so a changed stage or time
    // doesn't leak into the next round.
    const CoopBattleEventData known = event();
    const int coinsAtFirst = coins();
    const struct {
        const char* what;
        std::function<void()> happens;
        std::string notice;
    } REFUSALS[] = {
        {"the server has none",
         [&] { server.troubles.push_back({.command = "Activity GetCoopStageDetail", .code = 550}); },
         say(PopupText::COOP_NO_EVENT)},
        {"another one has begun", [&] { event().StageId += 1; }, say(PopupText::SIGN_IN_AGAIN)},
        {"too early", [&] { event().TodayStartTime = inHours(1); }, say(PopupText::EVENT_NOT_STARTED)},
        {"too late", [&] { event().TodayEndTime = inHours(-0.5); }, say(PopupText::EVENT_OVER)},
        {"nobody leads", [&] { account().GetCurrentPartyInfo()->LeaderCharInfoId = 0; },
         say(PopupText::TEAM_WITHOUT_LEADER)},
        {"no plays, no coins",
         [&] {
             // The row before removed the leader and the loop restores just the event, so the
             // leader is put back here; otherwise that refusal could mask this one. 49 coins are
             // one short of the price of 50.
             account().GetCurrentPartyInfo()->LeaderCharInfoId = 1003;
             haveNoPlays();
             account().playerInfo.Pibocoin = 49;
         },
         say(PopupText::PIBO_SHORT_FOR_ENERGY)},
    };
    for (const auto& [what, happens, notice] : REFUSALS)
        for (const char* button : {"Go/Match", "Go/Friends"}) {
            SCOPED_TRACE(what);
            // Runs once per button, so the server's error is queued anew for the second one.
            happens();
            player.tap(button);
            expectNotice(notice);
            event() = known;
        }
    account().playerInfo.Pibocoin = coinsAtFirst;
    EXPECT_FALSE(room.isCalled());
}

TEST_F(Lobby, WhoWaitsThereForTheNextDaySeesItBegin)
{
    enterOnline();
    openLobby();
    event().TodayEndTime = inHours(-1);
    EXPECT_TRUE(waitFor([&] { return sees(say(PopupText::COOP_OVER_TODAY)); }));
    // The end moves from an hour ago to a day ahead while the screen stays open; the message has
    // to go without a tap.
    event().TodayEndTime = inHours(24);
    EXPECT_TRUE(waitFor([&] { return !sees(say(PopupText::COOP_OVER_TODAY)); }));
}

TEST_F(Lobby, EachFurtherPlayOfADayCostsMore)
{
    enterOnline();
    haveNoPlays();
    openLobby();
    const int before = coins();
    player.tap("Go/Match");
    ASSERT_TRUE(waitFor([&] { return sees(say(PopupText::COOP_PRICE, 50)); }));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_TRUE(hears(SYS_PLAYER_TOKEN)) << "with the play he goes on";
    EXPECT_EQ(before - coins(), 50);
    engine.run(0.5);
    // Red gives up the search for a room. The play just bought stays with the account and counts
    // towards the 2 below.
    player.tap("ConfirmPanel/Box/Buttons/Red");
    engine.run(0.5);

    player.tap("Plays/More");
    ASSERT_TRUE(waitFor([&] { return sees(say(PopupText::COOP_PRICE, 100)); }));
    engine.run(0.5);
    // The second purchase fails once. After the notice, 0 + 1 + 1 = 2 plays and 50 + 100 = 150
    // coins show that it still came through and was paid once.
    server.troubles.push_back({.command = "PiboExchange piboCoinToCoopPlayCount", .code = 550});
    player.tap("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(waitFor([&] { return sees(say(PopupText::REQUEST_FAILED)); }));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_TRUE(waitFor([&] { return account().dailyStatusInfo.CoopPlayRemainCount == 2; }));
    EXPECT_EQ(before - coins(), 150);
    EXPECT_TRUE(waitFor([&] { return sees("2</color>/3") || sees("2/3"); }));
}

TEST_F(Lobby, AnotherTeamBecomesThePlayersOwnWhenHeGoes)
{
    enterOnline();
    openLobby();
    // Labels count from 1. The loop sees 2 to 5, then Next wraps to 1 and Previous wraps back to
    // 5.
    for (int team = 1; team < 5; ++team) {
        player.tap("Team/Next");
        EXPECT_TRUE(sees(say(UIText::TEAM) + std::to_string(team + 1)));
    }
    player.tap("Team/Next");
    EXPECT_TRUE(sees(say(UIText::TEAM) + "1"));
    player.tap("Team/Previous");
    EXPECT_TRUE(sees(say(UIText::TEAM) + "5"));
    player.tap("Team/Next");
    player.tap("Team/Next");
    // Two taps led from 5 over 1 to 2, yet the account still holds group 0: looking through the
    // teams stores nothing.
    EXPECT_EQ(account().playerInfo.PartyGroupId, 0);

    // Its leader's face leads to where teams are put together.
    player.tap("Go/Team/Leader");
    ASSERT_TRUE(arrives("PartyPanel"));
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("NetworkLobbyAutoPanel"));
    // Team 2 was shown on leaving; the return starts again from the account's group 0, labelled 1.
    EXPECT_TRUE(sees(say(UIText::TEAM) + "1"));

    player.tap("Team/Next");
    player.tap("Go/Match");
    EXPECT_TRUE(hears(SYS_PLAYER_TOKEN));
    EXPECT_EQ(account().playerInfo.PartyGroupId, 1);
    EXPECT_EQ(server.realm.account(account().playerInfo.Id)->about("PlayerInfo").number("PartyGroupId"), 1);
}

TEST_F(Lobby, AnInvitationLeadsToTheRoomOnce)
{
    enterOnline();
    // Has to be set before the lobby opens, because the opening is what brings up the room number.
    UIMiddlePanel::Instance()
        ->object()
        .findChild("NetworkLobbyAutoPanel/Lobby")
        ->get<UINetworkLobbyAutoPanel>()
        ->m_defaultRoomId = 1077;
    openLobby();
    EXPECT_TRUE(waitFor([&] { return sees("1077"); }));
    engine.run(0.5);
    player.tap("Setting/Box/Close");
    engine.run(0.5);
    player.tap("Go/Friends");
    EXPECT_TRUE(waitFor([&] { return sees(say(UIText::ROOM_NUMBER)); }));
    EXPECT_FALSE(sees("1077"));
}

TEST_F(Lobby, WithoutAServerTheSameRulesHold)
{
    enterAlone();
    openLobby();
    player.tap("Go/Match");
    expectNotice(say(PopupText::EVENT_NOT_STARTED));
    savePicture("lobby_offline");

    event().TodayStartTime = inHours(-1);
    player.tap("Go/Match");
    expectNotice(say(PopupText::COOP_PRICE, 50)); // without a server nothing can be bought
    account().dailyStatusInfo.CoopPlayRemainCount = 1;
    player.tap("Team/Next");
    player.tap("Go/Match");
    EXPECT_TRUE(hears(SYS_PLAYER_TOKEN));
    EXPECT_EQ(account().playerInfo.PartyGroupId, 1);
}
