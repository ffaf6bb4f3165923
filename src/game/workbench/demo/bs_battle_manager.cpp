/*
 * Leads a turn-based battle from set-up to its last turn. SetUp waits for the tables, creates both
 * teams one machine at a time, sorts the queue and starts MainBattleLoop. The loop takes the
 * machine at the front, gets its command from the player or from GenerateAIAction, plays it and
 * sorts the machine back in by its new delay. Input reaches the loop through shared state,
 * m_NextPlayerCommand and m_PlayerAutoMode, while m_Commanded is set only as long as a machine
 * waits for the player.
 */
#include "game/workbench/demo/bs_battle_manager.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/device/log.h"
#include "engine/math/random.h"
#include "engine/object/single.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/parts.h"
#include "game/workbench/demo/battle_unit_select_trigger.h"
#include "game/workbench/demo/target_ground.h"

#include <set>

DESCRIBE(BSBattleManager)
{
    FIELDS(m_UnitPrefab, m_PlayerUnitPosition, m_EnemyUnitPosition, m_PlayerDemoUnit, m_EnemyDemoUnit);
    OPTIONAL_FIELDS(m_LazyHittedEffect, m_HittedCameraEffect, m_PauseMenu, m_BtnSound, m_TargetGround);
    OPERATIONS(ActivateSuperCombo, SwitchSpeed, SwitchAuto, Restart, OnPauseBtnPress, OnContinueBtnPress, PlayBtnSound,
               ClearPlayerTurnCommand);
}

BSBattleManager* BSBattleManager::I() { return Single<BSBattleManager>::live(); }

void BSBattleManager::created()
{
    // A manager that fails to claim the single place stops here and opens no map.
    if (!Single<BSBattleManager>::claim(this)) return;
    // After BSLoadingScene the map is already open; a second request would add it twice.
    if (!Scenes::current().isOpen(MAP_SCENE)) Scenes::current().open(MAP_SCENE, Scenes::Mode::ADD);
}

void BSBattleManager::destroyed() { Single<BSBattleManager>::release(this); }

static BattleUnitSelectTrigger& triggerOf(const BSBattleUnitAttrib& unit)
{
    return *unit.object().need<BattleUnitSelectTrigger>();
}

// ---- both teams come in

SceneObject& BSBattleManager::Marker(SideIndex side, PositionIndex position) const
{
    // at() throws when a side has fewer markers than the position asks for, so each list needs one
    // for every place in use.
    return *(side == SideIndex::PLAYER_SIDE ? m_PlayerUnitPosition : m_EnemyUnitPosition).at(size_t(position));
}

Vector3 BSBattleManager::GetUnitPosition(SideIndex sideIndex, PositionIndex posIndex) const
{
    return Marker(sideIndex, posIndex).position();
}

Task BSBattleManager::SetUp()
{
    do co_await nextFrame(); // lets the screens that follow this battle start first
    while (!StaticResManager::I() || !StaticResManager::I()->loadFinished);
    if (BattleCameraController* camera = BattleCameraController::findInstance()) camera->object().setOn(false);
    co_await CreateTeam(SideIndex::PLAYER_SIDE);
    co_await CreateTeam(SideIndex::ENEMY_SIDE);
    // Join only appends, so the queue has no valid order until both teams are in.
    SortQueue();
    onTurnEndEvent();
    CurActionPoint = GAME_START_ACTION_POINT;
    start(MainBattleLoop());
}

Task BSBattleManager::CreateTeam(SideIndex side)
{
    // A copy held by the coroutine, so the loop doesn't depend on the member list across the waits
    // in CreateUnit.
    const auto lineUp = side == SideIndex::PLAYER_SIDE ? m_PlayerDemoUnit : m_EnemyDemoUnit;
    int position = int(PositionIndex::LEFT_MIDDLE); // the front row stays free for attackers
    for (const Ref<BSUnitInfo>& unit : lineUp) {
        // Counting starts at 3, which leaves places 3 to 8: six machines fit, and a seventh entry
        // ends the loop with the warning.
        if (position >= POSITIONS) {
            Log::warning("A line-up has more machines than places", pathText());
            break;
        }
        // An empty entry still uses up its place, so a line-up can leave gaps.
        if (unit) co_await CreateUnit(unit, side, PositionIndex(position));
        ++position;
    }
}

