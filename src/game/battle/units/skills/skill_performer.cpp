/*
 * Carries out the timed events of a skill: blows and effects on targets, sounds, shots, particles,
 * warnings and summoned units. Those due in a span of time are picked out and played one by one;
 * each is checked first, then offered to perform, then tried as an effect on targets, and only
 * then matched with the kinds handled here. Things that stay with the performer sit in numbered
 * slots until clearActionParticle lets go of them. What must end with the action waits in
 * skillEventScheduler until runEndEvents plays it.
 */
#include "game/battle/units/skills/skill_performer.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/device/log.h"
#include "engine/math/rotation.h"
#include "engine/navigation/ground.h"
#include "engine/object/layers.h"
#include "engine/object/static.h"
#include "engine/particles/particles.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/area_search.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/target_effects.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/effects/auto_destroy.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/projectiles/rotate_towards.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"

#include <set>

namespace {

// Turns milliseconds into seconds: a para1 of 1500 becomes 1.5.
constexpr float MS = 0.001f;

struct Placing {
    Vector3 position;
    Quaternion rotation;
};

// Position and rotation for a copy of the event's template.
Placing placeAt(const SceneObject& anchor, const SkillEvent& event, const SceneObject& prefab,
                bool withOwnRotation = true)
{
    // The event's angles count from the anchor, and the template's own rotation is applied within
    // them; the other order would give another direction.
    Quaternion rotation = anchor.rotation() * rotationFromAngles(event.paraEulerAngles);
    if (withOwnRotation) rotation = rotation * prefab.localRotation();
    return {anchor.world().pointToWorld(prefab.localPosition() + event.paraPos), rotation};
}

// A long barrel reaches past whoever touches the machine; then the shot begins where he stands.
Vector3 startOfShot(const IAttacker& performer, const Placing& muzzle)
{
    const IAttacked* target = performer.getTarget();
    if (!target) return muzzle.position;
    const Vector3 place = target->object().position();
    // Only the horizontal direction counts. With the performer at 0, the target at 2 and the
    // muzzle at 3 along it, the muzzle is 1 past the target, so the shot begins at 2, still at the
    // muzzle's height. A target behind the performer changes nothing.
    const Vector3 ahead = Vector3B::HNormalized(muzzle.rotation * FORWARD);
    const float past = Vector3B::HDotProduct(muzzle.position - place, ahead);
    const bool isBefore = Vector3B::HDotProduct(place - performer.object().position(), ahead) > 0;
    return isBefore && past > 0 ? muzzle.position - Vector3(ahead.x, 0, ahead.z) * past : muzzle.position;
}

// Logged once for each skill.
void missing(const std::string& what, const SkillPerformer::Moment& moment)
{
    static Static<std::set<uint32_t>> s_Told;
    // Only the first message of a skill gets through, even if later ones tell of something else.
    // Without a skill nothing is logged.
    if (moment.skillInfo && s_Told->insert(moment.skillInfo->instance()).second)
        Log::warning(what, moment.skillInfo->pathText());
}

// Why an event can't be played; null if it can.
const char* whatIsMissing(const SkillEvent& event)
{
    using enum SkillEventEnum;
    const SkillEventEnum kind = event.skillEventType;
    // These kinds use paraPrefab without testing it again. FIRE_BULLET is not among them, as its
    // bullet may come from weaponBullet; fireBullet does its own check.
    const bool isCopied =
        kind == FIRE_PARTICLE || kind == PARTICLE_EMIT_ON || kind == ATTACH_BULLET || kind == EMIT_BOMB;
    if (isCopied && !event.paraPrefab) return "An event has nothing to show";
    const bool hasSlot =
        kind == PARTICLE_EMIT_ON || kind == PARTICLE_EMIT_OFF || kind == ATTACH_BULLET || kind == DETACH_BULLET;
    // emitParticle and attachBullet use the result of slot() unchecked and rely on this test. It
    // also refuses negative slots, which clearActionParticle would take to mean all of them.
    if (hasSlot && (event.para1 < 0 || event.para1 >= SkillPerformer::ACTION_PARTICLE_SLOT_COUNT))
        return "An event means a slot that is not there";
    return nullptr;
}

void stopEmitting(Particles& particles)
{
    if (auto* system = dynamic_cast<ParticleSystem*>(&particles)) system->stop();
    if (auto* emitter = dynamic_cast<ParticleEmitter*>(&particles)) emitter->emitting = false;
}

}

