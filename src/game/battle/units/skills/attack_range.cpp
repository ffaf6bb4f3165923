/*
 * Estimates from a skill's event list how far it reaches along z, without running the skill.
 * calcAttackRange() stops at the first attacking event in list order and leaves the distance to a
 * helper for that kind of event. Missing prefabs or components give 0 rather than an error.
 */
#include "game/battle/units/skills/attack_range.h"

#include "engine/physics/collider.h"
#include "game/battle/attack/target_effects.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/projectiles/bullet.h"
#include "game/tables/skills/skill_event_info.h"

namespace {

// The larger of two fields counts: 3 and 1.5 give 3.
float reachOf(const SkillEvent& event) { return std::max(event.paraEulerAngles.z, event.paraPos.z); }

float shotRange(const SkillEvent& event)
{
    const auto* bullet = event.paraPrefab ? event.paraPrefab->get<Bullet>() : nullptr;
    if (!bullet) return 0;
    // Speed times life: 20 for 0.5 gives 10. An event velocity of 0 means that the bullet's own is
    // used.
    return (event.paraVelocity.z != 0 ? event.paraVelocity.z : bullet->initLocalVelocity.z) * bullet->lifeTime;
}

// An attached bullet moves with the unit until it is detached, so the unit's own way is added.
float bladeRange(const SkillEventInfo& info, const SkillEvent& event)
{
    const auto* bullet = event.paraPrefab ? event.paraPrefab->get<Bullet>() : nullptr;
    const auto* form = event.paraPrefab ? event.paraPrefab->get<Collider>() : nullptr;
    if (!bullet || !form) return 0;
    float range = form->bounds().highest().z;
    if (!info.locomotionEnable) return range;
    float end = bullet->lifeTime;
    // The first detach event with the same para1 ends the shared way. With a highest point of 2
    // and a locomotion of 1.5 at that time, the range is 3.5.
    for (const SkillEvent& other : info.events)
        if (other.skillEventType == SkillEventEnum::DETACH_BULLET && other.para1 == event.para1) {
            end = other.eventTime;
            break;
        }
    return range + info.locomotionZ.at(end);
}

float bombRange(const SkillEvent& event)
{
    if (!event.paraPrefab) return 0;
    const auto* bomb = event.paraPrefab->get<Bomb>();
    // An emitter is asked only if the prefab is no bomb itself, and only its first entry counts.
    if (const auto* emitter = event.paraPrefab->get<BombEmitter>();
        !bomb && emitter && !emitter->_bombList.empty() && emitter->_bombList[0]._bomb)
        bomb = emitter->_bombList[0]._bomb->get<Bomb>();
    return bomb ? reachOf(bomb->bombEvent) : 0;
}

}

float calcBombReach(const SceneObject& made)
{
    if (const auto* bomb = made.get<Bomb>()) return reachOf(bomb->bombEvent);
    float farthest = 0;
    // An entry may be an emitter again, hence the recursion. Unlike bombRange(), this takes the
    // farthest of all entries.
    if (const auto* emitter = made.get<BombEmitter>())
        for (const auto& info : emitter->_bombList)
            if (info._bomb) farthest = std::max(farthest, calcBombReach(*info._bomb));
    return farthest;
}

float calcAttackRange(const SkillEventInfo& info, bool& isBulletRange, float& attackDelay)
{
    isBulletRange = false;
    for (const SkillEvent& event : info.events) {
        // Written for each event passed, so on return it holds the time of the attacking one.
        attackDelay = event.eventTime;
        switch (event.skillEventType) {
        case SkillEventEnum::DAMAGE_SINGLE:
        case SkillEventEnum::DAMAGE_MULTIPLE:
            return reachOf(event) + (info.locomotionEnable ? info.locomotionZ.at(event.eventTime) : 0);
        case SkillEventEnum::FIRE_BULLET: isBulletRange = true; return shotRange(event);
        case SkillEventEnum::ATTACH_BULLET: return bladeRange(info, event);
        case SkillEventEnum::EMIT_BOMB: return bombRange(event);
        default: break;
        }
    }
    // Clears the time left by the last event that was no attack.
    attackDelay = 0;
    return 0;
}

float calcEffectRange(const SkillEventInfo& info)
{
    for (const SkillEvent& event : info.events)
        if (TargetEffect(event) && reachOf(event) > 0) return reachOf(event);
    return 0;
}