Task BSBattleManager::CreateUnit(Ref<BSUnitInfo> bsUnitInfo, SideIndex unitSide, PositionIndex unitPos)
{
    const auto record = std::make_shared<NetUnitInfo>();
    record->CharInfoId = bsUnitInfo->CharInfoId;
    record->Level = 50;
    record->Star = 1;
    record->Quality = 1;
    // Checked before anything is copied or joined, so an unknown machine just leaves its place
    // empty and the battle goes on.
    if (!record->charInfo()) {
        Log::warning("A line-up names a machine that does not exist", bsUnitInfo->pathText());
        co_return;
    }
    SceneObject& object = SceneObject::copy(*m_UnitPrefab, Marker(unitSide, unitPos));
    object.setLocal({});
    const Ref<BSBattleUnitAttrib> unit = object.need<BSBattleUnitAttrib>();
    unit->SideIndex = unitSide;
    unit->PosIndex = unitPos;
    unit->setMaxHP(chance().whole(1000, 10000));
    unit->setCurHP(unit->MaxHP());
    unit->UnitInfo = bsUnitInfo;
    // The random part spreads the first turns: a Speed of 30 and a draw of 12 make 42, and the
    // lowest sum begins.
    unit->TimeDelay = bsUnitInfo->Speed + chance().whole(10, 40);
    // Join files the machine by side and place, so both must be set by now.
    Join(*unit);

    // It comes to life with its records filled.
    unit->BodyParts = AssetUse(*record->charInfo());
    while (!unit->BodyParts.done()) co_await nextFrame();
    auto& attributes = *object.need<CharAttribCPN>();
    attributes.charUnitInfo = record;
    attributes.charPilotInfo = nullptr;
    unit->ActionUnit->setIsGrounded(true); // nothing but its action moves it
    object.setOn(true);
    triggerOf(*unit).SetTargetable(false);
    co_await nextFrame();
}

// ---- turn after turn

Task BSBattleManager::MainBattleLoop()
{
    onBattleStartEvent();
    // An empty queue counts as finished, so front() below has a machine to return.
    while (!IsGameFinish()) {
        const Ref<BSBattleUnitAttrib> head = m_ActionQueue.front();
        const bool isPlayer = head->SideIndex == SideIndex::PLAYER_SIDE;
        std::optional<TurnCommand> command;
        if (isPlayer && !m_PlayerAutoMode) {
            co_await WaitForCommand(head);
            // Takes the command out of the member, so that it can't be played again in the next
            // turn.
            command = std::exchange(m_NextPlayerCommand, {});
        }
        // Not an else branch: auto mode may have been switched on during the wait above, and then
        // this choice replaces whatever the player had left.
        if (!isPlayer || m_PlayerAutoMode) command = GenerateAIAction(head.get());
        if (isPlayer && command) CountPlayerTurn(command->skill()->ActionPointCost);

        // If a pause reaches into the action, its end must not make the targets of the finished
        // choice touchable again.
        m_TargetsBeforePause.clear();
        if (m_TargetGround) m_TargetGround->Hide();
        for (const Ref<BSBattleUnitAttrib>& unit : m_ActionQueue) triggerOf(*unit).SetTargetable(false);
        if (command) co_await ExecuteTurnCommand(*command);
        // Also without a command the turn costs time; otherwise the same machine would stay at the
        // front.
        if (head) EndTurn(*head);
        onTurnEndEvent();
        // Gives control back at least once per turn, even when no command was found and nothing
        // was played.
        co_await nextFixedStep();
    }
    onBattleEndEvent();
}

Task BSBattleManager::WaitForCommand(Ref<BSBattleUnitAttrib> unit)
{
    triggerOf(*unit).SetPlayerTurn();
    m_Commanded = unit;
    onPlayerTurnEvent(unit.get());
    // Ends on a command that can be paid or on auto mode; the caller has to find out which.
    while (!m_PlayerAutoMode && !IsReady(m_NextPlayerCommand)) {
        // A command for this machine that costs too much isn't dropped: it stays until it is
        // replaced or cleared.
        if (m_NextPlayerCommand && m_NextPlayerCommand->AttackerUnit != unit) ClearPlayerTurnCommand();
        co_await nextFrame();
    }
    m_Commanded = nullptr;
}

bool BSBattleManager::IsReady(const std::optional<TurnCommand>& command) const
{
    // The skill is tested before its cost is read, as an index outside the machine's list gives
    // null. With 3 points a cost of 3 is accepted, a cost of 4 is not.
    return command && command->AttackerUnit == m_Commanded && command->skill() &&
           CurActionPoint >= command->skill()->ActionPointCost;
}

