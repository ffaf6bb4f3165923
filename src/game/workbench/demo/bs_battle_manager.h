#pragma once
#include "engine/math/vector.h"
#include "game/workbench/demo/bs_turn_rules.h"

class BattleUnitSelectTrigger;
class ClipPlayer;
class SoundSource;
class TargetGround;

// Runs the turn-based battle: brings both line-ups in, asks the player for commands, lets the machines play out their
// turns. Screens follow its events; the rules themselves are BSTurnRules.
class BSBattleManager : public Component, public BSTurnRules {
public:
    static constexpr char MAP_SCENE[] = "Battlemap_test01";
    static constexpr char START_SCENE[] = "TarvexBS_StartScene";
    static constexpr char DEMO_SCENE[] = "TarvexBS_DemoScene";

    static BSBattleManager* I(); // none outside of such a battle

    Vector3 GetUnitPosition(SideIndex sideIndex, PositionIndex posIndex) const;
    // The player may touch the enemies that this skill can be aimed at, and no others.
    void ShowEnemyTarget(const BSSkillInfo& readySkill);
    // For the machine that waits; a command for any other one is dropped.
    void SetPlayerTurnCommand(const TurnCommand& playerCommand) { m_NextPlayerCommand = playerCommand; }
    void ClearPlayerTurnCommand() { m_NextPlayerCommand.reset(); }

    // ---- buttons
    void ActivateSuperCombo(); // all machines of the player one after the other
    void SwitchSpeed(bool speedUp);
    void SwitchAuto(bool isAuto);
    void Restart();
    void OnPauseBtnPress();
    void OnContinueBtnPress();
    void PlayBtnSound();

    Event<> onBattleStartEvent;
    Event<> onBattleEndEvent;
    Event<> onTurnEndEvent; // the queue has a new order
    Event<bool> onSwitchAutoModeEvent;
    Event<BSBattleUnitAttrib*> onPlayerTurnEvent; // it needs a command
    Event<BSBattleUnitAttrib*> onEnemyTurnEvent;
    Event<const TurnCommand&> onExecuteTurnEvent;

protected:
    void created() override;
    void started() override { start(SetUp()); }
    void destroyed() override;

private:
    Task SetUp();
    Task CreateTeam(SideIndex side);
    Task CreateUnit(Ref<BSUnitInfo> bsUnitInfo, SideIndex unitSide, PositionIndex unitPos);
    Task MainBattleLoop();
    Task WaitForCommand(Ref<BSBattleUnitAttrib> unit);
    bool IsReady(const std::optional<TurnCommand>& command) const;
    void ShowReach(const BSSkillInfo& readySkill);
    SceneObject& Marker(SideIndex side, PositionIndex position) const;

    // ---- how an action looks
    Task ExecuteTurnCommand(TurnCommand turnAction);
    Task Approach(TurnCommand turnAction);
    void StartAttack(const TurnCommand& turnAction);
    Task VictimReaction(Ref<BSBattleUnitAttrib> targetAttrib, Ref<BSBattleUnitAttrib> attackerAttrib,
                        Ref<BSSkillInfo> skillInfo);
    void Strike(BSBattleUnitAttrib& target, const BSBattleUnitAttrib& attacker, const BSSkillEvent& blow, int damage);
    void ShowHitEffect(const Unit& victim, const BSBattleUnitAttrib& attacker);
    void ShowDamage(const Unit& victim, int damage, bool isTotal);
    // Straight towards the target, for a part of the way: 0.7 stops before it, 1 on it.
    Task LerpPositionRoutine(Ref<Unit> attackerUnit, Vector3 targetPosition, float closeDelta, bool isRun);

    Ref<SceneObject> m_UnitPrefab;
    std::vector<Ref<SceneObject>> m_PlayerUnitPosition, m_EnemyUnitPosition;
    std::vector<Ref<BSUnitInfo>> m_PlayerDemoUnit, m_EnemyDemoUnit;
    Ref<SceneObject> m_LazyHittedEffect;
    Ref<ClipPlayer> m_HittedCameraEffect;
    Ref<SceneObject> m_PauseMenu;
    Ref<SoundSource> m_BtnSound;
    Ref<TargetGround> m_TargetGround;

    bool m_PlayerAutoMode = false;
    std::optional<TurnCommand> m_NextPlayerCommand;
    Ref<BSBattleUnitAttrib> m_Commanded; // the one that waits
    float m_CurTimeScale = 1;
    std::vector<Ref<BattleUnitSelectTrigger>> m_TargetsBeforePause;

    DESCRIBED(BSBattleManager, Component)
};
