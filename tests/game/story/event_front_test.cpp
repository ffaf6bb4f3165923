/*
 * Drives the event front page of a connected game, changing the player's own fields between taps
 * to reach the energy clock, the refusals and the prize pages. A separate plain test checks how
 * damage rewards are grouped into tiers.
 */
#include "game/hub_test.h"

#include "game/account/events/activity_records.h"
#include "game/account/server_clock.h"
#include "game/prizes/ui_event_bf_reward_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

TEST_F(HubTest, TheEventFrontSellsEnergyAndShowsItsPrizes)
{
    enterOnline();
    NetPlayerInfo& me = account().playerInfo;
    UIMiddlePanel::Instance()->GoTo("EventBattleFrontPanel");
    ASSERT_TRUE(arrives("EventBattleFrontPanel"));
    engine.run(1);
    savePicture("front");
    player.tap("Energy/More");
    expectNotice(say(PopupText::PLAYS_STILL_LEFT));

    me.MaxEventEnergy = 5, me.EventEnergy = 2;
    // Of the 150 minutes, 120 turn 2 energy into 3 and 30 count towards the next point, so 90 are
    // left. The engine runs 1.5 seconds, hence the spread below 01:30:00.
    me.dtLastRecoverEventEnergyTime = serverTime() - Span::ofMinutes(2 * 60 + 30); // one point has come since
    engine.run(1.5);
    EXPECT_TRUE(sees("3"));
    EXPECT_TRUE(sees("01:29:58") || sees("01:29:59") || sees("01:30:00"));

    me.EventEnergy = 0, me.dtLastRecoverEventEnergyTime = serverTime(), me.Pibocoin = 40;
    player.tap("Go/Start");
    expectNotice(say(PopupText::PIBO_SHORT_FOR_ENERGY));
    me.Pibocoin = 50;
    player.tap("Go/Start");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(PopupText::REFILL_PLAYS, 50, 1)));
    player.tap("ConfirmPanel/Box/Buttons/Cancel");
    engine.run(0.5);

    player.tap("Go/Total");
    engine.run(0.5);
    savePicture("front_prizes");
    EXPECT_TRUE(sees("1/2"));
    player.tap("Pages/Right");
    // The second tap finds no third page and must stay on 2/2, not wrap round to 1/2.
    player.tap("Pages/Right");
    EXPECT_TRUE(sees("2/2"));
}

TEST(DamageTiers, StandInTheOrderInWhichTheyCome)
{
    std::vector<HighDamageReward> rewards(3);
    rewards[0].HighDamage = rewards[2].HighDamage = 1000;
    rewards[1].HighDamage = 5000;
    const auto tiers = damageTiers(rewards, &HighDamageReward::HighDamage);
    // Both rewards of 1000 share one tier. ASSERT, because the lines below index into the result.
    ASSERT_EQ(tiers.size(), 2u);
    EXPECT_EQ(tiers[0].damage, 1000);
    EXPECT_EQ(tiers[0].prizes.size(), 2u);
}
