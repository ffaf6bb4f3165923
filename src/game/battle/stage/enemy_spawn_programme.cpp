/*
 * Holds the lookups over a stage's spawn programme and the check of its authored data. Units are
 * found by name or by table index, dialogs by unit name and waves by number, and a miss gives null
 * or -1 instead of an error. For world boss stages the lookup by name also writes the battle
 * record's attributes into the table. The check compares each event with the living limits and the
 * unit table, and nested programmes with the waves of this one.
 */
#include "game/battle/stage/enemy_spawn_programme.h"

#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/stage/chest_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

DESCRIBE(EnemySpawnEvent)
{
    FIELDS(eventSpawnTime, mostHeadCount, mostEnemyWeight, waveNumber, preferSpawnHotRate, spawnNPCIndex, headCount,
           assignEnemyWeight, spawnNPCIndex2, headCount2, assignEnemyWeight2, npcDieEventEnum, spawnChest);
    OPTIONAL_FIELDS(spawnChestInfo, extraProgramme);
}

DESCRIBE(NPCDialogParam)
{
    FIELDS(npcSubIndex, appearDialogId);
    OPTIONAL_FIELDS(pilotInfo);
}

DESCRIBE(ChestInfoPair) { FIELDS(source, targets); }

DESCRIBE(EnemySpawnProgramme::SceneObjectName) { FIELDS(mapFeatureName, gameObjectName); }

DESCRIBE(EnemySpawnProgramme::UnitAICommand) { FIELDS(commandType, targetFeatureName); }

DESCRIBE(EnemySpawnProgramme::WaveEvent)
{
    FIELDS(activeMapFeatureName, inactiveMapFeatureName, addPrimaryTargetNames, removePrimaryTargetNames,
           changePlayerAICommand, playerAICommand);
}

DESCRIBE(EnemySpawnProgramme::WaveInfo)
{
    FIELDS(waveNumber, waitProgrammeConditionName, enemySpawnPointGroup, startEvent, clearEvent);
}

DESCRIBE(EnemySpawnProgramme)
{
    FIELDS(initMostHeadCount, initMostEnemyWeight, looping, reportUnitToParentSpawner, mostChestCount,
           initActiveMapFeatureNames, initInactiveMapFeatureNames, primaryTargetNames, spawnEvents, spawnNPCInfoTable,
           spawnNPCDialogParamTable, translateChestInfoTable, waveActions, helperInfoArray);
    OPTIONAL_FIELDS(defaultSpawnChestInfo, helperSpawnPosArray);
}

// Finds the programme of a stage by its name.
DESCRIBE_COMPONENT_REFERENCE(DynLoadedInlineEnemySpawnProgramme)

std::shared_ptr<NPCSpawnInfo> EnemySpawnProgramme::GetNPCSpawnInfo(const std::string& index, int) const
{
    // Takes the first entry of that name, so a later duplicate is never reached. Entries must not
    // be null, as the search reads each one.
    const auto found = std::ranges::find(spawnNPCInfoTable, index, [](const auto& info) { return info->npcSubIndex; });
    if (found == spawnNPCInfoTable.end()) return nullptr;
    NPCSpawnInfo& info = **found;
    const RuntimeDataManager* data = RuntimeDataManager::I();
    // Outside world boss stages, or without runtime data, the entry is returned as authored.
    if (!data || data->battleStageType() != StageType::WorldBossStage) return *found;
    if (const auto* boss = dynamic_cast<const WorldBossResult*>(data->battleRecord.get())) {
        const bool isBoss = info.npcType == NPCType::Boss;
        // This changes the shared entry itself, so everyone who holds the pointer sees the new
        // values. Units that aren't of type Boss get the mob values. A lookup by index writes
        // nothing and returns whatever the entry holds by then.
        info.unitAttrib.hpMax = isBoss ? boss->bossHP : boss->mobHP;
        info.unitAttrib.phyAtk = info.unitAttrib.spAtk = isBoss ? boss->bossAtk : boss->mobAtk;
    }
    return *found;
}

std::shared_ptr<NPCSpawnInfo> EnemySpawnProgramme::GetNLNPCSpawnInfo(int index, int) const
{
    // Both ends are tested, so the -1 of GetNLNPCSpawnIndex can be passed in and gives null.
    return index >= 0 && index < int(spawnNPCInfoTable.size()) ? spawnNPCInfoTable[size_t(index)] : nullptr;
}

