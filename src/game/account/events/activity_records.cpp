#include "game/account/events/activity_records.h"

#include "engine/render/texture.h"
#include "game/account/inventory_net.h"
#include "game/account/packed_records.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/server_clock.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"

#include <algorithm>

DESCRIBE(AccumulatePaymentPrizeData) { FIELDS(GroupId, ReqMoney); }
DESCRIBE(AccumulatePaymentData) { FIELDS(AccumulatePaymentId, Title, Msg); }
DESCRIBE(AccumulatePibocoinUsagePrizeData) { FIELDS(GroupId, ReqPibocoinUsage); }
DESCRIBE(AccumulatePibocoinUsageData) { FIELDS(AccumulatePibocoinUsageId, Title, Msg); }
DESCRIBE(AccumulateLoginPrizeData) { FIELDS(LoginDay); }
DESCRIBE(AccumulateLoginData) { FIELDS(AccumulateLoginId, Title, Msg); }
DESCRIBE(ActPibocoinDrawEggPrizeData) { FIELDS(GroupId); }
DESCRIBE(ActPibocoinDrawEggData) { FIELDS(ActPibocoinDrawEggId); }
DESCRIBE(LuckyRoulettePrizeData) { FIELDS(Id, GroupId, Probability); }
DESCRIBE(LuckyRouletteData) { FIELDS(Id, Title, Msg, ReqLuckyTicketItemId); }
DESCRIBE(SupplyBoxPrizeData) { FIELDS(Id); }
DESCRIBE(SupplyBoxData) { FIELDS(SupplyBoxId, ReqTicketItemId); }
DESCRIBE(TimedDrawEggBonusPrizeData) { FIELDS(DrawCount, GroupId); }
DESCRIBE(TimedDrawEggData)
{
    FIELDS(TimedDrawEggId, PromoteCharInfoId, PlayerDrawCountBonusGroupId, ServerDrawCountBonusGroupId);
}
DESCRIBE(UnitStarRewardPrizeData) { FIELDS(GroupId); }
DESCRIBE(UnitStarRewardSettingData) { FIELDS(SettingGroupId, ReqStar, ReqQty, PrizeGroupId, MaxRewardQty); }
DESCRIBE(UnitStarRewardData) { FIELDS(UnitStarRewardId, SettingGroupId); }
DESCRIBE(UnitStarRewardRecord) { FIELDS(SettingGroupId, ReqStar, ReqQty, RewardedCount); }
DESCRIBE(BonusUnitGroup) { FIELDS(CharInfoId, BonusDamage); }
DESCRIBE(AccDamageReward) { FIELDS(AccDamage); }
DESCRIBE(HighDamageReward) { FIELDS(HighDamage); }
DESCRIBE(SpecialEventStageData) { FIELDS(Id, StartTime, EndTime, Name, SeriesIndex, DescURL, DescText, StageId); }
DESCRIBE(PvpShopData) { FIELDS(Id, CostPvpCoin, OrderIndex); }
DESCRIBE(RankTitleShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex); }
DESCRIBE(StarWarShopData) { FIELDS(Id, CostItemId, CostItemCount, OrderIndex, LimitIcon); }
DESCRIBE(StarWarShopInfo) { FIELDS(StarWarShopGroupId, StartTime, EndTime); }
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

// ---- ladders

using Payment = AccumulatePaymentPrizeDataFormatted;
using Usage = AccumulatePibocoinUsagePrizeDataFormatted;
using Login = AccumulateLoginPrizeDataFormatted;

static bool isReached(const InventoryNet& account, const Payment& tier)
{
    return account.statusInfo.AccumulatePaymentCount >= tier.ReqMoney;
}
static bool isReached(const InventoryNet& account, const Usage& tier)
{
    return account.statusInfo.AccumulatePibocoinUsageCount >= tier.ReqPibocoinUsage;
}
static bool isReached(const InventoryNet& account, const Login& tier)
{
    return account.statusInfo.AccumulateLoginCount >= tier.LoginDay;
}

