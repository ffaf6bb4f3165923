/*
 * Lists the fields of the script's records and answers lookups in them, a wave by its number and a
 * group of enemies by its index. Lookups return pointers into the lists, so a result holds only
 * while those lists stay unchanged.
 */
#include "game/battle/stage/stage_programme.h"

#include <algorithm>

DESCRIBE(MapEventAction)
{
    FIELDS(actionType, para1, para2, para3, paraString);
    OPTIONAL_FIELDS(paraObject);
}

DESCRIBE(UnitEventAction)
{
    FIELDS(actionType, para1, para2, para3, paraString);
    OPTIONAL_FIELDS(paraObject);
}

DESCRIBE(UnitGroupEventAction) { FIELDS(spawnNPCIndex, unitActions); }

DESCRIBE(StageCommonActions) { FIELDS(mapActions, unitGroupActions); }

DESCRIBE(UnitCommonActions) { FIELDS(selfActions); }

DESCRIBE(WaveTimeAction) { FIELDS(time); }

DESCRIBE(WaveActionGroup) { FIELDS(waveNumber, timeEvents, clearAction); }

DESCRIBE(UnitTimeAction) { FIELDS(conditionPara1, multiTrigger); }

DESCRIBE(UnitActionGroup) { FIELDS(spawnNPCIndex, timeEvents, lifeEvents, dieActions); }

DESCRIBE(StageProgramme) { FIELDS(waveEvents, unitEvents, stageSignalActions); }

const WaveActionGroup* StageProgramme::wave(int waveNumber) const
{
    // If two entries share a number, the first one wins. A wave without an entry gives null, which
    // callers must check.
    const auto found = std::ranges::find(waveEvents, waveNumber, &WaveActionGroup::waveNumber);
    return found == waveEvents.end() ? nullptr : &*found;
}

const UnitActionGroup* StageProgramme::unitGroup(const std::string& spawnNPCIndex) const
{
    const auto found = std::ranges::find(unitEvents, spawnNPCIndex, &UnitActionGroup::spawnNPCIndex);
    return found == unitEvents.end() ? nullptr : &*found;
}

SceneObject* StageProgramme::holderOf(Referable* object)
{
    // Casting null gives null, so a null object passes through both casts and the result is null.
    if (const Component* component = dynamic_cast<Component*>(object)) return &component->object();
    return dynamic_cast<SceneObject*>(object);
}
