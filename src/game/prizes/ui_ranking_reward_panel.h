#pragma once
#include "engine/object/component.h"
#include "game/account/battles/ranking_records.h"

class PlaceMark;
class RowList;
class TabBar;
class UILabel;
class UIToggle;
enum class RankingType;
struct TimedDrawEggBonusPrizeData;

// The prizes for one range of places in a ranking.
class UIRankingRewardSlot : public Component {
public:
    // With a bonus above 0, quantities are shown as that percentage.
    void SetupSlot(const RankPrizeData& prize, int qtyBonusCount);
    void SetupGoal(const std::vector<ResourceData>& rewards, const std::string& goal); // a goal in place of places

private:
    void SetupItemIconList(const std::vector<ResourceData>& rewards, int qtyBonusCount);

    Ref<PlaceMark> m_RankIcon;
    Ref<UILabel> m_ScoreText;
    Ref<RowList> m_ItemIconList;

    DESCRIBED(UIRankingRewardSlot, Component)
};

// A popup with the prizes of a ranking, for any screen:
//
//     m_Prizes->SetupPanel(RankingType::GBFRank, 0);
//
// Send CmdGetRankPrizeInfo first: it brings the lists.
class UIRankingRewardPanel : public Component {
public:
    // The ranking of egg draws has three lists; `serverBonus` is the one shown first.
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
