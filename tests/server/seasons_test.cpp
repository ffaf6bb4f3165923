/*
 * Lets days and weeks of events pass by moving phone.utc and checks that each prize is paid once,
 * by claim or by letter, even if the clock is set back. Moving the clock is half of a step:
 * somebody must then come, which passes the account through the realm and lets it settle what has
 * ended, for other accounts too. What was claimed and what was mailed are both summed up as
 * Things, so the two ways can be compared directly.
 */
#include "with_server.h"

#include "game/account/events/return_tracks.h"
#include "game/account/events/tier_activity.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "server/replies/replies.h"
#include "server/world/seasons.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

// Events of the event centre begin, end and return. A player who does everything can claim something each day, and gets
// the rest by mail.

namespace {
class Seasons : public WithServer {
protected:
    using Things = std::map<std::string, int>;

    Seasons() { server.realm.newbies = true; }

    Account& comes(const std::string& who)
    {
        // The same name leads to the same account each time. Tests keep the reference while others
        // come, so it must stay valid when accounts are added.
        Account& me = server.realm.player(who, who);
        server.realm.pass(me);
        return me;
    }
    void pay(Account& me, int sum)
    {
        // The new row's number is one more than the count of rows, so several payments on one day
        // stay apart: the first gets 1, the second 2.
        Row& recharge =
            me.row("DayShiftedGoldcoinRechargeList", int(me.rows("DayShiftedGoldcoinRechargeList").size()) + 1);
        recharge.set("Createon", server.realm.date());
        recharge.set("Rmb", sum);
    }
    // Pays, spends and wins as much as any event asks for.
    void doEverything(Account& me)
    {
        for (const int sum : {600, 3000, 6800, 9800, 64800}) pay(me, sum);
        // The login event is left out, so that its count grows by coming on different days and not
        // by a million at once.
        for (const TierActivity& event : TierActivity::all())
            if (!event.counted.deed.empty() && event.feature != Feature::ACCUMULATE_LOGIN)
                me.did(event.counted.deed, 1'000'000);
        for (const int stage : {10101, 10110})
            for (const char* wins : {"ActNormalModeDayWinCount", "ActHardModeDayWinCount"})
                me.row("PlayerStageInfo", stage).add(wins, 10);
    }
    static void add(Things& things, const Row& gift)
    {
        // Adds up by type and id, so it doesn't matter in how many pieces something came: 5 and 3
        // of one thing equal a single 8.
        things[gift.text("ResourceType") + " " + gift.text("ResourceId")] += gift.number("Qty");
    }
    // Each step of this event, as often as the server gives it.
    bool takes(Account& me, const std::string& event, const Json& prizes, Things& won)
    {
        bool hasTaken = false;
        // The first row of the prizes holds the column names. The first of them is also the field
        // by which a claim names its step.
        const std::string key = prizes[0][0].text();
        for (const Row& step : rowsOf(prizes)) {
            Turn turn{server.realm, me, "", object({{key, step.text(key)}})};
            try {
                // The claim is made before the loop begins, so a refusal adds nothing and leaves
                // hasTaken as it was. If several rows share a step, the claims after the first are
                // refused and it isn't counted again.
                for (const Row& gift : rowsOf(EVENT_CLAIMS.at("Activity reward" + event)(turn)["Resources"]))
                    add(won, gift);
                hasTaken = true;
            } catch (const Refusal&) {
            }
        }
        return hasTaken;
    }
    Things letters(const Account& me)
    {
        Things won;
        // Counts just letters that begin with these words; welcome gifts and other mail would
        // spoil the comparison with what was claimed.
        for (const auto& [id, letter] : me.rows("PlayerMailInfo"))
            if (letter.text("DescContent").starts_with(words("活动结束", "Over, with"))) add(won, letter);
        return won;
    }
};
}

