#pragma once

class SkillInfo;

// A skill as somebody has learnt it.
class ILearnSkill {
public:
    virtual ~ILearnSkill() = default;
    virtual SkillInfo* skillInfo() const = 0;
    virtual int skilllevel() const = 0; // 0: not learnt
};