static bool isClaimed(const InventoryNet& account, const Payment& tier)
{
    return account.IsAccumulatePaymentRewarded(tier.GroupId);
}
static bool isClaimed(const InventoryNet& account, const Usage& tier)
{
    return account.IsAccumulatePibocoinUsageRewarded(tier.GroupId);
}
static bool isClaimed(const InventoryNet& account, const Login& tier)
{
    return account.IsAccumulateLoginRewarded(tier.LoginDay);
}

template<class Tier>
static bool someToClaim(const std::vector<Tier>& tiers)
{
    const InventoryNet* account = InventoryNet::I();
    return account && std::ranges::any_of(tiers, [&](const Tier& tier) {
               return isReached(*account, tier) && !isClaimed(*account, tier);
           });
}
template<class Tier>
static bool allClaimed(const std::vector<Tier>& tiers)
{
    const InventoryNet* account = InventoryNet::I();
    return account && std::ranges::all_of(tiers, [&](const Tier& tier) {
               return isReached(*account, tier) && isClaimed(*account, tier);
           });
}

bool AccumulatePaymentData::CanReward() const { return someToClaim(PrizeDatas); }
bool AccumulatePaymentData::IsAllReward() const { return allClaimed(PrizeDatas); }
bool AccumulatePibocoinUsageData::CanReward() const { return someToClaim(PrizeDatas); }
bool AccumulatePibocoinUsageData::IsAllReward() const { return allClaimed(PrizeDatas); }
bool AccumulateLoginData::CanReward() const { return someToClaim(PrizeDatas); }
bool AccumulateLoginData::IsAllReward() const { return allClaimed(PrizeDatas); }

// ---- tiers

std::vector<ActPibocoinDrawEggPrizeDataFormatted>
ActPibocoinDrawEggData::ConvertTo(const std::vector<ActPibocoinDrawEggPrizeData>& prizeDatas)
{
    using Row = ActPibocoinDrawEggPrizeData;
    using Tier = ActPibocoinDrawEggPrizeDataFormatted;
    return groupRows(prizeDatas, &Row::GroupId, &Tier::PrizeDatas, [](const Row& row) { return Tier{row.GroupId}; });
}

std::vector<UnitStarRewardPrizeDataFormatted>
UnitStarRewardData::ConvertTo(const std::vector<UnitStarRewardPrizeData>& prizeDatas)
{
    using Row = UnitStarRewardPrizeData;
    using Tier = UnitStarRewardPrizeDataFormatted;
    return groupRows(prizeDatas, &Row::GroupId, &Tier::Prizes, [](const Row& row) { return Tier{row.GroupId}; });
}

// ---- questions

bool LuckyRouletteData::CanStartDraw() const
{
    const InventoryNet* account = InventoryNet::I();
    return IsRunning() && account && account->GetItemQty(ReqLuckyTicketItemId) > 0;
}

int SpecialEventStageData::isEventOpen(Date serverTime) const { return windowState(StartTime, EndTime, serverTime); }

void SpecialEventStageData::ReadJsonResult(const Json& json)
{
    for (const char* part : {"SpecialEventTime", "SpecialEventSetting"})
        if (const Json member = json[part]) readRecord(member, *this);
    readRows(json["BonusUnitGroup"], m_BonusUnitList);
    readRows(json["AccDamageRewardGroup"], m_AccDamageRewardList);
    readRows(json["HighDamageRewardGroup"], m_HighDamageRewardList);
}

bool InviteCodeRecordData::CanReward() const
{
    const InventoryNet* account = InventoryNet::I();
    const InviteCodeInfo* goal = StaticResManager::GetInfoByID<InviteCodeInfo>(Id);
    if (!goal || !account || account->IsInviteCodeRewarded(Id)) return false;
    // Money comes in hundredths, and only whole units of it count.
    return goal->Type == InviteCodeInfo::InviteCodeType::Rmb ? CurValue / 100 >= goal->ReqValue1 / 100
                                                             : CurValue >= goal->ReqValue1;
}
