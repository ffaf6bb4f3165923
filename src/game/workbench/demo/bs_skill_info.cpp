/*
 * Describes the data of skills and machines, and works out which places a skill covers and which
 * skill an index means.
 */
#include "game/workbench/demo/bs_skill_info.h"

#include "game/tables/skills/attack_hit_info.h"

DESCRIBE(BSSkillEvent)
{
    FIELDS(EventTime, DamageModifier, VictimReactionType);
    OPTIONAL_FIELDS(ReactionData);
}

DESCRIBE(BSSkillInfo)
{
    FIELDS(ActionPointCost, TargetType, TargetLimit, AnimationPosition, AnimationName, TurnDuration, EventStartDelay,
           SkillEventList);
}

DESCRIBE(BSUnitInfo) { FIELDS(UnitInfoId, CharInfoId, Speed, SkillInfoList); }

std::vector<PositionIndex> BSSkillInfo::GetSkillEffectPosition(PositionIndex targetPos) const
{
    const auto covers = [&](PositionIndex position) {
        switch (TargetType) {
        case BSSkillTargetType::SINGLE: return position == targetPos;
        // Aimed at CENTER_MIDDLE, place 4, a ROW skill covers 3, 4 and 5, and a COLUMN skill
        // covers 1, 4 and 7.
        case BSSkillTargetType::ROW: return rowOf(position) == rowOf(targetPos);
        case BSSkillTargetType::COLUMN: return columnOf(position) == columnOf(targetPos);
        case BSSkillTargetType::ALL: return true;
        }
        return false;
    };
    std::vector<PositionIndex> covered;
    // Tests places, not machines, so empty ones are listed too.
    for (int position = 0; position < POSITIONS; ++position)
        if (covers(PositionIndex(position))) covered.push_back(PositionIndex(position));
    return covered;
}

BSSkillInfo* BSUnitInfo::skill(int index) const
{
    // The sign is tested before the cast, which would turn a negative index into a huge one.
    return index >= 0 && size_t(index) < SkillInfoList.size() ? SkillInfoList[size_t(index)].get() : nullptr;
}
