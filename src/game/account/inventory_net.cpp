/*
 * Holds the player's account and answers what he owns, which stages are open to him and which
 * prizes he has claimed. Without a server, a demo account is built once the static tables are
 * loaded. Gains are added locally and announced through the changed part, so screens following it
 * redraw. Claims go through one simple record per feature, found by the feature's number; its
 * flags mean something different for each feature, such as a day, a level or a group id.
 */
#include "game/account/inventory_net.h"

#include "engine/device/log.h"
#include "engine/math/numbers.h"
#include "engine/object/single.h"
#include "engine/text/number.h"
#include "game/account/battles/contest_state.h"
#include "game/account/claims.h"
#include "game/account/events/activity_records.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

DESCRIBE(InventoryNet) { REMOTE_OPERATIONS(StartUpdatePartyRes); }

InventoryNet* InventoryNet::I() { return Single<InventoryNet>::once("InventoryNet"); }

bool InventoryNet::IsDestroy() { return Single<InventoryNet>::isGone(); }

void InventoryNet::created()
{
    // Only the instance that claims the place goes on; a second one stays unnamed and is not kept
    // by the world.
    if (!Single<InventoryNet>::claim(this)) return;
    object().setName("InventoryNet");
    World::current().survive(object());
}

void InventoryNet::started() { start(LoadAccount()); }

void InventoryNet::destroyed()
{
    // Gives up the place first, then ends the loading of the party, so that models are not kept
    // for an account that is gone.
    Single<InventoryNet>::release(this);
    EndLoadPartyRes();
}

Task InventoryNet::LoadAccount()
{
    // StaticResManager comes with a scene. I() would make an empty one in its place.
    co_await until([] {
        const StaticResManager* tables = Single<StaticResManager>::live();
        return tables && tables->loadFinished;
    });
    // Runs only after the wait above, so the tables are complete when the demo account is built.
    if (!GameConfig::EnableOnlineMode) BuildDemoAccount();
}

// ---- what the player has

int InventoryNet::GetItemQty(int itemInfoId) const
{
    const auto item = itemGroup.GetNetObject(itemInfoId);
    return item ? item->Qty : 0;
}

int InventoryNet::GetResourceOwnQty(const ResourceData& data) const
{
    // Generic, because units, pilots and captains have different record types that share only
    // ShardCount. A missing record counts as 0 shards.
    const auto shards = [](const auto& record) { return record ? record->ShardCount : 0; };
    switch (data.GetTypeEnum()) {
    case ResourceDataEnum::CHAR_SHARD: return shards(GetUnitInfo(data.ResourceId));
    case ResourceDataEnum::PILOT_SHARD: return shards(GetPilotInfo(data.ResourceId));
    case ResourceDataEnum::CAP_SHARD: return shards(GetShipCaptainInfo(data.ResourceId));
    case ResourceDataEnum::ITEM: return GetItemQty(data.ResourceId);
    // Currencies land here as well: they are logged as an error and reported as 0, so read those
    // from playerInfo.
    default: Log::error("Not Support Type"); return 0;
    }
}

// Stops at the largest int.
static void addTo(int& held, int qty) { held = toInt(double(held) + qty); }

// Adds to a count in the record with this key. A missing record is added.
template<class T>
static void gain(NetObjectGroup<T>& group, int T::*key, int id, int T::*count, int qty)
{
    std::shared_ptr<T> record = group.GetNetObject(id);
    // First shards of a unit the account does not have yet: the new record carries just its key
    // and the count.
    if (!record) {
        record = std::make_shared<T>();
        (*record).*key = id;
    }
    // The sum is formed in double, so 2147483000 plus 1000 ends at 2147483647 instead of
    // overflowing. The record is changed before it goes to the group, so whoever reacts to the
    // update reads the new count.
    addTo((*record).*count, qty);
    group.UpdateNetObject(record);
}

