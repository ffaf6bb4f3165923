/*
 * Tells a spawner that its chest has appeared and, on death or destruction, whichever comes first,
 * that it is gone.
 */
#include "game/battle/stage/chest_spawned.h"

#include "engine/object/scene_object.h"
#include "game/battle/stage/enemy_spawner.h"

DESCRIBE(ChestSpawned) { OPERATIONS(onDie); }

void ChestSpawned::init(EnemySpawner& spawner)
{
    bornSpawner = &spawner;
    spawner.addChestBorn(*this, true);
}

bool ChestSpawned::report()
{
    // Cleared before the call, so a report made during onChestDie finds null and does nothing.
    const Ref<EnemySpawner> spawner = std::exchange(bornSpawner, nullptr);
    if (spawner) spawner->onChestDie(*this, true);
    return spawner != nullptr;
}

void ChestSpawned::onDie()
{
    constexpr double GONE_AFTER = 3;
    if (report()) object().destroy(GONE_AFTER);
}