TEST_F(Seasons, TwoMonthsBringSomethingNewEachDayAndNothingTwice)
{
    Things taken;
    std::map<std::string, int> idle; // for how many days a page has had nothing to claim
    for (int day = 0; day < 60; ++day, phone.utc += std::chrono::hours(24)) {
        Account &lin = comes("Lin"), &mo = comes("Mo"); // Mo never claims anything
        // Both do exactly the same, so whatever Lin claims in these weeks must reach Mo by mail.
        for (Account* one : {&lin, &mo}) doEverything(*one);
        const Json offers = server.realm.activities();
        int news = 0;
        for (size_t i = 0; i < offers.size(); ++i) {
            const std::string event = offers.key(i);
            const Json info = offers[i]["Info"];
            if (!EVENT_CLAIMS.contains("Activity reward" + event)) continue;
            const bool isThere = server.realm.isBetween(info["StartTime"].text(), info["EndTime"].text());
            // Claims are tried for events that aren't running as well, since those must be
            // refused.
            const bool hasTaken = takes(lin, event, offers[i]["Prizes"], taken);
            EXPECT_TRUE(isThere || !hasTaken) << event << " is over";
            news += hasTaken;
            // Counts days in a row on which the event runs but gives nothing, and starts again at
            // 0 after a claim or when the event is off. A third such day in a row fails the test.
            idle[event] = isThere && !hasTaken ? idle[event] + 1 : 0;
            EXPECT_LE(idle[event], 2) << event << " on day " << day;
        }
        EXPECT_GT(news, 0) << "on day " << day;
    }
    // Two weeks let the events that are still running end, so that the last letters are sent too.
    // Lin has claimed everything and gets none.
    phone.utc += std::chrono::hours(14 * 24);
    EXPECT_EQ(letters(comes("Lin")), Things());
    EXPECT_EQ(letters(comes("Mo")), taken);
}

TEST_F(Seasons, WhatIsPaidOnOneDayBringsItsPrizesTheNextInAWellStockedWorldToo)
{
    server.realm.newbies = false;
    comes("Mo").did("PAYMENT", 600);
    phone.utc += std::chrono::hours(24);
    const Account& mo = comes("Mo");
    // One matching letter is enough, whatever else is in the mailbox.
    EXPECT_TRUE(std::ranges::any_of(mo.rows("PlayerMailInfo"), [](const auto& letter) {
        return letter.second.text("DescContent").find(say(PanelTitleText::RECHARGE_TODAY)) != std::string::npos;
    }));
}

TEST_F(Seasons, StarsPayAnewInEachSeasonAlsoToWhoNeverLooks)
{
    const auto lettersOf = [](const Account& me) {
        return std::ranges::count_if(me.rows("PlayerMailInfo"), [](const auto& letter) {
            return letter.second.text("DescContent") ==
                   words("“UR养成”的奖励：星光闪闪的机甲！", "UR stars: what a sight! Here is your prize.");
        });
    };
    constexpr int MACHINE = 1188; // a UR machine, which pays once for its five stars
    for (const char* who : {"Lin", "Mo"}) {
        Account& me = comes(who);
        me.give({{"CHAR", MACHINE, 1}});
        me.row("PlayerUnitInfo", MACHINE).set("Star", 5);
    }
    for (int season = 1; season <= 2; ++season) {
        // The second look in the same season must not bring a second letter.
        for (int look = 0; look < 2; ++look) {
            Turn turn{server.realm, comes("Lin"), ""};
            CLAIM_REPLIES.at("Activity GetUnitStarRewardRecord")(turn);
        }
        EXPECT_EQ(lettersOf(comes("Lin")), season);
        // Mo never looks, so the prize of a season comes when the next one has begun: none in the
        // first, one in the second.
        EXPECT_EQ(lettersOf(comes("Mo")), season - 1);
        const double next = roundOf("UnitStarReward", server.realm.now()).next();
        // The cast drops the fraction, and the extra second makes up for it: with 99.7 s to go the
        // clock moves by 100 s, just past the start.
        phone.utc += std::chrono::seconds(int64_t(next - server.realm.now()) + 1);
    }
}

