/*
 * Moves a bullet and applies its skill event to what it meets. onHit merely collects targets and
 * obstacles between physics steps; fixedStep then applies the effect to them and decides whether
 * the bullet ends or flies on. Two lists keep a target from being hit twice: m_UnitCollided holds
 * those waiting, m_UnitHittedIds those that are done with. A bullet ends either in onLifeEnd or in
 * DestroyBeforeLifeEnd, and both hand it to DestroyToCache rather than destroying it here.
 */
#include "game/battle/projectiles/bullet.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "engine/render/ribbon_trail.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/area_search.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/hit_delivery.h"
#include "game/battle/attack/target_effects.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(Bullet)
{
    FIELDS(initLocalVelocity, lifeTime, initLocalAngularVelocity, penetrateUnit, penetrateObstacle, cacheSize);
    OPTIONAL_FIELDS(landsOn, explodeParticlePrefab);
    NEEDS(Body);
}

DESCRIBE(BulletEmitter)
{
    FIELDS(bulletPrefab);
    OPTIONAL_FIELDS(specialBulletPrefab);
}

int Bullet::BulletsLayerId() { return layerOf("Bullets"); }
int Bullet::NpcBulletsLayerId() { return layerOf("NpcBullets"); }
LayerMask Bullet::CollideLayerMask() { return layersMetBy(NpcBulletsLayerId()); }

void Bullet::init(IAttacker* srcUnit, SkillInfo* srcSkillInfo, int srcSkilllevel, const SkillEvent* srcBulletEvent,
                  const UnitBattleAttrib& battleAttrib, const Vector3& overrideLocalVelocity)
{
    // A zero vector means no override. Any other value replaces the field itself and stays there.
    if (overrideLocalVelocity != Vector3(0)) initLocalVelocity = overrideLocalVelocity;
    m_SourceAttacker = srcUnit;
    // A bullet without an attacker counts as hostile.
    m_SourceSideId = srcUnit ? srcUnit->SideId() : IAttacker::HOSTILE_SIDEID;
    m_SourceSkillInfo = srcSkillInfo;
    m_SourceSkilllevel = srcSkilllevel;
    m_SourceSkillEventInfo = srcSkillInfo ? srcSkillInfo->getEventInfo() : nullptr;
    // Stored as a copy, so the caller's event needn't outlive this call. Without an event the
    // bullet flies and collides but affects nobody.
    m_BulletEvent = srcBulletEvent ? std::optional(*srcBulletEvent) : std::nullopt;
    m_AttackerBattleAttrib = battleAttrib;
    if (auto* body = get<Body>()) {
        // The velocity is given in the bullet's own axes, so its rotation must be set before init.
        body->addVelocity(initLocalVelocity, Body::Axes::OWN);
        if (initLocalAngularVelocity != Vector3(0)) body->addSpin(initLocalAngularVelocity, Body::Axes::OWN);
    }
    m_HasNews = false;
    callLater(&Bullet::onLifeEnd, double(lifeTime));
}

const SkillLevelInfo* Bullet::level() const
{
    return m_SourceSkillInfo ? m_SourceSkillInfo->levelInfo(m_SourceSkilllevel) : nullptr;
}

float Bullet::blastRadius() const
{
    return level() && m_BulletEvent ? level()->adjustDamageEulerAngles(*m_BulletEvent).z : 0;
}

// True for targets already dealt with and for those still waiting, so a second collider of the
// same target adds nothing.
bool Bullet::isKnown(uint32_t id) const
{
    if (std::find(m_UnitHittedIds.begin(), m_UnitHittedIds.end(), id) != m_UnitHittedIds.end()) return true;
    return std::any_of(m_UnitCollided.begin(), m_UnitCollided.end(),
                       [&](const auto& target) { return target && target->GetInstanceID() == id; });
}

// ---- what it meets

void Bullet::onHit(Collider& other)
{
    if (m_InCache || !m_SourceSkillInfo) return;
    if (IAttacked* target = IAttackedStatic::getIAttacked(other)) {
        const uint32_t id = target->GetInstanceID();
        const IUnitAttribCPN* attrib = target->UnitAttribComponent();
        // The target's state must match the skill: one for the dead passes through the living, and
        // the other way round.
        if (!attrib || attrib->IsDead() != m_SourceSkillInfo->targetDead || isKnown(id)) return;
        if (!target->isTargetType(m_SourceAttacker.get(), m_SourceSideId, m_SourceSkillInfo->targetMask)) {
            // Remembering the id lets later contacts with this target end at isKnown. No news is
            // set, so the bullet flies on.
            m_UnitHittedIds.push_back(id);
            return;
        }
        m_UnitCollided.push_back(target);
    } else {
        // Trigger volumes aren't solid and don't stop a bullet.
        if (other.isTrigger()) return;
        m_HitObstacle = true;
    }
    // The effect waits for fixedStep, so that everything met in the same step is handled together.
    m_HasNews = true;
}

