#pragma once

class Unit;
enum class SkillTargetEnum;

// Whether the target is one of those whom `targetType` means, seen from the source. Who is no unit has neither self nor
// mates here.
bool isUnitRelationship(const Unit* targetUnit, int targetSideId, const Unit* sourceUnit, int sourceSideId,
                        SkillTargetEnum targetType);