TEST_F(Seasons, TheEventFrontEndsWhenItSaysPaysItsPlacesAndBeginsAnew)
{
    const auto end = [&] {
        return server.realm.activities()["SpecialEventStage"]["SpecialEventTime"]["EndTime"].text();
    };
    const std::string said = end();
    Account& mo = comes("Mo");
    mo.noted(Feature::SPECIAL_EVENT_ACC_DAMAGE).set("RewardedFlag", 90'000'000); // nobody has more
    mo.notes.set("PaidAccDamage", 90'000'000);
    const auto damage = [&] { return mo.noted(Feature::SPECIAL_EVENT_ACC_DAMAGE).number("RewardedFlag"); };
    // Holds the count from the last visit before the end, so that the first visit after it can be
    // compared with this.
    size_t letters = mo.rows("PlayerMailInfo").size();
    for (; !server.realm.hasCome(said); phone.utc += std::chrono::hours(6)) {
        letters = comes("Mo").rows("PlayerMailInfo").size();
        // The announced end must not move while the event runs. Afterwards end() tells about the
        // next one, so the loop compares the clock with `said`.
        EXPECT_EQ(end(), said);
        EXPECT_EQ(damage(), 90'000'000);
    }
    // This visit settles the event, so it has to come before the two checks that the damage is
    // back to 0.
    EXPECT_GT(comes("Mo").rows("PlayerMailInfo").size(), letters);
    EXPECT_EQ(damage(), 0);
    EXPECT_EQ(mo.notes.number("PaidAccDamage"), 0);
}

TEST_F(Seasons, WhoPaidWhileTheClockWasAheadEarnsThatOnce)
{
    constexpr std::chrono::days AHEAD{10};
    phone.utc += AHEAD;
    Account& mo = comes("Mo");
    doEverything(mo);
    phone.utc -= AHEAD;
    // Lin's visit is enough for the realm to notice that the clock went back and to send Mo the
    // letters.
    comes("Lin");
    const Things once = letters(mo);
    EXPECT_FALSE(once.empty());
    // Nine days, one short of the day on which Mo paid. None of them may bring the same prizes
    // again.
    for (int day = 1; day < AHEAD.count(); ++day) phone.utc += std::chrono::days(1), comes("Lin");
    EXPECT_EQ(letters(mo), once);
}

TEST_F(Seasons, AClockThatIsSetBackWithinASeasonTakesNobodysPrizes)
{
    phone.utc += std::chrono::days(6); // to a Saturday
    Account& mo = comes("Mo");
    doEverything(mo);
    // Three days back from Saturday is still the same week, so this season goes on.
    phone.utc -= std::chrono::days(3), comes("Lin");
    const Things first = letters(mo);
    // After two weeks the season is over, and what Mo earned before the clock was set back must
    // have come by mail.
    phone.utc += std::chrono::days(14), comes("Lin");
    EXPECT_NE(letters(mo), first);
}

TEST_F(Seasons, AClockThatIsSetBackOverTheEndOfAWeekPaysNobodyTwice)
{
    Account& mo = comes("Mo");
    const double end = roundOf("WorldBossSeason", server.realm.now()).next();
    const auto lettersAt = [&](double minutes) {
        // Moves to so many minutes from the end, forwards or backwards, because the distance is
        // taken from the present time. From 10 minutes before to 1 minute after, it moves by 11
        // minutes.
        phone.utc += std::chrono::seconds(int64_t(end - server.realm.now() + minutes * 60));
        return comes("Mo").rows("PlayerMailInfo").size();
    };
    const size_t before = lettersAt(-10);
    doEverything(mo);
    const size_t once = lettersAt(1);
    EXPECT_GT(once, before);
    // The clock crosses the end three times, forwards, backwards and forwards again, but just the
    // first crossing may bring letters.
    EXPECT_EQ(lettersAt(-5), once);
    EXPECT_EQ(lettersAt(2), once);
}

