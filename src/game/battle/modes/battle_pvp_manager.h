#pragma once
#include "game/account/battles/pvp_battle_result.h"
#include "game/battle/modes/battle_manager.h"

#include <array>

class ISkillCutin;
class IVersusEnd;
class UICharModelRTLoader;
class UIFaceIcon;

// Shows a battle that the server has decided as a series of duels. The loser of each duel is replaced by the next unit
// of its team.
class BattlePvpManager : public BattleManager {
public:
    void OnSkipBtnPressed() { ShowExitPanel(); }
    void OnFastForwardBtnPressed();

    void DestroyTeamMember() override;

protected:
    void started() override;

private:
    struct Side {
        PvpTeamDetail* team = nullptr;
        Ref<UICharModelRTLoader> view;
        Ref<UILabel> counter;
        int unitSideId = 0;
        std::vector<Ref<UIFaceIcon>> icons;
        size_t entered = 0; // number of units that have fought so far
        PvpTeamUnitSlot* current = nullptr;
        TaskHandle preload;

        bool hasNext() const { return entered < team->m_TeamList.size(); }
        PvpTeamUnitSlot& next() const { return team->m_TeamList[entered]; }
        Unit* unit() const; // unit of its model; null if it could not be loaded
    };

    Task AutoFightMainLoop();
    Task Duel(Side* winner, Side* loser, int damage);
    Task FallTogether(int damage);
    Task SetupPvpUnit(Side* side);
    Task BringNext(Side* side);
    Task DropBattlePointAnimation(Side* side, int oldBattlePoint, int finalValue);
    static Task WaitForAttack(Ref<UICharModelRTLoader> view);
    void preloadNext(Side& side);
    void fall(Side& side);
    void ShowPlayerSkillCutIn(const PvpTeamUnitSlot& member);
    void logDuel(int number) const;
    void ShowExitPanel();

    std::shared_ptr<PvpBattleResult> m_BattleResult;
    Side m_Attacker, m_Defender;
    std::vector<PvpTeamUnitSlot*> m_pvpUnitToFree;

    // ---- authored
    Ref<UICharModelRTLoader> m_AttackerSide, m_DefenderSide;
    Ref<ISkillCutin> m_CutinPanel;
    Ref<UIFaceIcon> m_FaceIconPrefab;
    Ref<SceneObject> m_CurTeamIconPos, m_EnemyTeamIconPos;
    Ref<UILabel> m_BlueTeamName, m_RedTeamName, m_BlueCurBP, m_RedCurBP;
    Ref<IVersusEnd> m_PvpResultPanel;

    DESCRIBED(BattlePvpManager, BattleManager)
};
