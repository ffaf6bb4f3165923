/*
 * Runs a stage's spawn programme, a list of timed events, and keeps the wave states that follow
 * from it. The start is a coroutine that finds the programme, loads it and picks the first wave;
 * until it sets startupFinish, frame() does nothing. From then on frame() executes at most one
 * event per call, while programmeStep, spawnTimer and curWaveNumber carry the position from call
 * to call. Deaths lower the counts that canExecuteSpawnEvent() checks, and they can also end the
 * programme or clear a wave.
 */
#include "game/battle/stage/enemy_spawner.h"

#include "engine/audio/sound_clip.h"
#include "engine/object/scene_object.h"
#include "engine/object/world.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner_extra.h"
#include "game/battle/stage/stage_programme_executor.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

DESCRIBE(EnemySpawner)
{
    FIELDS(isSceneSpawner);
    OPTIONAL_FIELDS(spawnerExtraPrefab, npcUnitPrefab, npcBossUnitPrefab, chestPrefab, helperUnitPrefab, mapFeatures,
                    bossMusic, spawnProgramme);
}

void EnemySpawner::created()
{
    for (EnemySpawnPoint* point : object().getBelow<EnemySpawnPoint>(false)) spawnPointCollection->push_back(point);
    // A given extra prefab wins over the three prefabs authored here, even where its own entry is
    // null.
    if (!spawnerExtraPrefab) return;
    npcUnitPrefab = spawnerExtraPrefab->npcUnitPrefab;
    npcBossUnitPrefab = spawnerExtraPrefab->npcBossUnitPrefab;
    chestPrefab = spawnerExtraPrefab->chestPrefab;
}

void EnemySpawner::started() { start(StartUp()); }

Task EnemySpawner::StartUp()
{
    // The fields below are read a frame later, so values that are set right after the start, such
    // as disableSpawnHelper, still count.
    co_await nextFrame();
    if (isSceneSpawner) {
        for (const Ref<EnemySpawnPoint>& point : *spawnPointCollection) point->object().setOn(false);
        StageProgrammeExecutor* executor = get<StageProgrammeExecutor>();
        if (!executor) executor = &object().add<StageProgrammeExecutor>();
        executor->sourceEnemySpawner = this;
        co_await FindProgramme();
        if (spawnProgramme) co_await LoadProgramme();
    }
    // Not awaited, so slow helpers do not hold up startupFinish.
    if (!disableSpawnHelper) start(HelperSpawnRoutine());
    co_await nextFrame();
    startupFinish = true;
}

// An authored programme wins, then the stage's direct reference, then an object found by name, and
// last the asset bundle. Without stage info an authored programme stays as it is.
Task EnemySpawner::FindProgramme()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (!stage) co_return;
    if (!spawnProgramme) spawnProgramme = stage->spawnProgrammeRef.resRef;
    if (const std::string& name = stage->spawnProgrammeGameObjectName; !spawnProgramme && !name.empty()) {
        SceneObject* holder = World::current().find(name);
        // The holder may be in a scene that is not open yet. That scene is added to the open ones,
        // and the search is repeated after the wait.
        if (!holder && !stage->battleWaveName.empty() && !GameConfig::EnableAssetBundleMode) {
            co_await Scenes::current().open(stage->battleWaveName, Scenes::Mode::ADD);
            holder = World::current().find(name);
        }
        if (holder) spawnProgramme = holder->get<EnemySpawnProgramme>();
    }
    if (!spawnProgramme && GameConfig::EnableAssetBundleMode) {
        // Registered before the wait, so the release is already in place if the spawner is
        // destroyed during loading.
        freeResEvent.add(stage->spawnProgrammeRef.freeResLater());
        co_await stage->spawnProgrammeRef.loadRes();
        spawnProgramme = stage->spawnProgrammeRef.getResLoaded();
    }
}

Task EnemySpawner::LoadProgramme()
{
    for (const std::string& name : spawnProgramme->initActiveMapFeatureNames) MapFeaturesSetActive(name, true);
    // Runs second, so a feature that is named in both lists ends up off.
    for (const std::string& name : spawnProgramme->initInactiveMapFeatureNames) MapFeaturesSetActive(name, false);

    bool hasChests = false;
    for (EnemySpawnProgramme* programme : spawnProgramme->object().getBelow<EnemySpawnProgramme>()) {
        // One chest event in one of these programmes is enough to need the chest's record below.
        // Without such an event the record is not loaded.
        hasChests |= std::ranges::any_of(programme->spawnEvents, &EnemySpawnEvent::spawnChest);
        freeResEvent.add(programme->freeResLater());
        co_await programme->loadRes();
    }
    NPCAttribCPN* chestUnit = hasChests && chestPrefab ? chestPrefab->get<NPCAttribCPN>() : nullptr;
    if (NPCInfo* record = chestUnit ? chestUnit->npcInfo() : nullptr) {
        freeResEvent.add(record->freeResLater());
        co_await record->loadRes();
    }

    totalWave = spawnProgramme->lastWave();
    // One entry more than there are waves, so that a wave number is its own index: 5 waves give
    // the places 0 to 5. Place 0 belongs to the time before the first wave, when curWaveNumber is
    // 0.
    waveData.assign(size_t(totalWave) + 1, {});
    primaryTargets = std::make_shared<Targets>();
    primaryTargetGameObjects = std::make_shared<std::vector<Ref<SceneObject>>>();
    if (!spawnProgramme->primaryTargetNames.empty()) {
        co_await nextFrame(); // until new map features have started
        for (const SceneObjectName& name : spawnProgramme->primaryTargetNames) AddPrimaryTarget(name);
    }
    startFirstWave();
}

