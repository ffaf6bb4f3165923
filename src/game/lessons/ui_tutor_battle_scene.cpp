/*
 * Chooses at most one lesson when the battle scene starts, hooks its beginning to battle events
 * and switches its own object off. When such an event comes, Teach() clears what an earlier lesson
 * left, switches the object on and runs the new one as a task. A lesson typically freezes the
 * battle, lets the player use one control at a time, then unfreezes and calls End(), which
 * switches the object off again. What was frozen or locked has to be released before End(), since
 * that does not do it.
 */
#include "game/lessons/ui_tutor_battle_scene.h"

#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/battle/hud/battle_base_billboard.h"
#include "game/battle/hud/controls/game_pad_input_controller.h"
#include "game/battle/hud/controls/input_mapper.h"
#include "game/battle/hud/controls/joystick.h"
#include "game/battle/hud/controls/skill_button.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/modes/battle_story_manager.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/lessons/marking.h"
#include "game/lessons/speakers.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/widgets/parts.h"

DESCRIBE(UITutorBattleScene)
{
    FIELDS(m_MovementControl, m_StickBase, m_Keys, m_UISceneBattle, m_AttackBtn, m_SkillABtn, m_DashBtn, m_WinningPanel,
           m_ExitGameBtn, m_SwitchPartnerBtn, m_EnableAIBtn, m_PauseBtn, m_EnableAIText, m_DisableParts,
           m_ElementalIconSet, m_ElementalIconSet2);
    OPTIONAL_FIELDS(newbieCutsceneRef, newbieCutsceneRef2);
}

// Needs a battle manager; started() tests for one before it hooks anything up.
static BattleManager& battle() { return *BattleManager::I(); }

// ---- which lesson

static int machinesInTeam()
{
    // Slots without unit data or with the id 0 are empty. A team with two filled slots and an
    // empty one gives 2, which is enough for the lesson on elements.
    return int(std::ranges::count_if(state().battleUnitArray, [](const NextBattle::BattleUnitInfo& one) {
        return one.m_UnitInfo && one.m_UnitInfo->CharInfoId > 0;
    }));
}

// The branches form a fixed order, and an open lesson holds back those after it even if it cannot
// be given here. With PARTY_TUTOR open and one machine in the team, stage 10102 has no lesson on
// fighting by itself.
void UITutorBattleScene::started()
{
    constexpr int AUTO_STAGE = 10102, THIRD_STAGE = 10103, FIRST_NIGHT_STAGE = 20101;
    const Ref<StageInfo> stage = state().battleStageInfo;
    const auto isOpen = [](TutorFlag lesson) { return !account().IsTutorialPassed(lesson); };
    // SUPPRESS_ALL_TUTORIAL is kept like a lesson: once it counts as passed, no lesson is given.
    if (!isOpen(SUPPRESS_ALL_TUTORIAL) || !stage || state().disableTutorial || !BattleManager::I())
        return object().setOn(false);
    // Stands before the choice by stage type, so the button is also gone in battles without a
    // lesson until AUTO_TUTOR is passed.
    if (isOpen(AUTO_TUTOR)) show(m_PauseBtn, false);

    if (stage->stageType == StageType::Tutorial) {
        battle().battleStartEvent.add(this, &UITutorBattleScene::CheckBasicTutorial);
        for (const Ref<SceneObject>& part : m_DisableParts) show(part, false); // no controls from the beginning
    } else if (stage->stageType != StageType::Normal) {
        // no lesson
    } else if (isOpen(PARTY_TUTOR)) {
        // The lesson makes the player switch machines, so a second one is needed.
        if (machinesInTeam() > 1) {
            battle().battleStartEvent.add(this, &UITutorBattleScene::PreElementalAdvantage);
            battle().playerBeingHitEvent.add(this, &UITutorBattleScene::CheckElementalAdvantage);
        }
    } else if (isOpen(AUTO_TUTOR)) {
        if (stage->stageId == AUTO_STAGE) {
            battle().battleStartEvent.add(this, &UITutorBattleScene::CheckAutoTutorial);
            battle().battleWinEvent.add(this, &UITutorBattleScene::FinishAutoTutorial);
        }
    } else if (isOpen(STAGE1_3_TUTOR)) {
        if (stage->stageId == THIRD_STAGE) {
            // In this branch AUTO_TUTOR is already passed, so the test above has left the button
            // visible.
            show(m_PauseBtn, false);
            battle().battleWinEvent.add(this, &UITutorBattleScene::FinishStage1Map3Tutorial);
        }
    } else if (isOpen(STAGE1_1_HARD_TUTOR) && stage->stageId == FIRST_NIGHT_STAGE) {
        battle().battleWinEvent.add(this, &UITutorBattleScene::FinishStage1Map1HardTutorial);
    }
    // The hooks stay in place while the object is off; Teach() switches it on.
    object().setOn(false);
}

