/*
 * Turns presses on skill buttons and machines into one TurnCommand for the battle, and moves the
 * camera to suit each step. OnPlayerTurn opens a pending command, a skill button may change its
 * skill, and a press on a living enemy completes it and hands it over. Without a pending command
 * those presses do nothing. ChangeState ties the covering layer and the camera to the current
 * step, while a turn being carried out has its own camera task that follows the attacker until the
 * turn ends.
 */
#include "game/workbench/demo/ui_player_turn_panel.h"

#include "engine/math/rotation.h"
#include "engine/time/clocks.h"
#include "engine/ui/image.h"
#include "game/battle/units/unit.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/workbench/demo/battle_unit_select_trigger.h"
#include "game/workbench/demo/ui_bs_skill_button.h"

DESCRIBE(UIPlayerTurnPanel)
{
    FIELDS(m_CardImage, m_MainCameraRoot, m_OverViewPos, m_EnemyViewPos, m_SkillButtonList, m_ActionPointSprites,
           m_ActionPointBar, m_ActionPoint, m_DisableLayer, m_zoomAttackerDistance);
}

static BSBattleManager& battle() { return *BSBattleManager::I(); }

void UIPlayerTurnPanel::started()
{
    // The state is IDLE from the start and ChangeState ignores a change to the same state, so the
    // layer has to be shown here.
    show(m_DisableLayer, true);
    battle().onBattleStartEvent.add(this, &UIPlayerTurnPanel::UpdateNextPlayer);
    battle().onTurnEndEvent.add(this, &UIPlayerTurnPanel::UpdateNextPlayer);
    battle().onPlayerTurnEvent.add(this, &UIPlayerTurnPanel::OnPlayerTurn);
    battle().onSwitchAutoModeEvent.add(this, &UIPlayerTurnPanel::OnSwitchAutoMode);
    battle().onExecuteTurnEvent.add(this, &UIPlayerTurnPanel::OnZoomInTurnUnit);
    BattleUnitSelectTrigger::onBattleUnitClicked().add(this, &UIPlayerTurnPanel::OnTargetSelect);
    // The place is captured by value because the loop variable is gone when the button is pressed.
    for (size_t i = 0; i < m_SkillButtonList.size(); ++i)
        m_SkillButtonList[i]->OnSkillSelected.add(this, [this, i](BSSkillInfo*) { OnSkillButton(int(i)); });
}

void UIPlayerTurnPanel::destroyed()
{
    // This event is reached through a static function, not through the battle, so it must not keep
    // a panel that is gone.
    BattleUnitSelectTrigger::onBattleUnitClicked().remove(this, &UIPlayerTurnPanel::OnTargetSelect);
}

// ---- who it is about

void UIPlayerTurnPanel::UpdateNextPlayer()
{
    // The queue is in turn order, so the first match is the next to act. If the player has no
    // machine left, the last details stay.
    for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue())
        if (unit->SideIndex == SideIndex::PLAYER_SIDE) return UpdateDetail(*unit);
}

void UIPlayerTurnPanel::UpdateDetail(const BSBattleUnitAttrib& targetUnit)
{
    const CharInfo* info = StaticResManager::GetInfoByID<CharInfo>(targetUnit.UnitInfo->CharInfoId);
    m_CardImage->SetCardGraphic(info);
    for (size_t i = 0; i < m_SkillButtonList.size(); ++i) {
        // The first skill is the plain blow, which has no picture.
        const bool hasIcon = info && i >= 1 && i <= info->skillAttacks.size();
        // Skill 0 has no entry in skillAttacks, so the icons are shifted by one: button 2 shows
        // skillAttacks[1]. Buttons beyond the machine's icons get none.
        m_SkillButtonList[i]->SetSkillDetail(targetUnit.UnitInfo->skill(int(i)),
                                             hasIcon ? info->skillAttacks[i - 1].get() : nullptr);
        // Buttons stay locked while a machine is merely previewed. OnPlayerTurn calls this method
        // first and then unlocks those that can be paid for.
        m_SkillButtonList[i]->SetEnable(false);
    }
    constexpr int EACH = BSTurnRules::TURN_TO_ACTION_POINT;
    m_ActionPoint->setSprite(spriteFor(m_ActionPointSprites, battle().CurActionPoint));
    // The bar starts again at each grant: after 7 turns, 7 % 5 = 2 gives 0.4.
    m_ActionPointBar->setAmount(float(battle().PlayerTurnCount % EACH) / EACH);
}