TEST_F(Seasons, AClockThatWasHoursAheadOverTheNightPaysNothingTwiceAndTakesNoDay)
{
    const auto takes = [&](const std::string& event) {
        Things won;
        return this->takes(comes("Mo"), event, server.realm.activities()[event]["Prizes"], won);
    };
    const double monday = roundOf("AccumulateLogin", server.realm.now()).next();
    // Begins three hours before the new round. The loop goes 6 hours on, to three hours after its
    // start, and claims there again; then 5 hours back, to two hours before it.
    phone.utc += std::chrono::seconds(int64_t(monday - server.realm.now())) - std::chrono::hours(3);
    for (const int later : {6, -5}) {
        pay(comes("Mo"), 600);
        EXPECT_TRUE(takes("AccumulateLogin"));
        EXPECT_TRUE(takes("DayFirstRecharge"));
        EXPECT_TRUE(takes("DayContinueRecharge"));
        EXPECT_EQ(takes("DaySingleRecharge"), later > 0) << "once in three days";
        phone.utc += std::chrono::hours(later);
    }
    // Both days have been claimed by now, so neither the evening nor the following morning, 4
    // hours into the round, may pay again.
    for (const int later : {6, 24}) { // still the evening before, and the morning after
        for (const char* event : {"AccumulateLogin", "DayFirstRecharge", "DayContinueRecharge", "DaySingleRecharge"})
            EXPECT_FALSE(takes(event)) << event;
        phone.utc += std::chrono::hours(later);
    }
    for (int day = 2; day <= 7; ++day) {
        // The loop above has already moved on to the second day. Day 1 was claimed while the clock
        // was ahead and still counts, which is why the list below begins with 1.
        if (day > 2) phone.utc += std::chrono::days(1);
        EXPECT_TRUE(takes("AccumulateLogin")) << day;
    }
    EXPECT_EQ(comes("Mo").findNoted(Feature::ACCUMULATE_LOGIN)->text("RewardedFlag"), "1,2,3,4,5,6,7");
    EXPECT_EQ(letters(comes("Mo")), Things());
}

TEST_F(Seasons, AnEventThatIsMovedToOtherDaysLastsAsLongAsItSaid)
{
    const std::string event = "AccumulatePibocoinUsage";
    const auto goOn = [&] { phone.utc += std::chrono::days(1), comes("Lin"); };
    const auto isDue = [&] { return roundOf(event, server.realm.now()).phase == 0; };
    const auto sayings = [&](const char* when) { return server.realm.activities()[event]["Info"][when].text(); };
    Account& mo = comes("Mo");
    while (isDue()) goOn();
    // Two days of 86,400 s each, from the start of today.
    const double begin = Realm::beginOf(server.realm.day()), end = begin + 2 * 86400;
    server.realm.seasons[event] = {1, begin, end}; // it began by other days than those that are written now
    const Json prizes = server.realm.activities()[event]["Prizes"];
    // 50 is enough for the first step alone, whose prizes are collected in `left`. The login count
    // is set to 0 so that this other event sends no letter.
    comes("Mo").record("PlayerStatusInfo").set({{"AccumulatePibocoinUsageCount", 50}, {"AccumulateLoginCount", 0}});
    Things left;
    for (const Row& prize : rowsOf(prizes, "GroupId", 1)) add(left, prize);
    goOn();
    // The schedule says that the event isn't due, yet the recorded end still counts, and no letter
    // comes before it.
    EXPECT_EQ(sayings("EndTime"), Realm::dateAt(end));
    EXPECT_EQ(letters(mo), Things());
    goOn();
    EXPECT_EQ(letters(mo), left);

    // The next one comes when it is due, or at once if it would run already, and begins clean.
    mo.record("PlayerStatusInfo").set("AccumulatePibocoinUsageCount", 50);
    while (!isDue()) goOn();
    EXPECT_EQ(sayings("StartTime"), Realm::dateAt(roundOf(event, server.realm.now()).begin(0)));
    EXPECT_EQ(mo.about("PlayerStatusInfo").number("AccumulatePibocoinUsageCount"), 0);
    // Ends this run at the next midnight although the event is still due. The following one
    // therefore starts on that very day and not at the beginning of its round.
    server.realm.seasons[event] = {1, begin, Realm::beginOf(server.realm.day() + 1)};
    goOn();
    EXPECT_EQ(sayings("StartTime"), Realm::dateAt(Realm::beginOf(server.realm.day())));
    EXPECT_EQ(letters(mo), left);
}

