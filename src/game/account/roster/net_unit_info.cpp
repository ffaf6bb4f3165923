/*
 * Calculates a unit's upgrade costs, strength and skills from its own numbers and its static
 * record. Strength is built in stages: calcBaseAttrib gives the bare values, GetUnitAttrib applies
 * the gems to them, and GetBattlePoint applies a pilot to that result. Each stage collects its
 * changes in a SafeModVector and applies them at once. The skill list is made on first use and
 * kept.
 */
#include "game/account/roster/net_unit_info.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/passive_modifiers.h"
#include "game/core/config/game_config.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/skills/skill_patterns.h"
#include "game/tables/units/safe_mod_vector.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

using Modifier = UnitAttribModifierEnum;

DESCRIBE(NetUnitInfo)
{
    FIELDS(CharInfoId, Level, Star, Quality, ShardCount, GemLevelHp, GemLevelLuk, GemLevelPhyAtk, GemLevelPhyDef,
           GemLevelSpAtk, GemLevelSpDef);
}

// The id must be set along with the record: info() looks up a new one when the record's id differs
// from ObjectId(). icharInfo must not be null.
void NetUnitInfo::ForceCharInfo(CharInfo* icharInfo)
{
    CharInfoId = icharInfo->charInfoId;
    force(icharInfo);
}

// ---- costs

int NetUnitInfo::nextLevelCashCost() const { return charInfo() ? charInfo()->GetLevelUpCashCost(Level) : 0; }
int NetUnitInfo::nextStarShardCost() const { return charInfo() ? charInfo()->GetStarUpgradeShardCost(Star) : 0; }
const CharQualityMaterial* NetUnitInfo::nextQualityItemCost() const
{
    return charInfo() ? charInfo()->GetQualityUpgradeMaterialCost(Quality) : nullptr;
}

bool NetUnitInfo::CanStarUp() const
{
    if (!charInfo() || Star >= charInfo()->maxStar) return false;
    // The unit's own shards count first, and universal ones need to cover only the rest. With a
    // cost of 50 and 30 shards, 20 items are enough.
    const int missing = nextStarShardCost() - ShardCount;
    if (missing <= 0) return true;
    const InventoryNet* account = InventoryNet::I();
    return account && CanUseUinversalShard() && GetUniversalShardId() != 0 &&
           account->GetItemQty(GetUniversalShardId()) >= missing;
}

bool NetUnitInfo::CanUseUinversalShard() const
{
    return !std::ranges::count(UniversalShardExcludeCharInfoId, CharInfoId);
}
int NetUnitInfo::GetUniversalShardId() const
{
    // Without a static record the element is 0, whose entry is 0. A negative element becomes a
    // huge size_t and fails the range check below.
    const size_t element = charInfo() ? size_t(charInfo()->defaultDamageElementType) : 0;
    return element < UniversalShardItemId.size() ? UniversalShardItemId[element] : 0;
}

// ---- strength

void NetUnitInfo::calcBaseAttrib(UnitAttrib& resultAttrib) const
{
    // A unit at level 1 passes 0 here, so level growth is counted in steps above level 1.
    if (const CharInfo* unit = charInfo())
        resultAttrib.applyLevel(unit->initUnitAttrib, unit->incUnitAttrib, Level - 1, Star, Quality);
    else
        resultAttrib = UnitAttrib();
}

// Gems use only ADD modifiers, one for each attribute.
void NetUnitInfo::postToModifierVector(SafeModVector& modifierVector) const
{
    modifierVector.Add(Modifier::HP_MAX_ADD, GemEffectBonus(GemLevelHp));
    modifierVector.Add(Modifier::LUCK_ADD, GemEffectBonus(GemLevelLuk));
    modifierVector.Add(Modifier::PHY_ATK_ADD, GemEffectBonus(GemLevelPhyAtk));
    modifierVector.Add(Modifier::PHY_DEF_ADD, GemEffectBonus(GemLevelPhyDef));
    modifierVector.Add(Modifier::SP_ATK_ADD, GemEffectBonus(GemLevelSpAtk));
    modifierVector.Add(Modifier::SP_DEF_ADD, GemEffectBonus(GemLevelSpDef));
}

// Two points per level up to 60, then 50, 100, 150 and 200 per level for each block of five. Level
// 68 gives 120 + 5 * 50 + 3 * 100 = 670, and level 80 gives 120 + 2500 = 2620.
int NetUnitInfo::GemEffectBonus(int GemLevel)
{
    GemLevel = std::clamp(GemLevel, 0, 80); // more is worth no more
    int bonus = 2 * std::min(GemLevel, 60);
    // Each further five levels are worth more.
    for (int step = 0; step < 4; ++step) bonus += 50 * (step + 1) * std::clamp(GemLevel - 60 - 5 * step, 0, 5);
    return bonus;
}

UnitAttrib NetUnitInfo::GetUnitAttrib() const
{
    if (!charInfo()) return {};
    UnitAttrib base, result;
    SafeModVector gems;
    calcBaseAttrib(base);
    postToModifierVector(gems);
    result.applyModifier(base, gems);
    return result;
}

// The pilot is applied to values that already include the gems. The battle effects returned by his
// postToModifierVector are dropped, so they do not count in the points.
int NetUnitInfo::GetBattlePoint(const NetPilotInfo* pilotNetInfo) const
{
    const UnitAttrib alone = GetUnitAttrib();
    if (!pilotNetInfo || !charInfo()) return alone.GetTotalBattlePoint();
    UnitAttrib piloted;
    SafeModVector modifiers;
    pilotNetInfo->postToModifierVector(charInfo(), modifiers);
    piloted.applyModifier(alone, modifiers);
    return piloted.GetTotalBattlePoint();
}

// The lowest of the six gems decides; the comparison turns into 1 or 0.
int NetUnitInfo::GetUnitGemRank() const
{
    return std::min({GemLevelHp, GemLevelLuk, GemLevelPhyAtk, GemLevelPhyDef, GemLevelSpAtk, GemLevelSpDef}) >=
           GameConfig::GetGemMaxLevel(0);
}

// ---- skills

NetUnitInfo::CharLearnSkill::CharLearnSkill(const NetUnitInfo& owner, SkillInfo* skill, int reqLevel)
    : skillOwner(&owner), reqLevel(reqLevel), m_SkillInfo(skill)
{
}

void NetUnitInfo::CharLearnSkill::setSkillInfo(SkillInfo* skill) { m_SkillInfo = skill; }
// Reads the owner's level on each call, so a skill opens on level up without rebuilding the list.
// The owner must outlive this object.
int NetUnitInfo::CharLearnSkill::skilllevel() const
{
    return skillOwner->Level < reqLevel || !m_SkillInfo ? 0 : m_SkillInfo->MaxSkilllevel();
}

// Locked skills are listed too, with skilllevel() 0, so that positions match skillAttacks. A list
// that is still empty is tried again on the next call, for example once the static record can be
// found.
const std::vector<NetUnitInfo::CharLearnSkill>& NetUnitInfo::usableSkills() const
{
    if (!m_UsableSkills.empty() || !charInfo()) return m_UsableSkills;
    const CharInfo& unit = *charInfo();
    for (size_t i = 0; i < unit.skillAttacks.size(); ++i) {
        // Without an unlock pattern the requirement is 0, which every level meets.
        const int reqLevel = unit.skillUnlockPattern ? unit.skillUnlockPattern->GetUnlockSkillReqLevel(int(i)) : 0;
        m_UsableSkills.emplace_back(*this, unit.skillAttacks[i].get(), reqLevel);
    }
    return m_UsableSkills;
}
