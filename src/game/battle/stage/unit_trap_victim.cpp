/*
 * Applies traps to a unit: it checks side and player before entry, moves the unit on teleports,
 * and starts, repeats and ends the other effects. TrapVictim drives the effect methods and keeps
 * the affected flag; this class adds the time of the next periodic damage to each entry. Attribute
 * modifiers are not stored in the unit but supplied from trapTable whenever its attributes ask for
 * them. Damage that happens once and damage that repeats both go through DamageUnit.
 */
#include "game/battle/stage/unit_trap_victim.h"

#include "engine/audio/sound_source.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/hit_delivery.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/stage/trap_area.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/buff_info.h"

DESCRIBE(UnitTrapVictim) {}

namespace {

constexpr double DAMAGE_PERIOD = 1;
constexpr double MS = 0.001;
constexpr float HIGHEST_LEAP = 4;

bool teleports(const TrapArea& trap)
{
    return trap.trapType == TrapTypeEnum::TELEPORT_ALL || trap.trapType == TrapTypeEnum::TELEPORT_ONE;
}

template<class T>
T* carriedBy(const Ref<SceneObject>& prefab)
{
    return prefab ? prefab->get<T>() : nullptr;
}

}

struct UnitTrapVictim::UnitSufferTrapData : SufferTrapBaseData {
    // Starts at 0, so the first stay in an HP_DAMAGE trap hurts without a wait.
    double nextDamageTime = 0;
};

void UnitTrapVictim::created()
{
    unitComponent = get<Unit>();
    if (auto* attrib = get<UnitAttribCPN>())
        attrib->modifiersAskedEvent.add(this, &UnitTrapVictim::postToModifierVector);
}

TrapVictim::Suffering UnitTrapVictim::createSufferTrapData(TrapArea&) { return std::make_shared<UnitSufferTrapData>(); }

// ---- who is affected

bool UnitTrapVictim::internal_trapCanBeTriggered(TrapArea& trap)
{
    const int side = unitComponent->SideId();
    // With the list {1, 0}, side 0 may enter and side 1 may not; side 2 or a negative side has no
    // entry and follows affectOtherSideId.
    const bool isListed = side >= 0 && side < int(trap.affectSideId.size());
    if (!(isListed ? trap.affectSideId[size_t(side)] != 0 : trap.affectOtherSideId)) return false;
    if (trap.affectPlayerOnly && !unitComponent->isPlayer()) return false;
    // The waiting time is set by both kinds of teleport, but only TELEPORT_ONE respects it.
    return trap.trapType != TrapTypeEnum::TELEPORT_ONE || clocks().game() >= skipTeleportTime;
}

bool UnitTrapVictim::affectedByTrap(TrapArea&)
{
    UnitAttribCPN& attrib = unitComponent->attrib();
    return !attrib.IsDead() && attrib.getModifier(UnitAttribModifierEnum::INVINCIBLE) < 1;
}

void UnitTrapVictim::onTrapEnter(TrapArea& trap)
{
    TrapVictim::onTrapEnter(trap);
    // The teleport belongs to the entry and not to the effect, so affectedByTrap has no say in it.
    if (teleports(trap) && trap.posMarker) teleport(trap);
    if (!trap.triggerSound || (trap.playerOnlySound && !unitComponent->isPlayer())) return;
    if (auto* source = get<SoundSource>(); source && ConfigControlledSFX::isFightHeard())
        source->playOnce(trap.triggerSound);
}

void UnitTrapVictim::teleport(const TrapArea& trap)
{
    constexpr double LEAST = 1;
    // paraVector is a point in the marker's own space, so turning the marker also turns the
    // offset.
    object().setPosition(trap.posMarker->world().pointToWorld(trap.paraVector));
    IAttackedStatic::notifyTargetLost(*unitComponent);
    // The wait is at least one second: a para1 of 500 gives 1 s, 3000 gives 3 s. Without it, a
    // marker inside another TELEPORT_ONE trap would send the unit on at once.
    skipTeleportTime = clocks().game() + std::max(trap.para1 * MS, LEAST);
}

// ---- effects

void UnitTrapVictim::onTrapEffectStart(TrapArea& trap, SufferTrapBaseData& sufferData)
{
    // Must come first: postToModifierVector skips entries that are not marked as affected, so the
    // new modifiers count only once the flag is set.
    TrapVictim::onTrapEffectStart(trap, sufferData);
    Unit& unit = *unitComponent;
    switch (trap.trapType) {
    case TrapTypeEnum::MODIFY_UNIT_ATTRIB: unit.attrib().setModifierVectorOutdate(); break;
    case TrapTypeEnum::BUFF_UNIT:
        if (auto* buff = carriedBy<BuffInfo>(trap.paraPrefab)) unit.attrib().addBuff(*buff, 0, 0, true);
        break;
    case TrapTypeEnum::PRISON:
        // Its bars stand round whom it holds, not through him.
        trap.object().setPosition(trap.object().position() +
                                  Vector3B::HDifference(object().position(), trap.object().position()));
        unit.characterControllerBoundedMove(-UP * HIGHEST_LEAP); // who is caught in a leap doesn't hang in the air
        // A count rather than a flag, so that overlapping prisons each hold the unit;
        // onTrapEffectStop takes back exactly this one.
        unit.addControlDisabledCount();
        if (unit.unitControllerComponent)
            unit.unitControllerComponent->tryUnfreezeTrap.add(&trap, &TrapArea::unfreezePrison);
        break;
    case TrapTypeEnum::DAMAGE_ONCE: DamageUnit(trap); break;
    default: break;
    }
}

