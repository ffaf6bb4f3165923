/*
 * Gives a unit its identity, skills, damage element and base values from a spawn record. Without a
 * record, identity and base values come from a directly set NPCInfo, while the skill list is empty
 * and the element is NONE.
 */
#include "game/battle/units/attributes/npc_attrib_cpn.h"

#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(NPCAttribCPN) { OPTIONAL_FIELDS(m_NPCInfo); }

NPCInfo* NPCAttribCPN::npcInfo()
{
    // The spawn record wins and overwrites the field on each call.
    if (npcSpawnInfo) m_NPCInfo = npcSpawnInfo->npcInfo;
    return m_NPCInfo.get();
}

CharBaseInfo* NPCAttribCPN::getCharInfo() { return npcInfo(); }

int NPCAttribCPN::usableSkillCount() { return npcSpawnInfo ? int(npcSpawnInfo->usableSkills().size()) : 0; }

const ILearnSkill* NPCAttribCPN::usableSkill(int charSkillId)
{
    return charSkillId >= 0 && charSkillId < usableSkillCount()
               ? npcSpawnInfo->usableSkills()[size_t(charSkillId)].get()
               : nullptr;
}

DamageElementType NPCAttribCPN::damageElementType() const
{
    return npcSpawnInfo ? npcSpawnInfo->damageElementType : DamageElementType::NONE;
}

void NPCAttribCPN::onStart()
{
    UnitAttribCPN::onStart();
    // Runs after the base start, which prepares the model.
    if (NPCInfo* info = npcInfo(); info && info->defaultWeaponPrefab && m_Unit)
        m_Unit->changeMeleeWeapon(info->defaultWeaponPrefab.get(), nullptr, 0, nullptr, &info->weaponOnHandParam);
}

void NPCAttribCPN::recalcBaseAttrib()
{
    // With neither source the unit still has a maximum of one hit point, not zero.
    m_BaseAttrib = {.hpMax = 1};
    if (npcSpawnInfo)
        m_BaseAttrib = npcSpawnInfo->GetUnitAttrib();
    else if (m_NPCInfo)
        m_BaseAttrib = m_NPCInfo->initUnitAttrib;
    m_BaseAttribUpToDate = true;
}
