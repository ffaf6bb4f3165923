/*
 * Claims what the account has earned and opens eggs, by comparing its records with the tables and
 * sending a command for whatever is ready. takeGifts goes through mail, calendar, presents, gifts
 * and star boxes, then hands over to takeMissions; openEggs stands apart and uses free draws
 * before tickets, coins and cash. Loops that repeat a command read the account again each round
 * and stop when does returns false.
 */
#include "courier.h"
#include "crew.h"
#include "game/account/events/activity_records.h"
#include "game/account/mission_progress.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/activity_reward_commands.h"
#include "game/net/commands/event_commands.h"
#include "game/net/commands/social_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

// Lessons show him the missions at level 3, and the gifts for levels and for the first week at level 6.
void Courier::takeGifts()
{
    if (m_RoadAlone) return;
    if (mine().mailGroup.GetNetObjectCount() == 0) m_Reach.ask<CmdGetMailDetail>([](auto&) {});
    std::vector<int> mails;
    for (const auto& mail : mine().mailGroup.GetNetObjectList()) mails.push_back(mail->Id);
    if (!mails.empty()) does<CmdGetMailItem>("mail", [&](auto& take) { take.MailIdList = mails; });
    if (mine().statusInfo.CanPickDayGift())
        does<CmdActivityPickDayGift>("calendar", [](auto& take) { take.Day = mine().statusInfo.DayGiftPickCount + 1; });
    if (mine().dailyStatusInfo.OnlinePresentNextTime.empty() ||
        Date::parse(mine().dailyStatusInfo.OnlinePresentNextTime, Date()) <= m_Reach.now())
        does<CmdActivityPickOnlinePresent>("presents", [](auto&) {});
    for (const auto& gift : StaticResManager::GetInfoList<NewbieGiftInfo>())
        if (me().Level >= 6 && gift->reqLevel <= me().Level && !mine().IsNewbieGiftRewarded(gift->reqLevel))
            does<CmdActivityPickNewbieGift>("level gifts", [&](auto& take) { take.ReqLevel = gift->reqLevel; });
    for (const auto& gift : StaticResManager::GetInfoList<PermanentLoginInfo>())
        if (me().Level >= 6 && gift->day <= mine().statusInfo.PermanentLoginCount &&
            !mine().IsPermanentLoginRewarded(gift->day))
            does<CmdActivityRewardPermanentLogin>("days of coming", [&](auto& take) { take.Day = gift->day; });
    for (const auto& chapter : StaticResManager::GetInfoList<ChapterInfo>())
        for (const auto& mode : chapter->stageModeArray) {
            int stars = 0;
            for (const auto& stage : mode.stageInfoArray)
                if (const auto history = mine().GetStageHistory(stage->stageId)) stars += history->StarCount();
            const auto taken = mine().GetChapterHistory(chapter->chapterId);
            // Boxes count from 0, and each needs one more star per stage than the one before: with
            // 10 stages, boxes 0, 1 and 2 need 10, 20 and 30 stars. Only stars of this mode count,
            // and a chapter without a history has had no box taken.
            for (int box = 0; box < int(mode.starRewardItems.size()); ++box)
                if (stars >= (box + 1) * int(mode.stageInfoArray.size()) &&
                    (!taken || taken->CanGetReward(mode.hardMode, box)))
                    does<CmdGetChapterReward>("star boxes", [&](auto& take) {
                        take.ChapterId = chapter->chapterId, take.HardMode = mode.hardMode, take.RewardIndex = box;
                    });
        }
    if (me().Level >= 3) takeMissions();
}

