/*
 * Plays the arena and compares rank, coins, history and limits on the server with what the screens
 * show. A fight leads from an opponent's card to the team page, which challenge() opens, then
 * through Team/Go to a result in state().PvpShowBattleResult. Two tests leave the screens aside
 * and check teamOf() and the attack command directly. One test plays without a server; the others
 * log in first.
 */
#include "rivals_test.h"

#include "game/account/battles/pvp_battle_result.h"
#include "game/net/commands/pvp_commands.h"
#include "game/net/sending.h"
#include "game/team/party.h"
#include "server/world/teams.h"

struct Arena : Rivals {
    // Its machines, in their order.
    static std::vector<int> unitsOf(const PvpTeamDetail& team)
    {
        std::vector<int> units;
        // Keeps the order of the seats, so comparing two such lists also catches machines that
        // changed places.
        for (const PvpTeamUnitSlot& unit : team.m_TeamList) units.push_back(unit.CharInfoId);
        return units;
    }
    void challenge(const std::string& card)
    {
        // The arena screen must be open already. A failed ASSERT ends this method but not the test
        // that called it.
        press(card);
        ASSERT_TRUE(arrives("ColiseumTeamPanel"));
        engine.run(0.5);
    }
};

TEST_F(Arena, TheTeamThatIsSentFightsAndTheNewRankShows)
{
    enterOnline();
    openScreen("ColiseumPanel");
    savePicture("arena");
    // Taken before the fight, as the rank expected afterwards is counted from it.
    const int code = ::player().FriendCode, rank = server.realm.placeOf(code);
    EXPECT_EQ(text("Mine/Rank"), std::to_string(rank));

    press("Mine/Team");
    ASSERT_TRUE(arrives("ColiseumTeamPanel"));
    engine.run(0.5);
    press("Team/Best");
    savePicture("arena_defence");
    press("Team/Go");
    ASSERT_TRUE(arrives("ColiseumPanel"));
    const std::vector<int> saved = me().lineUps["Arena"].units;
    // Seats without a machine hold no positive number, so this counts the filled ones.
    EXPECT_EQ(std::ranges::count_if(saved, [](int unit) { return unit > 0; }), 8) << "as many as his level allows";
    engine.run(1);

    challenge("Others/Three");
    savePicture("arena_attack_empty");
    // The defence saved above does not carry over: the attacking team starts empty and is refused
    // until Team/Best fills it.
    press("Team/Go");
    expectNotice(say(PopupText::NO_PARTY));
    press("Team/Best");
    savePicture("arena_attack");
    player.tap("Row/DuelPair/Ours/Open/Out"); // takes the first machine out of the team
    engine.run(0.2);
    // Read before the fight starts and compared with the team in the result, so the change made by
    // hand must have reached the server. Eight machines less the one taken out leaves seven.
    const std::vector<int> sent = unitsOf(*state().PvpAttackTeam);
    EXPECT_EQ(sent.size(), 7u);
    const int coins = account().GetItemQty(GameConfig::PVP_POINT_ITEMID);
    player.tap("Team/Go");
    ASSERT_TRUE(waitFor([] { return bool(state().PvpShowBattleResult); }, 3));
    EXPECT_EQ(unitsOf(state().PvpShowBattleResult->m_AttackTeam), sent);

    // The result is there within seconds, but the fight is still played out on the screen, hence
    // the long wait.
    ASSERT_TRUE(waitFor([] { return sees(say(UILabelText::COINS_WON)); }, 240));
    engine.run(2);
    press("Coliseum/Leave");
    waitForHub();
    ASSERT_TRUE(arrives("ColiseumPanel"));
    engine.run(2);
    savePicture("arena_rest");
    EXPECT_EQ(server.realm.placeOf(code), rank - 1);
    EXPECT_EQ(text("Mine/Rank"), std::to_string(rank - 1));
    // A win pays 5 coins for each machine sent, here 5 * 7 = 35.
    EXPECT_EQ(text("Mine/Coins"), std::to_string(coins + 5 * int(sent.size())));
    // Right after a fight another attack is refused; the 30 seconds run further down let that
    // pause end.
    press("Others/One");
    expectNotice(say(PopupText::ARENA_REST));
    press("Mine/Fights");
    savePicture("arena_history");
    EXPECT_TRUE(sees(say(UIText::ATTACK_WON)));
    EXPECT_FALSE(sees(say(UIText::DEFENCE_BROKEN))) << "he has lost no place";
    press("History/Box/Close");
    engine.run(30);
    challenge("Others/One"); // the pause after a fight is over
}

