/*
 * Turns events of the spawner and its enemies into the actions of the stage script. Once a script
 * is found, handlers for waves, spawns, hits and deaths are attached; they look up the matching
 * entry and pass its lists to the ExecuteAction overloads, which split them down to single
 * actions. Timed entries run as coroutines beside the handlers. An action can raise a signal, kill
 * or spawn, and so lead back into this code while a list is still being worked through, which is
 * why state is updated early and lists are copied.
 */
#include "game/battle/stage/stage_programme_executor.h"

#include "engine/time/clocks.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/buff_info.h"

#include <algorithm>
#include <limits>

DESCRIBE(StageProgrammeExecutor)
{
    OPTIONAL_FIELDS(eventInfo);
    OPERATIONS(RiseStageSignal, DelayRiseStageSignal);
}

void StageProgrammeExecutor::started()
{
    // Without a spawner there are no events to react to.
    if (!sourceEnemySpawner) {
        setEnabled(false);
        return;
    }
    // The spawn programme may not be set yet at this point, so the next change of wave tries
    // again.
    sourceEnemySpawner->waveNumberChanged.add(this, &StageProgrammeExecutor::onWaveStartCheckEventInfo);
    CheckEventInfoAvailable();
}

// Settles which script is used and attaches the handlers. While there is neither a script nor a
// spawn programme it leaves the flag unset, so a later call can try again. Afterwards the flag
// keeps handlers from being added twice.
void StageProgrammeExecutor::CheckEventInfoAvailable()
{
    if (eventInfoCheckDone) return;
    EnemySpawner* spawner = sourceEnemySpawner.get();
    if (!eventInfo && (!spawner || !spawner->spawnProgramme)) return;
    eventInfoCheckDone = true;
    // A script that was set by hand takes precedence over the one beside the spawn programme.
    if (!eventInfo) eventInfo = spawner->spawnProgramme->get<StageProgramme>();
    if (!eventInfo || !spawner) return;
    spawner->waveNumberChanged.add(this, &StageProgrammeExecutor::onWaveStart);
    spawner->waveNumberClear.add(this, &StageProgrammeExecutor::onWaveClear);
    spawner->unitSpawnEvent.add(this, &StageProgrammeExecutor::onUnitSpawned);
    spawner->unitDieEvent.add(this, &StageProgrammeExecutor::onUnitDie);
}

// Serves for one change of wave only and then detaches itself, whether or not a script was found.
void StageProgrammeExecutor::onWaveStartCheckEventInfo(int, int)
{
    CheckEventInfoAvailable();
    sourceEnemySpawner->waveNumberChanged.remove(this, &StageProgrammeExecutor::onWaveStartCheckEventInfo);
}

// ---- waves

void StageProgrammeExecutor::onWaveStart(int waveNumber, int totalWaveNumber)
{
    if (!sourceEnemySpawner->StartupFinish()) return; // the battle is still being prepared
    // Makes room for both numbers, as a wave may lie beyond the announced total: wave 7 of 5 needs
    // 8 entries. The table only grows, so the flags of earlier waves survive.
    const size_t waves = size_t(std::max({waveNumber, totalWaveNumber, 0})) + 1;
    if (waveVarsTable.size() < waves) waveVarsTable.resize(waves);
    const WaveActionGroup* group = eventInfo->wave(waveNumber);
    // A wave that is announced again does not restart its events. One without an entry is never
    // marked as started, so onWaveClear passes over it too.
    if (!group || waveVarsTable[size_t(waveNumber)].started) return;
    waveVarsTable[size_t(waveNumber)] = {.started = true};
    if (!group->timeEvents.empty()) start(ExecuteWaveTimeEventRoutine(group));
}

// Each round executes the events later than doneUpTo and not later than now, in list order, and
// looks for the earliest one still to come. With times 0, 5, 5 and 8, the first round runs the 0
// and waits 5 s. If it wakes at 5.1, both fives run and the next wait is 2.9 s. If it wakes early,
// the event still lies ahead and is waited for again.
Task StageProgrammeExecutor::ExecuteWaveTimeEventRoutine(const WaveActionGroup* group)
{
    constexpr double NEVER = std::numeric_limits<double>::max();
    const double begin = clocks().game();
    // Lies below the time 0, so events at the very start of the wave belong to the first round.
    double doneUpTo = -NEVER;
    double now = 0;
    while (true) {
        double next = NEVER;
        for (const WaveTimeAction& event : group->timeEvents) {
            if (event.time > now)
                next = std::min(next, double(event.time));
            else if (event.time > doneUpTo)
                ExecuteAction(&event);
        }
        doneUpTo = now;
        // No event lies ahead, so the routine ends.
        if (next == NEVER) co_return;
        co_await seconds(next - now);
        now = clocks().game() - begin;
    }
}