SceneObject& SkillPerformer::spawnAt(const SceneObject& anchor, const SkillEvent& event)
{
    const Placing place = placeAt(anchor, event, *event.paraPrefab);
    return SceneObject::copy(*event.paraPrefab, place.position, place.rotation);
}

const SkillLevelInfo& SkillPerformer::Moment::level() const
{
    // Stands in when there is no skill or the skill lacks this level, so callers can use the
    // result without a null check.
    static const SkillLevelInfo NONE;
    const SkillLevelInfo* info = skillInfo ? skillInfo->levelInfo(skilllevel) : nullptr;
    return info ? *info : NONE;
}

// Plays the events from startTime to endTime and returns the time of the soonest one after that,
// or NEVER. With events at 0.1, 0.5 and 0.9, the span from 0 to 0.5 plays two and returns 0.9.
// Both ends are included, so an event on the border of two spans that touch would be played twice.
float SkillPerformer::executeSkillEvent(SkillInfo* skillInfo, int skilllevel, SkillEventInfo* skillEventInfo,
                                        bool postSkillOffEvent, float startTime, float endTime)
{
    if (!skillEventInfo) return NEVER;
    float next = NEVER;
    const Ref<SkillEventInfo> events = skillEventInfo;
    // The reference and the size are tested again on each round, because playing an event can
    // change what the loop stands on.
    for (size_t i = 0; events && i < events->events.size(); ++i) {
        const SkillEvent& event = events->events[i];
        if (event.eventTime < startTime) continue;
        if (event.eventTime > endTime)
            next = std::min(next, event.eventTime);
        else
            executeSkillEvent({event, skillInfo, skilllevel, skillEventInfo, postSkillOffEvent});
    }
    return next;
}

void SkillPerformer::executeSkillEvent(const Moment& moment)
{
    if (moment.skillInfo && !moment.skillInfo->levelInfo(moment.skilllevel)) {
        missing("There is no level " + std::to_string(moment.skilllevel), moment);
        return;
    }
    if (const char* what = whatIsMissing(moment.event)) return missing(what, moment);
    // True means that the event is dealt with; going on would play it a second time.
    if (perform(moment)) return;
    if (const TargetEffect effect(moment.event); effect) return affectTargets(moment, effect);
    switch (moment.event.skillEventType) {
    case SkillEventEnum::FIRE_BULLET: return fireBullet(moment);
    case SkillEventEnum::FIRE_PARTICLE: return fireParticle(moment);
    case SkillEventEnum::PARTICLE_EMIT_ON: return emitParticle(moment);
    case SkillEventEnum::PARTICLE_EMIT_OFF:
        return clearActionParticle(moment.event.para1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE,
                                   moment.event.para3 != 0, true);
    case SkillEventEnum::ATTACH_BULLET: return attachBullet(moment);
    // Here para3 is a time in milliseconds and not a flag. As emitOff is false, the object stays
    // for just that time and its particles are not stopped.
    case SkillEventEnum::DETACH_BULLET:
        return clearActionParticle(moment.event.para1, float(moment.event.para3) * MS, 0, true, false);
    default: return;
    }
}

// ---- those whom it reaches

void SkillPerformer::affectTargets(const Moment& moment, const TargetEffect& effect)
{
    const SkillLevelInfo& level = moment.level();
    const SearchArea area{level.adjustDamageRect(moment.event), level.adjustDamageEulerAngles(moment.event)};
    const TargetEffect::Skill skill{&performer(), moment.skillInfo,    moment.skilllevel,
                                    level,        moment.eventLevel(), extraDuration()};
    AttackDamageEventArgs args{.attacker = &performer(),
                               .skillInfo = moment.skillInfo,
                               .skilllevel = moment.skilllevel,
                               .skillEvent = &moment.event};
    if (effect.isSingle()) {
        IAttacked* target = searchSingle(area, moment);
        if (!target) return;
        if (effect.isDamage())
            strike(*target, nullptr, args);
        else
            effect.apply(*target, skill);
        return;
    }
    // Worked out at the first target that is struck and then used again, so a blow that reaches
    // nobody needs no calculation.
    std::optional<UnitBattleAttrib> attributes; // the same for all of them
    searchAll(area, moment, [&](IAttacked& target) {
        if (!effect.isDamage()) {
            effect.apply(target, skill);
            return true;
        }
        if (!attributes) attributes = performer().UnitAttribComponent()->calcBattleAttrib(moment.event.paraDamageType);
        strike(target, &*attributes, args);
        return true;
    });
}

