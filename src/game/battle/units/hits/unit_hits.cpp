/*
 * Passes the unit's targeting to its controller, keeps its targetable state, and works out how it
 * reacts to being hit. onSufferDamage shows the result, chooses a reaction and then adds
 * protection, which canSufferDamage reads when a later hit is tested. Protection and painless time
 * each pair a flag with expiry times on the game clock, and the times mean something only while
 * their flag is set. updateProtection clears the flags, so it has to keep running. What needs a
 * controller does nothing without one.
 */
#include "game/battle/units/hits/unit_hits.h"

#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/hit_delivery.h"
#include "game/battle/units/actions/action_falling.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/hits/unit_relationship.h"
#include "game/battle/units/looks/model_feature.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"

// The casts are unchecked, so a UnitHits may exist only as the base part of a Unit.
Unit& UnitHits::unit() { return static_cast<Unit&>(*this); }
const Unit& UnitHits::unit() const { return static_cast<const Unit&>(*this); }

SceneObject& UnitHits::object() const { return unit().Component::object(); }
IUnitAttribCPN* UnitHits::UnitAttribComponent() const { return unit().unitAttribComponent.get(); }
bool UnitHits::isPlayer() const { return object().tag() == "Player"; }

// ---- its controller aims

void UnitHits::setTarget(IAttacked* newTarget)
{
    if (UnitControllerBase* controller = unit().unitControllerComponent.get()) controller->setTarget(newTarget);
}

IAttacked* UnitHits::getTarget() const
{
    // Null means either that there is no controller or that the controller has no target.
    const UnitControllerBase* controller = unit().unitControllerComponent.get();
    return controller ? controller->getTarget() : nullptr;
}

void UnitHits::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    if (UnitControllerBase* controller = unit().unitControllerComponent.get())
        controller->replaceTarget(oldTarget, newTarget);
}

void UnitHits::onTargetLost(IAttacked* lostTarget)
{
    if (UnitControllerBase* controller = unit().unitControllerComponent.get()) controller->onTargetLost(lostTarget);
}

void UnitHits::onTargetSideChange(IAttacked* changedTarget)
{
    if (UnitControllerBase* controller = unit().unitControllerComponent.get())
        controller->onTargetSideChange(changedTarget);
}

void UnitHits::onMakeDamage(IAttacked*, int damage) { damageHitEvent(damage); }
void UnitHits::onKill(IAttacked* target) { killEvent(target); }

// ---- being taken

void UnitHits::recalcTargetable()
{
    // A unit without an attribute component counts as alive here, so the component is tested
    // before IsDead is asked.
    const bool isThere =
        object().isActive() && unit().isEnabled() && !(unit().unitAttribComponent && unit().attrib().IsDead());
    targetable = isThere && !untargetableFlag;
    // Sent on every recalculation that ends untargetable, not only when the state changes.
    if (!targetable) IAttackedStatic::notifyTargetLost(*this);
}

void UnitHits::setUntargetableFlag(bool untargetable)
{
    untargetableFlag = untargetable;
    recalcTargetable();
}

void UnitHits::ChangeSide(int newSideId, int layer)
{
    // With an unchanged side the layer is ignored too, and no event is raised.
    if (newSideId == sideId) return;
    // The side is set before anyone is told, so attackers and handlers that ask for it already get
    // the new one.
    sideId = newSideId;
    unit().putOnLayer(layer);
    if (UnitControllerBase* controller = unit().unitControllerComponent.get()) controller->aiClearTarget(true);
    // Looping over a copy lets attackers drop or change their target, and with it targetByList,
    // while they are being told.
    const Attackers attackers = targetByList;
    for (const Ref<IAttacker>& attacker : attackers)
        if (attacker) attacker->onTargetSideChange(this);
    changeSideEvent();
}

bool UnitHits::isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const
{
    // Plain HOSTILE is judged by the sides alone. isUnitRelationship would put the unit itself and
    // its team mates first, whatever their sides.
    if (targetType == SkillTargetEnum::HOSTILE) return Unit::isHostileSide(sideId, sourceSideId);
    // The cast gives null for a source that is not a Unit, which then matches no team.
    return isUnitRelationship(&unit(), sideId, dynamic_cast<const Unit*>(sourceUnit), sourceSideId, targetType);
}

Vector3 UnitHits::getAimPosition(const Vector3& attackerPosition) const
{
    const CharBaseInfo* info = unit().charInfo();
    // Without aim points the unit's own position is aimed at.
    if (!info || info->aimPositions.empty()) return object().position();
    Vector3 nearest{0, 0, 0};
    float distance = NEVER;
    for (const Vector3& point : info->aimPositions) {
        // Aim points are stored relative to the unit, so each is moved into the world before it is
        // compared. Squared lengths are enough to find the nearest; of two equally near points the
        // earlier one wins.
        const Vector3 place = object().world().pointToWorld(point), way = place - attackerPosition;
        if (glm::dot(way, way) >= distance) continue;
        distance = glm::dot(way, way);
        nearest = place;
    }
    return nearest;
}