// Runs the clear action once, and only for a wave whose start was handled here.
void StageProgrammeExecutor::onWaveClear(int waveNumber)
{
    if (waveNumber < 0 || waveNumber >= int(waveVarsTable.size())) return;
    WaveVars& vars = waveVarsTable[size_t(waveNumber)];
    if (!vars.started || vars.cleared) return;
    // Set before the action runs, so that a repeated report, even one caused by the action, does
    // nothing.
    vars.cleared = true;
    if (const WaveActionGroup* group = eventInfo->wave(waveNumber)) ExecuteAction(group->clearAction.get());
}

// ---- enemies

StageProgrammeExecutor::Tracked StageProgrammeExecutor::tracked(const Referable* unitOrMarker) const
{
    const auto found = std::ranges::find_if(trackedUnits, [unitOrMarker](const Tracked& enemy) {
        return enemy->unitSpawned.get() == unitOrMarker || enemy->unit.get() == unitOrMarker;
    });
    // Null must not match: an enemy without a Unit holds a null reference, which would compare
    // equal to it.
    return found == trackedUnits.end() || !unitOrMarker ? nullptr : *found;
}

// Compares the record itself. Routines and handlers keep shared copies that outlive the enemy, so
// a valid pointer does not prove that it is still alive.
bool StageProgrammeExecutor::isTracked(const Tracked& enemy) const
{
    return enemy->unitSpawned && std::ranges::find(trackedUnits, enemy) != trackedUnits.end();
}

void StageProgrammeExecutor::onUnitSpawned(UnitSpawned* unitSpawned)
{
    const UnitActionGroup* group = eventInfo->unitGroup(unitSpawned->spawnNPCIndex);
    Unit* unit = unitSpawned->get<Unit>();
    // Following an enemy twice would double its hit handler and its timed events.
    if (!group || tracked(unitSpawned) || tracked(unit)) return;
    const auto enemy =
        std::make_shared<UnitVars>(UnitVars{.unitSpawned = unitSpawned, .unit = unit, .unitActionGroup = group});
    trackedUnits.push_back(enemy);
    if (unit && !group->lifeEvents.empty()) unit->beingHitEvent.add(this, &StageProgrammeExecutor::onUnitBeingHit);
    if (!group->timeEvents.empty()) start(ExecuteUnitTimeEventRoutine(enemy));
}

// Goes strictly by list order: with times 5, 2 and 8, the 2 runs right after the 5. The record is
// taken by value because the coroutine outlives the call that started it, and a reference would
// dangle.
Task StageProgrammeExecutor::ExecuteUnitTimeEventRoutine(Tracked enemy)
{
    const double begin = clocks().game();
    double now = 0;
    for (const UnitTimeAction& event : enemy->unitActionGroup->timeEvents) {
        if (event.conditionPara1 > now) {
            co_await seconds(event.conditionPara1 - now);
            now = clocks().game() - begin;
        }
        if (!isTracked(enemy)) co_return; // it has died, perhaps by the action before
        ExecuteAction(enemy, &event);
    }
}

// Compares the hit points left with the lowest share seen so far, so healing does not rearm an
// event. With a limit of 50, a fall from 60 to 40 per cent fires it. After healing to 80, a hit
// down to 30 fires it again only with multiTrigger.
void StageProgrammeExecutor::onUnitBeingHit(Unit* targetUnit, AttackDamageEventArgs*)
{
    // The copy keeps the record alive if an action below kills the enemy and removes it from the
    // list.
    const Tracked enemy = tracked(targetUnit);
    if (!enemy) return;
    UnitAttribCPN& attrib = targetUnit->attrib();
    const float left = float(attrib.CurHp()) * 100 / float(attrib.CurAttrib().hpMax);
    // Read once before the loop, so all events of this hit are judged against the same value.
    const float before = enemy->hpBelowTriggered;
    for (const UnitTimeAction& event : enemy->unitActionGroup->lifeEvents) {
        const float limit = event.conditionPara1;
        // The test against the limit is strict, so an enemy at exactly 50 per cent has not fired a
        // limit of 50 yet and still counts as above it.
        const bool wasAbove = before > limit || (before == limit && limit < 100);
        if (left < limit && (event.multiTrigger || wasAbove)) ExecuteAction(enemy, &event);
    }
    enemy->hpBelowTriggered = std::min(before, left);
}