int EnemySpawnProgramme::GetNLNPCSpawnIndex(const std::string& indexStr) const
{
    const auto found =
        std::ranges::find(spawnNPCInfoTable, indexStr, [](const auto& info) { return info->npcSubIndex; });
    return found == spawnNPCInfoTable.end() ? -1 : int(found - spawnNPCInfoTable.begin());
}

const NPCDialogParam* EnemySpawnProgramme::GetNPCDialogParam(const std::string& index) const
{
    // The result points into the table and is valid only as long as the table isn't changed. The
    // same holds for GetWaveInfo.
    const auto found = std::ranges::find(spawnNPCDialogParamTable, index, &NPCDialogParam::npcSubIndex);
    return found == spawnNPCDialogParamTable.end() ? nullptr : &*found;
}

const EnemySpawnProgramme::WaveInfo* EnemySpawnProgramme::GetWaveInfo(int waveNumber) const
{
    const auto found = std::ranges::find(waveActions, waveNumber, &WaveInfo::waveNumber);
    return found == waveActions.end() ? nullptr : &*found;
}

int EnemySpawnProgramme::lastWave() const
{
    // Starting from 0 makes a programme without events, or with events outside any wave, report 0.
    int last = 0;
    for (const EnemySpawnEvent& event : spawnEvents) last = std::max(last, event.waveNumber);
    return last;
}

MultiStoreAssetPath::Members EnemySpawnProgramme::loadResMembers()
{
    Members members;
    // Enemies and helpers both count. Entries without an npcInfo are skipped, and one shared by
    // several entries is listed once for each.
    for (const auto* table : {&spawnNPCInfoTable, &helperInfoArray})
        for (const auto& info : *table)
            if (info->npcInfo) members.push_back(info->npcInfo.get());
    return members;
}

// ---- what would never come, or never end

std::string EnemySpawnProgramme::whatIsWrong() const
{
    // Stops at the first problem. Events are numbered from 1 in the message, so index 0 reads as
    // event 1.
    for (size_t i = 0; i < spawnEvents.size(); ++i)
        if (const std::string wrong = whatIsWrong(spawnEvents[i]); !wrong.empty())
            return format("event {0}: {1}", i + 1, wrong);
    // Looks at the programmes on objects below this one. A last wave equal to the stage's passes;
    // only a higher one is reported.
    for (const EnemySpawnProgramme* below : object().getBelow<EnemySpawnProgramme>())
        if (below->lastWave() > lastWave())
            return format("{0} has a wave {1}, and the stage only {2}", below->object().name(), below->lastWave(),
                          lastWave());
    return "";
}

// Compares the event's own needs with its limits, as if nobody else were alive; an event that
// fails even then could never start. With the default weight limit of 160, three units of 40 and
// one of 50 weigh 170 and are reported, although four heads are well below 16.
std::string EnemySpawnProgramme::whatIsWrong(const EnemySpawnEvent& event) const
{
    // A limit of 0 in the event falls back to the programme's, for heads and weight separately.
    const int headCap = event.mostHeadCount ? event.mostHeadCount : initMostHeadCount;
    const int weightCap = event.mostEnemyWeight ? event.mostEnemyWeight : initMostEnemyWeight;
    const int heads = event.headCount + event.headCount2;
    const int weight = event.headCount * event.assignEnemyWeight + event.headCount2 * event.assignEnemyWeight2;
    if (event.waveNumber < 0) return format("there is no wave {0}", event.waveNumber);
    // Reaching the limit exactly is allowed, here and for the weight.
    if (heads > headCap) return format("{0} at once would wait for ever: {1} may live", heads, headCap);
    if (weight > weightCap) return format("a weight of {0} would wait for ever: {1} may live", weight, weightCap);
    // The name matters only when the group has units, so an unused group may leave it blank.
    if (event.headCount > 0 && GetNLNPCSpawnIndex(event.spawnNPCIndex) < 0)
        return "nobody is called " + event.spawnNPCIndex;
    if (event.headCount2 > 0 && GetNLNPCSpawnIndex(event.spawnNPCIndex2) < 0)
        return "nobody is called " + event.spawnNPCIndex2;
    return "";
}