TEST_F(Seasons, AClaimOnItsWayWhenTheEventEndsIsPaidOnce)
{
    const std::string event = "AccumulatePibocoinUsage";
    signIn("Lin");
    Account& lin = *server.realm.account(account().playerInfo.Id);
    const auto to = [&](double moment) { phone.utc += std::chrono::seconds(int64_t(moment - server.realm.now())); };
    const double next = roundOf(event, server.realm.now()).next();
    // One second into a new round, with a visit, so that the event is recorded from its start.
    to(next + 1);
    server.realm.pass(lin);
    const double end = roundOf(event, server.realm.now()).begin(1);
    to(end - 2);
    server.realm.pass(lin);
    lin.record("PlayerStatusInfo").set("AccumulatePibocoinUsageCount", 200); // three steps
    // The letters that are already there are the starting point. Step 1 is claimed in time, so
    // just steps 2 and 3 are added to what must come by mail.
    Things left = letters(lin);                                              // of other events
    const Json prizes = server.realm.activities()[event]["Prizes"];
    for (const int step : {2, 3})
        for (const Row& prize : rowsOf(prizes, "GroupId", step)) add(left, prize);

    const auto claim = [&](int step) {
        return send(asked<CmdActivityRewardAccumulatePibocoinUsage>([=](auto& data) { data.GroupId = step; }));
    };
    ASSERT_EQ(claim(1), "ok");
    // Kept to be played again after the end, as if the phone sent the same claim twice.
    const Request first = phone.server.requests().back();
    to(end + 1);
    EXPECT_EQ(claim(2), say(PopupText::EVENT_OVER));
    EXPECT_EQ(letters(lin), left);
    // Compares the whole account and not just its letters, so that a repeated claim can't change
    // anything unnoticed.
    const std::string before = lin.everything().write();
    server.play(first);
    comes("Mo");
    EXPECT_EQ(lin.everything().write(), before);
    EXPECT_EQ(letters(lin), left);
}

TEST_F(Seasons, WhoComesBackAfterTwoWeeksIsWelcomedAnewEachTime)
{
    const auto claim = [this](int day) {
        Turn turn{server.realm, comes("Lin"), "rewardLogin", object({{"LoginDay", day}})};
        return rowsOf(WELCOME_BACK_REPLIES.at("OldHand *")(turn)["Resources"]).size();
    };
    comes("Lin");
    // Thirteen days are one too few. The refused claim is a visit itself, so the next absence is
    // counted from here.
    phone.utc += std::chrono::hours(13 * 24);
    EXPECT_THROW(claim(1), Refusal) << "he was hardly away";
    for (int time = 0; time < 2; ++time) {
        phone.utc += std::chrono::hours(14 * 24);
        EXPECT_GT(claim(1), 0u);
        EXPECT_THROW(claim(1), Refusal) << "once";
        // The second day's gift can't be had on the first day, but 24 hours later it can.
        EXPECT_THROW(claim(2), Refusal);
        phone.utc += std::chrono::hours(24);
        EXPECT_GT(claim(2), 0u);
    }
    // What he leaves there comes when it is over, once.
    phone.utc += std::chrono::hours(24);
    Account& lin = comes("Lin");
    // Fills in everything the welcome asks for without claiming it, so that all that is left has
    // to come by mail.
    lin.record("PlayerOldHandStatusInfo").set({{"LoginCount", 7}, {"PaymentCount", 9800}});
    for (int mission = 1; mission <= ReturnMission::COUNT; ++mission)
        lin.row("PlayerOldHandReturnMissionInfo", mission).set("CurCount", 1);
    const Json prizes = server.realm.welcomeBack();
    const auto letters = [&](const Row& prize) {
        return std::ranges::count_if(lin.rows("PlayerMailInfo"), [&](const auto& letter) {
            return letter.second.number("ResourceId") == prize.number("ResourceId") &&
                   letter.second.number("Qty") == prize.number("Qty");
        });
    };
    const Row thirdDay = rowOf(prizes["DayGift"], "LoginDay", 3), forAll = rowOf(prizes["CompleteGift"], "Index", 1);
    // Long enough for the welcome to end, but short of the fourteen days that would begin a new
    // one.
    phone.utc += std::chrono::hours(12 * 24);
    // The second visit must not send the letters again.
    for (int time = 0; time < 2; ++time) {
        comes("Lin");
        EXPECT_EQ(letters(thirdDay), 1);
        EXPECT_EQ(letters(forAll), 1);
    }
    phone.utc -= std::chrono::hours(2 * 24);
    // The third day's gift has come by mail, so claiming it after the clock went back would pay it
    // twice.
    EXPECT_THROW(claim(3), Refusal) << "the clock was ahead";
}

