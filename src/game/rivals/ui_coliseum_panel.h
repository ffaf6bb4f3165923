#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"
#include "game/account/battles/pvp_battle_result.h"

#include <memory>

class ClipPlayer;
class RowList;
class UICardGraphicImage;
class UIColiseumEnemySlot;
class UIColiseumHistoryPanel;
class UIColiseumTeamPanel;
class UIFadePanel;
class UILabel;
struct PvpGetDetailResult;

// The arena: the player's place in the ranking, the team that defends it, and three opponents to attack. The server
// decides each fight; the battle only shows it.
class UIColiseumPanel : public Component {
public:
    void updateDisplay(const PvpGetDetailResult& result);
    void SetupDefendTeamList(const PvpTeamDetail& team);

    void OnAttackBtnPress(int index);
    void OnTeamBtnPress();
    void OnAddAttackCountBtnPressed();
    void OnRefreshEnemyBtnPressed();
    void OnRecordBtnPressed();
    void OnRankingBtnPress();
    void OnRankBtnPressed(Ref<UIFadePanel> panel);
    void OnShopBtnPressed(Ref<UIFadePanel> panel);
    void OnInfoBtnPressed();

    static PvpTeamUnitSlot GetDummyTeamUnit(int charId, int pilotId, int battlePoint);

protected:
    void created() override;
    void enabled() override;

private:
    Task LoadDetail();
    Task RefreshEnemies();
    Task CountDown();
    Task CountRank(int from, int to);
    static PvpGetDetailResult LocalResult();
    void CheckAttackTime();
    void ShowAttackCount();
    void ShowTeam(int type, std::shared_ptr<PvpTeamDetail> own, const PvpTeamDetail* enemy);

    std::shared_ptr<PvpGetDetailResult> m_DummyResult; // the team screen edits the defence team in it
    bool m_CanAttack = true;                           // false for some minutes after an attack
    Date nextAttackTime;

    // ---- authored
    Ref<RowList> m_DefendIconList;
    std::vector<Ref<UIColiseumEnemySlot>> m_EnemySlotList;
    Ref<UIFadePanel> m_TeamFadePanel;
    Ref<UIColiseumTeamPanel> m_TeamPanel;
    Ref<UILabel> m_RankNum, m_PvpBt, m_DefendText, m_PvpMaxCount, m_PvpCount, m_AttackTimeText;
    Ref<SceneObject> m_AttackTimeBg, m_NoDefenders, m_NoEnemies;
    Ref<UIColiseumHistoryPanel> m_HistoryPopup;
    Ref<SceneObject> m_MainSceneTutorPanel; // runs the lessons

    DESCRIBED(UIColiseumPanel, Component)
};

// The card of an opponent, with the first machine of his team.
class UIColiseumEnemySlot : public Component {
public:
    void SetupSlot(const PvpTeamDetail& detail, int ownPower);

private:
    Ref<UILabel> m_EnemyName, m_EnemyRank, m_BattlePointText;
    Ref<UICardGraphicImage> m_TarvexIcon;
    Ref<ClipPlayer> m_Dealt; // animation for a new opponent
    int m_FriendCode = 0;

    DESCRIBED(UIColiseumEnemySlot, Component)
};