void StageProgrammeExecutor::onUnitDie(UnitSpawned* unitSpawned)
{
    const Tracked enemy = tracked(unitSpawned);
    if (!enemy) return;
    // The enemy is still tracked here, so its own actions and those for its group can reach it. It
    // is taken off the list only afterwards.
    ExecuteAction(enemy, enemy->unitActionGroup->dieActions.get());
    if (enemy->unit) enemy->unit->beingHitEvent.remove(this, &StageProgrammeExecutor::onUnitBeingHit);
    std::erase(trackedUnits, enemy);
}

// ---- signals

void StageProgrammeExecutor::RiseStageSignal(int signalNumber)
{
    // The number is an index into the list. Numbers outside it are ignored, and so is an empty
    // entry, because ExecuteAction accepts null.
    if (eventInfo && signalNumber >= 0 && signalNumber < int(eventInfo->stageSignalActions.size()))
        ExecuteAction(eventInfo->stageSignalActions[size_t(signalNumber)].get());
}

void StageProgrammeExecutor::DelayRiseStageSignal(int signalNumber, float delayTime)
{
    start(SignalLater(signalNumber, delayTime));
}

Task StageProgrammeExecutor::SignalLater(int signalNumber, double delay)
{
    co_await seconds(delay);
    RiseStageSignal(signalNumber);
}

// ---- actions

void StageProgrammeExecutor::ExecuteAction(const StageCommonActions* actions)
{
    if (!actions) return;
    // Map actions come first, so enemies that they spawn at once and that are tracked by then are
    // reached by the group actions.
    for (const MapEventAction& action : actions->mapActions) ExecuteAction(action);
    for (const UnitGroupEventAction& action : actions->unitGroupActions) ExecuteAction(action);
}

void StageProgrammeExecutor::ExecuteAction(const Tracked& enemy, const UnitCommonActions* actions)
{
    if (!actions) return;
    for (const UnitEventAction& action : actions->selfActions) ExecuteAction(enemy, action);
    // The pointer converts to the base type and so selects the overload for map and group actions.
    ExecuteAction(actions);
}

// Actions may kill or spawn members of the group, so each action copies the list first.
void StageProgrammeExecutor::ExecuteAction(const UnitGroupEventAction& group)
{
    if (group.spawnNPCIndex.empty()) return;
    // All members get the first action before any gets the second. Members that die on the way are
    // skipped, and newly tracked ones join in from the next action.
    for (const UnitEventAction& action : group.unitActions)
        for (const Tracked& enemy : std::vector(trackedUnits))
            if (isTracked(enemy) && enemy->unitActionGroup->spawnNPCIndex == group.spawnNPCIndex)
                ExecuteAction(enemy, action);
}