void UITutorBattleScene::destroyed()
{
    // The flag is static and outlives the scene. If the player leaves while the lesson on elements
    // holds the billboards, they would stay held in the next battle.
    BattleBaseBillboard::s_AreHeld = false;
    UITutorSystem::destroyed();
}

// The key that is written beside a control answers for it, too.
void UITutorBattleScene::frame()
{
    UITutorSystem::frame();
    for (const GamePadInputController::SubButton& key : m_Keys->m_ButtonArray)
        if (key.m_Control && InputMapper::GetButtonDown(key.m_AxisName)) Answer(*key.m_Control);
}

void UITutorBattleScene::CheckBasicTutorial()
{
    // Hooked up before the lesson starts, so that kills count from its first moment.
    battle().enemyDieEvent.add(this, &UITutorBattleScene::AddEnemyDead);
    Teach(TutorBasicControl());
}

// The player cannot move until the first hit, which the lesson explains.
void UITutorBattleScene::PreElementalAdvantage()
{
    // If no hit comes, the timer begins the lesson instead, so the player is not locked for good.
    // 20 seconds leave about 8 to spare after the first enemies arrive.
    constexpr double NOBODY_COMES = 20; // the first enemies need about 12
    m_MovementControl->SetAllowControl(false);
    m_UISceneBattle->DisableControl();
    callLater(&UITutorBattleScene::CheckElementalAdvantage, NOBODY_COMES);
}

void UITutorBattleScene::CheckElementalAdvantage()
{
    // Either a hit or the timer leads here. Both are removed, since the other one would call
    // Teach() again and restart the lesson halfway.
    battle().playerBeingHitEvent.remove(this, &UITutorBattleScene::CheckElementalAdvantage);
    cancelCalls(&UITutorBattleScene::CheckElementalAdvantage);
    Teach(ElementAdventage());
}

void UITutorBattleScene::Teach(Task lesson)
{
    // A stopped lesson does not reach its own End(), so its copies, message and layer are cleared
    // here. start() has to come after stopAllTasks(), which would otherwise stop the new lesson as
    // well.
    stopAllTasks(); // an earlier lesson that is not finished
    DropCopies();
    HideDetailMessage();
    HideBlockLayer();
    DisableBGButton();
    object().setOn(true);
    start(std::move(lesson));
}

void UITutorBattleScene::End()
{
    EndLesson();
    object().setOn(false);
}

// ---- steps

void UITutorBattleScene::TutorEnemyController(bool enable)
{
    battle().EnemySpawnEnable(enable);
    battle().UnitAIEnable(enable);
}

void UITutorBattleScene::Freeze(bool isFrozen)
{
    // The two calls take opposite values: Freeze(true) passes false for the enemies and true for
    // the pause. A lesson that freezes must also call Freeze(false), or the battle stands still
    // for good.
    TutorEnemyController(!isFrozen);
    battle().BattleTimerPause(isFrozen);
}

void UITutorBattleScene::LockControls(bool isLocked)
{
    // Movement and buttons have separate locks. Lessons use this to open the buttons alone while
    // the machine stays where it is.
    m_MovementControl->SetAllowControl(!isLocked);
    isLocked ? m_UISceneBattle->DisableControl() : m_UISceneBattle->EnableControl();
}

bool UITutorBattleScene::IsBattleOver()
{
    const BattleState now = battle().m_GameState;
    return now == BattleState::PRE_WINNING || now == BattleState::WINNING || now == BattleState::ENDED;
}

