#pragma once
#include "engine/object/component.h"
#include "game/account/battles/ranking_type.h"
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"

#include <optional>

class RowList;
class UILabel;
class UIRankingRewardPanel;
struct CmdGetRankInfo;
struct GetRankInfoResult;

// The list of one ranking, with the player's own line below it. It keeps what it has fetched: the same ranking comes
// back without a request.
class UIRankingSubPanel : public Component {
public:
    void SetPanelType(RankingType type);
    void OnRefreshBtn() { FetchServerData(); }
    void OnPrizeBtn();
    static std::string GetNameByRankingType(RankingType type); // over the column of scores

protected:
    virtual void FetchServerData();
    virtual void UpdateRankList();
    virtual bool KeepRows(const GetRankInfoResult& result); // true when they may come back without a request

    Ref<RowList> m_DisplayRankingSlot;
    Ref<SceneObject> m_NoRanking;

private:
    void ReloadDisplay();
    void UpdateOwnerData();
    void Receive(CmdGetRankInfo& fetch);
    Task ShowPrizes();

    RankingType m_PanelType = RankingType::LevelRank;
    std::optional<RankingType> m_CacheType; // whose rows are held
    bool m_IsKept = false;
    NetRankInfo m_CacheMyRank;
    NetObjectGroup<NetRankInfo> m_CacheList;
    std::vector<std::shared_ptr<CmdGetRankInfo>> m_Fetches;

    // ---- authored
    Ref<UILabel> m_ScoreColumnText, m_GoPlayText, m_MyRankTxt, m_MyScoreTxt;
    Ref<SceneObject> m_RewardBtn, m_GoPlayBtn;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIRankingSubPanel, Component)
};

// The same for guilds, asked for each time. Their emblem leads to the guild.
class UIRankingGuildSubPanel : public UIRankingSubPanel {
public:
protected:
    void UpdateRankList() override;
    bool KeepRows(const GetRankInfoResult& result) override;

private:
    NetObjectGroup<NetGuildRankInfo> m_GuildCacheList;

    DESCRIBED(UIRankingGuildSubPanel, UIRankingSubPanel)
};