void StageProgrammeExecutor::ExecuteAction(const Tracked& enemy, const UnitEventAction& action)
{
    if (!enemy->unitSpawned) return;
    SceneObject& object = enemy->unitSpawned->object();
    Unit* unit = enemy->unit.get();
    switch (action.actionType) {
    case UnitActionEnum::NONE: break;
    case UnitActionEnum::SEND_MESSAGE: object.sendNeeded(action.paraString); break;
    case UnitActionEnum::SEND_MESSAGE_PARA1: object.sendNeeded(action.paraString, action.para1); break;
    case UnitActionEnum::SEND_MESSAGE_PARAOBJECT: object.sendNeeded(action.paraString, action.paraObject); break;
    case UnitActionEnum::HEAL_LEVEL:
        if (unit) {
            // Multiplies in 64 bits, as 30000000 hit points times 80 would overflow an int. With a
            // maximum of 2000 and para1 30 the level is 600: an enemy at 450 is healed by 150, one
            // at 700 not at all.
            const int level = int(int64_t(unit->attrib().CurAttrib().hpMax) * action.para1 / 100);
            if (const int missing = level - unit->attrib().CurHp(); missing > 0)
                unit->attrib().sufferHeal(nullptr, missing, 0, false, true);
        }
        break;
    case UnitActionEnum::CHANGE_SIDE:
        if (unit) unit->ChangeSide(action.para1, action.para2);
        break;
    case UnitActionEnum::CHANGE_AI_INFO: {
        const NPCAiInfo* temper = StageProgramme::GetObjectComponent<NPCAiInfo>(action.paraObject);
        if (UnitAI* mind = unit ? unit->get<UnitAI>() : nullptr; mind && temper) mind->ChangeAiPara(*temper);
        break;
    }
    case UnitActionEnum::ADD_BUFF:
        if (BuffInfo* buff = StageProgramme::GetObjectComponent<BuffInfo>(action.paraObject); buff && unit)
            unit->attrib().addBuff(*buff, action.para2, float(action.para3), true);
        break;
    }
}

void StageProgrammeExecutor::ExecuteAction(const MapEventAction& action)
{
    const std::string& key = action.paraString;
    switch (action.actionType) {
    case MapActionEnum::NONE: break;
    case MapActionEnum::INSTANTIATE:
        if (const SceneObject* source = StageProgramme::holderOf(action.paraObject.get())) {
            SceneObject& made = SceneObject::copy(*source, source->position(), source->rotation());
            // A copy made without a key is not remembered, so no later action of the script can
            // destroy it.
            if (!key.empty()) sceneObjectCreated.emplace_back(key, &made);
        }
        break;
    case MapActionEnum::DESTROY_ONE:
    case MapActionEnum::DESTROY_ALL:
        // Runs from the back, so the newest copy comes first and erasing does not shift the places
        // still to be visited. An empty key ends the loop at once.
        for (size_t place = sceneObjectCreated.size(); place-- > 0 && !key.empty();) {
            if (sceneObjectCreated[place].first != key) continue;
            if (const Ref<SceneObject>& made = sceneObjectCreated[place].second) made->destroy();
            sceneObjectCreated.erase(sceneObjectCreated.begin() + long(place));
            if (action.actionType == MapActionEnum::DESTROY_ONE) break;
        }
        break;
    case MapActionEnum::STAGE_SIGNAL:
        // Without a delay the signal's actions run nested, before the rest of the current list.
        if (action.para2 <= 0)
            RiseStageSignal(action.para1);
        else
            DelayRiseStageSignal(action.para1, float(action.para2));
        break;
    default: ExecuteSpawnerAction(action);
    }
}

void StageProgrammeExecutor::ExecuteSpawnerAction(const MapEventAction& action)
{
    EnemySpawner* spawner = sourceEnemySpawner.get();
    const std::string& name = action.paraString;
    // The name is required for all types handled here, also for PLAYER_AI_COMMAND.
    if (!spawner || name.empty()) return;
    switch (action.actionType) {
    case MapActionEnum::MAP_FEATURE_ACTIVE: spawner->MapFeaturesSetActive(name, true); break;
    case MapActionEnum::MAP_FEATURE_INACTIVE: spawner->MapFeaturesSetActive(name, false); break;
    case MapActionEnum::PROGRAMME_CONDITION: spawner->SetProgrammeConditionName(name); break;
    case MapActionEnum::SPAWN_POINT_GROUP: spawner->ChangeSpawnPointGroup(name); break;
    case MapActionEnum::ADD_PRIMARY_TARGET:
        // Splits at the first slash: "gate/left" gives "gate" and "left". Text without a slash, or
        // with nothing before it, is ignored.
        if (const size_t slash = name.find('/'); slash != std::string::npos && slash > 0)
            spawner->AddPrimaryTarget({name.substr(0, slash), name.substr(slash + 1)});
        break;
    case MapActionEnum::REMOVE_PRIMARY_TARGET: spawner->RemovePrimaryTarget(name); break;
    case MapActionEnum::PLAYER_AI_COMMAND: spawner->ChangePlayerAICommand({CommandEnum(action.para1), name}); break;
    default: break;
    }
}
