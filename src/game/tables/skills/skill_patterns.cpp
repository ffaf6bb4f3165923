/*
 * Converts between an owner's level and the skill level it grants, in both directions, and looks
 * up the level required for a skill slot.
 */
#include "game/tables/skills/skill_patterns.h"

#include "game/tables/cost_groups.h"

DESCRIBE(UnlockSkillPatternInfo) { FIELDS(unlockSkillReqLevelArray); }

DESCRIBE(LearnSkillPatternInfo) { FIELDS(reqCharLevel, extendLevelForm, incReqCharLevel); }

int UnlockSkillPatternInfo::GetUnlockSkillReqLevel(int skillIndex) const
{
    return entryAt(unlockSkillReqLevelArray, skillIndex);
}

int LearnSkillPatternInfo::getSkilllevel(int charLevel, int maxSkilllevel) const
{
    if (charLevel < reqCharLevel) return 0;
    if (extendLevelForm != ExtendLevelEnum::CHAR_LEVEL_INTERVAL) return 1;
    // Has to come before the division below, which would otherwise divide by zero.
    if (incReqCharLevel == 0) return maxSkilllevel;
    // With reqCharLevel 10 and incReqCharLevel 5, level 22 gives 12 / 5 + 1 = 3, capped at the
    // maximum.
    return std::min((charLevel - reqCharLevel) / incReqCharLevel + 1, maxSkilllevel);
}

bool LearnSkillPatternInfo::getReqCharLevel(int skilllevel, int maxSkilllevel, int& charLevel) const
{
    charLevel = 0;
    const bool grows = extendLevelForm == ExtendLevelEnum::CHAR_LEVEL_INTERVAL;
    // A skill that doesn't grow has level 1 only; on failure charLevel stays 0.
    if (skilllevel > (grows ? maxSkilllevel : 1)) return false;
    // Reverses getSkilllevel: with 10 and 5 again, skill level 3 needs 10 + 5 * 2 = 20.
    charLevel = grows ? reqCharLevel + incReqCharLevel * (skilllevel - 1) : reqCharLevel;
    return true;
}
