/*
 * Applies heals and skill points through the unit's attributes, and moves the unit between living
 * and dead. onDie and onRevive mirror each other: both queue an action, update the list of living
 * units and the registry of targets, recalculate targetability and raise an event last. Handlers
 * therefore see the finished state.
 */
#include "engine/physics/character_controller.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_event.h"
#include "game/tables/skills/skill_info.h"

// Healing, death, revival and drops of a unit.

namespace {

// An effect that follows the unit that was helped.
void helped(const Unit& unit, DamageResult result, const SkillEvent& event)
{
    if (amountOf(result) == 0 || !event.paraPrefab) return;
    SceneObject& object = unit.object();
    SceneObject::copy(*event.paraPrefab, object.position(), object.rotation()).setParent(&object, Keep::WORLD);
}

}

DamageResult UnitHits::receiveHeal(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel, const SkillEvent& event)
{
    // A missing skill, or a level without info, ends in NOEFFECT before the attributes are
    // touched.
    const SkillLevelInfo* level = skill ? skill->levelInfo(skilllevel) : nullptr;
    if (!level) return DamageResult::NOEFFECT;
    const DamageResult result = unit().attrib().sufferHeal(sourceUnit, level->adjustAddPara1(event),
                                                           level->adjustAddPara2(event), event.paraHealDead(), true);
    // In the result of a heal, KILL marks a unit that was brought back to life.
    if (has(result, DamageResult::KILL)) onRevive();
    helped(unit(), result, event);
    return result;
}

DamageResult UnitHits::receiveSupplySp(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel, const SkillEvent& event)
{
    const SkillLevelInfo* level = skill ? skill->levelInfo(skilllevel) : nullptr;
    if (!level) return DamageResult::NOEFFECT;
    const DamageResult result =
        unit().attrib().receiveSupplySp(sourceUnit, level->adjustAddPara1(event), level->adjustAddPara2(event), true);
    helped(unit(), result, event);
    return result;
}

void UnitHits::onRevive()
{
    unit().setPendingAction(ActionEnum::IDLE);
    auto& living = Unit::livingUnits();
    // The unit may still be in the list, and a second entry would outlive the single erase of a
    // later search, so it is added only if absent.
    if (std::find(living.begin(), living.end(), &unit()) == living.end()) living.push_back(&unit());
    IAttackedStatic::add(*this);
    recalcTargetable();
    if (unit().characterController) unit().characterController->setEnabled(true);
    reviveEvent();
}

void UnitHits::onDie(IAttacker* attacker)
{
    unit().setPendingAction(ActionEnum::DIE);
    protectAttackerFlag = false;
    protectAttackerUnitInstId = 0;
    recalcTargetable();
    std::erase(Unit::livingUnits(), &unit());
    IAttackedStatic::die(*this);
    if (!dropListDone && dropList) {
        // Set before the drop runs, so a nested onDie cannot drop again. onRevive leaves it set,
        // so a second death drops nothing.
        dropListDone = true;
        dropList->ExecuteChestInfo(unit());
    }
    dieEvent(attacker);
}