void InventoryNet::UpdateInventoryByResourceData(const ResourceData& resouceGot)
{
    const int id = resouceGot.ResourceId, qty = resouceGot.Qty;
    // For numbers kept directly in playerInfo. These belong to no group, so the event has to be
    // raised here for the followers of playerInfo.
    const auto gainOwn = [&](int& held) {
        addTo(held, qty);
        playerInfo.infoUpdated.raiseGuarded();
    };
    switch (resouceGot.GetTypeEnum()) {
    case ResourceDataEnum::CASH: return gainOwn(playerInfo.Cash);
    case ResourceDataEnum::GOLDCOIN: return gainOwn(playerInfo.Goldcoin);
    case ResourceDataEnum::PIBOCOIN: return gainOwn(playerInfo.Pibocoin);
    case ResourceDataEnum::EXP: return gainOwn(playerInfo.Exp);
    case ResourceDataEnum::ENERGY: return gainOwn(playerInfo.Energy);
    case ResourceDataEnum::CHAR_SHARD:
        return gain(unitGroup, &NetUnitInfo::CharInfoId, id, &NetUnitInfo::ShardCount, qty);
    case ResourceDataEnum::PILOT_SHARD:
        return gain(pilotGroup, &NetPilotInfo::PilotInfoId, id, &NetPilotInfo::ShardCount, qty);
    case ResourceDataEnum::ITEM: return gain(itemGroup, &NetItemInfo::ItemInfoId, id, &NetItemInfo::Qty, qty);
    case ResourceDataEnum::CAP_SHARD:
        return gain(shipCaptainGroup, &NetShipCaptainInfo::ShipCaptainInfoId, id, &NetShipCaptainInfo::ShardCount, qty);
    // Other types change nothing here and raise no event.
    default: return;
    }
}

bool InventoryNet::IsStageWon(int stageId) const
{
    const auto stage = GetStageHistory(stageId);
    return stage && stage->WinCount > 0;
}

int InventoryNet::IsStageRequirementPass(const StageInfo& stageInfo) const
{
    // The checks run in a fixed order and only the first failure is reported: a player who lacks
    // both the level and the previous stage gets -2.
    if (playerInfo.Level < stageInfo.reqKingLevel) return -2;
    if (const ChapterInfo* chapter = StaticResManager::GetInfoByID<ChapterInfo>(stageInfo.reqChapterId);
        chapter && stageInfo.reqChapterId != 0)
        for (const StageInfo* stage : chapter->stagesEasierThan(stageInfo.hardMode))
            if (!IsStageWon(stage->stageId)) return -6;
    // An id of 0 means that no earlier stage is required.
    if (stageInfo.reqStageId != 0 && !IsStageWon(stageInfo.reqStageId)) return -4;
    return 1;
}

// ---- what is claimed. The server keeps one record for each feature.

using enum Feature;

bool InventoryNet::isRewarded(Feature feature, int flag) const
{
    // No record for the feature means that nothing has been claimed yet.
    const NetRecordSimpleInfo* record = simpleRecord(feature);
    return record && record->IsRewardFlagMarked(flag);
}

bool InventoryNet::IsTutorialPassed(int flagId) const
{
    if (!GameConfig::EnableOnlineMode) return true;
    const NetRecordSimpleInfo* record = simpleRecord(TUTORIAL);
    // Looks at the record flags, not at the reward flags that isRewarded uses.
    return record && record->IsRecordFlagMarked(flagId);
}

bool InventoryNet::IsDepositGiftUnlock() const
{
    // One record serves both questions: record flag 1 says the gift is unlocked, while its reward
    // flags, read by IsDepositGiftRewarded, say which levels are claimed.
    const NetRecordSimpleInfo* record = simpleRecord(DEPOSIT_GIFT);
    return record && record->IsRecordFlagMarked(1);
}

bool InventoryNet::IsTimedGiftBought(int reqLevel) const
{
    // Above the limit the answer is true without looking at the record, so it does not prove a
    // purchase.
    return playerInfo.Level > GameConfig::TIMED_GIFT_LEVEL_LIMIT || isRewarded(TIMED_GIFT, reqLevel);
}

