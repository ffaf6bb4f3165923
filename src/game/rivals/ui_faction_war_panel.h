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

// The faction war. Players who join in time are put into the blue or the red team, and each team fights its own boss.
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
    int OwnSide() const; // below 0 without a team
    Task StrikeAtFullPower();
    Task Fight();
    void FightAlone();
    static void BeginBattle();

    std::shared_ptr<GetFactionWarDetailResult> m_CurDetailResult; // none before the first reply
    Date m_EndTime;                                               // of the count-down
    bool m_IsStartEvent = false;                                  // the war is on

    // ---- authored
    Ref<BossCard> m_BlueTeamTarvex, m_RedTeamTarvex; // each team's boss is shown on the other team's side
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
