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
    // Each bonus that the guild buys for a front costs more than the one before; the last price stays.
    static int GBFBonusPrice(const std::vector<int>& prices, int bought)
    {
        return prices.empty() ? 0 : prices[std::min(size_t(std::max(bought, 0)), prices.size() - 1)];
    }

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
    // In seconds. The crew saves some of them, but a run takes at least a minute.
    int Duration(int saved) const { return std::max(basicDurationInMinutes * 60 - saved, 60); }

    DESCRIBED(GuildSupplyInfo, Component)
};
PLAIN_INFO_RES(GuildSupplyInfoRes, GuildSupplyInfo, guildSupplyInfoArray)
