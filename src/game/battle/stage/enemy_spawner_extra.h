#pragma once
#include "game/battle/stage/enemy_spawner.h"

// Comes with the units of an event, and runs a programme of its own while one of them lives.
class EnemySpawnerExtra : public EnemySpawner {
public:
    void addOwnerUnit(UnitSpawned& unitSpawn);
    void onOwnerUnitDie(UnitSpawned& unitSpawn);
    virtual bool checkDestruct(); // true when it is gone
    void SpawnPointChanged() {}

    void onUnitDie(UnitSpawned& unitSpawn, bool subtractLiving) override;
    void onChestDie(ChestSpawned& chestSpawn, bool subtractLiving) override;
    void onProgrammeEnd() override;

private:
    int ownerUnitCount = 0;
    bool destroyWhenOwnerZero = false; // from the first owner on

    DESCRIBED(EnemySpawnerExtra, EnemySpawner)
};
