/*
 * Works out the attributes and skill costs of a player's unit from its account records. Base
 * values come from the unit record, and the modifiers of unit, pilot, captain and battle bonus are
 * collected on top; skill costs and SP gains then read these modifiers. The two variants for duels
 * and team battles replace the base values, so that strength follows the battle's data.
 */
#include "game/battle/units/attributes/char_attrib_cpn.h"

#include "engine/math/random.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(CharAttribCPN) {}
DESCRIBE(PvpAttribCPN) {}
DESCRIBE(Pvp2AttribCPN) {}

using Modifier = UnitAttribModifierEnum;

CharBaseInfo* CharAttribCPN::getCharInfo() { return charUnitInfo ? charUnitInfo->charInfo() : nullptr; }
int CharAttribCPN::getCharLevel() const { return charUnitInfo ? charUnitInfo->Level : 0; }
int CharAttribCPN::getCharStar() const { return charUnitInfo ? charUnitInfo->Star : 0; }

int CharAttribCPN::usableSkillCount() { return charUnitInfo ? int(charUnitInfo->usableSkills().size()) : 0; }

// An id outside the list gives null, which also covers a unit without a record, as its count is 0.
const ILearnSkill* CharAttribCPN::usableSkill(int charSkillId)
{
    return charSkillId >= 0 && charSkillId < usableSkillCount() ? &charUnitInfo->usableSkills()[size_t(charSkillId)]
                                                                : nullptr;
}

void CharAttribCPN::onStart()
{
    UnitAttribCPN::onStart();
    const CharBaseInfo* info = getCharInfo();
    if (info && info->defaultWeaponPrefab && m_Unit) m_Unit->changeMeleeWeapon(info->defaultWeaponPrefab.get());
}

void CharAttribCPN::recalcBaseAttrib()
{
    // Starts from a maximum of 1 HP, so a unit without a record does not end up with 0.
    m_BaseAttrib = {.hpMax = 1};
    if (charUnitInfo && charUnitInfo->charInfo()) charUnitInfo->calcBaseAttrib(m_BaseAttrib);
    m_BaseAttribUpToDate = true;
}

void CharAttribCPN::postToModifierVector(SafeModVector& modifierVector)
{
    const auto* info = dynamic_cast<const CharInfo*>(getCharInfo());
    if (charUnitInfo) charUnitInfo->postToModifierVector(modifierVector);
    // Besides adding modifiers this refreshes battlePassiveSkillList, which the damage formula
    // reads for the attacker's passive effects.
    if (charPilotInfo && charPilotInfo->pilotInfo())
        battlePassiveSkillList = charPilotInfo->postToModifierVector(info, modifierVector);
    if (shipCaptainInfo)
        shipCaptainInfo->postToModifierVector(info, charPilotInfo ? charPilotInfo->pilotInfo() : nullptr,
                                              modifierVector);
    if (unitAttribBonus && !(m_Unit && m_Unit->IsNetworkUnit())) {
        // The modifier ids of the six attributes lie two apart, in the order of UnitAttrib::SIX:
        // the third one goes to HP_MAX_ADD + 4. Reordering either list would credit the wrong
        // attribute.
        int slot = int(Modifier::HP_MAX_ADD);
        for (int UnitAttrib::*attribute : UnitAttrib::SIX) {
            modifierVector.Add(Modifier(slot), *unitAttribBonus.*attribute);
            slot += 2;
        }
    }
    UnitAttribCPN::postToModifierVector(modifierVector);
}

int CharAttribCPN::spCost(const SkillInfo& skillInfo, int skilllevel)
{
    const int cost = skillInfo.levelInfo(skilllevel)->spCost;
    // Whole-number per cent, so the discount is rounded down: 25 off a cost of 7 takes 1 and
    // leaves 6. Discounts above 100 give 0, not a refund.
    return std::max(cost - getModifier(Modifier::SP_COST_DOWN) * cost / 100, 0);
}