IAttacked* SkillPerformer::searchSingle(const SearchArea& area, const Moment& moment)
{
    if (!moment.skillInfo) return nullptr;
    if (moment.skillInfo->targetMask == SkillTargetEnum::SELF) return self();
    // nearestTarget gets the search as a function, so it chooses the area to look in while
    // searchAll still applies the rules of this skill.
    return nearestTarget(performer().object(), area,
                         [&](const SearchArea& where, const EachTarget& each) { searchAll(where, moment, each); });
}

IAttacked* SkillPerformer::searchFacing(const SearchArea& area, const Moment& moment)
{
    constexpr float SIDEWAYS_COUNTS = 8;
    if (!moment.skillInfo) return nullptr;
    if (moment.skillInfo->targetMask == SkillTargetEnum::SELF) return self();
    return targetAhead(performer().object(), area, SIDEWAYS_COUNTS,
                       [&](const SearchArea& where, const EachTarget& each) { searchAll(where, moment, each); });
}

void SkillPerformer::playSound(const SkillEvent& event, SoundSource* source)
{
    if (!source) return;
    const bool isAudible = ConfigControlledSFX::isFightHeard();
    // soundVolume is a change in percent: 0 gives 1, -50 gives 0.5 and 20 gives 1.2.
    const float volume = 1 + float(event.soundVolume) * 0.01f;
    if (event.skillEventType == SkillEventEnum::SOUND_ONESHOT) {
        if (event.sound && isAudible) source->playOnce(event.sound, volume);
        return;
    }
    // All kinds but SOUND_ONESHOT take over the source, so whatever it was playing ends first.
    // SOUND_OFF needs no more than that.
    source->stop();
    source->volume = 1; // for whatever is heard over it later
    if (event.skillEventType == SkillEventEnum::SOUND_OFF) return;
    source->clip = event.sound;
    source->volume = volume;
    source->loop = event.para2 >= 1;
    // If fights are not heard, the source is still set up and only the start is left out.
    if (isAudible) source->play();
}

// ---- what it lets loose

int SkillPerformer::bulletLayer(const Moment& moment)
{
    const bool isPlayerSide = layerName(performer().object().layer()) == "UnitsPlayer";
    const bool meansEnemies = moment.skillInfo && moment.skillInfo->targetMask == SkillTargetEnum::HOSTILE;
    // The layer depends on whom the shot is meant for, not just on who fires. The player's side
    // against enemies and the other side helping its own both get the first layer; the two
    // remaining cases get the second. Without a skill, the shot counts as not meant for enemies.
    return isPlayerSide == meansEnemies ? Bullet::BulletsLayerId() : Bullet::NpcBulletsLayerId();
}

Bullet& SkillPerformer::shoot(const Bullet& prefab, const Vector3& place, const Quaternion& rotation,
                              const Moment& moment, const SkillEvent* hit)
{
    Bullet& bullet = Bullet::InstantiateFromCache(prefab, place, rotation);
    bullet.object().setLayer(bulletLayer(moment));
    // `hit` must not be null; both callers look it up and give up without it. The attributes are
    // those at the moment of firing.
    const UnitBattleAttrib attributes = performer().UnitAttribComponent()->calcBattleAttrib(hit->paraDamageType);
    bullet.init(&performer(), moment.skillInfo, moment.skilllevel, hit, attributes, moment.event.paraVelocity);
    return bullet;
}

