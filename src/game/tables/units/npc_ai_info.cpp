/*
 * Describes the fields of enemy behaviour and defines one constant set of defaults.
 */
#include "game/tables/units/npc_ai_info.h"

DESCRIBE(NPCAiPara)
{
    FIELDS(disperseMoveDisable, attackInitiative, comboProbArray, canUseSkillCount, skillAttackProb,
           regularAttackPeriod, wakeupDashProb, hitCounterDashProbInc, hitCounterDashMaxProb, analyzeAction,
           attackingAngularSpeed, dashOnArrowProb, noDelayAttack, attackKnockDown, activeSearchAttackTarget,
           fullSkillLaunchHpPercent, backgroundCommandType);
}

DESCRIBE(NPCAiInfo) { FIELDS(paraRec); }

// Takes its values from the initializers in the struct.
const NPCAiPara NPCAiPara::defaultPara;