bool UITutorBattleScene::TutorAutoRes()
{
    // Revives only if the controlled unit is dead and the battle is a story battle; with another
    // kind of manager the cast gives null and the result is false.
    const Unit* unit = battle().m_ControlUnit.get();
    auto* story = dynamic_cast<BattleStoryManager*>(&battle());
    return unit && unit->attrib().IsDead() && story && story->ResAllUnit();
}

bool UITutorBattleScene::ReviveIfNeeded()
{
    // ShowResPanel() sets m_IsDead. It stays set while a revival fails, so the next frame tries
    // again, and true is returned once per revival.
    if (!m_IsDead || !TutorAutoRes()) return false;
    m_IsDead = false;
    return true;
}

static int countClose(float distance)
{
    const Unit* own = battle().m_ControlUnit.get();
    // The player's own unit has the distance 0 and is counted too. With a distance of 4, an enemy
    // at 3.5 and another at 4, the result is 2, because exactly 4 is not close. Without a
    // controlled unit it is 0.
    return own ? int(std::ranges::count_if(Unit::livingUnits(),
                                           [&](const Ref<Unit>& unit) {
                                               return unit && unit->get<UnitAI>() &&
                                                      glm::distance(unit->object().position(),
                                                                    own->object().position()) < distance;
                                           }))
               : 0;
}

Task UITutorBattleScene::WaitForUnitGetClose(int targetCount, double limit)
{
    // If enough units are close already, this returns without waiting a frame. A limit of 0 means
    // none; with a limit of 5 and a start at 100 seconds it gives up in the first frame after 105.
    const double began = clocks().game();
    while (countClose(CLOSE) < targetCount && !IsBattleOver()) {
        if (limit > 0 && clocks().game() - began > limit) co_return;
        ReviveIfNeeded();
        co_await nextFrame();
    }
}

void UITutorBattleScene::FollowKeys(UIControl* control) { m_Keys->m_KeysFollow = control; }

Task UITutorBattleScene::Press(TextName<> message, Ref<SkillButton> button, Event<bool> UISceneBattle::*used)
{
    // Shared with the handler, which may still be hooked up if the lesson is stopped during the
    // wait; a plain local would be gone by then. With |= the event of the release, which passes
    // false, does not undo the press.
    const auto isUsed = std::make_shared<bool>(false);
    const HandlerToken token = ((*m_UISceneBattle).*used).add(this, [isUsed](bool isPressed) { *isUsed |= isPressed; });
    show(button, true);
    // Fills the power that the taught control needs.
    if (const Unit* unit = battle().m_ControlUnit.get()) {
        unit->attrib().setCurSp(UnitAttribCPN::SP_MAX);
        unit->attrib().setCurDashPt(UnitAttribCPN::DASH_PT_MAX);
    }
    button->StopCoolDown();
    OpenWindow(*button);
    FollowKeys(button.get());
    ShowMiniDetailMessage(UIRect::of(button->object()), message, true);
    // A button that is gone or hidden ends the wait too, since nobody could press it any more.
    while (!*isUsed && button && button->object().isActive()) {
        if (ReviveIfNeeded()) TutorEnemyController(false); // the last blow before everybody stood still
        co_await nextFrame();
    }
    ((*m_UISceneBattle).*used).remove(token);
    DropCopies();
    HideDetailMessage();
}

// ---- elements: the first stage with a second machine