bool InventoryNet::IsNewbieGiftRewarded(int reqLevel) const { return isRewarded(NEWBIE_GIFT, reqLevel); }
bool InventoryNet::IsDepositGiftRewarded(int reqLevel) const { return isRewarded(DEPOSIT_GIFT, reqLevel); }
bool InventoryNet::IsAccumulatePaymentRewarded(int groupId) const { return isRewarded(ACCUMULATE_PAYMENT, groupId); }
bool InventoryNet::IsDailyPaymentRewarded(int groupId) const { return isRewarded(DAILY_PAYMENT, groupId); }
bool InventoryNet::IsAccumulatePibocoinUsageRewarded(int groupId) const
{
    return isRewarded(ACCUMULATE_PIBOCOIN_USAGE, groupId);
}
bool InventoryNet::IsDailyPibocoinUsageRewarded(int groupId) const { return isRewarded(DAILY_PIBOCOIN_USAGE, groupId); }
bool InventoryNet::IsAccumulateLoginRewarded(int loginDay) const { return isRewarded(ACCUMULATE_LOGIN, loginDay); }
bool InventoryNet::IsCollectRewarded(int groupId, int rewardCount) const
{
    // Packs two numbers into one flag, the group in the upper bits and the count in the lower 16:
    // group 3 with count 5 gives 196613. A count of 65536 or more would run into the group's bits.
    return isRewarded(COLLECT, groupId << 16 | rewardCount);
}
bool InventoryNet::IsPibocoinTreasureRewarded(int requirePibocoin) const
{
    return isRewarded(PIBOCOIN_TREASURE, requirePibocoin);
}
bool InventoryNet::IsPermanentLoginRewarded(int day) const { return isRewarded(PERMANENT_LOGIN, day); }
bool InventoryNet::IsOldHandLoginRewarded(int day) const { return isRewarded(OLD_HAND_LOGIN, day); }
bool InventoryNet::IsOldHandPaymentRewarded(int groupId) const { return isRewarded(OLD_HAND_PAYMENT, groupId); }
bool InventoryNet::IsDayFirstRechargeRewarded(int dayFirstRechargeId) const
{
    return isRewarded(DAY_FIRST_RECHARGE, dayFirstRechargeId);
}
bool InventoryNet::IsDaySingleRechargeRewarded(int groupId) const { return isRewarded(DAY_SINGLE_RECHARGE, groupId); }
bool InventoryNet::IsDayContinueRechargeRewarded(int continueDays) const
{
    return isRewarded(DAY_CONTINUE_RECHARGE, continueDays);
}
bool InventoryNet::IsDailyVipLevelGiftRewarded(int dailyVipLevel) const
{
    return isRewarded(DAILY_VIP_GIFT, dailyVipLevel);
}
bool InventoryNet::IsEnergyPurchaseRewarded(int groupdId) const { return isRewarded(ENERGY_PURCHASE, groupdId); }
bool InventoryNet::IsActPibocoinDrawEggRewarded(int groupdId) const
{
    return isRewarded(ACT_PIBOCOIN_DRAW_EGG, groupdId);
}
bool InventoryNet::IsDailyStageRewarded(int groupdId) const { return isRewarded(DAILY_STAGE, groupdId); }
bool InventoryNet::IsDailyCashUsageRewarded(int groupdId) const { return isRewarded(DAILY_CASH_USAGE, groupdId); }
bool InventoryNet::IsInviteCodeRewarded(int inviteCodeInfoId) const
{
    return isRewarded(INVITE_CODE, inviteCodeInfoId);
}

int InventoryNet::GetCollectRewardedCount(int groupId) const
{
    // Reads the same record as IsCollectRewarded, but asks for the count by group instead of
    // testing one packed flag.
    const NetRecordSimpleInfo* record = simpleRecord(COLLECT);
    return record ? record->GetRewardCountLB(groupId) : 0;
}

// Some records hold a single number: RewardedFlag is the number, RecordFlag the id of the event that it belongs to.
int InventoryNet::notedFor(Feature feature, int currentId) const
{
    const NetRecordSimpleInfo* record = simpleRecord(feature);
    // The number counts only for the event it was noted in. With RecordFlag 12 and RewardedFlag
    // 300, asking for 12 gives 300 and asking for 13 gives 0, so an old result does not leak into
    // a new event. An unreadable RecordFlag never matches, and ids of 0 or below are refused.
    if (currentId <= 0 || !record || readNumber<int>(record->RecordFlag) != currentId) return 0;
    return readNumber<int>(record->RewardedFlag).value_or(0);
}

// Gives 0 when there is no contest state or no special event; notedFor refuses that id, so both
// damage figures are then 0.
static int specialEventId()
{
    const ContestState* state = ContestState::I();
    return state && state->SpecialEventStageData ? state->SpecialEventStageData->Id : 0;
}

// The quest id plays the part of the event id here, so progress claimed in an earlier quest reads
// as 0.
int InventoryNet::GetLastGuildQuestRewarded(int curQuestId) const { return notedFor(GUILD_QUEST, curQuestId); }
int InventoryNet::GetSpecialEventMaxDamage() const { return notedFor(SPECIAL_EVENT_MAX_DAMAGE, specialEventId()); }
int InventoryNet::GetSpecialEventAccDamage() const { return notedFor(SPECIAL_EVENT_ACC_DAMAGE, specialEventId()); }
