/*
 * Runs the first battle as one long task, TutorBasicControl, that hands out the controls and then
 * watches over the fight. TeachButton holds the battle until a new button has been used, and Fight
 * polls for the boss, whose arrival an event handler notes in m_BossCame and m_Boss. Introduction
 * and film follow as two separate turns of that loop. When the battle ends early, the waits and
 * lessons that test IsBattleOver return at once, so the task runs on to the result and the way
 * out.
 */
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/rect.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/hud/controls/joystick.h"
#include "game/battle/hud/controls/skill_button.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/lessons/speakers.h"
#include "game/lessons/ui_tutor_battle_scene.h"
#include "game/ui/widgets/parts.h"

// The very first fight. It begins without controls; stick, attack, skill and dash appear one by one when they are
// needed. Then a boss comes that is too strong, and two others defeat it in a film. A player who falls is revived.

// The player can do nothing meanwhile, so an enemy that cannot come is not waited for.
static constexpr double LOCKED_FOR = 6;

// Needs a running battle, for the instance is used without a test.
static BattleManager& battle() { return *BattleManager::I(); }

Task UITutorBattleScene::WaitForEnemyDead(int count)
{
    // The count is the total since the lesson began, not a number of further enemies: waiting for
    // 2 after having waited for 1 takes one more. It also ends with the battle, so a caller must
    // not conclude that the enemies are dead.
    while (m_enemyDead < count && !IsBattleOver()) {
        ReviveIfNeeded();
        co_await nextFrame();
    }
}

Task UITutorBattleScene::WaitForMove()
{
    // Shared with the handler, which thus has its own hold on the flag. It stays true once set, so
    // a short push counts even if the stick is back at rest by the next frame.
    const auto isMoved = std::make_shared<bool>(false);
    const HandlerToken token =
        m_UISceneBattle->joystickValueChangedEvent.add(this, [isMoved](Vector2 way) { *isMoved |= way != Vector2(0); });
    while (!*isMoved) co_await nextFrame();
    m_UISceneBattle->joystickValueChangedEvent.remove(token);
}

Task UITutorBattleScene::TutorBasicControl()
{
    BeginLesson();
    m_IsDead = false;
    // WaitForEnemyDead measures against this total, so it has to start from zero.
    m_enemyDead = 0;
    for (const Ref<SceneObject>& part : m_DisableParts) show(part, false);
    for (const Ref<SkillButton>& button : {m_AttackBtn, m_SkillABtn, m_DashBtn}) show(button, false);
    show(m_MovementControl, false);
    battle().battleLoseEvent.add(this, &UITutorBattleScene::ShowResPanel);
    battle().bossUnitSpawnedEvent.add(this, [this](UnitSpawned* boss) {
        // The first boss is kept and later ones are ignored.
        if (!std::exchange(m_BossCame, true)) m_Boss = boss;
    });
    // Loading starts here and is not waited for, so the talk and the first fights give it time.
    // PlayScene asks later whether it succeeded.
    if (GameConfig::EnableAssetBundleMode)
        for (const Ref<DynLoadedScene>& scene : {newbieCutsceneRef, newbieCutsceneRef2})
            if (scene) start(scene->loadRes());
    ShowBlockLayer();
    TutorEnemyController(false);
    co_await seconds(1);

    SetHeadIconType(TASU);
    co_await ShowPureBlockMessage(Says::GOOD_MORNING);
    co_await ShowPureBlockMessage(Says::HOW_TO_MOVE);
    HideBlockLayer();
    DisableBGButton();
    show(m_MovementControl, true);
    FollowKeys(m_MovementControl.get());
    m_MovementControl->ShowTutorialArrow(true);
    ShowMiniDetailMessage(m_StickBase.get(), Says::PUSH_TO_WALK);
    co_await WaitForMove();
    HideDetailMessage();
    m_MovementControl->ShowTutorialArrow(false);
    co_await seconds(1);
    TutorEnemyController(true);

    co_await WaitForUnitGetClose(2);
    co_await TeachButton(Says::ATTACK, m_AttackBtn, &UISceneBattle::attackButtonPressedEvent);
    co_await WaitForEnemyDead(1);
    co_await WaitForUnitGetClose(2);
    co_await TeachButton(Says::USE_YOUR_SKILL, m_SkillABtn, &UISceneBattle::skillOneButtonPressedEvent);
    co_await WaitForEnemyDead(2);
    if (!IsBattleOver()) co_await seconds(1);
    co_await WaitForUnitGetClose(2, LOCKED_FOR);
    co_await TeachButton(Says::DASH, m_DashBtn, &UISceneBattle::dashButtonPressedEvent);
    co_await Fight();

    // Fight has returned, so neither scene will be played again. Freed under the same condition as
    // loaded.
    for (const Ref<DynLoadedScene>& scene : {newbieCutsceneRef, newbieCutsceneRef2})
        if (scene && GameConfig::EnableAssetBundleMode) scene->freeRes();
    HideBlockLayer();
    DisableBGButton(); // or it would lie over the result when the boss falls while he is introduced
    co_await WaitForResult();
    SetHeadIconType(ODDA);
    // The line speaks of the two from the film, so it is left out if the battle ended before that
    // part.
    if (m_DangerShown) co_await ShowPureBlockMessage(Says::ONE_DAY_YOU_FLY_LIKE_THEM);
    co_await ShowBlockMessageWithTargetButton(Says::DONE_BACK_ABOARD, m_ExitGameBtn, true);
    EndLesson();
}

