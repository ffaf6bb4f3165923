#pragma once
#include "engine/object/component.h"
#include "game/account/battles/rank_prize_data.h"

class PlaceMark;
class RowList;
class TabBar;
class UILabel;
class UIToggle;
enum class RankingType;
struct TimedDrawEggBonusPrizeData;

// What some places of a ranking win.
class UIRankingRewardSlot : public Component {
public:
    // A bonus above 0 is the percentage that is shown of each quantity.
    void SetupSlot(const RankPrizeData& prize, int qtyBonusCount);
    void SetupGoal(const std::vector<ResourceData>& rewards, const std::string& goal); // not for a place

private:
    void SetupItemIconList(const std::vector<ResourceData>& rewards, int qtyBonusCount);

    Ref<PlaceMark> m_RankIcon;
    Ref<UILabel> m_ScoreText;
    Ref<RowList> m_ItemIconList;

    DESCRIBED(UIRankingRewardSlot, Component)
};

// The prizes of a ranking, over any screen. It comes by itself:
//
//     m_Prizes->SetupPanel(RankingType::GBFRank, 0);
//
// The server's own lists have to be there: CmdGetRankPrizeInfo brings them.
class UIRankingRewardPanel : public Component {
public:
    // Eggs of a season have three lists: `serverBonus` is the one to begin with.
    void SetupPanel(RankingType type, int serverBonus);
    void SetupFactionWarReward(const std::vector<RankPrizeData>& list);

    void OnRewardTogglePress();

private:
    void Open(const std::string& title, const std::string& subtitle);
    void SetupList();
    void SetupList(const std::vector<TimedDrawEggBonusPrizeData>& prizes, int groupId);
    void OpenEggPage(int page);

    std::vector<RankPrizeData> m_RankPrizeDataList;
    int m_ServerBonusCount = 0;

    // ---- authored
    Ref<RowList> m_RankingRewardList;
    Ref<UILabel> m_RankingTitle, m_RefreshTimeText;
    Ref<SceneObject> m_ServerBossRankObj, m_NoPrizes;
    std::vector<Ref<UILabel>> m_ServerBossRewardTextList;
    std::vector<Ref<UIToggle>> m_RewardToggleList;
    Ref<TabBar> m_TimedDrawEggRankObj;

    DESCRIBED(UIRankingRewardPanel, Component)
};
