/*
 * Describes a spawn record for reflection and builds its skill list on first use. The list is kept
 * in the record, so units that share a record share the skills, and a later change of aiInfo has
 * no effect on a list already built.
 */
#include "game/battle/units/attributes/npc_spawn_info.h"

#include "engine/reflect/ref.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/npc_ai_info.h"
#include "game/tables/units/unit_info.h"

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

// A missing record counts as not learnt, level 0.
UnitLearnSkill::UnitLearnSkill(SkillInfo* skillInfo, bool reachRequirement)
    : m_SkillInfo(skillInfo), m_Skilllevel(skillInfo && reachRequirement ? skillInfo->MaxSkilllevel() : 0)
{
}

DESCRIBE(NPCSpawnInfo)
{
    FIELDS(npcSubIndex, npcInfo, npcType, damageElementType, unitAttrib);
    OPTIONAL_FIELDS(aiInfo);
}

const std::vector<std::shared_ptr<ILearnSkill>>& NPCSpawnInfo::usableSkills() const
{
    if (m_UsableSkills.empty() && npcInfo) {
        const int learnt = aiInfo ? aiInfo->paraRec.canUseSkillCount : 0;
        // The size before each push is the index of the skill: with four attacks and learnt = 2,
        // the first two get their highest level and the others 0.
        for (const Ref<SkillInfo>& skill : npcInfo->skillAttacks)
            m_UsableSkills.push_back(
                std::make_shared<UnitLearnSkill>(skill.get(), int(m_UsableSkills.size()) < learnt));
    }
    return m_UsableSkills;
}
