/*
 * Checks what an account remembers and how it grows: rewards already taken, resources won, and
 * stages that may be opened. The tests feed in records through a group's UpdateNetObject, or
 * winnings through UpdateInventoryByResourceData, and then question the account. Within a test the
 * state piles up, so later expectations depend on the records and levels set before them.
 */
#include "account_fixture.h"

#include "expect_error.h"
#include "game/account/events/activity_records.h"
#include "game/tables/stages/stage_info.h"

struct Inventory : AccountTest {
    NetRecordSimpleInfo& note(int recordId, std::string recordFlag, std::string rewardedFlag)
    {
        auto record = std::make_shared<NetRecordSimpleInfo>();
        record->RecordId = recordId, record->RecordFlag = recordFlag, record->RewardedFlag = rewardedFlag;
        account->recordSimpleGroup.UpdateNetObject(record);
        return *record;
    }
};

TEST_F(Inventory, EachFeatureHasItsOwnNoteOfRewards)
{
    using Question = bool (InventoryNet::*)(int) const;
    // Pairs a record id with the method that must read that record. Notes pile up from row to row:
    // a method that reads an earlier row's record is already true before its own note exists, and
    // one that reads a later row's stays false after it.
    const std::pair<int, Question> rows[] = {
        {2, &InventoryNet::IsNewbieGiftRewarded},
        {5, &InventoryNet::IsDepositGiftRewarded},
        {6, &InventoryNet::IsTimedGiftBought},
        {7, &InventoryNet::IsAccumulatePaymentRewarded},
        {8, &InventoryNet::IsDailyPaymentRewarded},
        {9, &InventoryNet::IsAccumulatePibocoinUsageRewarded},
        {10, &InventoryNet::IsDailyPibocoinUsageRewarded},
        {13, &InventoryNet::IsAccumulateLoginRewarded},
        {15, &InventoryNet::IsPibocoinTreasureRewarded},
        {16, &InventoryNet::IsPermanentLoginRewarded},
        {17, &InventoryNet::IsOldHandLoginRewarded},
        {18, &InventoryNet::IsOldHandPaymentRewarded},
        {19, &InventoryNet::IsDayFirstRechargeRewarded},
        {20, &InventoryNet::IsDaySingleRechargeRewarded},
        {21, &InventoryNet::IsDayContinueRechargeRewarded},
        {22, &InventoryNet::IsDailyVipLevelGiftRewarded},
        {23, &InventoryNet::IsEnergyPurchaseRewarded},
        {24, &InventoryNet::IsActPibocoinDrawEggRewarded},
        {25, &InventoryNet::IsDailyStageRewarded},
        {26, &InventoryNet::IsDailyCashUsageRewarded},
        {29, &InventoryNet::IsInviteCodeRewarded},
    };
    for (auto [recordId, isRewarded] : rows) {
        EXPECT_FALSE((account->*isRewarded)(7)) << recordId << " before there is a note";
        // 7 stands in the rewarded list and 8 in the other flag, so a method that looked at
        // RecordFlag would give the opposite answers.
        note(recordId, "8", "4,7");
        EXPECT_TRUE((account->*isRewarded)(7)) << recordId;
        EXPECT_FALSE((account->*isRewarded)(8)) << recordId;
    }
    // Note 5 from the loop has RecordFlag 8, which does not unlock the deposit gift; its
    // replacement with RecordFlag 1 does. Both questions here read RecordFlag, unlike those of the
    // table.
    EXPECT_FALSE(account->IsTutorialPassed(8) || account->IsDepositGiftUnlock());
    note(1, "8", "7");
    note(5, "1", "");
    EXPECT_TRUE(account->IsTutorialPassed(8) && account->IsDepositGiftUnlock());
    EXPECT_FALSE(account->IsTutorialPassed(7));
    // Gift 1 is not in note 6, whose list is still 4,7. At level 46 it counts as bought all the
    // same.
    account->playerInfo.Level = 45;
    EXPECT_FALSE(account->IsTimedGiftBought(1));
    account->playerInfo.Level = 46;
    EXPECT_TRUE(account->IsTimedGiftBought(1));
}

