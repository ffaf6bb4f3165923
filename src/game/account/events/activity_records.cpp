/*
 * Lists the fields of each event record by name and answers the questions that a record can settle
 * from its own data. Records with tiers hand those tiers to the `TierActivity` of their feature,
 * which does the judging. The roulette and the invite goals also look at the player's inventory,
 * and the invite goals at a static table. The special event stage fills itself from several parts
 * of one JSON object.
 */
#include "game/account/events/activity_records.h"

#include "engine/render/texture.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/events/tier_activity.h"
#include "game/account/inventory_net.h"
#include "game/account/packed_records.h"
#include "game/account/server_clock.h"
#include "game/core/config/character_kinds.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

DESCRIBE(AccumulatePaymentPrizeData) { FIELDS(GroupId, ReqMoney); }
DESCRIBE(AccumulatePaymentData) { FIELDS(AccumulatePaymentId); }
DESCRIBE(AccumulatePibocoinUsagePrizeData) { FIELDS(GroupId, ReqPibocoinUsage); }
DESCRIBE(AccumulatePibocoinUsageData) { FIELDS(AccumulatePibocoinUsageId); }
DESCRIBE(AccumulateLoginPrizeData) { FIELDS(LoginDay); }
DESCRIBE(AccumulateLoginData) { FIELDS(AccumulateLoginId); }
DESCRIBE(ActPibocoinDrawEggData) { FIELDS(ActPibocoinDrawEggId); }
DESCRIBE(LuckyRoulettePrizeData) { FIELDS(Id, GroupId, Probability); }
// PrizeDatas is not among the listed fields, so the prizes have to be filled in apart from this
// list. The same goes for the supply box and both bonus lists of the timed eggs.
DESCRIBE(LuckyRouletteData) { FIELDS(Id, Title, Msg, ReqLuckyTicketItemId); }
DESCRIBE(SupplyBoxPrizeData) { FIELDS(Id); }
DESCRIBE(SupplyBoxData) { FIELDS(SupplyBoxId, ReqTicketItemId); }
DESCRIBE(TimedDrawEggBonusPrizeData) { FIELDS(DrawCount, GroupId); }
DESCRIBE(TimedDrawEggData)
{
    FIELDS(TimedDrawEggId, PromoteCharInfoId, PlayerDrawCountBonusGroupId, ServerDrawCountBonusGroupId);
}
DESCRIBE(UnitStarRewardSettingData) { FIELDS(SettingGroupId, ReqStar, ReqQty, PrizeGroupId, MaxRewardQty); }
DESCRIBE(UnitStarRewardData) { FIELDS(UnitStarRewardId, SettingGroupId); }
DESCRIBE(UnitStarRewardRecord) { FIELDS(SettingGroupId, ReqStar, ReqQty, RewardedCount); }
DESCRIBE(BonusUnitGroup) { FIELDS(CharInfoId, BonusDamage); }
DESCRIBE(AccDamageReward) { FIELDS(AccDamage); }
DESCRIBE(HighDamageReward) { FIELDS(HighDamage); }
DESCRIBE(SpecialEventStageData) { FIELDS(Id, StartTime, EndTime, Name, SeriesIndex, DescURL, DescText, StageId); }
DESCRIBE(PibocoinTreasureDataRaw) { FIELDS(RequirePibocoin, RewardPibocoin); }
DESCRIBE(OldHandReturnMissionGiftData) { FIELDS(MissionId); }
DESCRIBE(OldHandSettingCompleteGiftData) { FIELDS(Index); }
DESCRIBE(OldHandReturnSettingData) { FIELDS(BannerUrlDayGift, BannerUrlPayment, BannerUrlReward, ImgUrlReward); }
DESCRIBE(RedPackRecordData)
{
    FIELDS(PlayerId, PlayerName, FaceIconId, Level, VipLevel, GuildId, GuildName, GuildRank, GuildMode, RedPackId);
}
DESCRIBE(RedPackPickedRecordData) { FIELDS(PlayerName, GuildName, Pibocoin, RedPackId, PickOn); }
DESCRIBE(InviteCodeRecordData) { FIELDS(Id, CurValue); }
DESCRIBE(PrizeDisplay) { FIELDS(ResourceType, ResourceId); }

