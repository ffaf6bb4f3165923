#pragma once
#include "game/battle/stage/enemy_spawner.h"

// A spawner that belongs to the units of an event and runs its own programme while one of them lives.
class EnemySpawnerExtra : public EnemySpawner {
public:
    void addOwnerUnit(UnitSpawned& unitSpawn);
    void onOwnerUnitDie(UnitSpawned& unitSpawn);
    virtual bool checkDestruct(); // true if it was destroyed
    void SpawnPointChanged() {}

    void onUnitDie(UnitSpawned& unitSpawn, bool subtractLiving) override;
    void onChestDie(ChestSpawned& chestSpawn, bool subtractLiving) override;
    void onProgrammeEnd() override;

private:
    int ownerUnitCount = 0;
    bool destroyWhenOwnerZero = false; // once it has had an owner

    DESCRIBED(EnemySpawnerExtra, EnemySpawner)
};
