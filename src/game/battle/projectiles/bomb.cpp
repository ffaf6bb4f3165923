/*
 * Lets bombs go off after a delay and hit what stands in a sphere around them. BombEmitter copies
 * its bombs into the scene and starts each one; Bomb::init notes the attacker's data and schedules
 * the explosion, which searches the sphere once and passes each valid target to the damage or
 * effect code. Since the explosion comes later, side and battle attributes are stored at the start
 * and not read from the attacker again.
 */
#include "game/battle/projectiles/bomb.h"

#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/hit_delivery.h"
#include "game/battle/attack/target_effects.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/tables/skills/skill_event_info.h"

DESCRIBE(Bomb) { FIELDS(autoDestroy, bombEvent); }

DESCRIBE(BombEmitter::BombEmitInfo) { FIELDS(_bomb, _delayBombEvent); }

DESCRIBE(BombEmitter) { FIELDS(_bombList); }

void Bomb::init(IAttacker& srcUnit, SkillInfo& srcSkillInfo, int srcSkilllevel, float delayBombEvent)
{
    m_SourceAttacker = &srcUnit;
    m_SourceSideId = srcUnit.SideId();
    m_SourceSkillInfo = &srcSkillInfo;
    m_SourceSkilllevel = srcSkilllevel;
    // Without an attribute component the bomb keeps default attributes.
    if (IUnitAttribCPN* attrib = srcUnit.UnitAttribComponent())
        m_AttackerBattleAttrib = attrib->calcBattleAttrib(bombEvent.paraDamageType);
    // Both parts are in seconds. With an event time of 0.3 and a delay of 0.5 the bomb goes off
    // after 0.8.
    callLater(&Bomb::excuteBombEvent, double(bombEvent.eventTime + delayBombEvent));
}

void Bomb::excuteBombEvent()
{
    const SkillEventEnum kind = bombEvent.skillEventType;
    if (kind == SkillEventEnum::DAMAGE_MULTIPLE || kind == SkillEventEnum::BUFF_MULTIPLE) reachEverybody();
    // Also reached for event kinds that have no effect here, so such a bomb still disappears.
    if (autoDestroy) object().destroy();
}

float Bomb::reach() const
{
    const SkillLevelInfo* level = m_SourceSkillInfo ? m_SourceSkillInfo->levelInfo(m_SourceSkilllevel) : nullptr;
    if (!level) return 0;
    // The larger of two measures: a z of 2 and a rect vector of length 5 give a radius of 5.
    return std::max(level->adjustDamageEulerAngles(bombEvent).z, glm::length(level->adjustDamageRect(bombEvent)));
}

// Ignores the box and the angles of the event: a bomb reaches all sides, and each target once.
void Bomb::reachEverybody()
{
    const SkillLevelInfo* level = m_SourceSkillInfo ? m_SourceSkillInfo->levelInfo(m_SourceSkilllevel) : nullptr;
    // Skills meant for the dead do nothing here, and the loop below skips dead targets as well.
    if (!level || m_SourceSkillInfo->targetDead) return;
    const SkillEventInfo* events = m_SourceSkillInfo->getEventInfo();
    const TargetEffect effect(bombEvent);
    const TargetEffect::Skill skill{m_SourceAttacker.get(), m_SourceSkillInfo.get(), m_SourceSkilllevel, *level,
                                    events ? events->levelInfo(m_SourceSkilllevel) : nullptr};
    AttackDamageEventArgs args{.attacker = m_SourceAttacker,
                               .skillInfo = m_SourceSkillInfo,
                               .skilllevel = m_SourceSkilllevel,
                               .skillEvent = &bombEvent};
    const HitDelivery deliver{.attacker = m_SourceAttacker.get(),
                              .sideId = m_SourceSideId,
                              .from = object(),
                              .attackerBattleAttrib = &m_AttackerBattleAttrib,
                              .isBomb = true};
    std::vector<uint32_t> met;
    for (const Ref<Collider>& collider :
         physics().inSphere(object().position(), reach(), IAttackedStatic::allAttackedLayerMask())) {
        IAttacked* target = collider && collider->isEnabled() ? IAttackedStatic::getIAttacked(*collider) : nullptr;
        if (!target || !target->UnitAttribComponent() || target->UnitAttribComponent()->IsDead()) continue;
        if (!target->isTargetType(m_SourceAttacker.get(), m_SourceSideId, m_SourceSkillInfo->targetMask)) continue;
        // One target can have several colliders inside the sphere, so its id is noted to affect it
        // just once.
        const uint32_t id = target->GetInstanceID();
        if (std::find(met.begin(), met.end(), id) != met.end()) continue;
        met.push_back(id);
        if (effect.isDamage())
            deliver(*target, args);
        else
            effect.apply(*target, skill);
    }
}

void BombEmitter::init(IAttacker& srcUnit, SkillInfo& srcSkillInfo, int srcSkilllevel, float delayBombEvent)
{
    for (const BombEmitInfo& info : _bombList) {
        if (!info._bomb) continue;
        SceneObject& made = SceneObject::copy(*info._bomb, object().position(), object().rotation());
        // Milliseconds become seconds: 500 with a base delay of 0.2 gives 0.7, to which Bomb::init
        // adds the event's own time.
        if (auto* bomb = made.get<Bomb>())
            bomb->init(srcUnit, srcSkillInfo, srcSkilllevel, info._delayBombEvent / 1000 + delayBombEvent);
    }
    // The emitter has done its work by now, as each bomb runs its own countdown.
    object().destroy(0.1);
}