// ---- tiers

using enum Feature;

// The constant must fit the record: the tiers alone do not say which event they belong to, so a
// wrong feature would judge them as tiers of another event.
bool AccumulatePaymentData::CanReward() const { return TierActivity::of(ACCUMULATE_PAYMENT).canClaim(PrizeDatas); }
bool AccumulatePaymentData::IsAllReward() const { return TierActivity::of(ACCUMULATE_PAYMENT).hasClaimed(PrizeDatas); }
bool AccumulatePibocoinUsageData::CanReward() const
{
    return TierActivity::of(ACCUMULATE_PIBOCOIN_USAGE).canClaim(PrizeDatas);
}
bool AccumulatePibocoinUsageData::IsAllReward() const
{
    return TierActivity::of(ACCUMULATE_PIBOCOIN_USAGE).hasClaimed(PrizeDatas);
}
bool AccumulateLoginData::CanReward() const { return TierActivity::of(ACCUMULATE_LOGIN).canClaim(PrizeDatas); }
bool AccumulateLoginData::IsAllReward() const { return TierActivity::of(ACCUMULATE_LOGIN).hasClaimed(PrizeDatas); }

bool UnitStarRewardSettingData::Counts(const NetUnitInfo& unit) const
{
    // The unit's table entry is tested before its rarity is read, so a unit without one just does
    // not count. The rarity must be exactly UR, while stars are a minimum: with ReqStar 3, units
    // with 3 or 5 stars count and one with 2 does not.
    return unit.isUnlocked() && unit.charInfo() && unit.charInfo()->rare == int(TarvexRareEnum::UR) &&
           unit.Star >= ReqStar;
}

// ---- single events

bool LuckyRouletteData::CanStartDraw() const
{
    const InventoryNet* account = InventoryNet::I();
    // Without a live inventory the answer is no. One ticket is enough, and the event must be
    // running as well.
    return IsRunning() && account && account->GetItemQty(ReqLuckyTicketItemId) > 0;
}

WindowState SpecialEventStageData::isEventOpen(Date serverTime) const
{
    // The caller supplies the time, so the answer holds for that moment and not necessarily for
    // now.
    return windowState(StartTime, EndTime, serverTime);
}

void SpecialEventStageData::ReadJsonResult(const Json& json)
{
    // Both objects fill this same record, the times first and then the settings. A part that is
    // absent is skipped, and its fields keep the values they had.
    for (const char* part : {"SpecialEventTime", "SpecialEventSetting"})
        if (const Json member = json[part]) readRecord(member, *this);
    // The three lists lie beside those two objects under keys of their own and are not in the
    // field list above, so each is read by itself.
    readRows(json["BonusUnitGroup"], m_BonusUnitList);
    readRows(json["AccDamageRewardGroup"], m_AccDamageRewardList);
    readRows(json["HighDamageRewardGroup"], m_HighDamageRewardList);
}

bool InviteCodeRecordData::CanReward() const
{
    const InventoryNet* account = InventoryNet::I();
    const InviteCodeInfo* goal = StaticResManager::GetInfoByID<InviteCodeInfo>(Id);
    // Id names both the goal in the static table and the player's claim. An unknown goal, an
    // absent inventory or an earlier claim all mean that there is nothing to take.
    if (!goal || !account || account->IsInviteCodeRewarded(Id)) return false;
    // Money is in hundredths, but only whole units count.
    return goal->Type == InviteCodeInfo::InviteCodeType::Rmb ? CurValue / 100 >= goal->ReqValue1 / 100
                                                             : CurValue >= goal->ReqValue1;
}
