/*
 * Turns a skill's stored ids, levels and references into what callers ask for. Names and details
 * are looked up by text id on each call, while level and icon lookups return pointers into the
 * component's own arrays, which must not be resized while such a pointer is in use. Units to be
 * summoned are gathered separately from the skill's own loadable members.
 */
#include "game/tables/skills/skill_info.h"

#include "engine/render/texture.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/skills/learn_skill.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE_COMPONENT_REFERENCE(DynLoadedInlineSkillEventInfo)

DESCRIBE(SummonNPCParam::GuestCharParam) { FIELDS(Star, Quality); }

DESCRIBE(SummonNPCParam)
{
    OPTIONAL_FIELDS(guestCharInfo);
    FIELDS(guestCharParam, npcSubIndex);
}

DESCRIBE(SkillInfo)
{
    FIELDS(skillNameId, skillDetailTextId, skillIconRef, animationName, endAnimationName, endAnimationLength,
           weaponPlayAnimation, levelInfoArray, targetDead, targetMask, initAcceptingBufferedAction, useReadySkill,
           allowMove, endAfterLastEventTime, moveAnimationName, changeDisplayModel, displayModel, summonNPCParamArray,
           eventInfoRef);
}

DESCRIBE(SkillIconInfo::SkillIconDisplayInfo) { FIELDS(m_AttackType, m_IconSprite); }

DESCRIBE(SkillIconInfo) { FIELDS(m_SkillIconArray); }

// The position is the number that skill events store, so inserting, removing or reordering names
// would move effects to other bones. Entries such as "8" and "25" sit at their own index and keep
// the later ones in place: Ef_muzzle_09 is 19, but Ef_muzzle_10 is 30.
const std::array<std::string, 32> SkillInfo::attachBoneNames{
    "none",
    "Root_01",
    "LeftWeapon",
    "RightWeapon",
    "LeftLeg",
    "RightLeg",
    "LeftHand",
    "RightHand",
    "8",
    "9",
    "Ef_muzzle_00",
    "Ef_muzzle_01",
    "Ef_muzzle_02",
    "Ef_muzzle_03",
    "Ef_muzzle_04",
    "Ef_muzzle_05",
    "Ef_muzzle_06",
    "Ef_muzzle_07",
    "Ef_muzzle_08",
    "Ef_muzzle_09",
    "Ef_vernier_00",
    "Ef_vernier_01",
    "Ef_vernier_02",
    "Ef_vernier_03",
    "Ef_vernier_04",
    "25",
    "26",
    "27",
    "28",
    "29",
    "Ef_muzzle_10",
    "Ef_muzzle_11",
};

std::string SkillInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Skill, skillNameId); }
std::string SkillInfo::DisaplyDetail() const
{
    return TextResLang::get(TextResGroupEnum::SkillDetail, skillDetailTextId);
}

const SkillLevelInfo* SkillInfo::levelInfo(int skilllevel) const
{
    // Level 0, meaning not learnt, and levels past the end give null; level 1 reads index 0.
    return skilllevel > 0 && skilllevel <= MaxSkilllevel() ? &levelInfoArray[size_t(skilllevel) - 1] : nullptr;
}

// Compares identity, not content: two skills with equal fields still differ.
bool SkillInfo::EqualSkillInfo(const ILearnSkill& learnSkill) const { return learnSkill.skillInfo() == this; }

SkillInfo::Members SkillInfo::SummonNPCResRefToLoad()
{
    Members units;
    // Entries without a unit are skipped; a unit named by two entries is listed twice.
    for (const SummonNPCParam& summoned : summonNPCParamArray)
        if (summoned.guestCharInfo) units.push_back(summoned.guestCharInfo.get());
    return units;
}

// If a type occurs twice the first entry counts; a type without an entry gives null, which callers
// must handle.
const SkillIconInfo::SkillIconDisplayInfo* SkillIconInfo::GetInfoByType(SkillAttackType type) const
{
    for (const SkillIconDisplayInfo& icon : m_SkillIconArray)
        if (icon.m_AttackType == type) return &icon;
    return nullptr;
}
