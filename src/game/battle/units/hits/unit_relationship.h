#pragma once

class Unit;
enum class SkillTargetEnum;

// Whether `targetType` includes the target, seen from the source. A source that is no unit, such as a turret, has no
// team mates.
bool isUnitRelationship(const Unit* targetUnit, int targetSideId, const Unit* sourceUnit, int sourceSideId,
                        SkillTargetEnum targetType);
