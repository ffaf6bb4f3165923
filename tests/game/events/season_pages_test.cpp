/*
 * Walks through the pages for red packets, a gift with a time limit, returning players, unit
 * stars, eggs with a ranking, and payments. Two sets of records are in play: state(), account()
 * and player() hold what the game knows, while server.realm holds the server's own account. Tests
 * write to either side to reach a situation quickly, and often open the page again so that it
 * takes the change in. Entries in server.troubles make a named command fail once, and an entry
 * that is still there afterwards shows that the command was not sent. Time is moved through
 * device.utc or by changing the dates of an event.
 */
#include "center_test.h"

#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/return_tracks.h"
#include "game/account/server_clock.h"
#include "game/net/commands/event_commands.h"
#include "game/net/guild_manager.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

using SeasonPages = CenterTest;

TEST_F(SeasonPages, RedPacketsArePickedAndSent)
{
    enterOnline();
    // Sets the level one below the limit and keeps the old one, which is put back before the page
    // is opened again.
    const int level = std::exchange(::player().Level, GameConfig::GET_RED_POCKET_LEVEL_LIMIT - 1);
    open(RedPocketEventPanel);
    savePicture("packets-locked");
    player.tap("Packets/List/Lines/PacketRow/Packet/Locked");
    expectNotice(say(PopupText::OPENS_AT_LEVEL, GameConfig::GET_RED_POCKET_LEVEL_LIMIT));
    ::player().Level = level;
    open(RedPocketEventPanel);
    savePicture("packets");
    const size_t offered = state().RedPackGuildRecordList.size();
    ASSERT_GT(offered, 0u);
    const int coins = ::player().Pibocoin;
    // The path leads to the first packet that can be picked. The player's coins must grow, and
    // both the day's count and the list of picked packets must show one entry.
    player.tap("Packets/List/Lines/PacketRow/Packet/Pick");
    putAway();
    EXPECT_GT(::player().Pibocoin, coins);
    EXPECT_EQ(state().RedPackDayPickedCount, 1);
    ASSERT_EQ(state().RedPackPickedRecordList.size(), 1u);

    // The server refuses the same one; the player hears why, and the page stays.
    server.troubles.push_back({.command = "RedPack PickRedPack", .code = 629});
    player.tap("Packets/List/Lines/PacketRow/Packet/Pick");
    expectNotice(say(PopupText::PACKET_PICKED_ALREADY));

    // His own can be seen by all, and picked by the others.
    const int packets = account().GetItemQty(GameConfig::RED_POCKET_ITEM_ID);
    player.tap("Packets/Banner/Send");
    putAway();
    EXPECT_EQ(account().GetItemQty(GameConfig::RED_POCKET_ITEM_ID), packets - 1);
    // The tabs are reached by position, counted from 0: 1 shows the packets of all, 2 the player's
    // own.
    player.tap(*Player::find("Packets/Tabs").child(1));
    engine.run(1);
    savePicture("packets-all");
    EXPECT_EQ(std::ranges::count(state().RedPackServerRecordList, ::player().Id, &RedPackRecordData::PlayerId), 1);
    player.tap(*Player::find("Packets/Tabs").child(2));
    engine.run(1);
    savePicture("packets-mine");

    // Ten picks are the limit of a day. Only the game's own count is raised, so the notice does
    // not depend on what the server has counted.
    state().RedPackDayPickedCount = 10;
    player.tap(*Player::find("Packets/Tabs").child(1));
    engine.run(0.2);
    player.tap("Packets/List/Lines/PacketRow/Packet/Pick");
    expectNotice(say(PopupText::PACKETS_ENOUGH_TODAY));

    // Who has none left is led to the shop that sells some.
    account().itemGroup.GetNetObject(GameConfig::RED_POCKET_ITEM_ID)->Qty = 0;
    // With no packet left, the button asks first. The yellow button of that question leads on to
    // the exchange page of the shop.
    player.tap("Packets/Banner/Send");
    engine.run(0.6);
    EXPECT_TRUE(sees(say(PopupText::NO_PACKETS)));
    player.tap("ConfirmPanel/Box/Buttons/Yellow");
    ASSERT_TRUE(arrives("ShopPanel"));
    engine.run(1);
    savePicture("packets-shop");
    EXPECT_TRUE(Player::find("Shop/Exchange").isActive());
}

