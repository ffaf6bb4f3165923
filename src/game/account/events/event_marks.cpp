/*
 * Works out whether the pages of the event centre have something for the player to claim or do.
 * Each question is computed afresh from the inventory, the player, the event state and the static
 * tables, and nothing is stored here. Gifts from static tables share one search, while the
 * activities and the offers for returning players have their own conditions.
 */
#include "game/account/events/event_marks.h"

#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/return_tracks.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"

static bool owns(int itemId) { return account().GetItemQty(itemId) >= 1; }
// Tests the pointer first, so an activity that is not there counts as not running.
static bool runs(const auto& activity) { return activity && activity->IsRunning(); }

// ---- gifts that are listed in the static tables

template<class Gift>
static bool hasGift(int Gift::*key, int progress, IsRewarded isRewarded)
{
    // The key is both the threshold and the number under which the claim is recorded. At level 12,
    // gifts for levels 5 and 10 are checked for a claim, and the one for 15 is passed over.
    return std::ranges::any_of(StaticResManager::GetInfoList<Gift>(), [&](const Ref<Gift>& gift) {
        return gift && (*gift).*key <= progress && !(account().*isRewarded)((*gift).*key);
    });
}

bool EventMarks::levelGifts()
{
    return hasGift(&NewbieGiftInfo::reqLevel, player().Level, &InventoryNet::IsNewbieGiftRewarded);
}

bool EventMarks::depositGifts()
{
    return account().IsDepositGiftUnlock() &&
           hasGift(&DepositGiftInfo::reqLevel, player().Level, &InventoryNet::IsDepositGiftRewarded);
}

bool EventMarks::permanentLogin()
{
    return hasGift(&PermanentLoginInfo::day, account().statusInfo.PermanentLoginCount,
                   &InventoryNet::IsPermanentLoginRewarded);
}

bool EventMarks::dailyVipGift()
{
    if (today().DailyVipLevel < 1) return false;
    for (const Ref<VIPInfo>& vip : StaticResManager::GetInfoList<VIPInfo>()) {
        // A level without items has nothing to claim, so it must neither raise the mark nor end
        // the search.
        if (!vip || vip->dailyRewardItemArray.empty()) continue;
        // Ending here relies on the table being sorted by rising vipLevel; a lower level listed
        // later would be missed. With DailyVipLevel 3, the levels 1 to 3 are examined and 4 ends
        // the loop.
        if (vip->vipLevel > today().DailyVipLevel) return false;
        // The player's current level has a count of its own for today; a count of zero is enough
        // for the mark, whatever the claim below says.
        if (vip->vipLevel == today().DailyVipLevel && today().DailyVipLevelRewardCount == 0) return true;
        if (!account().IsDailyVipLevelGiftRewarded(vip->vipLevel)) return true;
    }
    return false;
}

bool EventMarks::inviteCode()
{
    const int64_t code = player().InviteCode;
    // Code 0 raises the mark by itself, a positive code needs a goal that can be claimed, and a
    // negative one never raises it.
    return code == 0 ||
           (code > 0 && std::ranges::any_of(state().InviteCodeRecordList, &InviteCodeRecordData::CanReward));
}

// ---- activities

bool EventMarks::firstRecharge()
{
    const auto& first = state().DayFirstRechargeData;
    // Id 0 stands for no event, so it is ruled out before the claim is looked up.
    return first && first->DayFirstRechargeId != 0 && !account().IsDayFirstRechargeRewarded(first->DayFirstRechargeId);
}
bool EventMarks::supplyBox() { return runs(state().SupplyBoxData) && owns(state().SupplyBoxData->ReqTicketItemId); }
bool EventMarks::redPacket() { return owns(GameConfig::RED_POCKET_ITEM_ID); }
bool EventMarks::treasure()
{
    return std::ranges::any_of(state().PibocoinTreasureDataList, [](const PibocoinTreasureData& tier) {
        // Holding exactly the required coins is enough.
        return !account().IsPibocoinTreasureRewarded(tier.RequirePibocoin) && tier.RequirePibocoin <= player().Pibocoin;
    });
}

// ---- players who come back

bool EventMarks::isWelcomeBackOpen()
{
    const NetOldHandStatusInfo& status = account().oldHandStatusInfo;
    const std::optional<Date> end = readServerDate(status.ValidPeriodEndTime);
    // An end time that cannot be read counts as closed. Claiming the last gift closes the offer
    // too, even before its period ends.
    return end && *end > serverTime() && status.RewardedCompleteGift < 1;
}

EventMarks::WelcomeBack EventMarks::welcomeBack()
{
    if (!isWelcomeBackOpen()) return {};
    using Track = ReturnTrack;
    const Track &missions = Track::of(Track::MISSIONS), &days = Track::of(Track::DAYS),
                &payments = Track::of(Track::PAYMENTS);
    // A track without a next step is done, and the last gift needs all three done. No check for an
    // earlier claim is needed here, as `isWelcomeBackOpen` has already ruled that out.
    return {missions.canClaim(), days.canClaim(), payments.canClaim(),
            !missions.next() && !days.next() && !payments.next()};
}