bool UnitHits::inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const
{
    // Without unit info the capsule shrinks to radius 0 and height 0.
    const CharBaseInfo* info = unit().charInfo();
    return IAttackedStatic::isCapsuleInUnitSearchArea(info ? info->bodyRadius : 0, info ? info->bodyHeight : 0,
                                                      searcher, area);
}

Vector3 UnitHits::ClosestPointOnBounds(const Vector3& position) const
{
    const CharBaseInfo* info = unit().charInfo();
    if (!info) return object().position();
    return IAttackedStatic::closestPointOnBody(object().position(), info->bodyRadius, info->bodyHeight, position);
}

// ---- its own blows

void UnitHits::damageTarget(IAttacked& target, const UnitBattleAttrib* attackerBattleAttrib,
                            AttackDamageEventArgs& attackArgs)
{
    const CharBaseInfo* info = unit().charInfo();
    // The delivery is built anew for each blow. The time of the last hit sound is passed by
    // address because it must outlast the blow.
    const HitDelivery deliver{.attacker = this,
                              .sideId = sideId,
                              .from = object(),
                              .attackerBattleAttrib = attackerBattleAttrib,
                              .bodyHeight = info ? info->bodyHeight : 0,
                              .sparkMargin = HITTED_PARTICLE_MARGIN,
                              .pushesAway = true,
                              .lastHitSoundTime = &lastHitSoundTime};
    deliver(target, attackArgs);
}

// ---- others' blows

bool UnitHits::canSufferDamage(IAttacker* sourceUnit, int)
{
    // A missing source gets id 0, which is also the remembered id before any attacker is recorded
    // and after onDie.
    const uint32_t id = sourceUnit ? sourceUnit->GetInstanceID() : 0;
    const double protectedUntil =
        id == protectAttackerUnitInstId ? protectSameAttackerExpireTime : protectOtherAttackExpireTime;
    // Protection is split between the remembered attacker and everyone else. If the first is held
    // off until 12 and the others until 11, then at 11.5 another attacker can hit but the
    // remembered one cannot. At the expiry time itself the hit is no longer held off.
    if (protectAttackerFlag && clocks().game() < protectedUntil) return false;
    if (unit().attrib().getModifier(UnitAttribModifierEnum::INVINCIBLE) > 0) return false;
    const Action* latest = unit().LatestAction();
    // The latest action may still refuse the damage; with no action there is nothing to refuse it.
    return !latest || latest->canSufferDamage();
}

bool UnitHits::execBeforeHitEvent(AttackDamageEventArgs& attackArgs)
{
    // The result tells the caller whether handlers ran, and so whether attackArgs may have
    // changed.
    if (!beforeHitEvent) return false;
    beforeHitEvent(&unit(), &attackArgs);
    return true;
}

DamageResult UnitHits::sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType,
                                          const UnitBattleAttrib& attacker, const HitStrength& strength)
{
    return unit().attrib().sufferAttackDamage(sourceUnit, damageType, attacker, strength);
}

void UnitHits::showDamage(DamageResult result)
{
    // Without unit info the text appears at the unit's position instead of one body height above
    // it.
    const CharBaseInfo* info = unit().charInfo();
    const CharacterController* controller = unit().characterController.get();
    damageTexts.show(damageTextPrefab.get(), object().position() + UP * (info ? info->bodyHeight : 0),
                     controller ? controller->radius() : 0, object().rotation(), result);
    // The model feature is switched on only for a result with an amount, while the text is shown
    // for whatever result is passed in.
    if (amountOf(result) != 0 && unit().ModelFeatureComponent())
        unit().ModelFeatureComponent()->ChangeFeatureState(ModelFeatureEnum::Hitted, true);
}

// A weaker hit does not restart the reaction; an equal one only after some time.
bool UnitHits::keepsReeling(const AttackHitData& newHit) const
{
    const Action* latest = unit().LatestAction();
    // The cast below relies on this check of actionEnum.
    if (!latest || latest->actionEnum != ActionEnum::BEING_HIT) return false;
    const AttackHitData& hit = static_cast<const ActionBeingHit*>(latest)->attackHitData;
    // During a level 2 reaction a level 1 hit gives true and the reaction goes on; a level 3 hit
    // gives false and a new one starts.
    if (hit.beingHitLevel != newHit.beingHitLevel) return hit.beingHitLevel > newHit.beingHitLevel;
    // For equal levels the played time decides. With a minActionTime of 0.3, a hit at 0.2 is
    // ignored and one at 0.4 restarts the reaction, unless ignoreHitLevelDuringAction holds it
    // until the action is finished.
    return unit().CurActionPlayedTime() <= hit.minActionTime || (hit.ignoreHitLevelDuringAction && !latest->isFinish());
}