void BSBattleManager::ShowEnemyTarget(const BSSkillInfo& readySkill)
{
    Log::info(nameOf(readySkill.TargetType) + ":" + nameOf(readySkill.TargetLimit));
    // Takes back what an earlier chosen skill had allowed before the new targets are marked.
    for (const Ref<BSBattleUnitAttrib>& unit : m_EnemyTeam)
        if (unit && !unit->IsDead()) triggerOf(*unit).SetTargetable(false);
    for (const BSBattleUnitAttrib* unit : AllowedTargets(readySkill)) triggerOf(*unit).SetTargetable(true);
    if (m_TargetGround) ShowReach(readySkill);
}

// Needs m_TargetGround; ShowEnemyTarget tests it before the call.
void BSBattleManager::ShowReach(const BSSkillInfo& readySkill)
{
    // Aimed at any of three living machines in the middle row, a ROW skill yields places 3, 4, 5
    // each time, and the set keeps them once. This works because GetSkillEffectPosition lists
    // places in ascending order.
    std::set<std::vector<PositionIndex>> choices; // different targets often cover the same places
    for (const BSBattleUnitAttrib* unit : AllowedTargets(readySkill))
        choices.insert(readySkill.GetSkillEffectPosition(unit->PosIndex));
    std::vector<std::vector<Vector3>> areas;
    for (const std::vector<PositionIndex>& positions : choices) {
        // For a SINGLE skill this skips every choice, so Show gets an empty list.
        if (positions.size() < 2) continue; // the ring under the machine is enough
        std::vector<Vector3>& places = areas.emplace_back();
        for (PositionIndex position : positions) places.push_back(GetUnitPosition(SideIndex::ENEMY_SIDE, position));
    }
    m_TargetGround->Show(areas);
}

// ---- buttons

// During an action it only changes the order of turns, because no machine waits for a command.
void BSBattleManager::ActivateSuperCombo()
{
    if (!BringPlayersForward()) return;
    onTurnEndEvent();
    // The front machine keeps its place when the others move up, so this asks again for the one
    // that already waits.
    if (m_Commanded) onPlayerTurnEvent(m_ActionQueue.front().get());
}

void BSBattleManager::SwitchSpeed(bool speedUp)
{
    // Kept in a member because a pause sets the clocks to 0 and OnContinueBtnPress needs the
    // chosen speed again.
    m_CurTimeScale = speedUp ? 2 : 1;
    clocks().setScale(double(m_CurTimeScale));
}

void BSBattleManager::SwitchAuto(bool isAuto)
{
    // WaitForCommand checks this flag each frame, so switching it on releases a waiting machine to
    // GenerateAIAction.
    m_PlayerAutoMode = isAuto;
    onSwitchAutoModeEvent(isAuto);
    if (!isAuto && m_Commanded)
        onPlayerTurnEvent(m_Commanded.get()); // switched on and off within a frame: the machine still waits
}

void BSBattleManager::Restart()
{
    // A pause leaves the scale at 0 and the fast mode at 2; the start scene is opened with normal
    // time.
    clocks().setScale(1);
    Scenes::current().open(START_SCENE);
}

void BSBattleManager::OnPauseBtnPress()
{
    show(m_PauseMenu, true);
    clocks().setScale(0);
    for (const Ref<BSBattleUnitAttrib>& unit : m_ActionQueue) {
        BattleUnitSelectTrigger& trigger = triggerOf(*unit);
        // Remembers only the machines that could be touched, so that continuing doesn't open up
        // targets the chosen skill can't reach.
        if (trigger.m_CanTarget) m_TargetsBeforePause.push_back(&trigger);
        trigger.SetCanTarget(false);
    }
}

void BSBattleManager::OnContinueBtnPress()
{
    show(m_PauseMenu, false);
    clocks().setScale(double(m_CurTimeScale));
    // The exchange empties the member at once, so the next pause starts with a fresh list.
    for (const Ref<BattleUnitSelectTrigger>& trigger : std::exchange(m_TargetsBeforePause, {}))
        if (trigger) trigger->SetCanTarget(true);
}

void BSBattleManager::PlayBtnSound()
{
    if (m_BtnSound) m_BtnSound->play();
}