// ---- its command

void UIPlayerTurnPanel::OnPlayerTurn(BSBattleUnitAttrib* targetUnit)
{
    UpdateDetail(*targetUnit);
    for (size_t i = 0; i < m_SkillButtonList.size(); ++i) {
        const BSSkillInfo* skill = targetUnit->UnitInfo->skill(int(i));
        const bool isEnabled = skill && battle().CurActionPoint >= skill->ActionPointCost;
        m_SkillButtonList[i]->SetEnable(isEnabled);
        // The choice of the last turn may belong to another machine. If this one lacks the skill
        // or the points for it, the choice falls back to skill 0, which each machine must have
        // because it is dereferenced below.
        if (!isEnabled && int(i) == m_SkillIndex) m_SkillIndex = 0;
    }
    // From here on presses count. The target's place and the skill are filled in later.
    m_PendingCommand = TurnCommand{.AttackerUnit = targetUnit, .TargetSide = SideIndex::ENEMY_SIDE};
    battle().ShowEnemyTarget(*targetUnit->UnitInfo->skill(m_SkillIndex));
    UpdateButtonDisplay();
    ChangeState(EnemySelectState::SKILL_SELECT);
}

void UIPlayerTurnPanel::OnSkillButton(int skillIndex)
{
    if (!m_PendingCommand) return;
    m_SkillIndex = skillIndex;
    battle().ShowEnemyTarget(*m_PendingCommand->AttackerUnit->UnitInfo->skill(m_SkillIndex));
    UpdateButtonDisplay();
    // Choosing another skill while already in this state leaves the camera alone.
    ChangeState(EnemySelectState::TARGET_SELECT);
}

void UIPlayerTurnPanel::UpdateButtonDisplay()
{
    for (size_t i = 0; i < m_SkillButtonList.size(); ++i) m_SkillButtonList[i]->SetSelected(int(i) == m_SkillIndex);
}

void UIPlayerTurnPanel::OnTargetSelect(SideIndex sideIndex, PositionIndex targetIndex)
{
    const BSBattleUnitAttrib* target = battle().GetUnitDetail(sideIndex, targetIndex);
    // The state is not asked, so a press on an enemy right after the turn begins uses the kept
    // skill without a press on its button.
    if (!m_PendingCommand || !target || sideIndex != SideIndex::ENEMY_SIDE || target->IsDead()) return;
    m_PendingCommand->TargetIndex = targetIndex;
    OnCommandConfirm();
}

void UIPlayerTurnPanel::OnCommandConfirm()
{
    // The skill is written at the last moment, so changes made after the command was opened are
    // included.
    m_PendingCommand->SkillIndex = m_SkillIndex;
    battle().SetPlayerTurnCommand(*m_PendingCommand);
    m_PendingCommand.reset();
    ChangeState(EnemySelectState::IDLE);
}

void UIPlayerTurnPanel::OnSwitchAutoMode(bool)
{
    // In IDLE there is no command to drop, and going on would disturb nothing but the camera.
    if (m_EnemySelectStat == EnemySelectState::IDLE) return;
    m_PendingCommand.reset();
    ChangeState(EnemySelectState::IDLE);
}

void UIPlayerTurnPanel::ChangeState(EnemySelectState nextState)
{
    if (nextState == m_EnemySelectStat) return;
    m_EnemySelectStat = nextState;
    // Ends a camera move still under way, since two tasks would otherwise both set the position in
    // each step.
    stopAllTasks();
    show(m_DisableLayer, nextState == EnemySelectState::IDLE);
    switch (nextState) {
    case EnemySelectState::TARGET_SELECT: MoveTo(m_EnemyViewPos); break;
    case EnemySelectState::SKILL_SELECT: MoveTo(m_OverViewPos); break;
    case EnemySelectState::IDLE:
        // IDLE jumps to the overview without a blend, so nothing is left running that could pull
        // against the camera of the coming turn.
        m_MainCameraRoot->setPosition(m_OverViewPos->position());
        m_MainCameraRoot->setRotation(m_OverViewPos->rotation());
        break;
    }
}

