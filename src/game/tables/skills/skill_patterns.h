#pragma once
#include "engine/object/component.h"

// At which level a unit may use its skills.
class UnlockSkillPatternInfo : public Component {
public:
    std::vector<int> unlockSkillReqLevelArray; // by skill slot

    int GetUnlockSkillReqLevel(int skillIndex) const;

    DESCRIBED(UnlockSkillPatternInfo, Component)
};

// How the level of a skill follows the level of its owner.
class LearnSkillPatternInfo : public Component {
public:
    enum class ExtendLevelEnum { NONE, CHAR_LEVEL_INTERVAL };

    int reqCharLevel = 0; // from this level of the owner on the skill has level 1
    ExtendLevelEnum extendLevelForm = ExtendLevelEnum::NONE;
    int incReqCharLevel = 0; // levels of the owner for each further skill level; 0: all at once

    // 0: not learnt yet.
    int getSkilllevel(int charLevel, int maxSkilllevel) const;
    // Sets `charLevel` to the level that the owner needs; false if no level is enough.
    bool getReqCharLevel(int skilllevel, int maxSkilllevel, int& charLevel) const;

    DESCRIBED(LearnSkillPatternInfo, Component)
};
ENUM_NAMES(LearnSkillPatternInfo::ExtendLevelEnum, NONE, CHAR_LEVEL_INTERVAL)
