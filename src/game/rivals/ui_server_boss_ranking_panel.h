#pragma once
#include "engine/object/component.h"
#include "game/account/battles/boss_event_data.h"

#include <memory>

class IHttpCommandBase;
class RowList;
class TabBar;
class UILabel;
class UIRankingRewardPanel;
class UIScrollView;
struct GetXServerBossGuildInternalRankResult;
struct GetXServerBossPlayerRankResult;

enum class ServerBossRankingType {
    ServerBossGuildRanking,
    ServerBossPlayerRanking,
    ServerBossGuildMemberRanking,
    ServerBossGuildScoreReward,
    Max
};

// The damage ranking of guilds, of players, or of the members of the player's guild.
class UIServerBossRankingSubPanel : public Component {
public:
    void SetPanelType(ServerBossRankingType type);
    void Forget(); // the lists of another boss
    void OnRefreshBtn() { FetchServerData(); }
    void OnPrizeBtn();

private:
    using Type = ServerBossRankingType;

    bool isHeld() const; // the current tab's list has arrived
    void FetchServerData();
    void MakeLocalRows();
    template<class Command, class Keep>
    void Fetch(Keep keep);
    void ReloadDisplay();
    void UpdateRankList();
    void UpdateOwnerData();
    void ShowNoRank(bool isGuild);
    void updateMyRankText(int rank, int score, int maxRankCount, bool isGuild);

    Type m_PanelType = Type::ServerBossGuildRanking;
    std::shared_ptr<GetXServerBossGuildRankResult> m_XServerGuildRankResult;
    std::shared_ptr<GetXServerBossPlayerRankResult> m_XServerPlayerRankResult;
    std::shared_ptr<GetXServerBossGuildInternalRankResult> m_XServerGuildMemberRankResult;
    std::shared_ptr<IHttpCommandBase> m_Fetching; // one at a time

    // ---- authored
    Ref<RowList> m_DisplayRankingSlot;
    Ref<UILabel> m_ScoreColumnText, m_MyRankTxt, m_MyScoreTxt;
    Ref<SceneObject> m_RewardBtn, m_PlayerTitle, m_GuildTitle, m_NoRanking;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIServerBossRankingSubPanel, Component)
};

// The rewards for the guild's total damage, in pages.
class UIServerBossRewardPanel : public Component {
public:
    static constexpr int MAX_DISPLAY_SLOT_COUNT = 10;

    void SetupPanel();
    void OnLeftBtnPress() { TurnTo(m_PageIndex - 1); }
    void OnRightBtnPress() { TurnTo(m_PageIndex + 1); }

private:
    Task LoadScore();
    void ShowScore();
    void TurnTo(int page);
    void UpdatePage();

    std::vector<std::pair<int, std::vector<ResourceData>>> m_AccDamageList; // required damage and its rewards
    int m_PageIndex = 0, m_MaxPage = 1;

    // ---- authored
    Ref<RowList> m_BfRewardList;
    Ref<UIScrollView> m_BfRewardScrollRect;
    Ref<UILabel> m_CurScoreText, m_PageNum;

    DESCRIBED(UIServerBossRewardPanel, Component)
};

// The rankings and rewards of the cross-server boss.
class UIServerBossRankingPanel : public Component {
public:
    void ChangeRankingPage(int rT);

protected:
    void enabled() override;

private:
    int m_PageType = 0; // remembered for the next visit
    int m_BossId = 0;   // whose rankings are held

    // ---- authored
    Ref<TabBar> m_ToggleBtnList;
    Ref<UIServerBossRankingSubPanel> m_SubPanel;
    Ref<UIServerBossRewardPanel> m_RewardPanel;

    DESCRIBED(UIServerBossRankingPanel, Component)
};
