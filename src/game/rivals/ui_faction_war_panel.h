#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"
#include "game/account/net_object_group.h"

#include <memory>

class BossCard;
class RowList;
class TabBar;
class UIButton;
class UIFadePanel;
class UILabel;
class UIRankingRewardPanel;
struct GetFactionWarDetailResult;
struct NetRankInfo;

// The war of two sides. Who has joined in time belongs to one of them; each side wears down a boss of its own.
class UIFactionWarPanel : public Component {
public:
    void OnRankingRewardBtnPress();
    void OnJoinGameBtnPress();
    void OnSetTeamBtnPress();
    void OnEventInfoBtnPress();
    void OnAddCountBtnPress();
    void OnFullPowerBtnPress();
    void OnStartBtnPress();
    void OnRankShopBtnPress(Ref<UIFadePanel> panel);

protected:
    void enabled() override;
    void disabled() override;

private:
    enum Side { BLUE, RED }; // team A is blue

    void Reset();
    void UpdateEventDetail();
    Task LoadDetail();
    void SetTestData();
    void SetupPanel();
    void ShowWar();
    void ShowTimeBetween(Date prepare, Date start);
    void ShowBosses();
    void UpdateTime();
    void OpenRanking(int side);
    bool isInTeam() const;
    int OwnSide() const; // below 0: none
    Task StrikeAtFullPower();
    Task Fight();
    void FightAlone();
    static void BeginBattle();

    std::shared_ptr<GetFactionWarDetailResult> m_CurDetailResult; // none before the first
    Date m_EndTime;                                               // of the count-down
    bool m_IsStartEvent = false;                                  // the war is on

    // ---- authored
    Ref<BossCard> m_BlueTeamTarvex, m_RedTeamTarvex; // each stands on the other side's ground
    Ref<UILabel> m_CurTeamText_Blue, m_CurTeamText_Red;
    Ref<UILabel> m_RankingTitle, m_CurRank, m_CurScore, m_EndTimeText, m_TopScoreText, m_CountText, m_FullPowerCostText,
        m_MissedText;
    Ref<RowList> m_RankingSlotList, m_ItemList, m_BonusUnitList;
    Ref<TabBar> m_Sides;
    Ref<SceneObject> m_StartObj, m_PrepareObj, m_CurRankObj, m_OtherTeamObj, m_NoRanking;
    Ref<UIButton> m_JoinBtn, m_SetTeamBtn, m_FullPowerBtn, m_StartBtn;
    Ref<UIRankingRewardPanel> m_RankingRewardPanel;

    DESCRIBED(UIFactionWarPanel, Component)
};
