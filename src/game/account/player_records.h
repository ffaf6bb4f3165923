#pragma once
#include "engine/data/date.h"
#include "game/account/net_object.h"

// Name, level, energy and money of the player.
struct NetPlayerInfo : NetObject {
    int Id = 0;
    int FriendCode = 0; // other players find him by it
    int ServerId = 0;
    std::string Nickname;
    int VipLevel = 0;
    int VipExp = 0;
    int Level = 0;
    int Exp = 0;
    int Energy = 0; // as last sent; see DisplayEnergy
    int MaxEnergy = 0;
    std::string LastRecoverEnergyTime;
    Date dtLastRecoverEnergyTime;
    int EventEnergy = 0;
    int MaxEventEnergy = 0;
    std::string LastRecoverEventEnergyTime;
    Date dtLastRecoverEventEnergyTime;
    int WorldBossSeasonId = 0; // the season that WorldBossEnergy is for
    int WorldBossEnergy = 0;
    int MaxWorldBossEnergy = 0;
    std::string LastRecoverWorldBossEnergyTime;
    Date dtLastRecoverWorldBossEnergyTime;
    int Cash = 0;
    int Goldcoin = 0;
    int Pibocoin = 0;
    int FaceIconId = 0;
    int PartyGroupId = 0; // the party that fights
    int HelperId = 0;     // the unit lent to others
    int AccumulateGoldcoin = 0;
    int64_t InviteCode = 0;
    int64_t BindedInviteCode = 0;
    int RankExp = 0;
    std::string NextRankRaiseTime;
    Date dtNextRankRaiseTime;
    std::string CreateOn;

    int ObjectId() const override { return Id; }
    void ReadFromJson(const Json& jsonObj) override;

    int RankTitle() const;
    int NextLevelExp() const { return (50 * Level + 100) * Level; }
    static constexpr int ENERGY_SECONDS = 300, EVENT_ENERGY_SECONDS = 7200, WORLD_BOSS_ENERGY_SECONDS = 14400;
    // Including what has recovered since the server sent the value, a point in so many seconds.
    int DisplayEnergy() const;
    int DisplayEventEnergy() const;
    int DisplayWorldBossEnergy() const; // 0 when WorldBossSeasonId is not the current season

    void UpdateFaceIcon(int faceIconId);

    DESCRIBED(NetPlayerInfo)
};

// Counters that are not reset daily. A field ending in Id is the event to which the count after it belongs.
struct NetStatusInfo : NetObject {
    std::string DayGiftPickDate;
    int DayGiftPickCount = 0;
    int PayDayGiftPickCount = 0;
    int PibocoinDrawEggCount = 0;
    int FortressMaxWaveNum = 0;
    int FortressCurWaveNum = 0;
    std::string MonthCardAvailableTime;
    int IsPermanentCardAvailable = 0;
    int AccumulatePaymentId = 0;
    int AccumulatePaymentCount = 0;
    int AccumulatePibocoinUsageId = 0;
    int AccumulatePibocoinUsageCount = 0;
    int AccumulateLoginCount = 0;
    int PibocoinTreasureId = 0;
    int EventCollectId = 0;
    int PermanentLoginCount = 0;
    int ActPibocoinDrawEggCount = 0;
    int PibocoinTimedDrawEggCount = 0;

    int ObjectId() const override { return 0; }
    // Once each calendar day, from midnight. New players have a date, too; false without one.
    bool CanPickDayGift() const;
    bool IsMonthCardAvailable() const;

    DESCRIBED(NetStatusInfo)
};

// Counters that are reset every day at 03:00.
struct NetDailyStatusInfo : NetObject {
    bool IsNewStatus = false;
    int ResetCount = 0; // the day of the account, from 1
    std::string NextResetTime;
    int DrawEggCashRemainCount = 0;
    std::string LastDrawEggCashTime;
    int DrawEggPibocoinRemainCount = 0;
    std::string LastDrawEggPibocoinTime;
    int ExchangeCashRemainCount = 0;
    int ExchangeEnergyRemainCount = 0;
    std::string DayShopRecord; // ids bought today, separated by commas; the other shop records, too
    int DayShopRefreshReq = 0;
    int StageCashPlayRemainCount = 0;
    int StageCharShardPlayRemainCount = 0;
    int StageStarWarPlayRemainCount = 0;
    std::string StarWarShopRecord;
    int OnlinePresentId = 0;
    std::string OnlinePresentNextTime;
    int FortressFreeResetRemainCount = 0;
    int FortressPayResetRemainCount = 0;
    std::string PvpShopRecord;
    int PvpShopRefreshReq = 0;
    int PvpBattleRemainCount = 0;
    int PvpBattleResetRemainCount = 0;
    std::string PvpBattleLastTime;
    std::string GuildShopRecord;
    int GuildShopRefreshReq = 0;
    int DailyPaymentId = 0;
    int PaymentCount = 0;
    int DailyPibocoinUsageId = 0;
    int PibocoinUsageCount = 0;
    int ExpeditionStrikeRemainCount = 0;
    int ExpeditionStrikeResetRemainCount = 0;
    int ExchangeEventEnergyCount = 0;
    int DailyVipLevel = 0;
    int DailyVipLevelRewardCount = 0;
    int EnergyPurchaseCount = 0;
    std::string RankTitleShopRecord;
    int RankTitleShopRefreshReq = 0;
    int CashUsageCount = 0;
    int CoopPlayRemainCount = 0;
    int CoopPlayRechargeCount = 0;
    int ChallengeChestFlag = 0; // a bit for each claimed chest
    int XServerGuildWarReward = 0;

    int ObjectId() const override { return 0; }
    bool IsFirstWeek() const { return ResetCount < 8; }
    bool IsPurchasedDayShopRecord(int recordId) const;
    bool IsPurchasedStarWarShopRecord(int recordId) const;
    bool IsPurchasedPvpShopRecord(int recordId) const;
    bool IsPurchasedGuildShopRecord(int recordId) const;
    bool IsPurchasedRankTitleShopRecord(int recordId) const;
    bool IsChallengeChestTaken(int chestIndex) const;
    // When the next free draw is available, by the server's clock. Each day there are five for cash, ten minutes apart,
    // and one for Pibo coins; after these it is the next reset.
    Date GetNextFreeCashDrawEggTime() const;
    Date GetNextFreePibocoinDrawEggTime() const;

    DESCRIBED(NetDailyStatusInfo)
};

// For a player who has come back after a long time.
struct NetOldHandStatusInfo : NetObject {
    int OldHandReturnId = 0;
    std::string ValidPeriodEndTime;
    int LoginCount = 0;
    int PaymentCount = 0;
    int RewardedCompleteGift = 0;

    int ObjectId() const override { return 0; }

    DESCRIBED(NetOldHandStatusInfo)
};

// Which steps of a feature are done and which are claimed, as numbers separated by commas. Their meaning depends on the
// feature; use the Is...Rewarded functions of InventoryNet.
struct NetRecordSimpleInfo : NetObject {
    int RecordId = 0; // a Feature, see claims.h
    std::string RecordFlag;
    std::string RewardedFlag;
    int RecordCounter = 0;

    int ObjectId() const override { return RecordId; }
    bool IsRecordFlagMarked(int flagId) const;
    bool IsRewardFlagMarked(int flagId) const;
    // Some features store `step << 16 | count` as one number. This is the count of a step, 0 without one.
    int GetRewardCountLB(int flagId) const;

    DESCRIBED(NetRecordSimpleInfo)
};
