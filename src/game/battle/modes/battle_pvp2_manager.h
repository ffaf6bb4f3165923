#pragma once
#include "game/account/battles/pvp_battle_result.h"
#include "game/battle/modes/battle_manager.h"

#include <array>

class IVersusEnd;
class SmoothProgressBar;
class UIFaceIcon;
class UIScrollView;
struct VersusEnd;

// Two teams fight automatically, up to four units of each at a time: arena, attacks on expeditions, guild war. The
// server has decided the winner before. That side is helped a little, and the shown result is always the
// server's.
class BattlePvp2Manager : public BattleManager {
public:
    static constexpr int TEAM_MEMBER_ON_FIELD = 4;
    static constexpr double LOAD_MEMBER_INTERVAL = 6; // seconds

    struct TeamSlot {
        Vector3 m_StartPos{0, 0, 0};
        float m_StartEulerY = 0;
        Ref<Unit> m_SlotUnit;
        bool isUnitLiving() const;
    };
    struct PvpTeam {
        Ref<Unit> m_unitPrefab;
        bool m_isWinner = false;
        Ref<UILabel> m_CurBPText;
        Ref<SmoothProgressBar> m_CurBPBar;
        int m_MaxBattlePoint = 0;
        int m_TotalBattlePoint = 0; // of the living members
        std::vector<PvpTeamUnitSlot>* m_MemberList = nullptr;
        std::vector<Ref<UIFaceIcon>> m_MemberIconList;
        int m_MemberResLoaded = 0;   // number of members whose loading has begun
        int m_MemberCreated = 0;     // number of members that are being created or were
        int m_MemberCreateCount = 0; // number of members that have appeared or failed
        std::array<TeamSlot, TEAM_MEMBER_ON_FIELD> m_Slots;

        int memberCount() const { return int(m_MemberList->size()); }
        TeamSlot* freeSlot();
        bool isAnybodyLiving() const;
        void setTotalBattlePoint(int battlePoint);
    };

    const PvpTeam& AttackTeam() const { return m_AttackTeam; }
    const PvpTeam& DefendTeam() const { return m_DefendTeam; }

    // ---- for the buttons of the scene
    void OnSkipBtnPressed();
    void OnFastForwardBtnPressed();
    void OnCurTeamLeftBtnPress() { scroll(m_CurScrollRect, -SCROLL_STEP); }
    void OnCurTeamRightBtnPress() { scroll(m_CurScrollRect, SCROLL_STEP); }
    void OnEnemyTeamLeftBtnPress() { scroll(m_EnemyScrollRect, -SCROLL_STEP); }
    void OnEnemyTeamRightBtnPress() { scroll(m_EnemyScrollRect, SCROLL_STEP); }

    void DestroyTeamMember() override;
    Task CreateTeamMembers() override;

protected:
    void started() override;

private:
    static constexpr float SCROLL_STEP = 0.1f;

    void takeRecord();
    void setUpTeam(PvpTeam& team, PvpTeamDetail& detail, PvpBattleResult::SideFlag side);
    void placeSlots();
    void onBattleStart();
    Task LoadNextTeamMembersRes(PvpTeam* team, int memberCount, double interval);
    // Null if the member can't be created; it then counts as dead. There must be a free slot.
    Unit* CreateTeamUnit(PvpTeam& team, int memberIndex, bool activeUnitFlag);
    void passOver(PvpTeam& team, int memberIndex);
    Task WaitCreateNextUnit(PvpTeam* team);
    void onSideThinned(PvpTeam& team);
    Task CheckBattleEnd();
    void ShowExitPanel();
    void showExpeditionResult(VersusEnd& end);
    bool needVip(int level);
    static void scroll(const Ref<UIScrollView>& view, float step);

    // ---- help for the side that wins; see battle_pvp2_help.cpp
    void CheatOnUnitCreate(Unit& teamUnit, const PvpTeam& team, int memberIndex);
    void level4Cheat(Unit* victim, AttackDamageEventArgs* eventArgs);

    std::shared_ptr<PvpBattleResult> m_BattleResult;
    PvpTeam m_AttackTeam, m_DefendTeam;
    bool m_IsExpeditionBattle = false;
    bool m_IsGuildWar = false;
    int m_RevengeID = -1; // the expedition that is avenged; -1 if none
    std::vector<PvpTeamUnitSlot*> m_pvpUnitToFree;

    // ---- authored
    Ref<Unit> m_AttackUnitPrefab, m_DefendUnitPrefab;
    Ref<UIFaceIcon> m_FaceIconPrefab;
    Ref<SceneObject> m_CurTeamIconPos, m_EnemyTeamIconPos;
    Ref<UIScrollView> m_CurScrollRect, m_EnemyScrollRect;
    Ref<UILabel> m_BlueTeamName, m_RedTeamName, m_BlueCurBP, m_RedCurBP, m_FastForwardText;
    Ref<SmoothProgressBar> m_BlueCurBPBar, m_RedCurBPBar;
    Ref<IVersusEnd> m_PvpResultPanel, m_ExpeditionResultPanel, m_GuildWarResultPanel;
    std::vector<Ref<SceneObject>> m_UIControls; // hidden until the battle starts

    DESCRIBED(BattlePvp2Manager, BattleManager)
};
