#include "game/battle/stage/chest_spawned.h"

#include "game/battle/stage/enemy_spawner.h"

DESCRIBE(ChestSpawned) {}

void ChestSpawned::init(EnemySpawner& spawner)
{
    bornSpawner = &spawner;
    spawner.addChestBorn(*this, true);
}
