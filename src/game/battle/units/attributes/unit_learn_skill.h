#pragma once
#include "engine/reflect/ref.h"
#include "game/tables/skills/learn_skill.h"

// A skill that is either at its highest level or not learnt.
class UnitLearnSkill : public ILearnSkill {
public:
    UnitLearnSkill(SkillInfo* skillInfo, bool reachRequirement);
    SkillInfo* skillInfo() const override { return m_SkillInfo.get(); }
    int skilllevel() const override { return m_Skilllevel; }

private:
    Ref<SkillInfo> m_SkillInfo;
    int m_Skilllevel;
};