void SkillPerformer::fireBullet(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    // The weapon's bullet goes before the event's template. If neither is a Bullet, the template
    // is thrown as a plain object further down.
    const Bullet* prefab = weaponBullet(event);
    if (!prefab && event.paraPrefab) prefab = event.paraPrefab->get<Bullet>();
    if (!prefab && !event.paraPrefab) return missing("A shot has nothing to fire", moment);
    const SceneObject& from = anchor(event.para2, true);
    if (prefab) {
        const SkillEvent* hit = moment.skillEventInfo->bulletEvent(event.para1);
        if (!hit) return missing("A shot does not know what it does", moment);
        // The template's own rotation is left out, so the flight follows only the anchor and the
        // angles of the event.
        const Placing place = placeAt(from, event, prefab->object(), false);
        SceneObject& shot = shoot(*prefab, startOfShot(performer(), place), place.rotation, moment, hit).object();
        aim(shot, moment, prefab);
        return fired(shot);
    }
    SceneObject& thing = spawnAt(from, event);
    thing.setLayer(bulletLayer(moment));
    if (auto* body = thing.get<Body>()) body->addVelocity(event.paraVelocity, Body::Axes::OWN);
    aim(thing, moment, nullptr);
    fired(thing);
}

// Gives a target to shots that follow one.
void SkillPerformer::aim(SceneObject& shot, const Moment& moment, const Bullet* prefab)
{
    auto* turner = shot.get<RotateTowardsIAttacked>();
    if (!turner) return;
    const SkillEvent& event = moment.event;
    IAttacked* target = performer().getTarget();
    if (!target && prefab) {
        // The search reaches as far as the shot can fly: a speed of 20 and a lifeTime of 2 make it
        // 40 long. The event's speed goes before that of the bullet, unless it is 0.
        const float speed = event.paraVelocity.z != 0 ? event.paraVelocity.z : prefab->initLocalVelocity.z;
        target = searchFacing({{0, 0, 0}, {turner->limitAngle, turner->limitAngle, speed * prefab->lifeTime}}, moment);
        if (target) {
            // The performer takes on the target that was found. If off events are wanted,
            // CLEAR_TEMP_TARGET is stored with it, so that the target does not outlast its use.
            performer().setTarget(target);
            if (moment.postSkillOffEvent) addEndSkillEvent(SkillEventEnum::CLEAR_TEMP_TARGET, 0);
        }
    }
    turner->SetTarget(target);
    // A velocity of zero means that the event sets none, and the turner keeps its own maxSpeed.
    if (event.paraVelocity != Vector3(0)) turner->maxSpeed = event.paraVelocity.z;
}

void SkillPerformer::fireParticle(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    SceneObject& effect = spawnAt(anchor(event.para2, false), event);
    // para1 is the lifetime in milliseconds; below 1 none is set here. An effect with AutoDestroy
    // gets the time as its delay instead of a second order to destroy it.
    if (event.para1 < 1) return;
    if (auto* life = effect.get<AutoDestroy>())
        life->delayDestroyTime = float(event.para1) * MS;
    else
        effect.destroy(double(float(event.para1) * MS));
}

void SkillPerformer::warnDamageLine(const Moment& moment, const SceneObject& from)
{
    const SkillEvent& event = moment.event;
    // The line is shown only if the performer is hostile to the player's side; the units on it are
    // warned in either case.
    if (event.paraPrefab && Unit::isHostileSide(performer().SideId(), Unit::PLAYER_SIDEID))
        spawnAt(from, event).destroy(double(float(event.para1) * MS));
    const Vector3 start = from.world().pointToWorld(event.paraPos);
    // paraVelocity is no speed here: its direction and length are those of the line.
    const Vector3 way = from.rotation() * rotationFromAngles(event.paraEulerAngles) * event.paraVelocity;
    struct Warned {
        Unit* unit;
        float distance;
    };
    std::vector<Warned> warned; // each once, at its nearest point
    for (const Hit& hit : physics().alongRay(start, way, IAttackedStatic::allAttackedLayerMask())) {
        Unit* other = hit.collider && hit.collider->isEnabled() ? UnitHits::getUnit(*hit.collider) : nullptr;
        if (!other || !Unit::isHostileSide(other->sideId, performer().SideId())) continue;
        // A ray can hit several colliders of one unit. Only the shortest distance is kept, so that
        // each unit is warned once.
        const auto known =
            std::find_if(warned.begin(), warned.end(), [&](const Warned& one) { return one.unit == other; });
        if (known == warned.end())
            warned.push_back({other, hit.distance});
        else
            known->distance = std::min(known->distance, hit.distance);
    }
    // Farthest first: units at 3, 8 and 5 are warned in the order 8, 5, 3. The last argument of
    // the warning below is thus true only for the nearest one.
    std::stable_sort(warned.begin(), warned.end(),
                     [](const Warned& a, const Warned& b) { return a.distance > b.distance; });
    for (const Warned& one : warned)
        if (one.unit->unitControllerComponent)
            one.unit->unitControllerComponent->warnDamageLine(&performer(), start, normalized(way), glm::length(way),
                                                              &one == &warned.back());
}

