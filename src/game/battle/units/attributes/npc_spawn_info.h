#pragma once
#include "game/tables/skills/learn_skill.h"
#include "game/tables/units/unit_attrib.h"
#include "game/tables/units/unit_enums.h"

#include <memory>
#include <string>
#include <vector>

class NPCAiInfo;
class NPCInfo;

enum class NPCType { Normal, Elite, Boss };
ENUM_NAMES(NPCType, Normal, Elite, Boss)

// A kind of enemy or helper that a stage can spawn.
struct NPCSpawnInfo {
    std::string npcSubIndex; // name by which stage events refer to it
    Ref<NPCInfo> npcInfo;
    NPCType npcType = NPCType::Normal;
    DamageElementType damageElementType = DamageElementType::NONE;
    UnitAttrib unitAttrib;
    Ref<NPCAiInfo> aiInfo;

    UnitAttrib GetUnitAttrib() const { return unitAttrib; }
    // All skills of its record. Its AI record limits how many it has learnt.
    const std::vector<std::shared_ptr<ILearnSkill>>& usableSkills() const;

private:
    mutable std::vector<std::shared_ptr<ILearnSkill>> m_UsableSkills;

    DESCRIBED(NPCSpawnInfo)
};