void EnemySpawner::startFirstWave()
{
    // A start wave beyond the programme is cut to the last one: 9 becomes 5 if there are 5 waves.
    // A value below 1 leaves the programme at its first event.
    const int first = std::min(state().battleStageStartWave, totalWave);
    if (first >= 1) {
        const auto& events = spawnProgramme->spawnEvents;
        const auto event = std::ranges::find(events, first, &EnemySpawnEvent::waveNumber);
        if (event != events.end()) {
            programmeStep = int(event - events.begin());
            programmeStepChanged(programmeStep);
        }
        curWaveNumber = first;
    }
    waveNumberChanged(std::max(1, first), totalWave);
}

void EnemySpawner::frame()
{
    if (!startupFinish) return;
    const double step = clocks().step();
    if (isProgrammeEnd()) {
        spawnTimer += step;
        return;
    }
    const Ref<EnemySpawnProgramme> programme = spawnProgramme; // a copy, since listeners may change the programme
    const EnemySpawnEvent& event = programme->spawnEvents[size_t(programmeStep)];
    // A blocked event stops the clock as well. If the timer stands at 4 and the event is due at
    // 10, it still has 6 to wait once the block is gone.
    if (!canExecuteSpawnEvent(event)) return;
    if (spawnTimer < event.eventSpawnTime) {
        spawnTimer += step;
        return;
    }
    if (isChangeWaveNumber(event)) onWaveStart(event.waveNumber);
    executeSpawnEvent(event);
    programmeStep = std::min(programmeStep + 1, eventCount()); // a death in between may have ended the programme
    const bool isOver = isProgrammeEnd();
    WaveData* current = wave(curWaveNumber);
    // isOver has to be tested first, because programmeStep may then be one past the last event. A
    // wave is complete when the programme is over or the next event belongs to another wave.
    if (current && current->executeState == WaveStateEnum::STARTED &&
        (isOver || isChangeWaveNumber(programme->spawnEvents[size_t(programmeStep)]))) {
        onWaveProgrammeEnd();
        // If all units of the wave are already dead, no further death would clear it, so it is
        // cleared here.
        if (current->livingHeadCount == 0) onWaveCleared(curWaveNumber);
    }
    programmeStepChanged(programmeStep);
    // Added before the end is handled, since a looping programme sets the timer back to 0 there.
    spawnTimer += step;
    if (isProgrammeEnd()) {
        onProgrammeEnd();
        endStageWithoutDeath();
    }
}

// If the last event spawned nobody and all others are dead, no death is left that would report the victory.
void EnemySpawner::endStageWithoutDeath()
{
    const bool goesOn =
        spawnProgramme->looping || treeHeadCount > 0 || object().getBelow<EnemySpawnerExtra>().size() > 0;
    if (isSceneSpawner && !goesOn) lastUnitDieEvent(nullptr, true);
}

bool EnemySpawner::canExecuteSpawnEvent(const EnemySpawnEvent& event) const
{
    // A cap of 0 in the event means that the programme's initial cap holds. The whole event must
    // fit: with 6 living units, groups of 3 and 2 and a cap of 10, it waits because 11 is too
    // many.
    const int headCap = event.mostHeadCount ? event.mostHeadCount : spawnProgramme->initMostHeadCount;
    const int weightCap = event.mostEnemyWeight ? event.mostEnemyWeight : spawnProgramme->initMostEnemyWeight;
    if (event.headCount + event.headCount2 + livingHeadCount > headCap) return false;
    if (livingEnemyWeight + event.assignEnemyWeight * event.headCount + event.assignEnemyWeight2 * event.headCount2 >
        weightCap)
        return false;
    const EnemySpawnProgramme::WaveInfo* info =
        event.waveNumber ? spawnProgramme->GetWaveInfo(event.waveNumber) : nullptr;
    return !info || info->waitProgrammeConditionName.empty() ||
           GetProgrammeConditionName(info->waitProgrammeConditionName);
}

bool EnemySpawner::isProgrammeEnd() const
{
    // Must come first: it guards the index below and also covers a null programme, whose event
    // count is 0. The end wave itself is not played: with an end wave of 4, the programme is over
    // as soon as the next event has wave number 4.
    if (programmeStep >= eventCount()) return true;
    const int endWave = state().battleStageEndWave;
    return endWave >= 1 && spawnProgramme->spawnEvents[size_t(programmeStep)].waveNumber >= endWave;
}