// ---- the camera

void UIPlayerTurnPanel::ApplyTransformCopyTransform::GetTarget(Vector3& targetPosition,
                                                               Quaternion& targetRotation) const
{
    targetPosition = targetTransform->position();
    targetRotation = targetTransform->rotation();
}

void UIPlayerTurnPanel::ApplyTransformFocusAttacker::GetTarget(Vector3& targetPosition,
                                                               Quaternion& targetRotation) const
{
    // Follows the attacker's position but not its turning, so the view stays steady when the
    // machine rotates.
    targetPosition = targetTransform->position() + relativeWorldPosition;
    targetRotation = worldRotation;
}

void UIPlayerTurnPanel::MoveTo(const Ref<SceneObject>& view)
{
    const auto target = std::make_shared<ApplyTransformCopyTransform>();
    target->targetTransform = view;
    start(MoveCameraPos(target, false));
}

Task UIPlayerTurnPanel::MoveCameraPos(std::shared_ptr<const ApplyTransformBase> applyTransform, bool continuous)
{
    constexpr double DURATION = 0.5;
    const Vector3 from = m_MainCameraRoot->position();
    const Quaternion turned = m_MainCameraRoot->rotation();
    Vector3 position;
    Quaternion rotation;
    // The start is fixed but the target is read anew in each step, so a moving machine is still
    // met. With a step of 0.02 seconds progress grows by 0.04, which makes about 25 steps.
    for (double progress = 0; progress < 1; progress += clocks().step() / DURATION) {
        applyTransform->GetTarget(position, rotation);
        m_MainCameraRoot->setPosition(blend(from, position, float(progress)));
        m_MainCameraRoot->setRotation(blendArc(turned, rotation, float(progress)));
        co_await nextFixedStep();
    }
    // The blend ends before progress 1 is drawn, so this sets the exact target at least once. A
    // continuous move stays in this loop until it is stopped from outside.
    do {
        applyTransform->GetTarget(position, rotation);
        m_MainCameraRoot->setPosition(position);
        m_MainCameraRoot->setRotation(rotation);
        co_await nextFixedStep();
    } while (continuous);
}

void UIPlayerTurnPanel::OnZoomInTurnUnit(const TurnCommand& turnAction)
{
    const auto target = std::make_shared<ApplyTransformFocusAttacker>();
    const float height = turnAction.AttackerUnit->ActionUnit->charInfo()->bodyHeight;
    target->targetTransform = &turnAction.AttackerUnit->object();
    target->worldRotation = m_OverViewPos->rotation();
    // Steps back against the view direction and up by half the body: with distance 16 and a height
    // of 2, the camera is 16 behind the machine's middle, which is 1 above its position.
    target->relativeWorldPosition =
        target->worldRotation * FORWARD * -m_zoomAttackerDistance + Vector3(0, height * 0.5f, 0);
    stop(m_zoomInTurnUnitCoroutine);
    m_zoomInTurnUnitCoroutine = start(MoveCameraPos(target, true));
    // Added for each zoom and taken off again by the handler itself, so the end of a turn without
    // a zoom does not reach it.
    battle().onTurnEndEvent.add(this, &UIPlayerTurnPanel::OnZoomInTurnUnitEnd);
}

// The camera stays where the zoom left it; the next zoom or change of state moves it on from
// there.
void UIPlayerTurnPanel::OnZoomInTurnUnitEnd()
{
    battle().onTurnEndEvent.remove(this, &UIPlayerTurnPanel::OnZoomInTurnUnitEnd);
    stop(m_zoomInTurnUnitCoroutine);
    m_zoomInTurnUnitCoroutine = {};
}