Task UITutorBattleScene::ElementAdventage()
{
    // PreElementalAdvantage() has locked movement and buttons. The buttons are opened for the
    // first strike and again for the switch, while movement stays locked until LockControls(false)
    // near the end.
    BeginLesson();
    Freeze(true);
    ShowBlockLayer();
    co_await seconds(1);
    SetHeadIconType(ILWEI);
    m_UISceneBattle->EnableControl();
    BattleBaseBillboard::s_AreHeld = true; // the lesson points at them, so they stay visible
    co_await Press(Says::ATTACK, m_AttackBtn, &UISceneBattle::attackButtonPressedEvent);
    m_UISceneBattle->DisableControl();
    co_await seconds(1);
    co_await ShowPureBlockMessage(Says::BADGE_SHOWS_ELEMENT);
    BattleBaseBillboard::s_AreHeld = false;
    show(m_ElementalIconSet, true);
    co_await ShowPureBlockMessage(Says::WHAT_BEATS_WHAT);
    show(m_ElementalIconSet, false);
    co_await ShowPureBlockMessage(Says::SWITCH_WHEN_OUTMATCHED);
    show(m_ElementalIconSet2, true);
    m_UISceneBattle->EnableControl();
    co_await ShowBlockMessageWithTargetButton(Says::SWITCH, m_SwitchPartnerBtn, true);
    show(m_ElementalIconSet2, false);
    co_await seconds(1);
    co_await ShowPureBlockMessage(Says::WELL_SWITCHED);
    HideBlockLayer();
    co_await Press(Says::ATTACK, m_AttackBtn, &UISceneBattle::attackButtonPressedEvent);
    LockControls(false);
    DisableBGButton();
    Freeze(false);

    // The fight is free from here on. The task stays alive through the rest of the battle and goes
    // on when the result is shown.
    co_await WaitForResult();
    co_await ShowBlockMessageWithTargetButton(Says::LOVELY_BACK_ABOARD, m_ExitGameBtn, true);
    End();
}

// ---- fighting by itself

Task UITutorBattleScene::AutoTutorial()
{
    co_await seconds(4);
    // The battle may have been decided during the four seconds. Nothing is frozen or locked yet,
    // so End() is enough.
    if (battle().m_GameState != BattleState::RUNNING) co_return End();
    BeginLesson();
    Freeze(true);
    show(m_EnableAIText, false);
    // Locks both, and the buttons are opened again below for the one press; movement remains
    // locked until the lesson is over.
    LockControls(true);
    EnableBGButton();
    ShowBlockLayer();
    SetHeadIconType(ODDA);
    m_EnableAIBtn->setInteractable(true);
    m_UISceneBattle->EnableControl();
    co_await ShowBlockMessageWithTargetButton(Says::LET_IT_FIGHT_BY_ITSELF, m_EnableAIBtn);
    show(m_EnableAIBtn, true);
    LockControls(false);
    Freeze(false);
    // AUTO_TUTOR is not reported here but by FinishAutoTutorial() after a win. A player who loses
    // this battle gets the lesson again.
    End();
}

// ---- the way out of a battle that was won

// The stars may land and be looked at first, and a gift that lies over the result is taken.
Task UITutorBattleScene::WaitForResult()
{
    while (!m_WinningPanel->isActive()) co_await nextFrame();
    for (const char* otherWay : {"Again", "Next"}) // the lesson allows only the way out
        if (SceneObject* button = m_WinningPanel->findChild(otherWay)) button->setOn(false);
    co_await seconds(2.5);
    while (!m_ExitGameBtn->isInReach()) co_await nextFrame();
    // Blocks only now, because a layer put up earlier would be in the way of taking the gift.
    EnableBGButton();
    ShowBlockLayer();
}

Task UITutorBattleScene::LeadOut(TutorFlag learnt)
{
    // The common ending of the lessons that begin with a win. The flag is reported after the press
    // on the exit button, so leaving the game at the result keeps the lesson open.
    BeginLesson();
    co_await WaitForResult();
    co_await ShowBlockMessageWithTargetButton(Says::DONE_BACK_ABOARD, m_ExitGameBtn, true);
    markPassed(learnt);
    End();
}

// ---- another machine; nothing begins it by itself

Task UITutorBattleScene::ChangePartner()
{
    if (!m_SwitchPartnerBtn->object().isActive()) co_return;
    BeginLesson();
    EnableBGButton();
    HideBlockLayer();
    co_await seconds(4);
    // Enemies and clock go on during the four seconds before this and stop only when the button is
    // pointed at.
    Freeze(true);
    SetHeadIconType(ODDA);
    co_await ShowBlockMessageWithTargetButton(Says::BRING_IN_ANOTHER, m_SwitchPartnerBtn);
    co_await seconds(1);
    SetHeadIconType(ILWEI);
    co_await ShowPureBlockMessage(Says::WELL_SWITCHED);
    Freeze(false);
    End();
}
