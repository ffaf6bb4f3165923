/*
 * Carries one hit from the attacker to the target in a fixed order: the checks, the buff, the
 * damage, the target's reaction and last the report to the attacker. `strengthOf` turns the event
 * and the skill level into the numbers for the damage. `push` yields the direction for the event
 * arguments and also decides whether the target is moved at all. The calls on the way can set off
 * further events, so the target is tested again before the later steps.
 */
#include "game/battle/attack/hit_delivery.h"

#include "engine/audio/sound_source.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/attack/unit_battle_attrib.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/buff_info.h"
#include "game/tables/skills/skill_event_info.h"

namespace {

constexpr float TOO_NEAR = 0.001f; // too near for a direction

bool scalesWithAttack(SkillEventEnum type)
{
    return type == SkillEventEnum::DAMAGE_SINGLE || type == SkillEventEnum::DAMAGE_MULTIPLE;
}

HitStrength strengthOf(const SkillEvent& event, const SkillLevelInfo& level)
{
    HitStrength strength;
    // The same event parameters are read in two ways. Types that scale with attack use them as
    // gain and addition to the attack, the others as flat damage and as damage in proportion to
    // the greatest health.
    if (scalesWithAttack(event.skillEventType)) {
        strength.atkGain = level.adjustDamagePara1(event);
        strength.atkAdd = level.adjustDamagePara2(event);
    } else {
        strength.atkGain = -100;
        strength.damageAdd = level.adjustAddPara1(event);
        strength.damagePerHpMax = level.adjustAddPara2(event);
    }
    strength.damageGain = level.adjustDamagePara3(event);
    return strength;
}

}

// `right` is `ahead` turned by a quarter in the ground plane. If `ahead` is (1, 0, 0), `right` is
// (0, 0, -1), and the vector (2, 0, 5) becomes (5, 0, -2).
Vector3 turnedAlong(const Vector3& vector, float eulerY)
{
    const Vector3 ahead = Vector3B::EulerYVector(eulerY), right{ahead.z, 0, -ahead.x};
    return right * vector.x + UP * vector.y + ahead * vector.z;
}

void HitDelivery::operator()(IAttacked& target, AttackDamageEventArgs& args) const
{
    const SkillEvent& event = *args.skillEvent;
    const SkillLevelInfo* level = args.skillInfo ? args.skillInfo->levelInfo(args.skilllevel) : nullptr;
    IUnitAttribCPN* defender = target.UnitAttribComponent();
    if (!level || !defender || !target.canSufferDamage(attacker, sideId)) return;
    // The target's own handler runs before anything is dealt and may change whether it can be hit,
    // so the question is put again if the handler returns true.
    if (target.execBeforeHitEvent(args) && !target.canSufferDamage(attacker, sideId)) return; // it dodged
    const Ref<IAttacked> victim = &target;

    // Before the damage: the buff is given even if the hit misses.
    const SkillEventInfo* events = args.skillInfo->getEventInfo();
    const SkillEventLevelInfo* eventLevel = events ? events->levelInfo(args.skilllevel) : nullptr;
    // A bomb gets in here even if the event names no buff, because the record of the level may
    // still supply one. Without such a record the event's own buff is taken, which may be null.
    if (event.paraBuffInfo || isBomb)
        if (BuffInfo* buff = eventLevel ? eventLevel->adjustBuffInfo(event) : event.paraBuffInfo.get())
            defender->addBuff(*buff, 0, level->durationAdd, true);

    UnitBattleAttrib calculated;
    // Values handed over beforehand win. With neither these nor an attacker, the attack values
    // stay at their defaults of 0.
    if (!attackerBattleAttrib && attacker && attacker->UnitAttribComponent())
        calculated = attacker->UnitAttribComponent()->calcBattleAttrib(event.paraDamageType);
    HitStrength strength = strengthOf(event, *level);
    strength.damageAdd += extraDamageAdd;
    const DamageResult result = target.sufferAttackDamage(
        attacker, event.paraDamageType, attackerBattleAttrib ? *attackerBattleAttrib : calculated, strength);
    const int amount = amountOf(result);

    bool isPushed = true;
    // A hit without effect still gets the full reaction unless it comes from a bomb. A plain miss
    // only informs the target, and other results with an amount of 0 cause no reaction.
    if (amount != 0 || (result == DamageResult::NOEFFECT && !isBomb)) {
        const int painDef = defender->CurPainDef();
        const AttackHitData* hitData = nullptr;
        if (!has(result, DamageResult::KILL) && event.attackHitInfo) hitData = event.attackHitInfo->getHitData(painDef);
        const Vector3 direction = push(target, event, isPushed);
        // With a pain defence of 1 or more, a target is pushed only if there is hit data for it. A
        // killing hit never looks any up, so it doesn't push such a target either.
        if (painDef >= 1 && event.attackHitInfo && !hitData) isPushed = false;
        args.SetResult(result, hitData, direction);
        target.onSufferDamage(args);
        // The target hears of the hit first, and that may end its existence. Hence `victim` is
        // tested before each of the following steps.
        if (victim && isPushed) target.addImpact(direction);
        if (victim) spark(target, event);
        if (victim) sound(target, event);
    } else if (result == DamageResult::MISS) {
        // `isPushed` is ignored here: the direction goes into the arguments, but a miss gives no
        // impulse.
        args.SetResult(result, nullptr, push(target, event, isPushed));
        target.onSufferDamage(args);
    }

    if (!args.attacker) return; // a trap, or destroyed meanwhile by what its hit has set off
    if (amount != 0) {
        // Only skills that cost no skill points earn some by hitting.
        if (level->spCost == 0 && attacker->UnitAttribComponent()) attacker->UnitAttribComponent()->absorbSpByHit();
        attacker->onMakeDamage(victim.get(), amount);
    }
    if (has(result, DamageResult::KILL) && args.attacker) attacker->onKill(victim.get());
}

