/*
 * Lets a fixed object of the scene be hit, destroyed and repaired like a fighter.
 * sufferAttackDamage lowers the hit points and calls setDead once they run out; onSufferDamage
 * then shows a result that is already worked out, and receiveHeal restores points or revives. The
 * second class turns the remaining points into a ratio and fires events when it crosses a
 * threshold, so that the look can follow the damage. It remembers the previous ratio for that.
 */
#include "game/battle/stage/attackable_static_object.h"

#include "engine/animation/clip_player.h"
#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/damage_formula.h"

#include <algorithm>

DESCRIBE(AttackableStaticObject)
{
    FIELDS(maxHp, phyDef, attackableSide, hittedAnimationName, dieAnimationName, remainTimeAfterDie);
    OPTIONAL_FIELDS(damageTextPrefab, targetAnimationComponent, hittedEvent, dieEvent);
}

DESCRIBE(AttackableStaticObjectShapeChange::ShapeChangeRec)
{
    FIELDS(hpRatio);
    OPTIONAL_FIELDS(aboveEvent, belowEvent);
}

DESCRIBE(AttackableStaticObjectShapeChange)
{
    FIELDS(unitAttribComponent, shapeChanges);
    OPERATIONS(OnHitEvent);
}

bool AttackableStaticObject::isTargetType(const IAttacker*, int sourceSideId, SkillTargetEnum targetType) const
{
    const bool isListed = sourceSideId >= 0 && sourceSideId < int(attackableSide.size());
    // A side that the list doesn't cover may attack: with two entries, sides 0 and 1 follow their
    // entry, while side 2 and negative ones are allowed.
    return (int(targetType) & int(SkillTargetEnum::HOSTILE)) && (!isListed || attackableSide[size_t(sourceSideId)]);
}

// ---- hits

DamageResult AttackableStaticObject::sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType,
                                                        const UnitBattleAttrib& attacker, const HitStrength& strength)
{
    if (isDead) return DamageResult::NOEFFECT;
    DamageResult result =
        calcAttackDamage(sourceUnit, damageType, attacker, strength, this, calcBattleAttrib(damageType), maxHp);
    curHp -= amountOf(result);
    if (curHp < 1) {
        setDead(sourceUnit);
        result |= DamageResult::KILL;
    }
    hpMpChangedEvent(this);
    return result;
}

void AttackableStaticObject::setDead(IAttacker* attacker)
{
    if (isDead) return;
    // Set before anything is notified, so that a call back into setDead or sufferAttackDamage ends
    // at once.
    isDead = true;
    curHp = 0;
    IAttackedStatic::remove(*this);
    const float length = play(dieAnimationName);
    if (attacker && attacker->UnitAttribComponent()) attacker->UnitAttribComponent()->absorbSpByKill();
    object().send("onDie", Ref<IAttacker>(attacker));
    IAttackedStatic::notifyTargetLost(*this);
    dieEvent();
    // A negative time leaves the dead object standing. Otherwise the death clip can finish: with a
    // clip of 2 s and a remaining time of 0.5, it goes after 2 s.
    if (remainTimeAfterDie >= 0) object().destroy(double(std::max(length, remainTimeAfterDie)));
}

void AttackableStaticObject::onSufferDamage(AttackDamageEventArgs& damageArgs)
{
    // After a deadly hit setDead has already started the death clip, which the hit clip must not
    // replace.
    if (!has(damageArgs.damageResult, DamageResult::KILL)) play(hittedAnimationName);
    if (damageArgs.damageResult != DamageResult::NOEFFECT) showText(damageArgs.damageResult);
    hittedEvent();
}

float AttackableStaticObject::play(const std::string& clip)
{
    ClipPlayer* player = targetAnimationComponent.get();
    if (!player || clip.empty() || !player->play(clip)) return 0;
    return player->state(clip)->length();
}

void AttackableStaticObject::showText(DamageResult result)
{
    constexpr float SPREAD = 1;
    const auto* body = get<Collider>();
    const Vector3 top = body ? body->bounds().center + UP * body->bounds().extents.y : object().position();
    damageTexts.show(damageTextPrefab.get(), top, SPREAD, object().rotation(), result);
}

// ---- repair

DamageResult AttackableStaticObject::receiveHeal(IAttacker*, SkillInfo* skill, int skilllevel, const SkillEvent& event)
{
    const SkillLevelInfo* level = skill ? skill->levelInfo(skilllevel) : nullptr;
    const int ceiling = std::max(maxHp, 1);
    // A heal meant for the dead works only on a dead object, any other only on a living one that
    // lacks points.
    if (!level || event.paraHealDead() != isDead || (!isDead && curHp >= ceiling)) return DamageResult::NOEFFECT;
    DamageResult result = DamageResult::NOEFFECT;
    if (isDead) {
        isDead = false;
        curHp = 1;
        // In the result of a heal, KILL marks a revival. The amount is added to the 1 point: a
        // heal of 30 leaves 31.
        result = DamageResult::KILL;
    }
    const int amount = healAmount(level->adjustAddPara1(event), level->adjustAddPara2(event), ceiling);
    curHp = std::min(curHp + amount, ceiling);
    // Reports the full amount even if the ceiling cuts it: at 90 of 100, a heal of 30 gives 10
    // points but shows 30.
    result |= damageOf(amount);
    if (event.paraPrefab)
        SceneObject::copy(*event.paraPrefab, object().position(), object().rotation())
            .setParent(&object(), Keep::WORLD);
    showText(result);
    hpMpChangedEvent(this);
    return result;
}

// ---- its look

void AttackableStaticObjectShapeChange::OnHitEvent()
{
    if (!unitAttribComponent) return;
    const int left = unitAttribComponent->CurHp(), whole = unitAttribComponent->maxHp;
    // A maximum of 0 or less never becomes the divisor, since at least 1 point is left by then and
    // that already counts as full.
    ChangeShapeByHpRatio(left < 1 ? 0 : left >= whole ? 1 : float(left) / float(whole));
}

void AttackableStaticObjectShapeChange::ChangeShapeByHpRatio(float curHpRatio)
{
    // Walks a copy, so an event may change the list meanwhile.
    for (const ShapeChangeRec& change : std::vector(shapeChanges)) {
        const bool wasAbove = oldHpRatio >= change.hpRatio, isAbove = curHpRatio >= change.hpRatio;
        // The first call fires one event for each entry to set the initial look, later ones only
        // on a crossing. With a threshold of 0.5, going from 0.6 to 0.5 does nothing, and on to
        // 0.4 fires belowEvent.
        if (initHpRatio && wasAbove == isAbove) continue;
        isAbove ? change.aboveEvent() : change.belowEvent();
    }
    initHpRatio = true;
    oldHpRatio = curHpRatio;
}
