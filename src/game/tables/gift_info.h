#pragma once
#include "game/tables/plain_info.h"

// Given to everybody who reaches a level.
class NewbieGiftInfo : public Component, public IIndexedInfo {
public:
    int reqLevel = 0;
    std::vector<ResourceDataSlim> rewardItemArray;

    int InfoId() const override { return reqLevel; }

    DESCRIBED(NewbieGiftInfo, Component)
};
PLAIN_INFO_RES(NewbieGiftInfoRes, NewbieGiftInfo, infoArray)

// Offered for an hour after a level was reached.
class TimedGiftInfo : public Component, public IIndexedInfo {
public:
    int reqLevel = 0;
    int piboCost = 0;
    std::vector<ResourceDataSlim> rewardItemArray;
    int giftImageIndex = 0;

    int InfoId() const override { return reqLevel; }

    DESCRIBED(TimedGiftInfo, Component)
};
PLAIN_INFO_RES(TimedGiftInfoRes, TimedGiftInfo, infoArray)

// A deposit: bought once, and paid out when the player reaches these levels.
class DepositGiftInfo : public Component, public IIndexedInfo {
public:
    int reqLevel = 0;
    std::vector<ResourceDataSlim> rewardItemArray;

    int InfoId() const override { return reqLevel; }

    DESCRIBED(DepositGiftInfo, Component)
};
PLAIN_INFO_RES(DepositGiftInfoRes, DepositGiftInfo, infoArray)

// Given on the n-th day on which the player signs in.
class PermanentLoginInfo : public Component, public IIndexedInfo {
public:
    int day = 0;
    std::vector<ResourceDataSlimReqVip> rewards;

    int InfoId() const override { return day; }

    DESCRIBED(PermanentLoginInfo, Component)
};
PLAIN_INFO_RES(PermanentLoginInfoRes, PermanentLoginInfo, infoArray)

// Given for friends who came by the player's code.
class InviteCodeInfo : public Component, public IIndexedInfo {
public:
    enum class InviteCodeType { Level, Rmb };

    int Id = 0;
    InviteCodeType Type = InviteCodeType::Level;
    int ReqValue1 = 0; // money in hundredths
    int ReqValue2 = 0; // the level that is meant
    std::vector<ResourceDataSlim> rewardItemArray;

    int InfoId() const override { return Id; }

    DESCRIBED(InviteCodeInfo, Component)
};
ENUM_NAMES(InviteCodeInfo::InviteCodeType, Level, Rmb)
PLAIN_INFO_RES(InviteCodeInfoRes, InviteCodeInfo, infoArray)

// The rights of a VIP level; limits are for one day.
class VIPInfo : public Component, public IIndexedInfo {
public:
    int vipLevel = 0;
    int reqAccGoldcoin = 0;
    int rewardMailDescId = 0;
    std::vector<ResourceDataSlim> rewardItemArray;
    int piboToCashDailyLimit = 0;
    int piboToEnergyDailyLimit = 0;
    int stageCashPlayLimit = 0;
    int stageCharShardPlayLimit = 0;
    int stageStarWarPlayLimit = 0;
    int stageHardModeResetLimit = 0;
    int pvpBattleRechargeLimit = 0;
    int expeditionStrikeRechargeLimit = 0;
    std::vector<ResourceDataSlim> dailyRewardItemArray;

    int InfoId() const override { return vipLevel; }
    // Which frame the player's face gets.
    static int GetDisplayframeIndex(int level);

    DESCRIBED(VIPInfo, Component)
};
PLAIN_INFO_RES(VIPInfoRes, VIPInfo, vipInfoArray)