TEST_F(SeasonPages, RedPacketsOfTheNextDayCanBePickedOnAPageThatStayedOpen)
{
    enterOnline();
    open(RedPocketEventPanel);
    // A count of ten refuses any further pick, so the pick at the end can succeed only if the
    // change of day has cleared it.
    state().RedPackDayPickedCount = 10;
    const std::string end = today().NextResetTime;
    // Moves the clock by exactly the time that is left until the reset. With 5 hours to go, that
    // is 18000 seconds.
    device.utc += std::chrono::seconds(int64_t((*readServerDate(end) - serverTime()).totalSeconds()));
    state().setServerTime(server.realm.now());
    // A new NextResetTime is the sign that the game has taken over the next day. The page is not
    // opened again, as it has to refresh by itself.
    ASSERT_TRUE(waitFor([&] { return today().NextResetTime != end; }, 8));
    engine.run(3);
    const int coins = ::player().Pibocoin;
    player.tap("Packets/List/Lines/PacketRow/Packet/Pick");
    putAway();
    EXPECT_GT(::player().Pibocoin, coins);
}

TEST_F(SeasonPages, AGiftForAnHourIsBoughtOnce)
{
    enterOnline();
    state().timedGiftInfo = StaticResManager::GetInfoByID<TimedGiftInfo>(40);
    // The stored time is the end of the offer, so 59 minutes are left here, and one second too few
    // in the last case below.
    state().timedGiftCountTime = serverTime() + Span::ofMinutes(59);
    SceneObject* offer = World::current().find("Hub")->findChild("TimedGift");
    // Turns the panel on and hands it the gift. The panel may turn itself off again, so callers
    // look at isOn() after the short run.
    const auto show = [&] {
        offer->setOn(true);
        offer->sendNeeded("SetupPanel", state().timedGiftInfo);
        engine.run(0.6);
    };
    show();
    savePicture("timed-gift");
    EXPECT_TRUE(sees("240"));
    player.tap("TimedGift/Box/Buy");
    putAway();
    EXPECT_TRUE(account().IsTimedGiftBought(40));
    EXPECT_FALSE(offer->isOn());

    // The offer can still be shown after the purchase, but a second tap on the button must be
    // refused.
    show();
    player.tap("TimedGift/Box/Buy");
    expectNotice(say(PopupText::LIMITED_GIFT_GONE));
    state().timedGiftCountTime = serverTime() - Span::ofSeconds(1);
    show();
    EXPECT_FALSE(offer->isOn()) << "the hour is over";
}

TEST_F(SeasonPages, WhoComesBackTakesThreeListsAndTheLastGift)
{
    enterOnline();
    open(OldHandReturnPanel);
    savePicture("back");
    // Sent past the page, because the point is that the server itself refuses the last gift while
    // the lists are incomplete.
    Sending<CmdOldHandRewardCompleteGift> early;
    early.send();
    ASSERT_TRUE(waitFor([&] { return early.done(); }));
    EXPECT_TRUE(early.failed()) << "the three lists come first";
    engine.run(0.3);
    player.tap("WelcomeBack/Ways/Missions");
    engine.run(0.3);
    savePicture("back-missions");
    player.tap("ReturnList/List/Lines/ReturnRow/Take");
    putAway();
    const ReturnTrack& missions = ReturnTrack::of(ReturnTrack::MISSIONS);
    // The button taken was in the first row, so the first tier has to be marked.
    EXPECT_TRUE(missions.isTaken(missions.tiers().front()));
    open(ReturnLoginEventPanel);
    player.tap("ReturnList/List/Lines/ReturnRow/Take");
    putAway();
    savePicture("back-days");
    EXPECT_TRUE(account().IsOldHandLoginRewarded(1));

    // From here the server's records are filled in by hand, so that all three lists are complete
    // but for one prize. The game learns of it when the pages are opened.
    Account& known = *server.realm.account(::player().Id);
    for (const PrizeTier& tier : state().OldHandMissionDataList) {
        known.row("PlayerOldHandReturnMissionInfo", tier.GroupId).set("CurCount", 1);
        known.row("PlayerOldHandReturnMissionInfo", tier.GroupId).set("Rewarded", 1);
    }
    // The counts are set high enough to reach every tier. The flags list the tiers already taken,
    // and day 7 is missing from the login list.
    known.record("PlayerOldHandStatusInfo").set("LoginCount", 30);
    known.record("PlayerOldHandStatusInfo").set("PaymentCount", 99999);
    known.noted(Feature::OLD_HAND_LOGIN).set("RewardedFlag", "1,2,3,5");
    known.noted(Feature::OLD_HAND_PAYMENT).set("RewardedFlag", "1,2,3,4");
    open(ReturnLoginEventPanel); // one prize is left
    // Takes the missing day 7. Only now are all three lists complete, so that the last gift can be
    // taken on the page opened next.
    Sending<CmdOldHandRewardLogin> last{{.LoginDay = 7}};
    last.send();
    ASSERT_TRUE(waitFor([&] { return last.done(); }));
    open(OldHandReturnPanel);
    savePicture("back-all");
    player.tap("WelcomeBack/Last/Take");
    putAway();
    EXPECT_EQ(account().oldHandStatusInfo.RewardedCompleteGift, 1);
    // Once the last gift is taken, the centre closes by itself.
    EXPECT_FALSE(centre().object().isOn());
}

