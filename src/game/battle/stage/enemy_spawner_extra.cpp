/*
 * Ties a spawner's life to its owners: it is switched off when they are dead or its programme is
 * over, and destroyed once no owner, unit or chest is left.
 */
#include "game/battle/stage/enemy_spawner_extra.h"

#include "engine/object/scene_object.h"

DESCRIBE(EnemySpawnerExtra) {}

void EnemySpawnerExtra::addOwnerUnit(UnitSpawned&)
{
    ++ownerUnitCount;
    // Without this flag, a count of 0 before the first owner arrives would look like the death of
    // all owners.
    destroyWhenOwnerZero = true;
}

void EnemySpawnerExtra::onOwnerUnitDie(UnitSpawned&)
{
    --ownerUnitCount;
    checkDestruct();
}

void EnemySpawnerExtra::onUnitDie(UnitSpawned& unitSpawn, bool subtractLiving)
{
    EnemySpawner::onUnitDie(unitSpawn, subtractLiving);
    checkDestruct();
}

void EnemySpawnerExtra::onChestDie(ChestSpawned& chestSpawn, bool subtractLiving)
{
    EnemySpawner::onChestDie(chestSpawn, subtractLiving);
    checkDestruct();
}

void EnemySpawnerExtra::onProgrammeEnd()
{
    EnemySpawner::onProgrammeEnd();
    if (!spawnProgramme || !spawnProgramme->looping) checkDestruct();
}

bool EnemySpawnerExtra::checkDestruct()
{
    const bool isOwnerless = destroyWhenOwnerZero && ownerUnitCount <= 0;
    if (!isOwnerless && !isProgrammeEnd()) return false;
    setEnabled(false);
    // With the owner dead and 2 units left, the spawner is off but stays to count them; the second
    // death destroys it.
    if (ownerUnitCount > 0 || treeHeadCount > 0 || treeChestCount > 0) return false;
    object().destroy();
    return true;
}
