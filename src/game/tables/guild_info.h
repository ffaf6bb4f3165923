#pragma once
#include "game/tables/plain_info.h"

class StageInfo;

// Nine bosses that a guild fights together, three at each difficulty.
class GuildBattleFrontInfo : public Component, public IIndexedInfo {
public:
    static constexpr int TOTAL_BOSS_COUNT = 9;

    int BattleFrontId = 0;
    int TitleSpriteId = 0;
    std::vector<int> DescNameId;
    std::vector<int> TipsNameId;
    std::vector<Ref<StageInfo>> EasyStageInfos;
    std::vector<Ref<StageInfo>> NormalStageInfos;
    std::vector<Ref<StageInfo>> HardStageInfos;
    std::vector<ResourceDataSlim> EasyFinishRewardItemArray;
    std::vector<ResourceDataSlim> NormalFinishRewardItemArray;
    std::vector<ResourceDataSlim> HardFinishRewardItemArray;
    std::vector<ResourceDataSlim> DamageRankRewardOneItemArray;
    std::vector<ResourceDataSlim> DamageRankRewardTwoItemArray;
    std::vector<ResourceDataSlim> DamageRankRewardThreeItemArray;

    int InfoId() const override { return BattleFrontId; }

    DESCRIBED(GuildBattleFrontInfo, Component)
};
PLAIN_INFO_RES(GuildBattleFrontInfoRes, GuildBattleFrontInfo, infoArray)

class GuildLevelInfo : public Component, public IIndexedInfo {
public:
    int guildLevel = 0;
    int reqResource = 0;
    int memberMaxCount = 0;
    int activityQuestBonusResourceCost = 0;
    int activityQuestBonusPiboCost = 0;
    std::vector<int> activityGBFBonusResourceCost;
    std::vector<int> activityGBFBonusPiboCost;
    int GBFStageTimeLimit = 0; // seconds
    int guildQuestPointBonus = 0;
    int guildShopCount = 0;

    int InfoId() const override { return guildLevel; }

    DESCRIBED(GuildLevelInfo, Component)
};
PLAIN_INFO_RES(GuildLevelInfoRes, GuildLevelInfo, infoArray)

class GuildSupplyInfo : public Component, public IIndexedInfo {
public:
    int supplyTypeId = 0;
    int basicDurationInMinutes = 0;
    int basicResourceEarn = 0;
    int reqPiboCoinCost = 0;
    int reqCashCost = 0;

    int InfoId() const override { return supplyTypeId; }

    DESCRIBED(GuildSupplyInfo, Component)
};
PLAIN_INFO_RES(GuildSupplyInfoRes, GuildSupplyInfo, guildSupplyInfoArray)
