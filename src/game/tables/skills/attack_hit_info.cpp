/*
 * Chooses a unit's reaction to a hit: the first fitting row in stored order wins, so that order
 * matters.
 */
#include "game/tables/skills/attack_hit_info.h"

DESCRIBE(AttackHitData)
{
    FIELDS(painGrade, beingHitAnimName, endAnimName, minEndAnimStartTime, beingHitLevel, minActionTime,
           protectPlayerTime, protectPlayerFromOtherTime, protectPlayerAction, protectPlayerExtendTime,
           protectPlayerFromOtherExtendTime, playHitGroundEffect, faceEnemyDirection, ignoreHitLevelDuringAction);
}

DESCRIBE(AttackHitInfo) { FIELDS(painGrade, hitDataArray); }

const AttackHitData* AttackHitInfo::getHitData(int painDef) const
{
    // With painGrade 3 and painDef 2, rows up to grade 1 fit; a painDef below 1 takes the first
    // row whatever its grade.
    for (const AttackHitData& data : hitDataArray)
        if (painDef < 1 || data.painGrade <= painGrade - painDef) return &data;
    return nullptr;
}