// ---- what stays in a slot

SkillPerformer::Slot* SkillPerformer::slot(int fxSlot)
{
    return fxSlot >= 0 && fxSlot < ACTION_PARTICLE_SLOT_COUNT ? &m_CurActionParticles[size_t(fxSlot)] : nullptr;
}

SceneObject* SkillPerformer::actionParticle(int fxSlot) const
{
    return fxSlot >= 0 && fxSlot < ACTION_PARTICLE_SLOT_COUNT ? m_CurActionParticles[size_t(fxSlot)].object.get()
                                                              : nullptr;
}

void SkillPerformer::emitParticle(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    // Whatever is in the slot must be sent off before it is overwritten, or nothing would remember
    // to end it.
    clearActionParticle(event.para1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE, true, true);
    SceneObject& from = anchor(event.para2, false);
    SceneObject& effect = spawnAt(from, event);
    *slot(event.para1) = {&effect};
    // Other than 0, para3 makes the effect move along with its anchor; otherwise it stays where it
    // began.
    if (event.para3 != 0) effect.setParent(&from, Keep::WORLD);
    const float speed = playSpeed();
    for (ParticleSystem* particles : from.getBelow<ParticleSystem>()) particles->playbackSpeed = speed;
    for (const ClipPlayer* player : from.getBelow<ClipPlayer>())
        for (const std::shared_ptr<ClipPlayer::State>& state : player->states()) state->speed = speed;
}

void SkillPerformer::attachBullet(const Moment& moment)
{
    const SkillEvent& event = moment.event;
    const auto* prefab = event.paraPrefab->get<Bullet>();
    // para1 already names the slot, so the index of the bullet event is in para3, unlike in
    // fireBullet.
    const SkillEvent* hit = prefab ? moment.skillEventInfo->bulletEvent(event.para3) : nullptr;
    // Tested before the slot is cleared, so a refused event leaves the old blade in place.
    if (prefab && !hit) return missing("A blade does not know what it does", moment);
    clearActionParticle(event.para1, 0, MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE, true, true);
    Slot* place = slot(event.para1);
    SceneObject& from = anchor(event.para2, false);
    if (prefab) {
        const Placing at = placeAt(from, event, *event.paraPrefab);
        // The flight is stored with the object, because a bullet can go back to the cache and be
        // shot again while the slot still points to it. clearActionParticle compares the two.
        Bullet& bullet = shoot(*prefab, at.position, at.rotation, moment, hit);
        *place = {&bullet.object(), bullet.flight()};
    } else {
        *place = {&spawnAt(from, event)};
        place->object->setLayer(bulletLayer(moment));
    }
    // Kinematic, so that physics does not carry it away from the parent it is about to follow.
    if (auto* body = place->object->get<Body>()) body->setKinematic(true);
    place->object->setParent(&from, Keep::WORLD);
}

