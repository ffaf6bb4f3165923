#pragma once
#include "engine/data/date.h"
#include "game/account/events/timed_activity.h"
#include "game/account/server_clock.h"

class Json;
struct NetUnitInfo;

// Events, as the server sends them. Prizes come as rows; rows with the same key form a tier, which the player claims as
// a whole.

// ---- tiers for money paid, Pibo coins spent, or days signed in

struct AccumulatePaymentPrizeData : ResourceData {
    int GroupId = 0;
    int ReqMoney = 0;
    DESCRIBED(AccumulatePaymentPrizeData, ResourceData)
};
struct AccumulatePaymentData : TierActivityData {
    int AccumulatePaymentId = 0;

    bool CanReward() const;   // a tier is reached and not claimed; also true after the event
    bool IsAllReward() const; // every tier is claimed
    DESCRIBED(AccumulatePaymentData, TierActivityData)
};

struct AccumulatePibocoinUsagePrizeData : ResourceData {
    int GroupId = 0;
    int ReqPibocoinUsage = 0;
    DESCRIBED(AccumulatePibocoinUsagePrizeData, ResourceData)
};
struct AccumulatePibocoinUsageData : TierActivityData {
    int AccumulatePibocoinUsageId = 0;

    bool CanReward() const;
    bool IsAllReward() const;
    DESCRIBED(AccumulatePibocoinUsageData, TierActivityData)
};

struct AccumulateLoginPrizeData : ResourceData {
    int LoginDay = 0;
    DESCRIBED(AccumulateLoginPrizeData, ResourceData)
};
struct AccumulateLoginData : TierActivityData {
    int AccumulateLoginId = 0;

    bool CanReward() const;
    bool IsAllReward() const;
    DESCRIBED(AccumulateLoginData, TierActivityData)
};

// ---- draws

struct ActPibocoinDrawEggData : TierActivityData {
    int ActPibocoinDrawEggId = 0;

    DESCRIBED(ActPibocoinDrawEggData, TierActivityData)
};

struct LuckyRoulettePrizeData : ResourceData {
    int Id = 0;
    int GroupId = 0;
    int Probability = 0;
    DESCRIBED(LuckyRoulettePrizeData, ResourceData)
};
struct LuckyRouletteData : TimedActivity {
    int Id = 0;
    std::string Title;
    std::string Msg;
    int ReqLuckyTicketItemId = 0; // a spin takes one
    std::vector<LuckyRoulettePrizeData> PrizeDatas;

    bool CanStartDraw() const;
    DESCRIBED(LuckyRouletteData, TimedActivity)
};

struct SupplyBoxPrizeData : ResourceData {
    int Id = 0;
    DESCRIBED(SupplyBoxPrizeData, ResourceData)
};
struct SupplyBoxData : TimedActivity {
    int SupplyBoxId = 0;
    int ReqTicketItemId = 0; // a box takes one
    std::vector<SupplyBoxPrizeData> PrizeDatas;
    DESCRIBED(SupplyBoxData, TimedActivity)
};

struct TimedDrawEggBonusPrizeData : ResourceData {
    int DrawCount = 0; // number of draws that it takes
    int GroupId = 0;
    DESCRIBED(TimedDrawEggBonusPrizeData, ResourceData)
};
struct TimedDrawEggData : TimedActivity {
    int TimedDrawEggId = 0;
    int PromoteCharInfoId = 0;
    int PlayerDrawCountBonusGroupId = 0;
    int ServerDrawCountBonusGroupId = 0;
    std::vector<TimedDrawEggBonusPrizeData> PlayerDrawCountBonusPrizes; // for the player's own draws
    std::vector<TimedDrawEggBonusPrizeData> ServerDrawCountBonusPrizes; // for the draws of all players
    DESCRIBED(TimedDrawEggData, TimedActivity)
};

// ---- prizes for owning a number of units with a number of stars

struct UnitStarRewardSettingData {
    int SettingGroupId = 0; // belongs to the event with the same SettingGroupId
    int ReqStar = 0;
    int ReqQty = 0;
    int PrizeGroupId = 0;
    int MaxRewardQty = 0;

