/*
 * Keeps the counts of living units and draws the conclusions from each death: the end of the
 * programme, a cleared wave, victory or defeat. Births and deaths travel from the spawner
 * concerned up through its parents. The tree counts change at each level, the living counts only
 * as far as the programmes report to their parents, so both directions must use the same rule.
 */
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/unit_spawned.h"

void EnemySpawner::addUnitBorn(UnitSpawned& unitSpawn, bool addToLiving)
{
    for (EnemySpawner* spawner = this; spawner; spawner = spawner->parentSpawner.get()) {
        if (addToLiving) {
            ++spawner->livingHeadCount;
            spawner->livingEnemyWeight += unitSpawn.EnemyWeight();
            if (unitSpawn.isVictoryGroupMember()) ++spawner->livingVictoryGroupCount;
            constexpr int FINAL = int(EnemyDieEventEnum::VICTORY_GROUP_MEMBER_FINAL);
            if ((int(unitSpawn.DieEventEnum()) & FINAL) == FINAL) spawner->victoryGroupMemberFinalAppear = true;
            if (WaveData* born = spawner->wave(unitSpawn.BornWaveNumber())) ++born->livingHeadCount;
        }
        ++spawner->treeHeadCount;
        // Decides for the next level up. If an extra spawner's programme does not report, its unit
        // counts as 1 living and 1 in the tree there, but as 0 living and 1 in the tree at the
        // parent.
        addToLiving = addToLiving && spawner->spawnProgramme && spawner->spawnProgramme->reportUnitToParentSpawner;
    }
}

void EnemySpawner::onUnitDie(UnitSpawned& unitSpawn, bool subtractLiving)
{
    const EnemyDieEventEnum kind = unitSpawn.DieEventEnum();
    WaveData* born = wave(unitSpawn.BornWaveNumber());
    --treeHeadCount;
    if (subtractLiving) {
        --livingHeadCount;
        livingEnemyWeight -= unitSpawn.EnemyWeight();
        // Whoever decides alone stays counted, so the group's victory waits for nobody who is left to fight.
        if (has(kind, EnemyDieEventEnum::VICTORY_GROUP_MEMBER)) --livingVictoryGroupCount;
        if (born) --born->livingHeadCount;
    }
    // Parents are told after this level's counts are lowered and before its events, so their
    // events come first.
    if (parentSpawner)
        parentSpawner->onUnitDie(unitSpawn,
                                 subtractLiving && spawnProgramme && spawnProgramme->reportUnitToParentSpawner);
    unitDieEvent(&unitSpawn);
    if (has(kind, EnemyDieEventEnum::PROGRAMME_END)) {
        programmeStep = eventCount();
        programmeStepChanged(programmeStep);
    }

    // Read after the step above, so a unit whose death ends the programme can also be the last
    // one.
    const bool lastUnitDieFlag = livingHeadCount <= 0 && isProgrammeEnd();
    // Members may all be dead before the final one has appeared. The count is then 0, but the
    // group is not beaten yet.
    const bool isGroupBeaten =
        unitSpawn.isVictoryGroupMember() && victoryGroupMemberFinalAppear && livingVictoryGroupCount < 1;
    const bool isVictory = has(kind, EnemyDieEventEnum::VICTORY) || isGroupBeaten;
    // Looked up again, because listeners above may have changed the wave data the old pointer led
    // into.
    born = wave(unitSpawn.BornWaveNumber());
    if (subtractLiving && born) {
        const bool isWaveBeaten = born->executeState == WaveStateEnum::PROGRAMME_END && born->livingHeadCount == 0;
        if (lastUnitDieFlag || isVictory || isWaveBeaten) onWaveCleared(unitSpawn.BornWaveNumber());
    }
    if (lastUnitDieFlag || isVictory)
        lastUnitDieEvent(&unitSpawn, lastUnitDieFlag);
    else if (has(kind, EnemyDieEventEnum::LOSE))
        losingUnitDieEvent(&unitSpawn);
}

// Chests enter the tree count alone, so they hold up neither waves nor caps, but they do keep an
// extra spawner in existence.
void EnemySpawner::addChestBorn(ChestSpawned&, bool)
{
    for (EnemySpawner* spawner = this; spawner; spawner = spawner->parentSpawner.get()) ++spawner->treeChestCount;
}

void EnemySpawner::onChestDie(ChestSpawned& chestSpawn, bool subtractLiving)
{
    --treeChestCount;
    if (parentSpawner)
        parentSpawner->onChestDie(chestSpawn,
                                  subtractLiving && spawnProgramme && spawnProgramme->reportUnitToParentSpawner);
    chestDieEvent(&chestSpawn);
}