void SkillPerformer::clearActionParticle(int fxSlot, float minRemainLife, float maxRemainLife, bool detachParent,
                                         bool emitOff)
{
    if (fxSlot < 0) {
        // A negative slot clears all that are filled. emitOff is then true whatever the caller
        // passed.
        for (int each = 0; each < ACTION_PARTICLE_SLOT_COUNT; ++each)
            if (m_CurActionParticles[size_t(each)].object)
                clearActionParticle(each, minRemainLife, maxRemainLife, detachParent, true);
        return;
    }
    Slot* place = slot(fxSlot);
    if (!place) return;
    // The slot is emptied first, so it is free even if the object turns out to be gone, and a
    // second call finds nothing to do.
    const Slot old = std::exchange(*place, {});
    if (!old.object) return;
    auto* bullet = old.object->get<Bullet>();
    if (bullet && bullet->flight() != old.flight) return; // the bullet is gone, or already reused for another shot

    float remain = minRemainLife;
    // Emission stops, and the object stays until its longest-lived particles are over, within the
    // limits: between 0 and 2, a longest life of 0.8 gives 0.8 and one of 5 gives 2. If the
    // minimum is not below the maximum, the minimum is used as it is.
    if (minRemainLife < maxRemainLife && emitOff) {
        float longest = 0;
        for (Particles* particles : old.object->getBelow<Particles>()) {
            stopEmitting(*particles);
            longest = std::max(longest, particles->longestLifetime());
        }
        remain = std::clamp(longest, minRemainLife, maxRemainLife);
    }
    // What remains fades where it was let go instead of following the performer.
    if (detachParent) old.object->setParent(nullptr, Keep::WORLD);
    // A bullet that need not linger goes back to be reused. One that must fade leaves the cache
    // first, as it is really destroyed afterwards and must not be handed out again.
    if (bullet && remain <= 0) return Bullet::DestroyToCache(*bullet);
    if (bullet) bullet->leaveCache();
    old.object->destroy(double(remain));
}

// ---- what ends with the action

void SkillPerformer::run(const SkillEventExecuteParam& param)
{
    // The false keeps an event that is played late from storing yet another end, as aim would do
    // for its target.
    executeSkillEvent({*param.skillEvent, param.skillInfo.get(), param.skilllevel, param.skillEventInfo.get(), false});
}

void SkillPerformer::runEndEvents()
{
    // All are taken out before the first one is played, so whatever these events add waits for the
    // next end and is not lost.
    const SkillEventScheduler::Due due = skillEventScheduler.GetExpiredSkillEventAtActionEnd(true);
    // Last added, first played, so that effects are undone in the reverse order of their start.
    for (size_t i = due.size(); i-- > 0;) run(due[i]);
}

void SkillPerformer::summon(const Moment& moment, float ownRadius, bool isNPCAttrib)
{
    constexpr float ABOVE_GROUND = 2.05f; // it falls onto the field
    const SkillEvent& event = moment.event;
    // para1 is an index into the skill's list. The test for negative values must come before the
    // cast, which would turn them into huge numbers.
    if (!moment.skillInfo || event.para1 < 0 || size_t(event.para1) >= moment.skillInfo->summonNPCParamArray.size())
        return;
    SummonNPCParam& param = moment.skillInfo->summonNPCParamArray[size_t(event.para1)];
    if (!Unit::summonNPCHandler() || !param.guestCharInfo) return;
    const SceneObject& self = performer().object();
    Vector3 place = self.world().pointToWorld(event.paraPos), ground;
    // The ground is searched as far as both bodies and the offset reach: radii of 0.5 and 0.4 with
    // an offset of 3 give 3.9. Without an own radius, the guest's counts twice, which gives 3.8.
    const float radius = (ownRadius > 0 ? ownRadius : param.guestCharInfo->bodyRadius) +
                         param.guestCharInfo->bodyRadius + Vector3B::HMagnitude(event.paraPos);
    // If no ground is found, the place stays as the event gives it.
    if (Ground::nearest(place, radius, ground)) place = ground;
    const SkillLevelInfo& level = moment.level();
    // The duration is a sum of three parts. para3 goes in as it is, not as milliseconds like the
    // times of other events. Of the performer's rotation only the turn about the vertical is used,
    // so the guest stands upright.
    Unit::summonNPCHandler()(param, performer().SideId(), isNPCAttrib, level.adjustAddPara2(event),
                             extraDuration() + float(event.para3) + level.durationAdd, place + UP * ABOVE_GROUND,
                             anglesOf(self.rotation()).y + event.paraEulerAngles.y);
}