TEST_F(Arena, WithoutAServerTheTeamStaysAndEveryFightIsWon)
{
    enterAlone();
    openScreen("ColiseumPanel");
    EXPECT_TRUE(sees(say(UILabelText::NOBODY_DEFENDS)));
    press("Mine/Team");
    ASSERT_TRUE(arrives("ColiseumTeamPanel"));
    engine.run(0.5);
    press("Team/Best");
    press("Team/Go");
    ASSERT_TRUE(arrives("ColiseumPanel"));
    // The hint was there before a team was saved. That it is gone shows that the team is kept
    // without a server.
    EXPECT_FALSE(sees(say(UILabelText::NOBODY_DEFENDS)));
    engine.run(0.5);
    savePicture("arena_alone");
    challenge("Others/Two");
    press("Team/Best");
    player.tap("Team/Go");
    ASSERT_TRUE(waitFor([] { return bool(state().PvpShowBattleResult); }, 3));
    // The list holds three turns, so index 2 is the last one.
    EXPECT_EQ(state().PvpShowBattleResult->m_BattleTurnList.size(), 3u);
    EXPECT_EQ(state().PvpShowBattleResult->m_BattleTurnList[2].DamageReceive, 1000);
}

TEST_F(Arena, MoreAttacksCostCoinsAndAreLimited)
{
    enterOnline();
    openScreen("ColiseumPanel");
    press("Head/More");
    expectNotice(say(PopupText::PLAYS_STILL_LEFT));
    // This is the server's row, while ::today() is the game's own copy. Both are set below,
    // because the game refuses by its copy and the server decides by its row. The local name hides
    // the function, hence the :: in front.
    Row& today = me().record("PlayerDailyInfo");
    ::today().PvpBattleRemainCount = 0;
    today.set("PvpBattleRemainCount", 0);
    ::today().PvpBattleResetRemainCount = 0;
    press("Others/One");
    // Neither attacks nor refills are left, so nothing is offered for sale.
    expectNotice(say(PopupText::NO_PLAYS_FOR_SALE));
    ::today().PvpBattleResetRemainCount = 1;
    today.set("PvpBattleResetRemainCount", 1);
    ::player().Pibocoin = 49;
    press("Head/More");
    EXPECT_TRUE(sees(say(PopupText::REFILL_PLAYS, 50, ARENA_FIGHTS_A_DAY)));
    agree();
    // 49 is one short of the price of 50. The offer still appears, and the refusal comes after he
    // has agreed.
    expectNotice(say(PopupText::PIBO_SHORT));
    ::player().Pibocoin = 50;
    press("Head/More");
    ::today().PvpBattleRemainCount = 5; // it strikes three before he answers
    // The count changed while the question was open, so it has to be checked again on agreeing.
    // Only the game's copy was changed, so the refusal comes from the game.
    agree();
    expectNotice(say(PopupText::PLAYS_STILL_LEFT));
    ::today().PvpBattleRemainCount = 0;
    // Refuses this one command. The purse holds exactly 50, so the second try below can succeed
    // only if the refused one cost nothing.
    server.troubles.push_back({.command = "PvpAction rechargePvpCount", .code = 501});
    press("Head/More");
    agree();
    expectNotice(say(PopupText::CANT_DO_THAT));
    press("Head/More");
    agree();
    ASSERT_TRUE(waitFor([] { return text("Head/Left") == "5"; }, 3));

    // The ranking has changed meanwhile, so the server refuses.
    challenge("Others/One");
    press("Team/Best");
    server.troubles.push_back({.command = "PvpAction startPvpBattle", .code = 533});
    player.tap("Team/Go");
    goWithoutPilots();
    ASSERT_TRUE(waitFor([] { return sees(say(PopupText::OPPONENT_MOVED_ON)); }, 3));
    engine.run(0.5);
    agree();
    // Agreeing to the notice leads back to the ranking instead of leaving him on the team page.
    EXPECT_TRUE(arrives("ColiseumPanel"));
}

