#pragma once
#include "game/battle/units/attributes/npc_spawn_info.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"

// Attributes of an enemy or helper of a stage. Its skills cost nothing.
class NPCAttribCPN : public UnitAttribCPN {
public:
    std::shared_ptr<NPCSpawnInfo> npcSpawnInfo;
    Ref<NPCInfo> m_NPCInfo; // used without a spawn record

    NPCInfo* npcInfo();
    NPCType npcType() const { return npcSpawnInfo ? npcSpawnInfo->npcType : NPCType::Normal; }
    CharBaseInfo* getCharInfo() override;
    int getCharLevel() const override { return 1; }
    int usableSkillCount() override;
    const ILearnSkill* usableSkill(int charSkillId) override;
    DamageElementType damageElementType() const override;
    void onStart() override;

protected:
    void recalcBaseAttrib() override;

    DESCRIBED(NPCAttribCPN, UnitAttribCPN)
};
