#pragma once
#include "engine/object/component.h"

#include <memory>

class RowList;
class UICharSelectGrid_Coliseum;
class UIColiseumUnitSlot;
class UIImage;
class UILabel;
class UISelectPartyPilotPanel;
struct PvpTeamDetail;
struct PvpTeamUnitSlot;

// Edits an arena team: the one that defends the player's place, or one that attacks, beside the opponent's. It changes
// the given teams directly.
class UIColiseumTeamPanel : public Component {
public:
    enum TeamType { Attack, Defend };

    void SetupPanel(TeamType type, std::shared_ptr<const PvpTeamDetail> enemyTeam,
                    std::shared_ptr<PvpTeamDetail> curTeam);

    void SelectTarvex(int tarvexId, int index); // `index` is the seat it was dropped on; below 0 it was tapped
    void OnPilotBtnPress(int index);
    void OnRemoveBtnPress(int index);
    void OnAutoSetTeamBtnPress() { AutoSetTeam(); }
    void OnTeamBtnPress(); // saves the defence team, or starts the fight

    void FadeInFinish();
    void FadeOutStart();

protected:
    void enabled() override;

private:
    void updateDisplay();
    void SetupList();
    void SetupDefendList();
    void Connect(UIColiseumUnitSlot& slot);
    void AutoSetTeam();
    void CheckedTeam();
    Task SaveDefenders();
    Task Fight();
    void DecideHere(int firstDamage, int more);
    void StartBattle();

    TeamType m_PanelType = Attack;
    std::shared_ptr<PvpTeamDetail> m_DummyTeamInfo; // the player's team
    std::shared_ptr<const PvpTeamDetail> m_DummyTeamInfo_Enemy;

    // ---- authored
    Ref<UICharSelectGrid_Coliseum> m_SelectGrid;
    Ref<UISelectPartyPilotPanel> m_PilotPanel;
    Ref<SceneObject> m_AttackTeamPanel, m_DefendTeamPanel, m_AttackTeamBtnText, m_DefendTeamBtnText;
    Ref<UILabel> m_EnemyRankText, m_EnemyNameText, m_EnemyBattlePointText;
    Ref<UILabel> m_CurRankText, m_CurNameText, m_CurBattlePointText, m_CurBattlePointText_Defend;
    Ref<RowList> m_TeamSlotList, m_TeamUnitSlotList;
    Ref<UIImage> m_AutoBtn, m_TeamBtn; // the one to press next has the accent colour

    DESCRIBED(UIColiseumTeamPanel, Component)
};

// A seat of both teams side by side, with an arrow for the better element.
class UIColiseumTeamSlot : public Component {
public:
    void SetupSlot(int index, const PvpTeamUnitSlot* curUnit, const PvpTeamUnitSlot* enemyUnit);
    UIColiseumUnitSlot& OwnSlot() const;

private:
    Ref<UIColiseumUnitSlot> m_UnitSlotBlue, m_UnitSlotRed;
    Ref<SceneObject> m_RestraintIcon, m_DeRestrainedIconIcon;

    DESCRIBED(UIColiseumTeamSlot, Component)
};
