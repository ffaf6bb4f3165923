/*
 * Sorts the target into exactly one relation to the source and tests that against the wanted type.
 */
#include "game/battle/units/hits/unit_relationship.h"

#include "game/battle/units/unit.h"

bool isUnitRelationship(const Unit* targetUnit, int targetSideId, const Unit* sourceUnit, int sourceSideId,
                        SkillTargetEnum targetType)
{
    if (targetType == SkillTargetEnum::NONE) return false;
    if (targetType == SkillTargetEnum::ALL) return true;
    SkillTargetEnum relation;
    // The order matters: self comes before team, and team before side, so a team mate is never
    // counted as a mere friend.
    if (targetUnit == sourceUnit)
        relation = SkillTargetEnum::SELF;
    else if (targetUnit && sourceUnit && targetUnit->team && targetUnit->team == sourceUnit->team)
        relation = SkillTargetEnum::TEAMMATE_EXCLUSIVE;
    else if (targetSideId == sourceSideId)
        relation = SkillTargetEnum::FRIEND_EXCLUSIVE;
    else
        relation = Unit::isHostileSide(targetSideId, sourceSideId) ? SkillTargetEnum::HOSTILE
                                                                   : SkillTargetEnum::ALLY_EXCLUSIVE;
    // A combined type accepts several relations: SELF together with HOSTILE matches either one.
    return (int(targetType) & int(relation)) != 0;
}