TEST_F(Seasons, WhatADaysMissionsHaveEarnedComesByMailWhenItIsOver)
{
    comes("Lin").did("STAGE_NORMAL_COUNT", 5); // reached on the first day, which also has a welcome gift
    comes("Lin").did("DAILY_FINISH_COUNT", 3); // opens the first box, with two things inside
    const auto lettersAbout = [&](const std::string& what) {
        return std::ranges::count_if(comes("Lin").rows("PlayerMailInfo"), [&](const auto& letter) {
            return letter.second.text("DescContent").find(what) != std::string::npos;
        });
    };
    const auto lettersAfter = [&](int days) {
        // With 0 days this is simply another visit on the same day, which must not add letters.
        phone.utc += std::chrono::hours(24 * days);
        return lettersAbout(words("七日任务", "first week"));
    };
    EXPECT_EQ(lettersAfter(0), 0);
    // One letter for the mission and one for the welcome gift of that day.
    EXPECT_EQ(lettersAfter(1), 2);
    EXPECT_EQ(lettersAfter(0), 2);
    EXPECT_EQ(lettersAbout(words("每日任务", "daily missions")), 2);
    Account& lin = comes("Lin");
    // Marks every mission as collected, so the next change of day has nothing left to mail and the
    // count stays at 2.
    for (const Ref<NewbieDailyMissionInfo>& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>())
        lin.row("PlayerNewbieDailyMissionInfo", mission->missionId).set("Rewarded", 1);
    EXPECT_EQ(lettersAfter(1), 2) << "that day's were collected";
}

TEST_F(Seasons, AWorldFromBeforeThemGoesOn)
{
    Account& lin = comes("Lin");
    lin.record("PlayerStatusInfo").set("AccumulateLoginCount", 3);
    // Three days are counted and two are claimed, which leaves the third to be paid by letter.
    lin.mark(Feature::ACCUMULATE_LOGIN, "RewardedFlag", 1);
    lin.mark(Feature::ACCUMULATE_LOGIN, "RewardedFlag", 2);
    doEverything(lin);
    lin.mark(Feature::DAY_SINGLE_RECHARGE, "RewardedFlag", 600);
    // With no day on record the realm has to settle the events at the next visit: it mails what is
    // open and clears the login flags.
    server.realm.eventsDay = 0; // nobody had written it down
    comes("Lin");
    const Things won = letters(lin);
    EXPECT_FALSE(won.empty()) << "the third day, and more";
    EXPECT_EQ(lin.findNoted(Feature::ACCUMULATE_LOGIN)->text("RewardedFlag"), "");
    server.realm.seasons.clear(); // nor until when they last
    // Fills in the seasons again. That must not look like the end of an event, or the same prizes
    // would be mailed twice.
    comes("Lin");
    EXPECT_EQ(letters(lin), won);
    EXPECT_FALSE(server.realm.seasons.empty());
    const Json sums = server.realm.activities()["DaySingleRecharge"]["Prizes"];
    Things more;
    // The mark for 600 has outlasted the settling, so just the other four sums can still be
    // claimed, and they are added behind it.
    ASSERT_TRUE(takes(lin, "DaySingleRecharge", sums, more));
    EXPECT_EQ(lin.findNoted(Feature::DAY_SINGLE_RECHARGE)->text("RewardedFlag"), "600,3000,6800,9800,64800")
        << "a payment is rewarded once";
}
