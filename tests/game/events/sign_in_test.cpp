/*
 * Tests the calendar of daily gifts and the missions of the first week. The calendar is checked by
 * counting its visible slots and finding the one that can be claimed, then by claiming a day or
 * catching up on a missed one for coins. Where a date matters, the device clock is moved and the
 * records of the server and the game are set to match, since both take part in the decision. The
 * week is driven by taps and by direct calls to its panel.
 */
#include "game/hub_test.h"

#include "engine/ui/label.h"
#include "game/account/events/event_records.h"
#include "game/account/server_clock.h"
#include "game/events/ui_login_bonus_slot.h"
#include "game/events/ui_seven_days_event_panel.h"
#include "game/net/commands/event_commands.h"
#include "game/net/sending.h"
#include "game/tables/static_res_manager.h"
#include "texts/PopupText.h"

namespace {
class SignIn : public HubTest {
protected:
    // Hidden slots are left out, so the position in the result, counted from 1, is the day that
    // the player sees.
    static std::vector<UILoginBonusSlot*> days()
    {
        std::vector<UILoginBonusSlot*> shown;
        const SceneObject& screen = *World::current().find("Hub")->findChild("Screens/LoginBonusPanel");
        for (UILoginBonusSlot* day : screen.getBelow<UILoginBonusSlot>())
            if (day->object().isActive()) shown.push_back(day);
        return shown;
    }
    // Gives 0 if no day can be claimed and -1 if several can. With days 3 and 5 open, found
    // becomes 3 and then -1, and no later slot can turn that back into a day. A check against one
    // number thus also proves that no other day is open.
    static int open() // the day that can be claimed
    {
        int day = 0, found = 0;
        for (const UILoginBonusSlot* slot : days()) {
            ++day;
            if (slot->canPickDayGift()) found = found ? -1 : day;
        }
        return found;
    }
    // Gives the notice time to appear, hides it without a tap, and lets it fade before the next
    // step.
    void putAway()
    {
        engine.run(0.6);
        popups().GetConfirmPanel()->Hide();
        engine.run(0.6);
    }
};
}

TEST_F(SignIn, AGiftADayAndMissedOnesForCoins)
{
    enterOnline();
    // A reference, so the waits below see the counts as soon as the server's answer has changed
    // them.
    NetStatusInfo& status = account().statusInfo;
    go("Events/SignIn", "LoginBonusPanel");
    const int next = status.DayGiftPickCount + 1;
    EXPECT_EQ(open(), next);
    savePicture("calendar");
    player.tap("CatchUp");
    engine.run(0.3);
    // Today's gift has to be claimed before a missed one can be bought, unless the month is
    // already complete, so either notice is right.
    EXPECT_TRUE(sees(say(PopupText::TODAY_FIRST)) || sees(say(PopupText::MONTH_COMPLETE)));
    putAway();
    player.tap("Day/Take");
    ASSERT_TRUE(waitFor([&] { return status.DayGiftPickCount == next; }));
    putAway();
    EXPECT_EQ(open(), 0) << "one a day";

    // On the tenth of a month, with four days claimed.
    device.utc += std::chrono::hours(24 * 9);
    Account& mine = *server.realm.account(::player().Id);
    // The server and the game get the same count and date. If only one were set, the page would
    // offer something that the other side does not grant.
    mine.record("PlayerStatusInfo").set("DayGiftPickCount", 4);
    mine.record("PlayerStatusInfo").set("DayGiftPickDate", server.realm.date());
    state().ServerDateTime = server.realm.clock();
    status.DayGiftPickCount = 4;
    status.DayGiftPickDate = server.realm.date();
    ASSERT_GT(server.realm.clock().day(), 4);
    // On the tenth, with four days claimed, this gives 6. The question about catching up must show
    // that number.
    const int missing = server.realm.clock().day() - 4;
    ::player().Pibocoin = 99;
    player.tap("CatchUp");
    expectNotice(say(PopupText::PIBO_SHORT));
    ::player().Pibocoin = 100;
    player.tap("CatchUp");
    engine.run(0.5);
    EXPECT_TRUE(sees(say(PopupText::CATCH_UP_DAY, 100, 0, missing)));
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    // One more day is claimed, and it is counted a second time among those that were paid for.
    EXPECT_TRUE(waitFor([&] { return status.DayGiftPickCount == 5 && status.PayDayGiftPickCount == 1; }));
    putAway();

    // No month is longer than 31 days, so this step reaches another month from any date, and
    // pass() must clear the count.
    device.utc += std::chrono::hours(24 * 31);
    server.realm.pass(mine);
    EXPECT_EQ(mine.about("PlayerStatusInfo").number("DayGiftPickCount"), 0) << "another month";
    // February of a leap year, so the table must have 29 days and, with the row of names, 30
    // entries.
    device.utc = std::chrono::sys_days(std::chrono::year(2028) / 2 / 10);
    EXPECT_EQ(server.realm.activities()["DayGift"].size(), 1 + 29u) << "the names of the columns, and each day";
}