void UnitHits::onSufferDamage(AttackDamageEventArgs& hitArgs)
{
    if (hitArgs.damageResult != DamageResult::NOEFFECT) showDamage(hitArgs.damageResult);
    if (hitArgs.attackHitData) {
        const AttackHitData hitData = *hitArgs.attackHitData;
        // A painless unit, or one that keeps reeling, skips only the reaction; the protection
        // below is added all the same.
        if (!painlessFlag && !keepsReeling(hitData))
            unit().setPendingAction(ActionEnum::BEING_HIT, hitArgs.attacker.get(), hitData, hitArgs.impactDirection);
        addProtectFurtherDamage(hitArgs.attacker.get(), hitData);
    } else if (has(hitArgs.damageResult, DamageResult::KILL)) {
        // onDie queues DIE without a direction. While that action is still pending it is queued
        // again with the direction of the impact.
        const Action* pending = unit().PendingAction();
        if (pending && pending->actionEnum == ActionEnum::DIE)
            unit().setPendingAction(ActionEnum::DIE, hitArgs.impactDirection);
    } else {
        // The inverse rotation turns the world direction into the unit's own space.
        AnimatorParameter::TriggerFlinch(unit().TargetAnimatorComponent(), 0,
                                         inverse(object().rotation()) * hitArgs.impactDirection);
    }
    // Raised last and for every outcome, NOEFFECT included.
    beingHitEvent(&unit(), &hitArgs);
}

void UnitHits::addImpact(const Vector3& force)
{
    // The push is the force divided by the mass; without a body the mass counts as 1.
    const Body* body = object().get<Body>();
    unit().push(force / (body ? body->mass() : 1));
}

// ---- protection

void UnitHits::protectUntil(double sameAttacker, double others)
{
    // Old times count only while the flag is set. With protection until 12, a new end of 11 leaves
    // 12; once the flag is cleared, 11 replaces it.
    protectSameAttackerExpireTime =
        protectAttackerFlag ? std::max(protectSameAttackerExpireTime, sameAttacker) : sameAttacker;
    protectOtherAttackExpireTime = protectAttackerFlag ? std::max(protectOtherAttackExpireTime, others) : others;
    protectAttackerFlag = true;
}

void UnitHits::addProtectFurtherDamage(float protectDuration)
{
    // One end for both times makes the remembered attacker irrelevant. Unlike the versions that
    // take hit data, this one is not limited to the player.
    const double end = clocks().game() + double(protectDuration);
    protectUntil(end, end);
}

void UnitHits::addProtectFurtherDamage(IAttacker* attacker, const AttackHitData& hitData)
{
    if (!isPlayer() || (hitData.protectPlayerTime <= 0 && hitData.protectPlayerFromOtherTime <= 0)) return;
    const double now = clocks().game();
    // Without running protection the old time is stale, so it starts from 0, which holds nobody
    // off.
    double same = protectAttackerFlag ? protectSameAttackerExpireTime : 0;
    // The remembered attacker changes only if the new time reaches further. At 10, with A held off
    // until 13, a hit by B with 2 seconds would end at 12, so A stays remembered and B falls under
    // the time for others.
    if (attacker && (!protectAttackerFlag || same < now + double(hitData.protectPlayerTime))) {
        protectAttackerUnitInstId = attacker->GetInstanceID();
        same = now + double(hitData.protectPlayerTime);
    }
    protectUntil(same, now + double(hitData.protectPlayerFromOtherTime));
}

void UnitHits::addProtectFurtherDamageExtend(const AttackHitData& hitData)
{
    if (!isPlayer() || (hitData.protectPlayerExtendTime <= 0 && hitData.protectPlayerFromOtherExtendTime <= 0)) return;
    const UnitControllerBase* controller = unit().unitControllerComponent.get();
    const double times = controller && controller->isAI() ? 2 : 1; // the AI needs longer to get away
    const double now = clocks().game();
    // The remembered attacker is left as it is, so the first time applies to whoever was recorded
    // before. An extension of 0.5 lasts 1.0 under AI control.
    protectUntil(now + times * double(hitData.protectPlayerExtendTime),
                 now + times * double(hitData.protectPlayerFromOtherExtendTime));
}

void UnitHits::addPainlessTime(float painlessDuration)
{
    const double end = clocks().game() + double(painlessDuration);
    // As with protection, a running time is only ever lengthened, and an expired one is replaced.
    painlessExpireTime = painlessFlag ? std::max(painlessExpireTime, end) : end;
    painlessFlag = true;
}

void UnitHits::updateProtection()
{
    const double now = clocks().game();
    // One flag serves both times, so it falls only when the later one has passed.
    if (protectAttackerFlag && now > protectSameAttackerExpireTime && now > protectOtherAttackExpireTime)
        protectAttackerFlag = false;
    if (painlessFlag && now > painlessExpireTime) painlessFlag = false;
}
