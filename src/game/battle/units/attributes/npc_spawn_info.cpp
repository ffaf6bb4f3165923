#include "game/battle/units/attributes/npc_spawn_info.h"

#include "game/battle/units/attributes/unit_learn_skill.h"
#include "game/tables/units/npc_ai_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(NPCSpawnInfo)
{
    FIELDS(npcSubIndex, npcInfo, npcType, damageElementType, unitAttrib);
    OPTIONAL_FIELDS(aiInfo);
}

const std::vector<std::shared_ptr<ILearnSkill>>& NPCSpawnInfo::usableSkills() const
{
    if (m_UsableSkills.empty() && npcInfo) {
        const int learnt = aiInfo ? aiInfo->paraRec.canUseSkillCount : 0;
        for (const Ref<SkillInfo>& skill : npcInfo->skillAttacks)
            m_UsableSkills.push_back(
                std::make_shared<UnitLearnSkill>(skill.get(), int(m_UsableSkills.size()) < learnt));
    }
    return m_UsableSkills;
}