// Returns the event's velocity turned to the heading of the hit. Without a velocity it returns a
// bare direction for the arguments and clears `isPushed`, so that this direction is never used as
// an impulse.
Vector3 HitDelivery::push(const IAttacked& target, const SkillEvent& event, bool& isPushed) const
{
    const float heading = anglesOf(from.rotation()).y;
    const bool isRadial = pushesAway && !event.isVelocityZForward;
    const Vector3 away = target.object().position() - from.position();
    if (event.paraVelocity != Vector3(0)) {
        // The limit is a squared length, so it stands for a distance of 0.0001. Nearer than that
        // no direction away can be told, and the heading of `from` is used instead.
        const bool hasWay = Vector3B::HSqrMagnitude(away) >= 1e-8f;
        return turnedAlong(event.paraVelocity, isRadial && hasWay ? Vector3B::EulerY(away) : heading);
    }
    isPushed = false;
    return isRadial ? Vector3(away.x, 0, away.z) : Vector3B::EulerYVector(heading);
}

void HitDelivery::spark(const IAttacked& target, const SkillEvent& event) const
{
    if (!event.paraPrefab) return;
    const Vector3& center = target.object().position();
    Vector3 place = target.ClosestPointOnBounds(from.position() + from.rotation() * Vector3(0, bodyHeight / 2, 0));
    const float depth = Vector3B::HDistance(place, center);
    // Moves the spark from the surface towards the centre by the margin, but never past it. With
    // depth 0.5 and margin 0.2 the factor is 0.3 - 0.5 = -0.2; with margin 0.8 it is 0 - 0.5,
    // which ends at the centre.
    if (depth > 0)
        place +=
            Vector3B::HNormalized(Vector3B::HDifference(place, center)) * (std::max(depth - sparkMargin, 0.0f) - depth);
    const float heading = Vector3B::EulerY(from.position(), center, anglesOf(from.rotation()).y, TOO_NEAR);
    SceneObject::copy(*event.paraPrefab, place, Vector3B::EulerYQuaternion(heading));
}

void HitDelivery::sound(const IAttacked& target, const SkillEvent& event) const
{
    const double now = clocks().game();
    // The time is shared through the pointer, so a second hit at the same game time finds `now`
    // equal to it and stays silent. Without a pointer there is no sound at all.
    if (!lastHitSoundTime || !event.sound || now <= *lastHitSoundTime) return;
    if (auto* source = target.object().get<SoundSource>())
        source->playOnce(event.sound, 1 + float(event.soundVolume) * 0.01f);
    *lastHitSoundTime = now;
}