TEST_F(Arena, NobodySitsInTwoSeats)
{
    enterOnline();
    const auto party = account().GetCurrentPartyInfo();
    const int best = party->LeaderCharInfoId, other = party->MemberOneCharInfoId, pilot = party->LeaderPilotInfoId;
    // The second seat repeats a machine and is dropped, so the third machine moves up to index 1.
    // Its pilot already sits in the first seat, so it goes without one, which is 0.
    const Team team = teamOf(me(), {{best, best, other}, {pilot, pilot, pilot}, 0});
    ASSERT_EQ(team.fighters.size(), 2u);
    EXPECT_EQ(team.fighters[0].pilot, pilot);
    EXPECT_EQ(team.fighters[1].unit, other);
    EXPECT_EQ(team.fighters[1].pilot, 0);
}

TEST_F(Arena, TheServerCountsMachinesAndMinutes)
{
    enterOnline();
    // Fills every seat of the command, more than the level allows, and hands the finished command
    // back so that the caller can read failed() or result().
    const auto attack = [&](int whom) {
        Sending<CmdPvpActionAttack> go;
        go->TargetFriendCode = whom;
        for (size_t seat = 0; seat < go->CharInfoIds.size(); ++seat)
            go->CharInfoIds[seat] = unitsForDuels()[seat]->CharInfoId;
        go.send();
        EXPECT_TRUE(waitFor([&] { return go.done(); }, 3));
        return go;
    };
    const int neighbour = server.realm.neighbours().front().friendCode;
    auto first = attack(neighbour);
    ASSERT_FALSE(first.failed());
    EXPECT_EQ(first.result().m_BattleResult->m_AttackTeam.m_TeamList.size(), 8u) << "as many as his level allows";
    EXPECT_TRUE(attack(neighbour).failed()) << "he rests";
    // One second more than the pause of 30, so the next attack is accepted.
    engine.run(31);
    Account& bella = server.realm.player("friend", "Bella");
    EXPECT_FALSE(attack(bella.own("FriendCode")).failed());

    // The fight is in both players' histories; a new player has no other entries.
    ASSERT_EQ(bella.histories["Arena"].size(), 1u);
    EXPECT_EQ(bella.histories["Arena"][0]["TargetName"].text(), ::player().Nickname);
    EXPECT_EQ(bella.histories["Arena"][0]["IsAttacker"].text(), "0");
    EXPECT_GE(bella.histories["Arena"][0]["LeaderUnit"]["Star"].as<int>(), 1) << "without stars he seems to have all";
    server.realm.newbies = true;
    Sending<CmdPvpGetDetail> arena;
    arena.send();
    EXPECT_TRUE(waitFor([&] { return arena.done(); }, 3));
    // The two accepted attacks; the one refused during the pause leaves no entry.
    EXPECT_EQ(arena.result().m_BattleHistory.size(), 2u);
}

// When the server refuses, the screen closes, also if it was reopened while it still faded out.
TEST_F(Arena, WithoutAnAnswerTheScreenGoes)
{
    enterOnline();
    server.troubles.push_back({.command = "PvpAction getPvpDetail", .code = 533});
    UIMiddlePanel::Instance()->ShowFadePanelByName("ColiseumPanel");
    EXPECT_TRUE(arrives("IndexPanel"));
}