    bool Counts(const NetUnitInfo& unit) const; // UR machines with so many stars
    DESCRIBED(UnitStarRewardSettingData)
};
struct UnitStarRewardData : TierActivityData {
    int UnitStarRewardId = 0;
    int SettingGroupId = 0;
    std::vector<UnitStarRewardSettingData> Settings;

    DESCRIBED(UnitStarRewardData, TierActivityData)
};
// How often the player has claimed the setting with the same three numbers.
struct UnitStarRewardRecord {
    int SettingGroupId = 0;
    int ReqStar = 0;
    int ReqQty = 0;
    int RewardedCount = 0;
    DESCRIBED(UnitStarRewardRecord)
};

// ---- the special event stage

struct BonusUnitGroup {
    int CharInfoId = 0;
    int BonusDamage = 0;
    DESCRIBED(BonusUnitGroup)
};
struct AccDamageReward : ResourceData {
    int AccDamage = 0;
    DESCRIBED(AccDamageReward, ResourceData)
};
struct HighDamageReward : ResourceData {
    int HighDamage = 0;
    DESCRIBED(HighDamageReward, ResourceData)
};
struct SpecialEventStageData {
    int Id = 0; // 0: no event
    std::string StartTime;
    std::string EndTime;
    std::string Name;
    int SeriesIndex = 0;
    std::string DescURL;
    std::string DescText;
    std::string StageId;
    Ref<Texture> m_DescTexture;
    std::vector<BonusUnitGroup> m_BonusUnitList;
    std::vector<AccDamageReward> m_AccDamageRewardList;
    std::vector<HighDamageReward> m_HighDamageRewardList;

    WindowState isEventOpen(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(SpecialEventStageData)
};

// ---- the treasure: the player pays Pibo coins and wins one of the rewards

struct PibocoinTreasureDataRaw {
    int RequirePibocoin = 0;
    int RewardPibocoin = 0;
    DESCRIBED(PibocoinTreasureDataRaw)
};
struct PibocoinTreasureData {
    int RequirePibocoin = 0;
    std::vector<PibocoinTreasureDataRaw> Rewards;
};

// ---- for players who come back after a long time

struct OldHandReturnMissionGiftData : ResourceData {
    int MissionId = 0;
    DESCRIBED(OldHandReturnMissionGiftData, ResourceData)
};
struct OldHandSettingCompleteGiftData : ResourceData {
    int Index = 0;
    DESCRIBED(OldHandSettingCompleteGiftData, ResourceData)
};
struct OldHandReturnSettingData {
    std::string BannerUrlDayGift;
    std::string BannerUrlPayment;
    std::string BannerUrlReward;
    std::string ImgUrlReward;
    Ref<Texture> BannerDayGift;
    Ref<Texture> BannerPayment;
    Ref<Texture> BannerReward;
    Ref<Texture> ImgReward;
    DESCRIBED(OldHandReturnSettingData)
};

// ---- red packets

struct RedPackRecordData {
    int PlayerId = 0;
    std::string PlayerName;
    int FaceIconId = 0;
    int Level = 0;
    int VipLevel = 0;
    int GuildId = 0;
    std::string GuildName;
    int GuildRank = 0; // 1 to 3 in a packet for the guild
    int GuildMode = 0; // 1: for the guild; else for everybody
    int RedPackId = 0;
    DESCRIBED(RedPackRecordData)
};
struct RedPackPickedRecordData {
    std::string PlayerName;
    std::string GuildName;
    int Pibocoin = 0;
    int RedPackId = 0;
    std::string PickOn; // seconds since 1970, UTC
    DESCRIBED(RedPackPickedRecordData)
};

// ---- others

// Progress of a goal for friends who joined with the player's code.
struct InviteCodeRecordData {
    int Id = 0;
    int CurValue = 0;

    bool CanReward() const;
    DESCRIBED(InviteCodeRecordData)
};
struct PrizeDisplay {
    std::string ResourceType;
    int ResourceId = 0;

    ResourceDataEnum GetTypeEnum() const { return ResourceData::ResourceTypeOf(ResourceType); }
    DESCRIBED(PrizeDisplay)
};
