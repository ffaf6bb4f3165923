#pragma once
#include "engine/event/event.h"
#include "game/account/tutor_flag.h"
#include "game/ui/framework/tutor_mode.h"

class DynLoadedScene;
class GamePadInputController;
class JoystickSH;
class SkillButton;
class UISceneBattle;
class UnitSpawned;

// Teaches in a fight: how to walk and strike in the very first one, then elements, fighting by itself, and the way out.
// Which lesson belongs to a battle is decided when its scene starts; the battle's events begin it. A lesson always ends
// with all controls working, and also when the battle is over before it. By file:
//
//     ui_tutor_battle_scene.cpp     which lesson, and the short ones
//     basic_control_lesson.cpp      the first fight
class UITutorBattleScene : public UITutorSystem {
public:
    // ---- hooked to the battle
    void CheckBasicTutorial();
    void PreElementalAdvantage();
    void CheckElementalAdvantage();
    void CheckAutoTutorial() { Teach(AutoTutorial()); }
    void FinishAutoTutorial() { Teach(FinishAuto()); }
    void FinishStage1Map3Tutorial() { Teach(FinishStage1Map3()); }
    void FinishStage1Map1HardTutorial() { Teach(FinishStage1Map1Hard()); }
    void CheckPartnerTutorial() { Teach(ChangePartner()); }
    void AddEnemyDead(UnitSpawned*) { ++m_enemyDead; }
    void ShowResPanel() { m_IsDead = true; }

protected:
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    static constexpr float CLOSE = 4; // to an enemy that can be struck

    // ---- lessons
    Task TutorBasicControl();
    Task ElementAdventage();
    Task AutoTutorial();
    Task FinishAuto() { return LeadOut(AUTO_TUTOR); }
    Task FinishStage1Map3() { return LeadOut(STAGE1_3_TUTOR); }
    Task FinishStage1Map1Hard() { return LeadOut(STAGE1_1_HARD_TUTOR); }
    Task ChangePartner();
    Task LeadOut(TutorFlag learnt);

    // ---- steps
    void Teach(Task lesson);
    void End();
    void TutorEnemyController(bool enable);
    void Freeze(bool isFrozen); // enemies and clock
    void LockControls(bool isLocked);
    // Wait until so many units with an AI, the player's own one included, are close to the player. They also end with
    // the battle, and after `limit` seconds, for times when the player cannot move.
    Task WaitForUnitGetClose(int targetCount, double limit = 0);
    Task WaitForEnemyDead(int count);
    Task WaitForResult();
    static bool IsBattleOver();
    bool TutorAutoRes();
    bool ReviveIfNeeded();
    // One control, and nothing else, until it has been used by finger, key or gamepad.
    Task Press(TextName<> message, Ref<SkillButton> button, Event<bool> UISceneBattle::*used);
    void FollowKeys(UIControl* control);
    Task TeachButton(TextName<> message, Ref<SkillButton> button, Event<bool> UISceneBattle::*used);
    Task WaitForMove();
    Task Fight();
    Task IntroduceBoss();
    Task ShowDanger();
    Task PlayScene(Ref<DynLoadedScene> scene, double length);

    bool m_IsDead = false;
    int m_enemyDead = 0;
    Ref<UnitSpawned> m_Boss; // the first one that came
    bool m_BossCame = false;
    bool m_DangerShown = false;

    // ---- authored
    Ref<DynLoadedScene> newbieCutsceneRef, newbieCutsceneRef2;
    Ref<JoystickSH> m_MovementControl;
    Ref<UIRect> m_StickBase;
    Ref<GamePadInputController> m_Keys;
    Ref<UISceneBattle> m_UISceneBattle;
    Ref<SkillButton> m_AttackBtn, m_SkillABtn, m_DashBtn;
    Ref<SceneObject> m_WinningPanel;
    Ref<UIButton> m_ExitGameBtn, m_SwitchPartnerBtn, m_EnableAIBtn, m_PauseBtn;
    Ref<SceneObject> m_EnableAIText;
    std::vector<Ref<SceneObject>> m_DisableParts;
    Ref<SceneObject> m_ElementalIconSet, m_ElementalIconSet2;

    DESCRIBED(UITutorBattleScene, UITutorSystem)
};