TEST_F(SeasonPages, WhoComesBackFindsTheGuildThatHasJustLetHimIn)
{
    enterOnline();
    // Only the game forgets the guild, while the server still has the player in it. The button
    // must find that out and lead to the guild, not trust the empty pointer.
    GuildManager::I()->setMyGuild(nullptr); // all that he knows
    // Leaves only the guild mission, so that the first row with a button is certain to be this
    // one.
    std::erase_if(state().OldHandMissionDataList,
                  [](const PrizeTier& tier) { return tier.GroupId != ReturnMission::GUILD_SUPPLY; });
    open(ReturnMissionEventPanel);
    player.tap("ReturnList/List/Lines/ReturnRow/GoTo");
    EXPECT_TRUE(arrives("GuildPanel"));
}

TEST_F(SeasonPages, StarsAreCountedAndPaidByMail)
{
    enterOnline();
    open(UnitStarEventPanel);
    savePicture("stars");
    Account& known = *server.realm.account(::player().Id);
    const size_t mails = known.rows("PlayerMailInfo").size();
    // The loop runs over a copy of the rows, since their originals are written to on the way.
    for (const auto& [id, row] : std::map(known.rows("PlayerUnitInfo"))) known.row("PlayerUnitInfo", id).set("Star", 5);
    for (int again = 0; again < 2; ++again) open(UnitStarEventPanel);
    EXPECT_GT(known.rows("PlayerMailInfo").size(), mails);
    for (size_t place = 0; place < state().UnitStarRewardData->Settings.size(); ++place) {
        const UnitStarRewardSettingData& goal = state().UnitStarRewardData->Settings[place];
        // Counts with the goal's own rule. If a goal asks for 5 units, then 6 that count must have
        // paid MaxRewardQty, and 4 must have paid nothing.
        const int units = account().unitGroup.CountIf([&](const NetUnitInfo& unit) { return goal.Counts(unit); });
        EXPECT_EQ(state().UnitStarRewardRecordList.at(place).RewardedCount,
                  units >= goal.ReqQty ? goal.MaxRewardQty : 0)
            << "what is reached leaves nothing open";
    }
}

TEST_F(SeasonPages, EggsOfTheHourCountForTheRanking)
{
    enterOnline();
    server.troubles.push_back({.command = "Ranking getTimedDrawEggRank", .code = 533});
    open(TimedDrawEggEvent);
    // The refusal was used up, so the page did ask for the ranking. It must not claim that there
    // is none, because a failed answer says nothing about that.
    EXPECT_TRUE(server.troubles.empty());
    EXPECT_FALSE(sees(say(UILabelText::NO_RANKING))) << "nobody knows";
    open(TimedDrawEggEvent);
    savePicture("hour");
    savePicture("hour-wide", 2400, 1080);
    const int coins = ::player().Pibocoin, machine = state().TimedDrawEggDataList.at(0)->PromoteCharInfoId;
    const int shards = account().GetUnitInfo(machine)->ShardCount;
    player.tap("TimedEggs/Ten");
    putAway();
    // Ten eggs cost 2700 coins and bring ten points, one for each egg.
    EXPECT_EQ(::player().Pibocoin, coins - 2700);
    EXPECT_GT(account().GetUnitInfo(machine)->ShardCount, shards) << "it is what these eggs are for";
    EXPECT_TRUE(sees(say(UIText::MY_POINTS, 10)));
    player.tap("TimedEggs/Ranking/Prizes");
    engine.run(1);
    savePicture("hour-prizes");
    player.tap("PrizeList/Box/Close");
    engine.run(1);
    ::player().Pibocoin = 2699;
    // One coin less than the price, the closest case that must be refused.
    player.tap("TimedEggs/Ten");
    expectNotice(say(PopupText::PIBO_SHORT));

    server.troubles.push_back({.command = "Ranking getTimedDrawEggRank", .code = 533});
    open(TimedDrawEggEvent);
    // The refusal is still queued, so no request was made and the ranking from the earlier visit
    // was used again.
    EXPECT_FALSE(server.troubles.empty()) << "the ranking is known";
    // Another start makes it a different race, for which the stored ranking does not count. The
    // page asks again and uses up the queued refusal.
    state().TimedDrawEggDataList.at(0)->StartTime = "01/01/2026 03:00:00";
    open(TimedDrawEggEvent);
    EXPECT_TRUE(server.troubles.empty()) << "a new race has a new one";

    // Each leads to the one who is shown, also to one whom the player does not have.
    for (const bool isOwned : {true, false}) {
        // The flag becomes level 1 or 0, and a unit of level 0 counts as one that the player does
        // not have. The button must then lead to the unlock panel.
        account().GetUnitInfo(machine)->Level = isOwned;
        open(TimedDrawEggEvent);
        player.tap("TimedEggs/Machine/Detail");
        ASSERT_TRUE(arrives(isOwned ? "TarvexPanel" : "TarvexUnlockPanel"));
        EXPECT_TRUE(sees(StaticResManager::GetInfoByID<CharInfo>(machine)->DisplayName()));
    }
    open(TimedDrawEggEvent);
    player.tap("TimedEggs/Pilots/All/TimedEggPilot");
    // Either panel will do, as it depends on the account whether the player has this pilot.
    EXPECT_TRUE(waitFor([&] { return arrived("PilotPanel") || arrived("PilotUnlockPanel"); }));
}