// ---- waves

EnemySpawner::WaveData* EnemySpawner::wave(int waveNumber)
{
    return waveNumber >= 0 && waveNumber < int(waveData.size()) ? &waveData[size_t(waveNumber)] : nullptr;
}

// Wave numbers from other clients or from units' own programmes may exceed the stage's waves.
void EnemySpawner::onWaveStart(int newWaveNumber)
{
    WaveData* started = wave(newWaveNumber);
    if (!started) return;
    curWaveNumber = newWaveNumber;
    if (isSceneSpawner) {
        // A cleared wave counts as new, so its start event runs again when a looping programme
        // comes back to it. For a wave that is still in progress the start event is not repeated.
        const bool isNew =
            started->executeState == WaveStateEnum::INIT || started->executeState == WaveStateEnum::CLEARED;
        const EnemySpawnProgramme::WaveInfo* info =
            isNew && spawnProgramme ? spawnProgramme->GetWaveInfo(newWaveNumber) : nullptr;
        if (info && !info->enemySpawnPointGroup.empty()) ChangeSpawnPointGroup(info->enemySpawnPointGroup);
        if (info) runWaveEvent(info->startEvent.get());
        waveNumberChanged(newWaveNumber, totalWave);
    }
    started->executeState = WaveStateEnum::STARTED;
}

void EnemySpawner::onWaveProgrammeEnd()
{
    if (WaveData* current = wave(curWaveNumber)) current->executeState = WaveStateEnum::PROGRAMME_END;
}

// Can be reached both from frame() and from a death. The state check lets the clear event and
// waveNumberClear through once per start of the wave; a second call finds CLEARED and raises
// nothing.
void EnemySpawner::onWaveCleared(int waveNumber)
{
    WaveData* cleared = wave(waveNumber);
    if (!cleared) return;
    if (isSceneSpawner && cleared->executeState != WaveStateEnum::INIT &&
        cleared->executeState != WaveStateEnum::CLEARED) {
        if (const auto* info = spawnProgramme ? spawnProgramme->GetWaveInfo(waveNumber) : nullptr)
            runWaveEvent(info->clearEvent.get());
        waveNumberClear(waveNumber);
    }
    cleared->executeState = WaveStateEnum::CLEARED;
}

void EnemySpawner::runWaveEvent(const EnemySpawnProgramme::WaveEvent* event)
{
    if (!event) return;
    for (const std::string& name : event->activeMapFeatureName) MapFeaturesSetActive(name, true);
    for (const std::string& name : event->inactiveMapFeatureName) MapFeaturesSetActive(name, false);
    // Targets are added before others are removed, so an exchange does not empty the list in
    // between. A name in both lists ends up removed.
    for (const SceneObjectName& name : event->addPrimaryTargetNames) AddPrimaryTarget(name);
    if (!event->removePrimaryTargetNames.empty()) RemovePrimaryTarget(event->removePrimaryTargetNames);
    if (event->changePlayerAICommand) ChangePlayerAICommand(event->playerAICommand);
}

void EnemySpawner::onProgrammeEnd()
{
    programmeEndEvent();
    if (spawnProgramme && spawnProgramme->looping) restart();
}

// Resets the position only. Living units, wave states and curWaveNumber stay, as units of the last
// round may still be fighting.
void EnemySpawner::restart()
{
    spawnTimer = 0;
    programmeStep = 0;
}

// The event count itself is a valid position and means the end of the programme. Positions outside
// this range are ignored.
void EnemySpawner::onProgramStep(int newProgramStep)
{
    if (newProgramStep >= 0 && newProgramStep <= eventCount()) jumpTo(newProgramStep);
}

// `programmeStep` is the index of the next event.
void EnemySpawner::HostChangeTriggerNextStep() { jumpTo(programmeStep); }

// Sets the clock to the event's own time, so that it is due in the next frame: a jump to an event
// at 12 sets the timer to 12. The caps and wait conditions still apply. At the end there is no
// event to take a time from, and the timer stays.
void EnemySpawner::jumpTo(int newProgramStep)
{
    programmeStep = newProgramStep;
    if (newProgramStep < eventCount()) spawnTimer = spawnProgramme->spawnEvents[size_t(newProgramStep)].eventSpawnTime;
}

// The targets hold this spawner in their referer lists and must let go of it before it is gone.
// Resources are released last.
void EnemySpawner::destroyed()
{
    if (isSceneSpawner) { // extra spawners share the targets of the stage's
        for (const Ref<IAttacked>& target : *primaryTargets)
            if (target) IAttackedStatic::leaveReferers(*target, *this);
        primaryTargets->clear();
        primaryTargetGameObjects->clear();
    }
    freeResEvent();
}
