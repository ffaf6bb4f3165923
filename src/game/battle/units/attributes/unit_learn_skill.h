#pragma once
#include "engine/reflect/ref.h"
#include "game/tables/skills/learn_skill.h"

// A skill at its highest level, or not learnt at all.
class UnitLearnSkill : public ILearnSkill {
public:
    UnitLearnSkill(SkillInfo* skillInfo, bool reachRequirement);
    SkillInfo* skillInfo() const override { return m_SkillInfo.get(); }
    int skilllevel() const override { return m_Skilllevel; }

private:
    Ref<SkillInfo> m_SkillInfo;
    int m_Skilllevel;
};