void Bullet::comeDown()
{
    if (!landsOn.value) return;
    const Vector3 way = get<Body>()->velocity() * float(clocks().step());
    const auto floor = physics().sweepSphere(object().position() - way, 0, way, landsOn);
    // A bullet that rises or flies level doesn't land.
    if (way.y >= 0 || !floor) return;
    // Puts the bullet back on the surface, so that the explosion happens there and not below it.
    object().setPosition(floor->point);
    m_HitObstacle = m_HasNews = true;
}

// A fighter's collider reaches well above his head. What is thrown high falls on him from there and bursts at his body.
bool Bullet::fallsOnSomebody()
{
    constexpr float BODY = 0.45f, FALLING = 22, FAR_ABOVE = 100; // BODY: of the collider's height
    if (!landsOn.value || m_HitObstacle || m_UnitCollided.empty() || !m_UnitCollided.front()) return false;
    const IAttacked& target = *m_UnitCollided.front();
    const Vector3 at = object().position(), feet = target.object().position();
    // The closest point to a spot far overhead lies on the top of the collider.
    const float top = target.ClosestPointOnBounds(at + UP * FAR_ABOVE).y;
    // With feet at 0 and the top at 4 the limit is 1.8: a bullet at 3 is sent on downwards, one at
    // 1.8 or lower bursts.
    if (at.y <= feet.y + (top - feet.y) * BODY) return false;
    // Returning true leaves m_HasNews set, so fixedStep asks again in the next step until the
    // bullet is low enough.
    get<Body>()->setVelocity(normalized(feet - at) * FALLING);
    return true;
}

void Bullet::fixedStep()
{
    // Comes first so that a landing counts in this same step.
    comeDown();
    if (!m_HasNews || fallsOnSomebody()) return;
    m_HasNews = false;
    if (m_UnitCollided.empty() && !m_HitObstacle) return;
    // Must run before the test below, since it can clear penetrateUnit.
    onUnitCollidedCollected();
    if ((!m_UnitCollided.empty() && !penetrateUnit) || (m_HitObstacle && !penetrateObstacle)) {
        playExplodeParticle();
        return DestroyBeforeLifeEnd();
    }
    // A penetrating single hit reaches the next targets in later steps.
    const bool strikesOneByOne = m_BulletEvent && (m_BulletEvent->skillEventType == SkillEventEnum::DAMAGE_SINGLE ||
                                                   m_BulletEvent->skillEventType == SkillEventEnum::HP_DAMAGE_SINGLE);
    if (strikesOneByOne) {
        // Each step strikes one target and removes it here. With three waiting, m_HasNews stays
        // true until the third has been struck, so they take three steps.
        std::erase_if(m_UnitCollided, [&](const auto& target) {
            return !target || std::find(m_UnitHittedIds.begin(), m_UnitHittedIds.end(), target->GetInstanceID()) !=
                                  m_UnitHittedIds.end();
        });
        m_HasNews = !m_UnitCollided.empty();
        return;
    }
    // Other effects have reached all waiting targets at once. Their ids move to the list of
    // finished ones before the waiting list is emptied, or the next contact would hit them again.
    for (const Ref<IAttacked>& target : m_UnitCollided)
        if (target) m_UnitHittedIds.push_back(target->GetInstanceID());
    m_UnitCollided.clear();
}

void Bullet::onLifeEnd()
{
    // An area event still searches its surroundings here, so a bullet that met nobody can take
    // effect at the end of its life.
    onUnitCollidedCollected();
    playExplodeParticle();
    DestroyToCache(*this);
}

void Bullet::DestroyBeforeLifeEnd()
{
    // Otherwise the pending call would fire on a bullet that is already in the cache or in use
    // again.
    cancelCalls(&Bullet::onLifeEnd);
    DestroyToCache(*this);
}

// ---- what it does to them