bool CharAttribCPN::canPaySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel)
{
    if (!UnitAttribCPN::canPaySkillCost(charSkillId, skillInfo, skilllevel)) return false;
    // Negative ids belong to no learned skill, so the level is not compared for them.
    if (charSkillId >= 0 && getSkilllevel(charSkillId, skillInfo) < skilllevel) return false;
    const SkillLevelInfo& level = *skillInfo->levelInfo(skilllevel);
    // The life cost must be strictly below the current HP, so paying cannot kill the unit.
    // Negative SP or dash points count as 0, which keeps skills without such a cost usable.
    return level.lifeCost < CurHp() && std::max(CurSp(), 0) >= spCost(*skillInfo, skilllevel) &&
           std::max(CurDashPt(), 0) >= level.dashPtCost;
}

void CharAttribCPN::paySkillCost(int charSkillId, SkillInfo* skillInfo, int skilllevel)
{
    UnitAttribCPN::paySkillCost(charSkillId, skillInfo, skilllevel);
    const SkillLevelInfo* level = skillInfo ? skillInfo->levelInfo(skilllevel) : nullptr;
    if (!level) return;
    const int cost = spCost(*skillInfo, skilllevel);
    setCurHpDec(CurHpDec() - level->lifeCost * CUR_HP_SCALE);
    // A lucky roll spares only the SP; life and dash points are paid regardless.
    if (chance().whole(0, 100) >= getModifier(Modifier::FREE_SP_CHANCE)) setCurSp(CurSp() - cost);
    setCurDashPt(CurDashPt() - level->dashPtCost);
    skillUsedEvent(skillInfo, getRemainUseSkillTime(charSkillId, skillInfo));
}

void CharAttribCPN::absorbSpByHit()
{
    constexpr int EACH_HIT = 7;
    // With 3 added and a gain of 50, a hit gives (3 + 7) * 150 / 100 = 15 SP. A gain of -100 or
    // less gives none.
    const int gain = (getModifier(Modifier::SP_ABSORB_ADD) + EACH_HIT) *
                     std::max(getModifier(Modifier::SP_ABSORB_GAIN) + 100, 0) / 100;
    setCurSp(std::clamp(CurSp() + gain, 0, SP_MAX));
}

void PvpAttribCPN::recalcBaseAttrib()
{
    // Fixed values except for the attack power from the record. This class adds no modifiers, so
    // the records of unit and pilot do not change them.
    m_BaseAttrib = {.hpMax = 100000, .phyAtk = m_BattleAtkPower, .spAtk = 500, .moveSpeed = 300};
    m_BaseAttribUpToDate = true;
}

void Pvp2AttribCPN::recalcBaseAttrib()
{
    // Must run first: the rows below overwrite six attributes, and the others keep what the unit
    // record gave.
    CharAttribCPN::recalcBaseAttrib();
    struct Row {
        int UnitAttrib::*attribute;
        int base;
        float perBattlePoint;
    };
    static constexpr Row ROWS[] = {
        // clang-format off
        {&UnitAttrib::hpMax,  2000, 1.0f},
        {&UnitAttrib::luck,   1000, 0.2f},
        {&UnitAttrib::phyAtk, 1000, 0.2f},
        {&UnitAttrib::phyDef, 0,    0.0f},
        {&UnitAttrib::spAtk,  1000, 0.2f},
        {&UnitAttrib::spDef,  0,    0.0f},
        // clang-format on
    };
    const float points = pvpTeamMember ? float(pvpTeamMember->BattlePoint) : 0;
    // With 1234 battle points, HP becomes 1234 + 2000 = 3234 and attack 246 + 1000 = 1246, the
    // fraction being dropped. Without a team member only the base values remain.
    for (const Row& row : ROWS) m_BaseAttrib.*row.attribute = int(std::floor(points * row.perBattlePoint)) + row.base;
}