void UnitTrapVictim::onTrapEffectStop(TrapArea& trap, SufferTrapBaseData& sufferData)
{
    Unit& unit = *unitComponent;
    if (trap.trapType == TrapTypeEnum::MODIFY_UNIT_ATTRIB) unit.attrib().setModifierVectorOutdate();
    if (trap.trapType == TrapTypeEnum::PRISON) {
        // Undoes what the start of PRISON did, with the same trap and method, so that later
        // presses no longer reach this trap.
        if (unit.unitControllerComponent)
            unit.unitControllerComponent->tryUnfreezeTrap.remove(&trap, &TrapArea::unfreezePrison);
        unit.decControlDisabledCount();
    }
    TrapVictim::onTrapEffectStop(trap, sufferData);
}

void UnitTrapVictim::onTrapEffectStay(TrapArea& trap, SufferTrapBaseData& sufferData)
{
    // The cast holds because createSufferTrapData makes every entry of this class a
    // UnitSufferTrapData.
    double& next = static_cast<UnitSufferTrapData&>(sufferData).nextDamageTime;
    const double now = clocks().game();
    if (trap.trapType != TrapTypeEnum::HP_DAMAGE || now < next) return;
    // With steps of 0.02 s, damage due at 5.00 that comes at 5.01 sets the next to 6.00. If the
    // unit was unaffected until 8.30, the next is 9.30, so missed periods are not made up for in a
    // burst.
    next = (now - next <= clocks().step() ? next : now) + DAMAGE_PERIOD; // regular intervals without drift
    DamageUnit(trap);
}

void UnitTrapVictim::postToModifierVector(SafeModVector& modifierVector) const
{
    // Builds the sum anew from the running effects, so a trap that has ended drops out without
    // anything being subtracted. Several traps can contribute at once.
    for (const Suffering& suffering : trapTable) {
        const TrapArea* trap = suffering->trap.get();
        if (!trap || !suffering->affected || trap->trapType != TrapTypeEnum::MODIFY_UNIT_ATTRIB) continue;
        for (const UnitAttribModifierInfo& modifier : trap->paraUnitAttribModifers)
            modifierVector.Add(modifier.modifierType, modifier.modifierValue);
    }
}

// Damage of a trap: only its own values count, but shields and evasion work.
void UnitTrapVictim::DamageUnit(TrapArea& trap)
{
    Unit& unit = *unitComponent;
    if (!unit.canSufferDamage(nullptr, 0)) return;
    if (unit.beforeHitEvent) {
        unit.beforeHitEvent(&unit, nullptr);
        if (!unit.canSufferDamage(nullptr, 0)) return; // it dodged
    }
    const HitStrength strength{.atkGain = -100, .damageAdd = trap.para1, .damagePerHpMax = trap.para2};
    const DamageResult result = unit.attrib().sufferAttackDamage(nullptr, DamageType(-1), {}, strength);
    // NOEFFECT counts as a hit although it may carry no amount. A MISS also goes on to
    // onSufferDamage, but without reactions or impact.
    const bool isHit = result == DamageResult::NOEFFECT || amountOf(result) != 0;
    if (!isHit && result != DamageResult::MISS) return; // a shield took all of it

    Vector3 away = Vector3B::HDifference(object().position(), trap.object().position());
    // Within about 0.001 of the trap's centre there is no usable direction, so the unit is pushed
    // backwards from where it faces.
    away = Vector3B::HSqrMagnitude(away) <= 1e-6f ? -Vector3B::HNormalized(object().forward())
                                                  : Vector3B::HNormalized(away);
    const bool pushes = trap.paraVector != Vector3(0);
    // A paraVector of (0, 2, 5) becomes 2 up and 5 away from the trap. If it is zero, away only
    // gives the reaction a direction and no impact is added.
    const Vector3 push = pushes ? turnedAlong(trap.paraVector, Vector3B::EulerY(away)) : away;

    const AttackHitInfo* reactions =
        isHit && !has(result, DamageResult::KILL) ? carriedBy<AttackHitInfo>(trap.paraPrefab) : nullptr;
    const int painDef = unit.attrib().CurPainDef();
    AttackDamageEventArgs args{.skilllevel = 0};
    args.SetResult(result, reactions ? reactions->getHitData(painDef) : nullptr, push);
    // The prefab has hit data, but none for this painDef, so the unit keeps its stand and is not
    // pushed. Without such a prefab, the push still applies.
    const bool isShruggedOff = painDef >= 1 && reactions && !args.attackHitData;
    unit.onSufferDamage(args);
    if (isHit && pushes && !isShruggedOff) unit.addImpact(push);
}
