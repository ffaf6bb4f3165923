/*
 * Checks when activities run and when their prizes can be claimed, by setting the server's clock,
 * the account's counters and its records directly and then asking the rules. Tests that need
 * further tables fill them, hand them over, force a reload and run the engine, in that order.
 */
#include "account_fixture.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/tables/gift_info.h"
#include "game/tables/stages/stage_info.h"

using Activities = AccountTest;

TEST_F(Activities, RunFromTheirFirstSecondToTheirLast)
{
    // Start and end are written in different ways, and both must be read.
    TimedActivity roulette{"2026-05-04 12:00:00", "05/05/2026 12:00:00"};
    struct Row {
        Date now;
        bool running;
        WindowState state;
    };
    // The start belongs to the window and the end doesn't: at 12:00:00 it opens on the first day
    // and is over on the second.
    for (auto [now, running, state] :
         {Row{Date(2026, 5, 4, 11, 59, 59), false, WINDOW_AHEAD}, Row{Date(2026, 5, 4, 12), true, WINDOW_OPEN},
          Row{Date(2026, 5, 5, 11, 59, 59), true, WINDOW_OPEN}, Row{Date(2026, 5, 5, 12), false, WINDOW_OVER}}) {
        // this-> is needed because the loop's own state hides the member.
        this->state->ServerDateTime = now;
        EXPECT_EQ(roulette.IsRunning(), running) << now.text();
        SpecialEventStageData event;
        event.StartTime = roulette.StartTime, event.EndTime = roulette.EndTime;
        EXPECT_EQ(event.isEventOpen(now), state) << now.text();
    }
    // An hour after the start, so it is the end that keeps the activity from running.
    this->state->ServerDateTime = Date(2026, 5, 4, 13);
    for (const char* end : {"", "later"}) EXPECT_FALSE((TimedActivity{roulette.StartTime, end}.IsRunning())) << end;
}

TEST_F(Activities, CoopBattlesOpenAtTheSameHoursEachDay)
{
    state->ServerDateTime = Date(2026, 5, 1);
    CoopBattleEventData event;
    event.TodayStartTime = "10:00:00", event.TodayEndTime = "22:00:00";
    const Date day(2026, 5, 4); // the hours are those of the day that is asked about
    // 9.99 is 9:59:24 and 21.99 is 21:59:24, just before the two changes.
    const std::pair<double, WindowState> HOURS[] = {
        {9.99, WINDOW_AHEAD}, {10, WINDOW_OPEN}, {21.99, WINDOW_OPEN}, {22, WINDOW_OVER}};
    for (const auto& [hour, open] : HOURS) EXPECT_EQ(event.isEventOpen(day + Span::ofHours(hour)), open) << hour;
    event.TodayEndTime = "";
    EXPECT_EQ(event.isEventOpen(day), WINDOW_OVER);
}

TEST_F(Activities, LaddersAreClaimedStepByStep)
{
    AccumulatePaymentData ladder;
    ladder.PrizeDatas = {{.GroupId = 1, .Requirement = 100}, {.GroupId = 2, .Requirement = 300}};
    // Enough for both steps, so what has been claimed decides.
    account->statusInfo.AccumulatePaymentCount = 300;
    struct Row {
        const char* claimed;
        bool canReward, isAllReward;
    };
    for (auto [claimed, canReward, isAllReward] : {Row{"1", true, false}, {"1,2", false, true}}) {
        auto record = std::make_shared<NetRecordSimpleInfo>();
        record->RecordId = 7, record->RewardedFlag = claimed;
        account->recordSimpleGroup.UpdateNetObject(record);
        EXPECT_EQ(ladder.CanReward(), canReward) << claimed;
        EXPECT_EQ(ladder.IsAllReward(), isAllReward) << claimed;
    }
}

TEST_F(Activities, MissionsOfTheDayCountEachStageAtItsTimeOfDay)
{
    constexpr int STORY = 601, NIGHT = 602;
    fill<StageInfoRes>(&StageInfoRes::stageInfoArray, &StageInfo::stageId, {STORY, NIGHT},
                       [](StageInfo& stage) { stage.hardMode = stage.stageId == NIGHT; });
    manager.useTables(tables);
    manager.ForceReloadResource();
    engine.run(0.1);
    for (const int stage : {STORY, NIGHT}) {
        // STORY is won 3 times in normal mode and NIGHT 5 times in hard mode, so the two ANY
        // missions show whether each counts its own mode.
        const auto wins = std::make_shared<NetStageInfo>();
        wins->StageId = stage;
        (stage == STORY ? wins->ActNormalModeDayWinCount : wins->ActHardModeDayWinCount) = stage == STORY ? 3 : 5;
        account->stageHistoryGroup.UpdateNetObject(wins);
    }
    const std::pair<int, int> WINS[] = {
        {DailyStageMissionData::ANY_BY_DAY, 3}, {DailyStageMissionData::ANY_BY_NIGHT, 5}, {STORY, 3}, {NIGHT, 5}};
    for (const auto& [stage, wins] : WINS) {
        const DailyStageMissionData mission{.StageId = stage, .Counter = wins};
        int count = 0;
        std::string name;
        // The number of wins asked for is just reached, which has to be enough.
        EXPECT_TRUE(DailyStageData::CanRewardMission(&mission, count, name)) << stage;
        EXPECT_EQ(count, wins) << stage;
    }
}

TEST_F(Activities, FriendsByCodeBringPrizesInWholeUnitsOfMoney)
{
    fill<InviteCodeInfoRes>(&InviteCodeInfoRes::infoArray, &InviteCodeInfo::Id, {1, 2}, [](InviteCodeInfo& goal) {
        goal.Type = InviteCodeInfo::InviteCodeType(goal.Id - 1);
        goal.ReqValue1 = 650;
    });
    manager.useTables(tables);
    manager.ForceReloadResource();
    engine.run(0.1);
    struct Row {
        int goal, value;
        bool canReward;
    };
    // Goal 1 compares exactly: 649 is less than 650. Goal 2 compares whole hundreds: 650 gives 6,
    // so 600 is enough and 599, which gives 5, is not. Goal 3 has no record, so even 9999 brings
    // nothing.
    for (auto [goal, value, canReward] :
         {Row{1, 649, false}, {1, 650, true}, {2, 599, false}, {2, 600, true}, {3, 9999, false}})
        EXPECT_EQ((InviteCodeRecordData{goal, value}.CanReward()), canReward) << goal << " " << value;
}
