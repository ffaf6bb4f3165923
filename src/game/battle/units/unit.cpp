/*
 * Runs a unit through its life cycle and lets its parts work together. created() finds the
 * components beside it, started() enters it in the lists shared by all units, and destroyed()
 * takes it out again. In between, fixedStep() updates attributes, controller, protection and
 * action, in that order. m_Start keeps enabled() and disabled() from working on a unit whose
 * records are not set yet.
 */
#include "game/battle/units/unit.h"

#include "engine/animation/animator.h"
#include "engine/object/static.h"
#include "engine/physics/character_controller.h"
#include "engine/render/blob_shadow.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/looks/unit_foot_dust.h"
#include "game/battle/units/looks/unit_gem_fx_effect.h"
#include "game/battle/units/looks/unit_part_changer.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/battle/units/unit_floor_detect.h"
#include "game/battle/units/unit_team.h"
#include "game/tables/units/trail_mesh.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(Unit)
{
    FIELDS(sideId);
    // Components left out here are looked for on the unit's own object in created().
    OPTIONAL_FIELDS(damageTextPrefab, hitGroundEffectPrefab, explosionEffectPrefab, junkEffectPrefabArray,
                    readySkillInfo, trailMeshPrefab, chestPrefab, blobShadow, unitAttribComponent, partChangerComponent,
                    unitControllerComponent, unitFootDustComponent, unitGemFXEffectComponent, unitFloorDetectComponent,
                    reviveEvent);
    OVERLOAD(onDie, IAttacker*);
    OVERLOAD(onDie);
}

namespace {

void putTreeOnLayer(SceneObject& object, int layer)
{
    object.setLayer(layer);
    for (SceneObject* child : object.children()) putTreeOnLayer(*child, layer);
}

// A component that is already set wins over the one on the object. If there is neither, it stays
// null, so users of these components test them first.
template<class T>
void findBeside(const SceneObject& object, Ref<T>& component)
{
    if (!component) component = object.get<T>();
}

}

// started() adds a unit and destroyed() removes it. Disabling doesn't remove it, so a search must
// also ask Targetable().
std::vector<Ref<Unit>>& Unit::livingUnits()
{
    static Static<std::vector<Ref<Unit>>> s_LivingUnits;
    return *s_LivingUnits;
}

bool Unit::isAlive(const Ref<Unit>& unit) { return unit && !unit->attrib().IsDead(); }

// putOnLayer() adds layers to this mask and takes none away, so a layer remains in it after its
// units have left.
LayerMask& Unit::allUnitsLayerMask()
{
    static Static<LayerMask> s_AllUnitsLayerMask;
    return *s_AllUnitsLayerMask;
}

Unit::SummonNPCHandler& Unit::summonNPCHandler()
{
    static Static<SummonNPCHandler> s_SummonNPCHandler;
    return *s_SummonNPCHandler;
}

std::function<Unit*()>& Unit::controlUnitHandler()
{
    static Static<std::function<Unit*()>> s_ControlUnitHandler;
    return *s_ControlUnitHandler;
}

// Needs the attribute component; charInfo() is the one that copes without it.
UnitAttribCPN& Unit::attrib() const { return *unitAttribComponent; }
CharBaseInfo* Unit::charInfo() const { return unitAttribComponent ? unitAttribComponent->getCharInfo() : nullptr; }

SkillInfo* Unit::skillAttack(int slot) const
{
    const CharBaseInfo* info = charInfo();
    return info && slot >= 0 && size_t(slot) < info->skillAttacks.size() ? info->skillAttacks[size_t(slot)].get()
                                                                         : nullptr;
}

// Attack speed is in percent: 200 gives a scale of 2. Without attributes the scale is 1.
float Unit::CurAtkSpeedScale() const { return unitAttribComponent ? unitAttribComponent->CurAtkSpeed() / 100 : 1; }

// In the loop below, the first controller is kept until one that isn't a mind replaces it; of
// several such, the last wins.
void Unit::created()
{
    findBeside(object(), characterController);
    findBeside(object(), unitAttribComponent);
    findBeside(object(), partChangerComponent);
    findBeside(object(), unitFootDustComponent);
    findBeside(object(), unitGemFXEffectComponent);
    findBeside(object(), unitFloorDetectComponent);
    // A player's unit has an AI controller, too; the player's own is preferred.
    if (!unitControllerComponent)
        for (UnitControllerBase* controller : object().getAll<UnitControllerBase>())
            if (!unitControllerComponent || !controller->isMind()) unitControllerComponent = controller;
}

void Unit::enabled()
{
    // A unit can be enabled before it has started; started() then does the work. Later enablings
    // have to restore model, targetability and readiness for actions here.
    if (m_Start == Start::NOT_YET) return;
    switchDisplayModel(CurUnitDisplayModelType());
    recalcTargetable();
    forceAcceptActionAfterDisable = true;
}

// By now its creator has set all its records.
void Unit::started()
{
    // Being switched on or off while starting already counts as started, but OnStartDone() stays
    // false until the end.
    m_Start = Start::RUNNING;
    // Attributes start before everything else, because charInfo() below reads its record from
    // them.
    if (unitAttribComponent) unitAttribComponent->onStart();
    putOnLayer(object().layer());
    if (const CharBaseInfo* info = charInfo()) {
        // The controller gets the same radius for all units; the unit's own body radius goes to
        // its shadow.
        if (characterController) characterController->setRadius(BODY_RADIUS_STANDARD);
        if (BlobShadow* shadow = blobShadow ? blobShadow->getFirstBelow<BlobShadow>() : nullptr)
            shadow->halfSize = info->bodyRadius;
    }
    // The unit is listed and targetable before its controller starts.
    livingUnits().push_back(this);
    IAttackedStatic::add(*this);
    targetable = true;
    if (unitControllerComponent) unitControllerComponent->onStart();
    setPendingAction(ActionEnum::IDLE);
    m_Start = Start::DONE;
    // Comes last, so that a reserve is fully set up and listed; enabled() is enough to bring it in
    // later.
    if (inactiveOnStartDone) object().setOn(false);
}

void Unit::putOnLayer(int layer)
{
    object().setLayer(layer);
    // The bodies are treated as whole trees, so what hangs on them changes its layer, too.
    for (const Ref<Animator>& body : DisplayModelAnimatorComponents())
        if (body) putTreeOnLayer(body->object(), layer);
    allUnitsLayerMask() = allUnitsLayerMask() | LayerMask::of(layer);
    IAttackedStatic::allAttackedLayerMask() = IAttackedStatic::allAttackedLayerMask() | LayerMask::of(layer);
}

void Unit::disabled()
{
    if (m_Start != Start::NOT_YET) recalcTargetable();
}

void Unit::fixedStep()
{
    if (unitAttribComponent) unitAttribComponent->onUpdate();
    // The controller runs before updateAction(), so that an action it requests can be taken up in
    // the same step. While control is disabled the action stands still, but lean() goes on.
    if (unitControllerComponent && unitControllerComponent->isEnabled()) unitControllerComponent->onUpdate();
    updateProtection();
    updateControlDisabled();
    if (!ControlDisabled()) updateAction();
    lean();
}

void Unit::destroyed()
{
    // Finds nothing to erase if the unit never started, which is harmless.
    std::erase(livingUnits(), this);
    IAttackedStatic::remove(*this);
    if (team) std::erase(*team, this);
    team = nullptr;
}