TEST_F(Inventory, SomeNotesHoldNumbers)
{
    // Two numbers are packed into one: 196609 is 3 * 65536 + 1 and 196610 is 3 * 65536 + 2. The
    // count for 3 is the lower part of the first match, 1, and not the number of matches.
    note(14, "", "196609,196610");
    EXPECT_TRUE(account->IsCollectRewarded(3, 2));
    EXPECT_EQ(account->GetCollectRewardedCount(3), 1);
    // RecordFlag names the quest or event to which the number in RewardedFlag belongs. With event
    // 7 running, note 11 gives its 900, while note 12 belongs to event 8 and gives 0.
    note(4, "7", "3");
    note(11, "7", "900");
    note(12, "8", "901");
    for (auto [quest, rewarded] : {std::pair{7, 3}, {8, 0}, {0, 0}})
        EXPECT_EQ(account->GetLastGuildQuestRewarded(quest), rewarded);
    EXPECT_EQ(account->GetSpecialEventMaxDamage(), 0) << "no event";
    state->SpecialEventStageData->Id = 7;
    EXPECT_EQ(account->GetSpecialEventMaxDamage(), 900);
    EXPECT_EQ(account->GetSpecialEventAccDamage(), 0) << "of the event before";
}

TEST_F(Inventory, WhatIsWonIsThereAtOnce)
{
    int told = 0;
    for (Event<>* event : {&account->playerInfo.infoUpdated, &account->unitGroup.infoUpdated,
                           &account->pilotGroup.infoUpdated, &account->shipCaptainGroup.infoUpdated})
        event->add([&] { ++told; });
    const auto win = [&](std::string kind, int id, int qty) {
        ResourceData won;
        won.ResourceType = kind, won.ResourceId = id, won.Qty = qty;
        account->UpdateInventoryByResourceData(won);
        return won;
    };
    win("cash", 0, 50);
    win("ENERGY", 0, -3);
    EXPECT_EQ(account->playerInfo.Cash + account->playerInfo.Energy, 47);
    for (const char* kind : {"CHAR_SHARD", "PILOT_SHARD", "CAP_SHARD"}) {
        win(kind, 1001, 5);
        EXPECT_EQ(account->GetResourceOwnQty(win(kind, 1001, 2)), 7) << kind;
    }
    // Shards alone are enough for an entry in the group, but the unit in it stays locked.
    EXPECT_FALSE(account->GetUnitInfo(1001)->isUnlocked());
    // One call per win: cash, energy, and two for each of the three kinds of shards.
    EXPECT_EQ(told, 8);
    // 50 is already there, so a plain sum would overflow.
    win("cash", 0, INT_MAX);
    EXPECT_EQ(account->playerInfo.Cash, INT_MAX) << "no purse turns into debts";
    EXPECT_EQ(account->GetResourceOwnQty(win("CAP_SHARD", 1001, INT_MAX)), INT_MAX);
    told = 8;
    const ResourceData unit = win("CHAR", 1002, 1);
    EXPECT_EQ(told, 8) << "whole units come with the server's next reply";
    // Stands before the query because that is what reports the error; the query still answers,
    // with 0.
    expectError("Not Support Type");
    EXPECT_EQ(account->GetResourceOwnQty(unit), 0);
}

// Chapter 401 has the stages 601 and 602 by day and 603 by night.
TEST_F(Inventory, StagesOpenStepByStep)
{
    fill<StageInfoRes>(&StageInfoRes::stageInfoArray, &StageInfo::stageId, {601, 602, 603}, [](auto&) {});
    fill<ChapterInfoRes>(&ChapterInfoRes::chapterInfoArray, &ChapterInfo::chapterId, {401}, [](auto&) {});
    // The tables were filled after the fixture's SetUp, so they have to be loaded again, and the
    // engine has to run, before the lookups below.
    manager.useTables(tables);
    manager.ForceReloadResource();
    engine.run(0.1);
    const auto stage = [](int id) { return StaticResManager::GetInfoByID<StageInfo>(id); };
    StaticResManager::GetInfoByID<ChapterInfo>(401)->stageModeArray = {{0, {stage(601), stage(602)}},
                                                                       {1, {stage(603)}}};
    StageInfo& night = *stage(603);
    night.hardMode = 1, night.reqKingLevel = 10, night.reqChapterId = 401, night.reqStageId = 602;
    const auto win = [&](int id, int count) {
        auto won = std::make_shared<NetStageInfo>();
        won->StageId = id, won->WinCount = count;
        account->stageHistoryGroup.UpdateNetObject(won);
    };
    // The level is looked at first: nothing has been won yet either, and still the answer is -2.
    // With the level reached, -6 means that the chapter's day stages are not all won, and -4 that
    // the required stage itself is not.
    EXPECT_EQ(account->IsStageRequirementPass(night), -2);
    account->playerInfo.Level = 10;
    win(602, 1);
    win(601, 0);
    EXPECT_EQ(account->IsStageRequirementPass(night), -6) << "601 was only played";
    win(601, 1);
    EXPECT_EQ(account->IsStageRequirementPass(night), 1);
    night.reqStageId = 604;
    EXPECT_EQ(account->IsStageRequirementPass(night), -4);
}