void Bullet::reach(const std::function<void(IAttacked&)>& act, bool isSingle)
{
    // A single effect picks one of the targets that were touched; the others hear nothing of it in
    // this call.
    if (isSingle) {
        if (IAttacked* target = searchSingleTargetInLine()) {
            // Read before the act, so that nothing is asked of the target afterwards.
            const uint32_t id = target->GetInstanceID();
            act(*target);
            m_UnitHittedIds.push_back(id);
        }
        return;
    }
    // Works on a copy, so the loop stays valid if an act changes the waiting list.
    const Targets met = m_UnitCollided;
    for (const Ref<IAttacked>& target : met)
        if (target) act(*target);
    // Relies on onUnitCollidedCollected, which has checked that both the level and the event
    // exist.
    const SkillLevelInfo& levelInfo = *level();
    const AreaSearch search{.searcher = m_SourceAttacker.get(),
                            .sideId = m_SourceSideId,
                            .from = object(),
                            .targetType = m_SourceSkillInfo->targetMask,
                            .findsSelf = false};
    search({levelInfo.adjustDamageRect(*m_BulletEvent), levelInfo.adjustDamageEulerAngles(*m_BulletEvent)},
           [&](IAttacked& target) {
               // The targets touched directly were served above and are still in the waiting list,
               // so the area search passes over them.
               if (isKnown(target.GetInstanceID())) return true;
               m_UnitCollided.push_back(&target);
               act(target);
               return true;
           });
}

void Bullet::onUnitCollidedCollected()
{
    const SkillLevelInfo* levelInfo = level();
    if (!m_BulletEvent || !levelInfo) return;
    // args points to this local copy, so it must not be used after the method returns.
    const SkillEvent event = *m_BulletEvent;
    AttackDamageEventArgs args{.attacker = m_SourceAttacker,
                               .skillInfo = m_SourceSkillInfo,
                               .skilllevel = m_SourceSkilllevel,
                               .skillEvent = &event};
    const TargetEffect effect(event);
    if (!effect) return;
    const TargetEffect::Skill skill{m_SourceAttacker.get(), m_SourceSkillInfo.get(), m_SourceSkilllevel, *levelInfo,
                                    m_SourceSkillEventInfo ? m_SourceSkillEventInfo->levelInfo(m_SourceSkilllevel)
                                                           : nullptr};
    // Tells a help effect that had somebody to reach from one that met only an obstacle or ran out
    // of time.
    const bool hadTarget = !m_UnitCollided.empty();
    reach(
        [&](IAttacked& target) {
            if (effect.isDamage())
                damageTarget(target, args);
            else
                effect.apply(target, skill);
        },
        effect.isSingle());
    // With penetrateUnit cleared, fixedStep ends the bullet right after this call.
    if (effect.isSingle() && !effect.isDamage() && hadTarget)
        penetrateUnit = false; // healing and other help affect one target
}

void Bullet::damageTarget(IAttacked& target, AttackDamageEventArgs& args)
{
    const HitDelivery deliver{.attacker = m_SourceAttacker.get(),
                              .sideId = m_SourceSideId,
                              .from = object(),
                              .attackerBattleAttrib = &m_AttackerBattleAttrib,
                              .lastHitSoundTime = &m_LastHitSoundTime};
    deliver(target, args);
}

// Finds the touched target that comes first along the flight, or null if none is left. On equal
// distance the one touched earlier wins.
IAttacked* Bullet::searchSingleTargetInLine() const
{
    const Body* body = get<Body>();
    Vector3 way = body ? body->velocity() : Vector3(0);
    way.y = 0;
    // A bullet that drops straight down has no horizontal direction, so the way it faces is used
    // instead.
    way = glm::dot(way, way) <= 0.000001f ? Vector3B::EulerYVector(anglesOf(object().rotation()).y) : normalized(way);
    // Measures from one unit back, because the bullet may already be inside several colliders,
    // where the distances would all be 0. Flying along x at 10, it measures from 9: near sides at
    // 9.5 and 11 give 0.5 and 2, and the first is struck.
    const Vector3 behind = object().position() - way;
    IAttacked* first = nullptr;
    float distance = ::NEVER;
    for (const Ref<IAttacked>& target : m_UnitCollided) {
        if (!target) continue;
        const float away = glm::distance(target->ClosestPointOnBounds(behind), behind);
        if (away >= distance) continue;
        distance = away;
        first = target.get();
    }
    return first;
}

void Bullet::playExplodeParticle()
{
    if (explodeParticlePrefab) SceneObject::copy(*explodeParticlePrefab, object().position(), object().rotation());
}

// ---- trails would draw a streak from where a spent one lay

void Bullet::noteTrails()
{
    // Must run while the trails have their normal times; after clearTrails it would note zeros,
    // and these would then be restored.
    for (RibbonTrail* trail : object().getBelow<RibbonTrail>()) m_Trails.emplace_back(trail, trail->time);
}

void Bullet::clearTrails()
{
    constexpr double SETTLED = 0.07;
    for (auto& [trail, time] : m_Trails)
        if (trail) trail->time = 0;
    // The trails stay at zero length for a moment before they get their own times back, so that
    // the old points can vanish.
    if (!m_Trails.empty()) callLater(&Bullet::restoreTrailTime, SETTLED);
}

void Bullet::restoreTrailTime()
{
    for (auto& [trail, time] : m_Trails)
        if (trail) trail->time = time;
}