TEST_F(SignIn, EveryMonthShowsEachOfItsDaysOnce)
{
    enterAlone();
    go("Events/SignIn", "LoginBonusPanel");
    EXPECT_EQ(open(), account().statusInfo.DayGiftPickCount + 1);
    const std::vector<DayGiftData> gifts = state().DayGiftDataList;
    // The second 28 follows the longest month, so slots that were shown for 32 days have to be
    // hidden again.
    for (size_t length : {28, 30, 31, 32, 28}) {
        state().DayGiftDataList = gifts;
        // Each round starts from the full list. A shorter month cuts it off, and a longer one is
        // filled up with copies of the first gift.
        state().DayGiftDataList.resize(length, gifts.front());
        account().statusInfo.infoUpdated();
        EXPECT_EQ(days().size(), length);
    }
    const int next = account().statusInfo.DayGiftPickCount + 1;
    player.tap("Day/Take");
    putAway();
    EXPECT_EQ(account().statusInfo.DayGiftPickCount, next);
    EXPECT_EQ(open(), 0);
}

TEST_F(SignIn, TheFirstWeekPaysOnItsDays)
{
    enterOnline();
    go("Events/SevenDays", "SevenDayPanel");
    savePicture("week");
    ASSERT_EQ(today().ResetCount, 1);
    // The level is shown as it is, not cut to the goal: level 7 reads (7/5).
    EXPECT_TRUE(sees(format("({0}/5)", ::player().Level))) << "also beyond the goal";
    player.tap("WeekRow/Take");
    ASSERT_TRUE(waitFor([&] {
        const auto& all = account().newbieDailyMissionGroup.GetNetObjectList();
        return std::ranges::any_of(all, [](const auto& mission) { return mission->Rewarded > 0; });
    }));
    putAway();
    auto& week = *World::current().find("Hub")->findChild("Screens/SevenDayPanel/Week")->get<UISevenDaysEventPanel>();
    // Shows the missions of day 3 while the account is still on its first day, so no button for
    // claiming may appear.
    week.SetupPanel(3, UISevenDaysEventPanel::SevenDaysPanelType::Daily);
    engine.run(0.1);
    EXPECT_FALSE(sees(say(TextName<>{TextResGroupEnum::UILabel, 5}))) << "nothing to claim on another day";
    const auto& missions = StaticResManager::GetInfoList<NewbieDailyMissionInfo>();
    // Finds the first mission of day 3. Its id is sent past the page to see that the server
    // refuses it as well.
    const auto later = std::ranges::find(missions, 3, [](const auto& mission) { return mission->dayGroup; });
    Sending<CmdFinishNewbieDailyMission> early{{.MissionId = (*later)->missionId}};
    early.send();
    ASSERT_TRUE(waitFor([&] { return early.done(); }));
    EXPECT_TRUE(early.failed()) << "nor does the server pay it";
    ::player().Level = 9;
    // Level 9 is one too low for the arena. With level 10 the same call opens it.
    week.OnGoBtnPressFunction(WeekMissionType::PVP_FIGHT_COUNT, 3);
    expectNotice(say(PopupText::OPENS_AT_LEVEL, 10));
    ::player().Level = 10;
    week.OnGoBtnPressFunction(WeekMissionType::PVP_FIGHT_COUNT, 3);
    EXPECT_TRUE(arrives("ColiseumPanel"));
    ::player().Level = 4; // short of its first mission
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("SevenDayPanel"));
    // At level 4 the first mission is not reached, so its row shows a button that leads to the
    // stages instead of one for taking the prize.
    go("WeekRow/Go", "StagePanel");
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("SevenDayPanel"));
    const SceneObject& row = *Player::find("WeekRow/Go").parent();
    // The label lies under the button, so it has to be blank while the button is shown.
    EXPECT_EQ(row.findChild("NotYet/Text")->get<UILabel>()->text(), " ") << "nothing shows through the button";
}
