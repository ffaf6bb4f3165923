#pragma once
#include "game/battle/stage/enemy_spawn_programme.h"

class EnemySpawner;
class EnemySpawnerExtra;
class IAttacker;

// Connects a unit with its spawner, which counts it and is told of its death.
class UnitSpawned : public Component {
public:
    void init(EnemySpawner& spawner, int waveNumber, int enemyWeight, std::string npcIndex, EnemyDieEventEnum dieEvent);
    void setExtraSpawner(EnemySpawnerExtra& spawner);
    void onDie(IAttacker* attacker);
    void onDie();

    int BornWaveNumber() const { return bornWaveNumber; }
    int EnemyWeight() const { return assignEnemyWeight; }
    EnemyDieEventEnum DieEventEnum() const { return npcDieEventEnum; }
    bool isVictoryGroupMember() const { return int(npcDieEventEnum) & 3; }

    std::string spawnNPCIndex;
    std::optional<NPCDialogParam> npcDialogParam; // what it says when it appears

protected:
    void destroyed() override;

private:
    Ref<EnemySpawner> bornSpawner; // null after its death is reported
    int bornWaveNumber = 0;
    int assignEnemyWeight = 0;
    EnemyDieEventEnum npcDieEventEnum = EnemyDieEventEnum::NONE;
    Ref<EnemySpawnerExtra> extraSpawner;

    DESCRIBED(UnitSpawned, Component)
};
