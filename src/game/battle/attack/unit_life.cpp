/*
 * Applies healing and skill points to a unit and moves it between the living and the dead. Healing
 * that brings a unit back leads to `onRevive`, the counterpart of `onDie`: both set the pending
 * action, the lists of units, the list of attacked objects and the radar, and then raise their
 * event. A death may also drop a chest or an item, once per unit.
 */
#include "engine/physics/character_controller.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attributes/unit_attrib_cpn.h"
#include "game/battle/hud/radar_object_host.h"
#include "game/battle/modes/battle_camera_controller.h"
#include "game/battle/stage/chest.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event.h"
#include "game/tables/skills/skill_info.h"

// How a unit is mended, falls, comes back and what it leaves behind.

namespace {

// An effect that goes along with whoever was helped.
void helped(const Unit& unit, DamageResult result, const SkillEvent& event)
{
    // Nothing is shown if nothing was restored, for example when the unit was already full.
    if (amountOf(result) == 0 || !event.paraPrefab) return;
    SceneObject& object = unit.object();
    SceneObject::copy(*event.paraPrefab, object.position(), object.rotation()).setParent(&object, Keep::WORLD);
}

void showOnRadar(const Unit& unit, bool show)
{
    if (auto* radar = unit.object().get<RadarObjectHost>()) radar->setEnabled(show);
}

}

DamageResult UnitHits::receiveHeal(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel, const SkillEvent& event)
{
    const SkillLevelInfo* level = skill ? skill->levelInfo(skilllevel) : nullptr;
    if (!level) return DamageResult::NOEFFECT;
    const DamageResult result = unit().attrib().sufferHeal(sourceUnit, level->adjustAddPara1(event),
                                                           level->adjustAddPara2(event), event.paraHealDead(), true);
    // In the result of healing, the KILL flag marks a unit that has come back to life. This runs
    // before the effect is attached, so the effect appears on a living unit.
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
    std::erase(Unit::deadUnits(), &unit());
    auto& living = Unit::livingUnits();
    // Looks first, so that a unit that is still in the list isn't entered twice.
    if (std::find(living.begin(), living.end(), &unit()) == living.end()) living.push_back(&unit());
    IAttackedStatic::add(*this);
    recalcTargetable();
    if (unit().characterController) unit().characterController->setEnabled(true);
    showOnRadar(unit(), true);
    // Raised last, so listeners find the unit in the right lists and its controller enabled.
    reviveEvent();
}

void UnitHits::onDie(IAttacker* attacker)
{
    unit().setPendingAction(ActionEnum::DIE);
    protectAttackerFlag = false;
    protectAttackerUnitInstId = 0;
    recalcTargetable();
    // Changes the shared list at once, so a loop over the living units must not hold iterators
    // across a call that can kill.
    std::erase(Unit::livingUnits(), &unit());
    IAttackedStatic::remove(*this);
    auto& dead = Unit::deadUnits();
    if (std::find(dead.begin(), dead.end(), &unit()) == dead.end()) dead.push_back(&unit());
    showOnRadar(unit(), false);
    if (!dropListDone && dropList) {
        // Set before the drop and not reset by `onRevive`, so a unit that comes back and falls
        // again leaves nothing more.
        dropListDone = true;
        ExecuteChestInfo(*dropList);
    }
    dieEvent(attacker);
}

void UnitHits::ExecuteChestInfo(ChestInfo& chestInfo)
{
    // With a chest the whole list is handed to it and nothing is chosen here. It faces by the
    // heading of the camera, not of the unit.
    if (chestPrefab) {
        constexpr float ABOVE_GROUND = 0.1f;
        const Quaternion facing = Vector3B::EulerYQuaternion(BattleCameraController::heading());
        SceneObject::copy(*chestPrefab, object().position() + UP * ABOVE_GROUND, facing).init(chestInfo);
        return;
    }
    const ChestItem* item = chestInfo.randomChestItem();
    // If the chosen item can't be dropped as an object, the fallen unit itself plays the item's
    // skill, if there is one.
    if (item && !item->dropAt(object().position()) && item->skillInfo)
        unit().PlaySkillEventSequence(*item->skillInfo, item->skilllevel);
}
