/*
 * Each test brings the server's realm into a known state, sends commands as the phone would, moves
 * the clock by hand and compares what came back or what lies in the mail. The fixture shares one
 * server, one clock (`phone.utc`) and a record of the letters each account has read. The usual
 * order is: let the accounts pass, set their scores or rows, drop old letters with post(), move
 * the clock, let them pass again, and look at post(). Prizes are compared as text, so the order of
 * the gifts counts as well as their amounts. Strings such as "520" or "503" are the codes with
 * which the server refuses.
 */
#include "with_server.h"

#include "game/account/shop_records.h"
#include "game/tables/gift_info.h"
#include "game/tables/guild_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "server/world/guild_life.h"
#include "server/world/timetable.h"
#include "texts/PopupText.h"

#include <numeric>

// The servers never take what they should not, pay what the card says, and lose nothing.

namespace {
// Adds to Rules what is needed for several accounts at once: more players, a running look at their
// mail, and a clock that goes both ways. Moving the clock alone settles nothing; an account must
// pass, or a request be sent, before prizes are looked for.
class Fairness : public Rules {
protected:
    // The name serves as key and as nickname, so a test that needs fresh accounts must use fresh
    // names. The account passes once at the start, so that what a first look brings doesn't mix
    // with what is tested later.
    Account& another(const std::string& name)
    {
        Account& account = server.realm.player(name, name);
        server.realm.pass(account);
        return account;
    }
    // Whatever letters have brought since the last look, as "CASH 0 500, ...".
    std::string post(Account& account)
    {
        std::string gifts;
        // An account that was not looked at before has 0 in m_Read, so the first call tells of
        // each letter it holds. Tests therefore call post() once and drop the result before the
        // step that they want to measure.
        for (const auto& [id, mail] : account.rows("PlayerMailInfo"))
            if (id > m_Read[account.id])
                gifts += (gifts.empty() ? "" : ", ") + mail.text("ResourceType") + " " + mail.text("ResourceId") + " " +
                         mail.text("Qty");
        // Takes the number of the last letter written, not the last one found in the box. Asking
        // twice in a row gives an empty text the second time, so a result that is needed twice has
        // to be kept.
        m_Read[account.id] = account.notes.number("LastLetter");
        return gifts;
    }
    // Takes parts of a minute, too: 0.5 adds 30 seconds. Negative values set the clock back, as
    // wait(-10) does by 600 seconds.
    void wait(double minutes) { phone.utc += std::chrono::seconds(int64_t(minutes * 60)); }
    // To the next moment of this time in China.
    void waitUntil(int hour, int minute)
    {
        while (server.realm.clock().hour() != hour || server.realm.clock().minute() != minute) wait(1);
    }
    // The commands can't be deduced from the arguments, so callers name both types. `best` is the
    // coins of the first place, from which those of the others are reckoned.
    template<class Start, class Finish>
    void fightLongerThanTheRound(const char* name, int best);

private:
    // By account id, the number of the last letter that post() has seen.
    std::map<int, int> m_Read;
};
}

// Four kinds of fight are begun, and each is reported as the three others before it is reported as
// itself. That makes twelve refusals and four successes.
TEST_F(Fairness, AReportCountsOnlyForTheKindOfFightThatWasBegun)
{
    waitForBosses();
    // The stage for fighting together changes with the day, so it is read only after the clock has
    // been moved to the bosses.
    const int road = 10101, coop = server.realm.coopStage();
    // The kinds are compared as std::string, because comparing two `const char*` would compare
    // addresses and not letters.
    const auto begin = [&](const char* kind) {
        const auto tellIt = [&](const auto& start) {
            EXPECT_EQ(send(start), "ok") << kind;
            return start->Result().BattleRecordId;
        };
        if (kind == std::string("boss")) return tellIt(std::make_shared<CmdStartWorldBossFight>());
        if (kind == std::string("event")) return tellIt(std::make_shared<CmdStartSpecialEventStageBattle>());
        if (kind == std::string("room"))
            return tellIt(asked<CmdStartCoopStage>([&](auto& data) { data.StageId = coop; }));
        return tellIt(asked<CmdStartStage>([&](auto& data) { data.StageId = road; }));
    };
    const auto tell = [&](const char* kind, uint32_t battle) {
        const auto which = [&](auto& data) {
            data.BattleRecordId = battle;
            // Only some of these commands have a StageId. Where there is one it gets the stage
            // that the account itself holds, so that the kind of fight is what is told wrongly.
            if constexpr (requires { data.StageId; }) data.StageId = mine().stage;
        };
        if (kind == std::string("boss")) return send(asked<CmdFinishWorldBossFight>(which));
        if (kind == std::string("event")) return send(asked<CmdFinishSpecialEventStageBattle>(which));
        if (kind == std::string("room")) return send(asked<CmdFinishCoopFight>(which));
        return send(asked<CmdWinStage>(which));
    };
    for (const char* begun : {"road", "boss", "event", "room"}) {
        const uint32_t battle = begin(begun);
        for (const char* told : {"road", "boss", "event", "room"}) {
            if (told == std::string(begun)) continue;
            EXPECT_EQ(tell(told, battle), "520") << begun << " told as " << told;
        }
        // The same battle number is used after three refusals. A refusal that closed the battle
        // would make this last report fail.
        EXPECT_EQ(tell(begun, battle), "ok") << begun;
    }
}

