/*
 * Ties a unit to the spawner that counts it and, optionally, to an extra spawner that it owns.
 * Each link is cleared before its death report goes out, so a nested onDie finds null and reports
 * nothing twice.
 */
#include "game/battle/stage/unit_spawned.h"

#include "engine/object/scene_object.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/stage/enemy_spawner_extra.h"

DESCRIBE(UnitSpawned)
{
    OVERLOAD(onDie, IAttacker*);
    OVERLOAD(onDie);
}

void UnitSpawned::init(EnemySpawner& spawner, int waveNumber, int enemyWeight, std::string npcIndex,
                       EnemyDieEventEnum dieEvent)
{
    bornSpawner = &spawner;
    bornWaveNumber = waveNumber;
    assignEnemyWeight = enemyWeight;
    spawnNPCIndex = std::move(npcIndex);
    npcDieEventEnum = dieEvent;
    // Comes last, so that the spawner is handed a unit whose wave, weight and die event are
    // already set.
    spawner.addUnitBorn(*this, true);
}

void UnitSpawned::setExtraSpawner(EnemySpawnerExtra& spawner)
{
    extraSpawner = &spawner;
    spawner.addOwnerUnit(*this);
}

void UnitSpawned::onDie(IAttacker*) { onDie(); }

void UnitSpawned::onDie()
{
    constexpr double GONE_AFTER = 1;
    // Reports its death only once, since its consequences may kill it again.
    if (const Ref<EnemySpawner> spawner = std::exchange(bornSpawner, nullptr)) {
        spawner->onUnitDie(*this, true);
        object().destroy(GONE_AFTER);
    }
    if (const Ref<EnemySpawnerExtra> owned = std::exchange(extraSpawner, nullptr)) owned->onOwnerUnitDie(*this);
}

// It was removed without dying, so the spawner still counts it.
void UnitSpawned::destroyed()
{
    // Null after a reported death, when onDie has already arranged the removal.
    if (!bornSpawner) return;
    bornSpawner = nullptr;
    object().destroy();
}