// Everybody stands still until the new control has been used.
Task UITutorBattleScene::TeachButton(TextName<> message, Ref<SkillButton> button, Event<bool> UISceneBattle::*used)
{
    // A lesson in a finished battle would wait for a press that no longer matters.
    if (IsBattleOver()) co_return;
    TutorEnemyController(false);
    LockControls(true);
    m_UISceneBattle->EnableControl();
    co_await Press(message, button, used);
    // The player has his controls back before the enemies move again, so he is not attacked while
    // his hands are tied.
    LockControls(false);
    TutorEnemyController(true);
    FollowKeys(m_MovementControl.get());
}

Task UITutorBattleScene::Fight()
{
    bool isBossIntroduced = false;
    while (!IsBattleOver()) {
        ReviveIfNeeded();
        // One step for each turn of the loop: after the introduction a frame passes and the end of
        // the battle is tested again, so a boss who falls meanwhile brings no film.
        if (m_BossCame && !isBossIntroduced) {
            isBossIntroduced = true;
            co_await WaitForUnitGetClose(2, LOCKED_FOR);
            co_await IntroduceBoss();
        } else if (isBossIntroduced && !m_DangerShown) {
            m_DangerShown = true;
            co_await ShowDanger();
        }
        co_await nextFrame();
    }
}

Task UITutorBattleScene::IntroduceBoss()
{
    // Layer, lock and halted enemies are left in place at the end; ShowDanger follows on from them
    // and releases them.
    ShowBlockLayer();
    LockControls(true);
    TutorEnemyController(false);
    SetHeadIconType(BRANNOK);
    co_await ShowPureBlockMessage(Says::STAND_BACK);
}

Task UITutorBattleScene::ShowDanger()
{
    TutorEnemyController(false);
    co_await PlayScene(newbieCutsceneRef, 15);
    SetHeadIconType(BRANNOK);
    co_await ShowPureBlockMessage(Says::IT_PUTS_OUT_LIGHTS);
    SetHeadIconType(MELIVA);
    co_await ShowPureBlockMessage(Says::KEEP_IT_FROM_THE_SWITCH);
    co_await PlayScene(newbieCutsceneRef2, 3);
    // Just hidden for now, so that he is gone from view while the two speak; he is killed further
    // down, when the fight is running again.
    if (m_Boss) m_Boss->object().setOn(false);
    SetHeadIconType(BRANNOK);
    co_await ShowPureBlockMessage(Says::WE_SAID_TOGETHER);
    SetHeadIconType(MELIVA);
    co_await ShowPureBlockMessage(Says::SEE_YOU_AROUND);

    HideBlockLayer();
    DisableBGButton();
    LockControls(false); // the player fights the remaining enemies
    TutorEnemyController(true);
    co_await nextFrame();
    // A frame has passed, so the boss may be gone by now.
    if (!m_Boss) co_return;
    // Switched on again before he is killed. The death goes through his attributes first, and
    // after it he is tested once more, since he may not have outlived it.
    m_Boss->object().setOn(true);
    if (auto* attrib = m_Boss->get<UnitAttribCPN>()) attrib->setDead(nullptr);
    if (m_Boss) m_Boss->object().destroy();
}

// Opens another scene, with a camera of its own, over the battle. A scene that could not be loaded is skipped.
Task UITutorBattleScene::PlayScene(Ref<DynLoadedScene> scene, double length)
{
    // Without asset bundles nothing was loaded beforehand, so success is asked for only in that
    // mode. Skipping leaves the block layer as it was, and the talk goes on without the film.
    if (!scene || (GameConfig::EnableAssetBundleMode && !scene->isLoadResSuccess())) co_return;
    HideBlockLayer();
    const SceneRequest opening = scene->LoadSceneAdditive();
    while (!opening.done()) co_await nextFrame();
    // The battle camera is looked up and turned off after the scene has opened, so the battle
    // stays in view while it loads.
    auto* rig = BattleCameraController::findInstance();
    const Ref<Camera> eye = rig ? rig->object().getFirstBelow<Camera>() : nullptr;
    // Remembered so that a camera that was already off is not turned on afterwards.
    const bool hadEye = eye && eye->isEnabled();
    if (hadEye) eye->setEnabled(false);
    if (auto* audio = BattleAudioController::findInstance()) audio->PlayMusic(nullptr, false);
    // The caller fixes the length; the scene is closed after it, whatever it is showing.
    co_await seconds(length);
    Scenes::current().close(scene->assetName);
    // Tested again because the camera may have gone while the film ran.
    if (hadEye && eye) eye->setEnabled(true);
    ShowBlockLayer();
}
