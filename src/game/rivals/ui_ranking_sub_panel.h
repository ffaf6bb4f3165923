#pragma once
#include "engine/object/component.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/net_object_group.h"
#include "game/account/social/social_records.h"

#include <optional>

class RowList;
class UILabel;
class UIRankingRewardPanel;
struct CmdGetRankInfo;
struct GetRankInfoResult;

// The list of one ranking with the player's own place below it. It keeps the last list, so that the same ranking needs
// no second request.
class UIRankingSubPanel : public Component {
public:
    void SetPanelType(RankingType type);
    void OnRefreshBtn() { FetchServerData(); }
    void OnPrizeBtn();
    static std::string GetNameByRankingType(RankingType type); // the title of the score column

protected:
    virtual void FetchServerData();
    virtual void UpdateRankList();
    virtual bool KeepRows(const GetRankInfoResult& result); // whether the rows may be shown again without a request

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

// The same for guilds. It asks the server each time.
class UIRankingGuildSubPanel : public UIRankingSubPanel {
public:
protected:
    void UpdateRankList() override;
    bool KeepRows(const GetRankInfoResult& result) override;

private:
    NetObjectGroup<NetGuildRankInfo> m_GuildCacheList;

    DESCRIBED(UIRankingGuildSubPanel, UIRankingSubPanel)
};