// Long texts and long lists are refused with 503 as a whole; they are not cut to size. The text
// has 10,001 characters, though hardly any of them would be seen, so a limit on what is visible
// wouldn't stop it.
TEST_F(Fairness, NobodyMakesOthersReadOrReckonWithoutEnd)
{
    const std::string endless = "a" + std::string(10'000, '<'); // a screen counts only the letter
    std::vector<int> crowd(5'000);
    std::iota(crowd.begin(), crowd.end(), 1);
    EXPECT_EQ(send(asked<CmdGuildSendMessage>([&](auto& data) { data.Message = endless; })), "503");
    // The name is short enough, so it is the description that has to be refused.
    EXPECT_EQ(send(asked<CmdGuildEditDetail>([&](auto& data) { data.GuildName = "x", data.GuildDesc = endless; })),
              "503");
    EXPECT_EQ(send(asked<CmdPvpSetDefendTeam>([&](auto& data) { data.CharInfoIds = crowd; })), "503");
    // AutoCreatePlayer asks the server to make the account while signing in. The name must be
    // judged before that, or a refused login would leave an account behind.
    const auto newcomer = std::make_shared<CmdX72GLogin>();
    newcomer->Data().uId = "newcomer", newcomer->Data().AutoCreatePlayer = 1, newcomer->Data().Nickname = endless;
    EXPECT_EQ(send(newcomer), "503");
    // Accounts are kept under the name of the login command followed by the user's id.
    EXPECT_FALSE(server.realm.hasPlayer("X72GLoginnewcomer"));
}

TEST_F(Fairness, WhoComesBackTooLateHasFoughtForNoRound)
{
    waitForBosses();
    const Contest& boss = contestOf("WorldBoss");
    const auto start = std::make_shared<CmdStartWorldBossFight>();
    ASSERT_EQ(send(start), "ok");
    const int round = boss.round(server.realm).number;
    // The loop below stops at the first later round that is open. These sixteen minutes come
    // before it, so that the player returns later than somebody who is back at the next opening,
    // whose blows would still count.
    wait(16);
    while (boss.round(server.realm).number == round || !boss.isOn(server.realm)) wait(1);
    EXPECT_EQ(send(asked<CmdFinishWorldBossFight>(
                  [&](auto& data) { data.BattleRecordId = start->Result().BattleRecordId, data.DamageDeal = 1000; })),
              "520");
    // The refused 1000 points must not slip into the score of the round that is open now, either.
    EXPECT_EQ(mine().notes.number("WorldBossScore"), 0);
}

TEST_F(Fairness, OnlyOneIsFirstWhoeverLooksInBeforeTheOthers)
{
    Account &first = another("Lin"), &second = another("Mo");
    waitForBosses();
    // Passing brings the notes of an account to the present round and clears the score of an
    // earlier one. Scores are therefore set after it; set before, they could be settled or lost
    // with the old round.
    server.realm.pass(first);
    server.realm.pass(second);
    // Both scores are very high, so that the neighbours stay behind and the two are first and
    // second.
    for (const char* score : {"WorldBossScore", "WorldBossSeasonScore"})
        first.notes.set(score, 900'000'000), second.notes.set(score, 800'000'000);
    post(first), post(second);
    wait(15);
    // The first is settled completely before the second looks in. If places were reckoned from the
    // scores as they stand at each look, the second would find the first's score gone and be first
    // as well.
    server.realm.pass(first);
    server.realm.pass(second);
    // The second place brings half of the first: 80 / 2 = 40 coins and 16000 / 2 = 8000 cash.
    EXPECT_EQ(post(first), "PIBOCOIN 0 80, CASH 0 16000");
    EXPECT_EQ(post(second), "PIBOCOIN 0 40, CASH 0 8000");
    wait(7 * 24 * 60);
    server.realm.pass(first);
    server.realm.pass(second);
    // Looked for within the text, since a week brings other letters beside the one for the season.
    EXPECT_NE(post(first).find("CHAR_SHARD 1064 60"), std::string::npos) << "the season is his";
    EXPECT_EQ(post(second).find("CHAR_SHARD 1064 60"), std::string::npos);
}

// Two players have fought when the round ends, the third is still fighting. `best` is what the first place pays.
template<class Start, class Finish>
void Fairness::fightLongerThanTheRound(const char* name, int best)
{
    // The same checks run for three contests; the trace tells which one a failure belongs to.
    SCOPED_TRACE(name);
    const Contest& contest = contestOf(name);
    // The contest's name is part of the players' names, so each run has accounts without scores or
    // letters from the run before.
    Account &early = another(std::string("Lin ") + name), &other = another(std::string("Mo ") + name);
    // The coins are `best` divided by the place in whole numbers: 80 gives 80, 40 and 26. The
    // comma at the end of the text keeps 40 from being found in 400. As post() reads the letters,
    // each payment can be asked for only once.
    const auto isPaid = [&](Account& account, int place) { // the guild's quest may have paid him, too
        return post(account).find("PIBOCOIN 0 " + std::to_string(best / place) + ",") != std::string::npos;
    };
    const auto pass = [&] { server.realm.pass(early), server.realm.pass(other); };
    const auto begin = [&] { // shortly before the end of a round in which all three are on one side
        // Only the faction war has sides, and they depend on the friend code and the round.
        // Elsewhere all get 0, so that the condition below holds at once.
        const auto side = [&](const Account& one) {
            return name == std::string("FactionWar") ? sideOf(one.friendCode(), contest.round(server.realm).number) : 0;
        };
        // Waits first and asks afterwards, until four fifths of an open round are gone and the
        // sides agree. For the faction war this may skip several rounds.
        do wait(1);
        while (!contest.isOn(server.realm) || contest.progress(server.realm) < 0.8 || side(early) != side(mine()) ||
               side(other) != side(mine()));
        // Passing comes before the scores, because it would settle or clear what was noted for an
        // earlier round.
        pass();
        early.notes.set(contest.note("Score"), 900'000), other.notes.set(contest.note("Score"), 800'000);
        mine().notes.set("FactionWarJoined", contest.round(server.realm).number);
        mine().lineUps["FactionWar"] = {{1003}, {}};
        const auto start = std::make_shared<Start>();
        EXPECT_EQ(send(start), "ok");
        // Letters about earlier rounds are dropped here, so that later checks see only what this
        // round pays.
        post(early), post(other), post(mine());
        return start->Result().BattleRecordId;
    };

    const uint32_t battle = begin();
    // `round` is read once when the loop begins; the loop then waits minute by minute until the
    // contest has another number.
    for (const int round = contest.round(server.realm).number; contest.round(server.realm).number == round;) wait(1);
    pass();
    // Both have passed after the end and have nothing, because the unfinished fight of the third
    // could still change their places.
    EXPECT_EQ(post(early) + post(other), "") << "nobody knows his place yet";
    early.notes.set(contest.note("Score"), 7); // he fights on
    // The outcome of the old round must come out right without what the realm has kept in
    // `closed`.
    server.realm.closed.clear();               // as after a restart
    // The blow has to lift him above 900,000 and 800,000, which moves the other two to the second
    // and third place.
    EXPECT_EQ(send(asked<Finish>([&](auto& data) { data.BattleRecordId = battle, data.DamageDeal = 10'000'000; })),
              "ok");
    // Only the two others pass here. The third must have his letter from sending his report.
    pass();
    EXPECT_TRUE(isPaid(mine(), 1) && isPaid(early, 2) && isPaid(other, 3));
    EXPECT_EQ(early.notes.number(contest.note("Score")), 7) << "that is for the next time";

    // This time the number of the battle is thrown away and no report follows. After some minutes
    // the places must be given without him, so the two others move up to first and second.
    begin(); // and is not heard of again
    for (int minute = 0; minute < 15; ++minute) wait(1), pass();
    EXPECT_TRUE(isPaid(early, 1) && isPaid(other, 2)) << "nobody is held up for ever";
}

// The three runs share one realm and one clock, so each begins later than the one before. The
// numbers are the coins of the first place in each contest.
TEST_F(Fairness, EachPlaceIsPaidOnceThoughSomebodyFightsLongerThanTheRound)
{
    fightLongerThanTheRound<CmdStartWorldBossFight, CmdFinishWorldBossFight>("WorldBoss", 80);
    fightLongerThanTheRound<CmdStartXServerBossFight, CmdFinishXServerBossFight>("XServerBoss", 150);
    fightLongerThanTheRound<CmdStartFactionWarFight, CmdFinishFactionWarFight>("FactionWar", 100);
}

TEST_F(Fairness, AClockThatIsSetBackByMinutesTakesNobodysScore)
{
    Account& early = another("Lin");
    const Contest& boss = contestOf("XServerBoss");
    while (!boss.isOn(server.realm) || boss.progress(server.realm) > 0.2) wait(1);
    server.realm.pass(early);
    early.notes.set("XServerBossScore", 900'000);
    // A fight without a report holds back the payment, so the round is still unsettled while the
    // clock jumps.
    ASSERT_EQ(send(std::make_shared<CmdStartXServerBossFight>()), "ok"); // so that places are still open
    post(early);
    // At most a fifth of the round was gone. The clock goes ten minutes back, returns to where it
    // was and then goes thirty minutes on, and the account passes at each stop. None of these
    // looks may take the step back for a new round and clear the score.
    for (const double minutes : {-10, 10, 30}) wait(minutes), server.realm.pass(early);
    EXPECT_TRUE(post(early).starts_with("PIBOCOIN 0 150,"));
}

TEST_F(Fairness, TheBossOfSeveralServersPaysThePlaceThatIsShown)
{
    waitForBosses();
    const Contest& boss = contestOf("XServerBoss");
    server.realm.pass(mine());
    // A middling score, meant to end behind the first three but within the first ten, where one
    // prize serves for several places.
    mine().notes.set("XServerBossScore", 5600);
    while (boss.isOn(server.realm)) wait(1);
    // The letters are dropped after the round has ended and before anything is sent, so the prize
    // must come with the request for the board.
    post(mine());
    const auto board = std::make_shared<CmdGetXServerBossPlayerRank>();
    ASSERT_EQ(send(board), "ok");
    // The board counts from 0 and prizes from 1, so a rank of 3 is shown as the fourth place.
    const int place = board->Result().PlayerRank + 1;
    ASSERT_TRUE(place > 3 && place <= 10) << place;
    // Found at position 0, so the prize for the place is the first thing in the new letters.
    EXPECT_EQ(post(mine()).find("PIBOCOIN 0 30, CASH 0 6000"), 0u) << place;
}

// The master lets the same player in and sends him away twice. Only the first time may bring the
// welcome gift, or two friends could repeat it at will.
TEST_F(Fairness, NobodyJoinsAndLeavesAGuildForItsLetters)
{
    Account& friendly = another("Lin");
    const int code = friendly.own("FriendCode");
    ASSERT_EQ(send(std::make_shared<CmdGuildGetDetail>()), "ok");
    Guild& guild = *server.realm.guildOf(mine());
    // With a friend code guildOf() gives the number of the guild, and 0 for none. He is taken out
    // of the members directly, so that no letter is written about it.
    if (const int other = server.realm.guildOf(code)) server.realm.guilds[other].members.erase(code);
    post(friendly);
    for (const char* brought : {"ITEM 3035 5, CASH 0 500", ""}) {
        // The request is written into the guild by hand, by friend code and time, because the
        // phone here belongs to the master and not to him.
        guild.requests[code] = server.realm.now();
        EXPECT_EQ(
            send(asked<CmdGuildResponseRequest>([&](auto& data) { data.TargetFriendCode = code, data.IsAccept = 1; })),
            "ok");
        EXPECT_EQ(send(asked<CmdGuildKickMember>([&](auto& data) { data.TargetFriendCode = code; })), "ok");
        EXPECT_EQ(post(friendly), brought);
    }
    // One level below the limit, so that 574 must come from the level.
    mine().record("PlayerInfo").set("Level", GameConfig::GUILD_RESOURCES_LEVEL_LIMIT - 1);
    EXPECT_EQ(send(asked<CmdGuildSupplyStart>([](auto& data) { data.SupplyTypeId = 1, data.CharInfoIdA = 1003; })),
              "574");
}

// Dates are written with the month in front, so that no text tells which one is later.
TEST_F(Fairness, WhoStaysAwayFindsThePrizesOfOneWeek)
{
    Account &here = another("Lin"), &away = another("Mo");
    // Both have paid the same amount, so any difference between them comes from who looks in and
    // who doesn't.
    for (Account* account : {&here, &away}) account->record("PlayerStatusInfo").set("AccumulatePaymentCount", 900'000);
    post(away);
    std::string first;
    // Only `here` passes, yet after the first week there are letters for `away`, too: the week is
    // settled for both. In the three weeks after that only the one who looks in goes on getting
    // prizes.
    for (int week = 0; week < 4; ++week) {
        wait(7 * 24 * 60);
        server.realm.pass(here);
        if (week == 0) first = post(away);
        EXPECT_FALSE(post(here).empty()) << week;
    }
    EXPECT_FALSE(first.empty());
    EXPECT_EQ(post(away), "");
}

TEST_F(Fairness, NeighboursStrikeTheBossesOfTheFrontThatSuitThem)
{
    while (roundOf("GuildFront", server.realm.now()).phase != 1) wait(0.5);
    wait(25);
    // Lets the neighbours do what they would have done in these 25 minutes; the damage is read
    // right after it.
    liveOn(server.realm);
    int most = 0;
    for (const auto& [id, guild] : server.realm.guilds)
        for (size_t boss = 0; boss < guild.damage.size(); ++boss)
            for (const auto& [code, dealt] : guild.damage[boss]) {
                // Holds both ways: teams with at least the points recommended for boss 3 strike
                // bosses from index 3 on, and weaker teams strike only 0 to 2.
                EXPECT_EQ(boss >= 3, server.realm.teamWith(code).points() >= frontStage(3).recommandBattlePoint);
                most = std::max(most, dealt);
            }
    // Checks the hardest single total, so that the neighbours' share can't shrink to something
    // that any first blow would beat.
    EXPECT_GT(most, frontStage(3).bossMaxHP / 10) << "whoever leads has to fight for it";
}

TEST_F(Fairness, LettersComeWithoutTheirPages)
{
    constexpr int MACHINE = 1188; // a UR machine, whose five stars an event pays for
    Account& me = mine();
    // Asks only for the mail and never opens the page of an event or a guild. Whatever prizes are
    // due must be found on the way by this request.
    const auto look = [&] {
        EXPECT_EQ(send(std::make_shared<CmdGetMailOverview>()), "ok"); // as the home screen does
        return post(me);
    };
    look();
    me.give({{"CHAR", MACHINE, 1}});
    // The stars are set directly in the row, so there is no upgrade command that could have sent
    // the letter.
    me.row("PlayerUnitInfo", MACHINE).set("Star", 5);
    EXPECT_NE(look(), "");
    EXPECT_EQ(look(), "");

    while (roundOf("GuildFront", server.realm.now()).phase != GUILD_EVENT_ON) wait(0.5);
    look();
    // Nine bosses in three groups of three, each with two beaten and the last at 1. The player
    // himself doesn't strike, so one of the neighbours must clear the path during the ten minutes.
    server.realm.guildOf(me)->bosses = {0, 0, 1, 0, 0, 1, 0, 0, 1}; // whoever strikes now clears a path
    std::string chests;
    for (int minute = 0; minute < 10; ++minute, wait(1)) chests += look();
    EXPECT_NE(chests.find("ITEM 3035"), chests.npos) << chests;
}

// The same hour is lived through twice. The first end of the quest pays all chests; the second
// must remember that they were paid, although the guild has the points again.
TEST_F(Fairness, AClockThatIsSetBackByAnHourBringsNoChestsOfTheGuildQuestAgain)
{
    const std::string cash = "CASH 0 65000"; // of all chests
    for (const bool isFirst : {true, false}) {
        ASSERT_EQ(send(std::make_shared<CmdGuildGetActivityDetail>()), "ok");
        // Replaces the points of the whole guild, so the player alone has reached all chests.
        server.realm.guildOf(mine())->questPoints = {{mine().own("FriendCode"), 100'000}};
        post(mine());
        wait(60);
        ASSERT_EQ(send(std::make_shared<CmdGuildGetActivityDetail>()), "ok");
        // One comparison serves both turns: the cash must be there in the first and absent in the
        // second.
        EXPECT_EQ(post(mine()).find(cash) != std::string::npos, isFirst);
        wait(-60);
    }
}

TEST_F(Fairness, NeighboursDoAsMuchWhileNobodyLooks)
{
    GameServer unseen("");
    // liveOn() comes first, so that the guilds are there and up to date when he enters. Then he
    // leaves any guild he was put into, joins guild 1 and gets one point, the same in both realms.
    const auto join = [](Realm& realm) {
        Account& me = realm.player("Lin", "Lin");
        liveOn(realm);
        if (const int before = realm.guildOf(me.friendCode())) realm.guilds.at(before).members.erase(me.friendCode());
        enter(realm, realm.guilds.at(1), me.friendCode());
        realm.guilds.at(1).questPoints[me.friendCode()] = 1;
        return me.friendCode();
    };
    while (roundOf("GuildWar", server.realm.now()).phase != WAR) wait(0.5);
    for (GameServer* one : {&server, &unseen}) join(one->realm);
    // One realm is looked at after each of sixty minutes, the other once after the whole hour.
    // What neighbours do must therefore depend on the time and not on how often somebody asks.
    for (int minute = 0; minute < 60; ++minute) {
        wait(1);
        liveOn(server.realm);
    }
    liveOn(unseen.realm);
    const Guild &seen = server.realm.guilds.at(1), &other = unseen.realm.guilds.at(1);
    EXPECT_EQ(other.merit, seen.merit);
    EXPECT_EQ(other.questPoints, seen.questPoints);
    EXPECT_EQ(other.bosses, seen.bosses);
    // With one entry or none the comparisons above would prove little.
    EXPECT_GT(seen.merit.size(), 1u);
}

TEST_F(Fairness, TheTurnOfAYearShortensNothing)
{
    // Eleven days before the end of the year, so that both the card and the goods of two weeks run
    // into the next one.
    phone.utc = std::chrono::sys_days(std::chrono::year(2026) / 12 / 20);
    signIn();
    const auto card = asked<CmdExchangeItemmall>([](auto& data) { data.ItemmallId = 8; });
    EXPECT_EQ(send(card), "ok");
    // The second card is added to the end of the first: twice 30 days from 20 December lead to
    // about 18 February.
    EXPECT_EQ(send(card), "ok");
    const Date end = Date::parse(account().statusInfo.MonthCardAvailableTime);
    EXPECT_NEAR((end - server.realm.clock()).totalDays(), 60, 0.1);
    EXPECT_EQ(send(asked<CmdActivityBuyStarWarShop>([](auto& data) { data.ShopId = 8; })), "ok")
        << "one of those that are there for two weeks";
}

TEST_F(Fairness, AClockThatWasAheadKeepsNobodyWaitingUntilThatTime)
{
    const auto run = asked<CmdGuildSupplyStart>([](auto& data) { data.SupplyTypeId = 1, data.CharInfoIdA = 1003; });
    const auto home = asked<CmdGuildSupplyReceive>([](auto& data) { data.SupplyTypeId = 1; });
    const auto bonus = std::make_shared<CmdGuildStartActivityQuestBonus>();
    const auto present = std::make_shared<CmdActivityPickOnlinePresent>();
    // Opponents are asked for anew each time, so that the attack names somebody who is on the
    // present list.
    const auto duel = [&] {
        const auto detail = std::make_shared<CmdPvpGetDetail>();
        EXPECT_EQ(send(detail), "ok");
        return send(asked<CmdPvpActionAttack>([&](auto& data) {
            data.CharInfoIds = {1003}, data.TargetFriendCode = detail->Result().m_EnemyData[0].PlayerFriendCode;
        }));
    };
    // Eight hours and thirty days ahead: one error within about a day, one far beyond it.
    for (const double hours : {8, 30 * 24}) {
        wait(hours * 60);
        while (roundOf("GuildQuest", server.realm.now()).phase != GUILD_EVENT_ON) wait(0.5);
        ASSERT_EQ(send(run), "ok");
        ASSERT_EQ(send(bonus), "ok");
        ASSERT_EQ(send(present), "ok");
        ASSERT_EQ(duel(), "ok");
        // All four were begun at a time that now lies in the future. If the server waited for that
        // time, the player would be kept out for eight hours or a month; two hours must be enough.
        wait(-hours * 60);
        EXPECT_EQ(send(home), "503") << "not yet";
        wait(2 * 60);
        EXPECT_EQ(send(home), "ok");
        EXPECT_EQ(send(bonus), "ok");
        EXPECT_EQ(send(present), "ok");
        EXPECT_EQ(duel(), "ok");
    }
}

TEST_F(Fairness, AMonthThatWasOnlyOnTheClockIsNeitherWaitedForNorPaid)
{
    const double MONTH = 30 * 24 * 60;
    const auto chat = std::make_shared<CmdGetWorldMessage>();
    // Asks for the day after the last one taken, so a refusal comes from the time and not from a
    // wrong day.
    const auto takeGift = [&] {
        return send(asked<CmdActivityPickDayGift>(
            [&](auto& data) { data.Day = mine().about("PlayerStatusInfo").number("DayGiftPickCount") + 1; }));
    };
    const auto day = [&] { return mine().about("PlayerDailyInfo").number("ResetCount"); };
    // Counts the letters by how their text begins, in whichever of the two languages is in use.
    const auto rankingPrizes = [&] {
        return std::ranges::count_if(mine().rows("PlayerMailInfo"), [](const auto& letter) {
            return letter.second.text("DescContent").starts_with(words("排行榜的名次奖励", "Your ranking prize"));
        });
    };
    wait(MONTH);
    mine().record("PlayerInfo").set("Energy", 10);
    ASSERT_EQ(takeGift(), "ok");
    ASSERT_EQ(send(chat), "ok");
    const int before = day();
    const auto weeks = rankingPrizes();
    EXPECT_GT(weeks, 0);

    // Back to the day on which it began. The gift was taken a moment ago by any reckoning, so it
    // stays refused, and the weeks that now lie ahead must not be paid a second time.
    wait(-MONTH);
    EXPECT_EQ(takeGift(), "502") << "one a day";
    EXPECT_EQ(rankingPrizes(), weeks) << "none is over";
    const std::string last = server.realm.chat.back()[5];
    wait(24 * 60);
    EXPECT_EQ(takeGift(), "ok");
    // One day has passed, and the count of days goes up by one, as if the clock had not been
    // wrong.
    EXPECT_EQ(day(), before + 1);
    // It was set to 10 before, so energy must have come in again after the clock went back.
    EXPECT_GT(mine().own("Energy"), 50);
    ASSERT_EQ(send(chat), "ok");
    // The talk goes on, although the last message was written a month ahead of the clock.
    EXPECT_NE(server.realm.chat.back()[5], last);
}

TEST_F(Fairness, GoalsPayWhenTheyAreReached)
{
    post(mine());
    const auto fight = [&](int damage) {
        const auto start = std::make_shared<CmdStartSpecialEventStageBattle>();
        EXPECT_EQ(send(start), "ok");
        EXPECT_EQ(send(asked<CmdFinishSpecialEventStageBattle>([&](auto& data) {
                      data.BattleRecordId = start->Result().BattleRecordId, data.TotalDamage = damage;
                  })),
                  "ok");
        return post(mine());
    };
    // 6000 reaches the goal for a single fight. With 5000 more the sum is 11,000, which reaches
    // the goal for all fights; the last 1000 reach nothing new.
    EXPECT_EQ(fight(6000), "CASH 0 5000") << "for one fight";
    EXPECT_EQ(fight(5000), "CASH 0 10000") << "for both";
    EXPECT_EQ(fight(1000), "");

    const auto draw = asked<CmdTimedDrawEgg>([](auto& data) { data.TimedDrawEggId = 1, data.DrawCount = 10; });
    ASSERT_EQ(send(draw), "ok");
    EXPECT_EQ(post(mine()), "CASH 0 20000") << "for ten of his own";
    ASSERT_EQ(send(draw), "ok");
    EXPECT_EQ(post(mine()), "");

    // The others go on, so that one day he finds two thousand of all.
    const auto all = asked<CmdGetServerRecordSimple>([](auto&) {});
    waitUntil(3, 10);
    ASSERT_EQ(send(all), "ok");
    post(mine()); // from events of the day that is over
    // 23 hours and 40 minutes later, shortly before the same day of the server ends, so that the
    // others have had nearly all of it.
    waitUntil(2, 50);
    ASSERT_EQ(send(all), "ok");
    EXPECT_EQ(post(mine()), "PIBOCOIN 0 50");
    // Twenty hours back and twenty on lead to the same moment. A goal already paid must not be
    // reached anew on the way.
    for (const int hours : {-20, 20}) { // the clock was wrong for a while
        wait(hours * 60);
        ASSERT_EQ(send(all), "ok");
    }
    EXPECT_EQ(post(mine()), "");
}

TEST_F(Fairness, AnEventOfAStagePaysWhatItsMarkSays)
{
    const StageInfo& stage = *StaticResManager::GetInfoByID<StageInfo>(10110);
    constexpr int SHIP = 5001, CAPTAIN = 6001; // whose third habit adds 8 per cent at six stars
    mine().row("PlayerShipInfo", SHIP).set("EquippedShipCaptainInfoId", CAPTAIN);
    mine().row("PlayerShipCaptainInfo", CAPTAIN).set("Star", 6);
    const auto sweep =
        asked<CmdStartStageAuto>([](auto& data) { data.StageId = 10110, data.PlayCount = 10, data.ShipInfoId = SHIP; });
    ASSERT_EQ(send(sweep), "ok");
    std::set<int> found;
    for (const WinStageResult& run : sweep->Result().AutoStageResultArray) {
        // The mark promises double cash, while the experience below grows only through the
        // captain: a card with 50 would give 50 * 108 / 100 = 54.
        EXPECT_EQ(run.RewardCash, 2 * stage.rewardCash);
        EXPECT_EQ(run.RewardExp, stage.rewardExp * 108 / 100);
        EXPECT_EQ(run.RewardItemArray.size(), 3u) << "two as always, and one of the event's";
        for (const ResourceData& one : run.RewardItemArray) found.insert(one.ResourceId);
    }
    // Ten runs with one extra item each must have brought each item on the event's list at least
    // once.
    for (const EventStageDropData& extra : RuntimeDataManager::I()->EventStageDropDataList)
        EXPECT_TRUE(found.contains(extra.ResourceId)) << extra.ResourceId;

    constexpr int BY_NIGHT = 20110;
    // The night stages follow one another and a sweep needs a stage that was won, so all ten get a
    // win and three stars.
    for (int id = 20101; id <= BY_NIGHT; ++id)
        mine().row("PlayerStageInfo", id).set({{"WinCount", 1}, {"StarOne", 1}, {"StarTwo", 1}, {"StarThree", 1}});
    const auto night = asked<CmdStartStageAuto>([](auto& data) { data.StageId = BY_NIGHT, data.PlayCount = 1; });
    ASSERT_EQ(send(night), "ok");
    EXPECT_EQ(night->Result().AutoStageResultArray.at(0).RewardCash,
              2 * StaticResManager::GetInfoByID<StageInfo>(BY_NIGHT)->rewardCash);

    // The same stage is now fought by hand, since sweeping and winning are different commands and
    // must reckon the captain alike.
    const auto start = asked<CmdStartStage>([](auto& data) { data.StageId = 10110, data.ShipInfoId = SHIP; });
    ASSERT_EQ(send(start), "ok");
    const auto win = asked<CmdWinStage>(
        [&](auto& data) { data.BattleRecordId = start->Result().BattleRecordId, data.StageId = 10110; });
    ASSERT_EQ(send(win), "ok");
    EXPECT_EQ(win->Result().RewardExp, stage.rewardExp * 108 / 100) << "also when the ship has not struck";
}

TEST_F(Fairness, ANewVipLevelBringsItsGiftAndTakesNoTries)
{
    Account& lin = another("Lin");
    lin.record("PlayerInfo").set("AccumulateGoldcoin", 0);
    lin.record("PlayerInfo").set("VipLevel", 0);
    lin.notes.set("VipGifts", 0);
    // Just after the change of the day, so that passing fills the daily tries for a player without
    // a level.
    waitUntil(3, 1);
    server.realm.pass(lin);
    post(lin);
    const auto left = [&](const char* name) { return lin.about("PlayerDailyInfo").number(name); };
    ASSERT_EQ(left("StageStarWarPlayRemainCount"), 1);
    lin.record("PlayerDailyInfo").set("StageStarWarPlayRemainCount", 4); // three of them bought
    lin.record("PlayerDailyInfo").set("ExchangeCashRemainCount", 0);     // all used
    lin.record("PlayerInfo").set("AccumulateGoldcoin", 60);
    // Granted twice, so that the second call shows whether tries or gifts are added again.
    for (int time = 0; time < 2; ++time) server.realm.grantVip(lin);
    // Bought tries are above what the new level gives, and they must not be cut down to it.
    EXPECT_EQ(left("StageStarWarPlayRemainCount"), 4);
    EXPECT_EQ(left("ExchangeCashRemainCount"), 2) << "five with the new level, less the three";
    EXPECT_EQ(post(lin), "PIBOCOIN 0 60, ITEM 3027 20");
}

TEST_F(Fairness, WhoHasSignedInElsewhereDisturbsNobody)
{
    const auto buy = asked<CmdActivityBuyDayShop>([](auto& data) { data.ShopId = 1; });
    ASSERT_EQ(send(buy), "ok");
    // Keeps the request exactly as it was sent, so that it can be played again like a repetition
    // by the phone.
    const Request bought = phone.server.requests().back();
    const std::string reply = server.play(bought).body;
    std::string& token = ServerState::I()->loginToken;
    // The token is exchanged, which makes the next request look like one from an older sign-in.
    const std::string mine = std::exchange(token, "of another day");
    EXPECT_NE(send(std::make_shared<CmdGetRankInfo>()), "ok");
    token = mine;
    // The refused request must not push out the reply that was kept for the valid one. The
    // repeated purchase gets the same words and isn't carried out anew.
    EXPECT_EQ(server.play(bought).body, reply) << "the reply was lost on its way";
}

TEST_F(Fairness, AGuildLevelBringsWhatItsCardSays)
{
    const std::vector<GuildShopData>& goods = RuntimeDataManager::I()->GuildShopDataList;
    // The goods a level opens are all those that ask for that level or a lower one, so the count
    // on the card includes the earlier levels.
    for (const Ref<GuildLevelInfo>& level : StaticResManager::GetInfoList<GuildLevelInfo>())
        EXPECT_EQ(std::ranges::count_if(goods, [&](const auto& row) { return row.ReqGuildLevel <= level->guildLevel; }),
                  level->guildShopCount)
            << level->guildLevel;

    Guild& guild = *server.realm.guildOf(mine());
    ASSERT_EQ(send(std::make_shared<CmdGuildGetActivityDetail>()), "ok");
    guild.level = 10;
    guild.questPoints = {{mine().own("FriendCode"), 100}};
    const auto detail = std::make_shared<CmdGuildGetActivityDetail>();
    ASSERT_EQ(send(detail), "ok");
    // At level 10 the guild has 12 per cent more: 100 points are shown as 112.
    EXPECT_EQ(detail->Result().m_QuestSetting->GuildQuestPoint, 112);
}

// The screen that tells where something comes from sends players there.
TEST_F(Fairness, ShopsSellWhatIsSaidToBeFoundThere)
{
    std::set<std::pair<std::string, int>> sold;
    const auto note = [&](const char* shop, const Json& goods) {
        for (const Row& row : rowsOf(goods))
            if (row.text("ResourceType") == "ITEM") sold.emplace(shop, row.number("ResourceId"));
    };
    note("sorties", server.realm.activities()["StarWarShop"]["ItemList"]);
    // These two shops change their goods from deal to deal, so one shelf proves nothing. Raising
    // the note under the shop's name leads to the next deal.
    for (int deal = 0; deal < 10; ++deal) {
        const Json shops = server.realm.shops(mine());
        for (const char* shop : {"DayShop", "PvpShop"}) {
            note(shop, shops[shop]);
            mine().notes.add(shop, 1);
        }
    }
    for (const Ref<ItemInfo>& item : StaticResManager::GetInfoList<ItemInfo>()) {
        const int id = item->itemInfoId;
        if (id == 3029 || id == 3030 || id == 3034) continue; // one pays with them
        // Checked in one direction: what is said to be in a shop must be sold there, while a shop
        // may sell more than is said.
        for (const auto& [isSaid, shop] :
             {std::pair(item->showShop, "DayShop"), {item->showPvpShop, "PvpShop"}, {item->showStarWarShop, "sorties"}})
            EXPECT_TRUE(!isSaid || sold.contains({shop, id})) << item->DisplayName() << " at " << shop;
    }
}

TEST_F(Fairness, AFactionPaysWhatItsBossShows)
{
    waitForBosses();
    mine().lineUps["FactionWar"] = {{1003}, {}};
    const auto start = std::make_shared<CmdStartFactionWarFight>();
    ASSERT_EQ(send(start), "ok");
    // Adds up the counts of all missions for this kind of win, because which of them counts
    // depends on the player's title.
    const auto wins = [&] {
        int sum = 0;
        for (const Ref<DailyMissionInfo>& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
            if (mission->missionType == DailyMissionType::FACTION_WAR_WIN)
                sum += mine().find("PlayerDailyMissionInfo", mission->missionId)->number("CurCount");
        return sum;
    };
    const int before = wins();
    const auto finish = asked<CmdFinishFactionWarFight>(
        [&](auto& data) { data.BattleRecordId = start->Result().BattleRecordId, data.BossKilled = 1; });
    ASSERT_EQ(send(finish), "ok");
    const auto& shown = StaticResManager::GetInfoByID<StageInfo>(start->Result().StageId)->rewardRandomItems;
    const auto& paid = finish->Result().RewardItemArray;
    EXPECT_EQ(finish->Result().ScoreGain, 120) << "a fifth more for this machine";
    // Must be equal before the loop, which uses one index for both lists.
    ASSERT_EQ(paid.size(), shown.size());
    for (size_t place = 0; place < paid.size(); ++place) EXPECT_EQ(paid[place].ResourceId, shown[place].resourceId);
    EXPECT_GT(wins(), before) << "for the mission of his title";
}

TEST_F(Fairness, NobodySellsTriesForARoundThatIsOver)
{
    // The purchases are kept as functions, so that the same one can be made while the contest is
    // open and again when it's over.
    struct {
        const char* contest;
        std::function<std::string()> buy;
    } const SALES[] = {{"XServerBoss", [&] { return send(std::make_shared<CmdRechargeXServerBossEnergy>()); }},
                       {"XServerBoss", [&] { return send(std::make_shared<CmdGuildRecoverXServerBossEnergy>()); }},
                       {"FactionWar", [&] {
                            return send(asked<CmdExchangePibo>([](auto& data) {
                                data.RequestType = ExchangePiboData::ExchangeType::FACTIONWAR_ENERGY,
                                data.ExchangeCount = 1;
                            }));
                        }}};
    for (const auto& [name, buy] : SALES) {
        const Contest& contest = contestOf(name);
        while (!contest.isOn(server.realm)) wait(1);
        EXPECT_EQ(buy(), "ok") << name;
        while (contest.isOn(server.realm)) wait(1);
        // Read after the wait, so that coins which came in the meantime don't spoil the
        // comparison.
        const int coins = mine().own("Pibocoin");
        EXPECT_EQ(buy(), "612") << name;
        EXPECT_EQ(mine().own("Pibocoin"), coins);
    }
}

TEST_F(Fairness, AFightThatWasGivenUpKeepsNobodyFromTheNextRound)
{
    const Contest& boss = contestOf("XServerBoss");
    while (!boss.isOn(server.realm) || boss.progress(server.realm) < 0.9) wait(1);
    // Begun in the last tenth of the round and never reported.
    ASSERT_EQ(send(std::make_shared<CmdStartXServerBossFight>()), "ok");
    const int round = boss.round(server.realm).number;
    while (boss.round(server.realm).number == round) wait(1);
    const auto page = std::make_shared<CmdGetXServerBossPlayerDetail>();
    const auto buy = std::make_shared<CmdRechargeXServerBossEnergy>();
    ASSERT_EQ(send(page), "ok");
    // The tries of the new round must be full, with the one spent on the old fight back.
    EXPECT_EQ(page->Result().CurEnergy, boss.tries);
    ASSERT_EQ(send(buy), "ok");
    // One more than the full number: a bought try is added on top and not cut to the limit.
    EXPECT_EQ(buy->Result().CurEnergy, boss.tries + 1) << "and what he buys is not lost";
}

TEST_F(Fairness, TheServerJudgesTitlesEveryDay)
{
    Account& mine = this->mine();
    mine.record("PlayerInfo").set("RankExp", 2500);
    int lost = 0;
    for (const auto& one : StaticResManager::GetInfoList<DailyMissionInfo>()) {
        if (one->missionResetType != MissionResetType::RANK_TITLE) continue;
        // Odd missions are done and rewarded, even ones are not. Only the undone ones that his
        // 2500 points open to him count as loss.
        const bool isDone = one->missionId % 2;
        Row& row = mine.row("PlayerDailyMissionInfo", one->missionId);
        row.set("CurCount", isDone ? one->reqCount : 0);
        row.set("Rewarded", isDone);
        if (!isDone && one->minRankExpReq <= 2500) lost += one->rankExpFailDecay;
    }
    EXPECT_GT(lost, 0);
    // After 23 hours the day isn't judged yet; with the next 50 it is long over. Though about
    // three days have passed, the loss is taken once.
    wait(23 * 60);
    server.realm.pass(mine);
    EXPECT_EQ(mine.own("RankExp"), 2500);
    wait(50 * 60);
    server.realm.pass(mine);
    EXPECT_EQ(mine.own("RankExp"), 2500 - lost) << "once, however long he was away";
    EXPECT_FALSE(server.realm.hasCome(mine.about("PlayerInfo").text("NextRankRaiseTime")));
    // Missions with smaller ids don't belong to titles and may keep their reward; the others must
    // be open again.
    for (const auto& [id, row] : mine.rows("PlayerDailyMissionInfo"))
        EXPECT_TRUE(id < DailyMissionInfoRes::RANKTITLE_ID_START || row.number("Rewarded") == 0) << id;
}