void Courier::takeMissions()
{
    for (const auto& chain : StaticResManager::GetInfoList<MainMissionInfo>())
        for (bool isTaken = true; isTaken;) {
            // The record is read again each round, so steps finished together are taken in one
            // visit. Progress is the index of the step to claim, 0 without a record, and its size
            // check comes first to keep a completed chain from looking past its end.
            const auto record = mine().mainMissionGroup.GetNetObject(chain->missionGroupId);
            const int step = record ? record->Progress : 0;
            isTaken = size_t(step) < chain->subMissionInfo.size() &&
                      GetCurrentCount(*chain, step) >= chain->GetReqCount(step) &&
                      does<CmdFinishMainMission>("missions", [&](auto& take) {
                          take.MissionGroupId = chain->missionGroupId, take.FinishProgress = step;
                      });
        }
    for (const auto& mission : StaticResManager::GetInfoList<DailyMissionInfo>()) {
        const auto record = mine().dailyMissionGroup.GetNetObject(mission->missionId);
        if (!record || record->Rewarded || mission->minRankExpReq > me().RankExp) continue;
        // A meal goes by the clock, not by a count: the hour divided by 6 must equal reqCount, so
        // 7:30 fits 1, 12:30 fits 2 and 18:30 fits 3.
        const bool isMeal = mission->missionType == DailyMissionType::ENERGY_CHECK_IN;
        if (isMeal ? m_Reach.now().hour() / 6 == mission->reqCount : record->CurCount >= mission->reqCount)
            does<CmdFinishDailyMission>(isMeal ? "meals" : "daily missions",
                                        [&](auto& take) { take.MissionId = mission->missionId; });
    }
    using enum NewbieDailyMissionInfo::NewbieDailyMissionType;
    for (const auto& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>()) {
        const auto record = mine().newbieDailyMissionGroup.GetNetObject(mission->missionId);
        if (!record || record->Rewarded || me().Level < 6 || mission->dayGroup > mine().dailyStatusInfo.ResetCount)
            continue;
        // A login mission is measured against its own goal, so it passes as soon as its day group
        // is reached.
        const int count = mission->missionType == PLAYER_LEVEL  ? me().Level
                          : mission->missionType == LOGIN_BONUS ? mission->reqCount
                                                                : record->CurCount;
        if (count >= mission->reqCount)
            does<CmdFinishNewbieDailyMission>("first week", [&](auto& take) { take.MissionId = mission->missionId; });
    }
}

void Courier::openEggs()
{
    if (m_RoadAlone) return;
    const NetDailyStatusInfo& today = mine().dailyStatusInfo;
    // A draw that isn't free is a ticket draw only if it is single; a paid ten is neither, so the
    // loop over Pibo coins can use this too.
    const auto draw = [&](const char* kind, bool isFree, int count) {
        return does<CmdDrawEgg>("eggs", [&](auto& egg) {
            egg.DrawType = kind, egg.IsFreeDraw = isFree, egg.IsTicketDraw = !isFree && count == 1,
            egg.DrawCount = count;
        });
    };
    const Date last = Date::parse(today.LastDrawEggCashTime, Date());
    // With 5 free draws left there is no wait; with 1 to 4, a draw at 12:00 holds back the next
    // until 12:10.
    if (today.DrawEggCashRemainCount == 5 ||
        (today.DrawEggCashRemainCount > 0 && last + Span::ofMinutes(10) <= m_Reach.now()))
        draw("cash", true, 1);
    if (today.DrawEggPibocoinRemainCount > 0) draw("pibocoin", true, 1);
    // The draw is part of the condition, so a refusal ends the loop even while tickets remain.
    while (mine().GetItemQty(GameConfig::GCoinTicket_ItemID) > 0 && draw("cash", false, 1)) {
    }
    while (mine().GetItemQty(GameConfig::PiboCoinTicket_ItemID) > 0 && draw("pibocoin", false, 1)) {
    }
    while (me().Pibocoin >= 2700 && draw("pibocoin", false, 10)) {
    }
    const auto team = bestMachines();
    // Sent without the helper, which would mark a single paid draw as a ticket draw. An empty team
    // passes the level test too.
    if (me().Cash >= 80000 && std::ranges::all_of(team, [](const auto& unit) { return unit->Level >= me().Level; }))
        does<CmdDrawEgg>("eggs", [&](auto& egg) { egg.DrawType = "cash", egg.DrawCount = 1; });
}