TEST_F(SeasonPages, TheRaceForEggsPaysWithTheMachineThatItIsAbout)
{
    constexpr std::chrono::hours A_SEASON(7 * 24);
    device.utc += A_SEASON;
    enterOnline();
    Account& me = *server.realm.account(::player().Id);
    open(TimedDrawEggEvent);
    player.tap("TimedEggs/Ranking/Prizes");
    engine.run(1);
    // Noted before the clock moves on, because the prize must be for the machine of the race that
    // was run, not of the next one.
    const int machine = state().TimedDrawEggDataList.at(0)->PromoteCharInfoId;
    // The machine is the last prize of each group of places, so it is read from the back of the
    // list.
    for (const RankPrizeData& places : state().TimedDrawEggRankPrizeList)
        EXPECT_EQ(places.ResourceDataList.back().ResourceId, machine) << places.RankFrom;

    me.record("PlayerStatusInfo").set("PibocoinTimedDrawEggCount", 999);
    device.utc += A_SEASON; // by now it is about another one
    // The race is settled by the time this login is answered. It comes under another id than the
    // player's, yet the prize must be in the player's mail: 60 of the machine noted above.
    Sending<CmdX72GLogin> login;
    login->uId = "somebody";
    login.send();
    ASSERT_TRUE(waitFor([&] { return login.done(); }));
    EXPECT_TRUE(std::ranges::any_of(me.rows("PlayerMailInfo"), [&](const auto& letter) {
        return letter.second.number("ResourceId") == machine && letter.second.number("Qty") == 60;
    }));
}

TEST_F(SeasonPages, PaymentsAndSpendingHaveAScreenWhileTheyRun)
{
    enterOnline();
    UIMiddlePanel::Instance()->GoTo("TimedEventPanel");
    ASSERT_TRUE(arrives("TimedEventPanel"));
    savePicture("timed-events");
    player.tap(*Player::find("TimedEventPanel/Events/Tabs").child(3));
    engine.run(0.3);
    savePicture("timed-spending");
    player.tap("TimedEventPanel/Events/Pages/SpentToday/List/Lines/TierRow/Take");
    ASSERT_TRUE(waitFor([&] { return account().IsDailyPibocoinUsageRewarded(1); }));
    putAway();
    // The type of the list is written out so that pointers to different kinds of event can stand
    // in it as TimedActivity. A date long past ends all four, since the panel stays while one of
    // them runs.
    for (TimedActivity* activity : std::initializer_list<TimedActivity*>{
             state().AccumulatePaymentData.get(), state().DailyPaymentData.get(),
             state().AccumulatePibocoinUsageData.get(), state().DailyPibocoinUsageData.get()})
        activity->EndTime = "2020-01-02";
    // The dates were changed without notice, so this call makes the panel check them and go back.
    account().recordSimpleGroup.infoUpdated();
    EXPECT_TRUE(arrives("IndexPanel")) << "with none running there is nothing to stay for";
}
