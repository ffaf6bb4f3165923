#pragma once
#include "engine/object/component.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/pvp_battle_result.h"

class RowList;
class TeamPage;
class UICardGraphicImage;
class UIExpeditionSelectFriendPanel;
class UILabel;

// Another player's team on an expedition, and the rewards for raiding it.
class UIExpeditionEnemySlot : public Component {
public:
    void SetupSlot(const ExpeditionStrikeData& data, bool isRevenge);
    void OnAttackBtnPress();

private:
    ExpeditionStrikeData m_Data;
    Ref<UICardGraphicImage> m_TarvexIcon;
    Ref<UILabel> m_BattlePointText, m_Exp, m_GCoin;
    Ref<SceneObject> m_RevengeIcon, m_RevengeBtn, m_AttackBtn;

    DESCRIBED(UIExpeditionEnemySlot, Component)
};

// A raid that is over, in the log.
class ExpeditionRaidRow : public Component {
public:
    void Show(const PvpBattleHistory& raid);

private:
    Ref<UILabel> m_Who, m_When, m_Won, m_Lost;

    DESCRIBED(ExpeditionRaidRow, Component)
};

// Where the player chooses his team for the raid.
class UIExpeditionAttackTeamPanel : public Component {
public:
    void UpdateDetailBoxes(bool resetTeam);
    void OnOKBtnPress();

private:
    void GoToNextPage();

    Ref<TeamPage> m_Page;
    Ref<UIExpeditionSelectFriendPanel> m_AttackFriendPanel;

    DESCRIBED(UIExpeditionAttackTeamPanel, Component)
};

// Asks the server whom the player can raid: anybody or, for revenge, those who have raided this expedition of his.
// Where nobody has, or revenge is refused, the player reads so. Why a plain raid is refused is for `refused` to say,
// unless the player has been told.
Task findRaidTargets(int revenge, Callback<const std::vector<ExpeditionStrikeData>&> show, Callback<int> refused);

// Where the player chooses whom to raid: teams of others on expeditions or, for revenge, those who have raided him.
class UIExpeditionAttackPanel : public Component {
public:
    void Open(bool isRevenge, const std::vector<ExpeditionStrikeData>& targets);
    void Attack(const ExpeditionStrikeData& data);

    void OnRankingBtnPress();
    void OnAddAttackCountBtnPress();
    void OnChangeTargetBtnPress();
    void OnAttackRecordBtnPress();
    void CloseRecord();

protected:
    void created() override;
    void enabled() override { UpdatePanel(); }

private:
    void UpdatePanel();
    void SetupTarget(const std::vector<ExpeditionStrikeData>& targets);
    void OfferAttacks();
    Task BuyAttacks();
    Task ShowRecord();

    bool m_IsRevenge = false;
    Ref<UILabel> m_AttackCount;
    Ref<SceneObject> m_AttackCountObj; // hidden in a revenge, which is free
    Ref<RowList> m_TargetList, m_HistoryList;
    Ref<SceneObject> m_NoTargets, m_NoHistory, m_HistoryPopup;
    Ref<UIExpeditionAttackTeamPanel> m_ExpeditionAttackTeamPanel;

    DESCRIBED(UIExpeditionAttackPanel, Component)
};
