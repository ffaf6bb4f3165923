/*
 * Decides which skill events a turret carries out itself, and checks a skill beforehand for values
 * that a turret cannot use. Events that are neither shots, particles, sounds nor line warnings end
 * in the default branch, which reports them as handled without doing anything.
 */
#include "game/battle/stage/turret_skill_events.h"

#include "engine/audio/sound_source.h"
#include "engine/text/format.h"
#include "game/tables/skills/skill_info.h"

using enum SkillEventEnum;

bool TurretSkillEvents::perform(const Moment& moment)
{
    switch (moment.event.skillEventType) {
    case FIRE_BULLET:
    case FIRE_PARTICLE:
    case PARTICLE_EMIT_ON:
    case PARTICLE_EMIT_OFF:
    case ATTACH_BULLET:
    case DETACH_BULLET: return false; // as all performers do
    case SOUND_ONESHOT:
    case SOUND_ON:
    case SOUND_OFF: playSound(moment.event, performer().object().get<SoundSource>()); return true;
    case WARN_DAMAGE_LINE: warnDamageLine(moment, anchor(moment.event.para2, false)); return true;
    default: return true;
    }
}

// Stops at the first problem and returns its text. With two slots, para1 may be 0 or 1; a 2 gives
// "there is no slot 2; it has 2".
std::string TurretSkillEvents::whatIsWrongWith(const SkillInfo* skill, int slots)
{
    const SkillEventInfo* info = skill ? skill->getEventInfo() : nullptr;
    if (!info) return "it has no skill to fire, or one without events of its own";
    for (const SkillEvent& event : info->events) {
        const bool hasSlot = event.skillEventType == PARTICLE_EMIT_ON || event.skillEventType == PARTICLE_EMIT_OFF ||
                             event.skillEventType == ATTACH_BULLET || event.skillEventType == DETACH_BULLET;
        if (hasSlot && (event.para1 < 0 || event.para1 >= slots))
            return format("there is no slot {0}; it has {1}", event.para1, slots);
        if (event.para2 < 0 || event.para2 >= int(SkillInfo::attachBoneNames.size()))
            return format("there is no bone {0}", event.para2);
        const bool hasHit = event.skillEventType == FIRE_BULLET || event.skillEventType == ATTACH_BULLET;
        // ATTACH_BULLET needs para1 for its slot, so its bullet number is in para3.
        const int hit = event.skillEventType == FIRE_BULLET ? event.para1 : event.para3;
        if (hasHit && !info->bulletEvent(hit)) return format("nothing says what bullet {0} does", hit);
    }
    return "";
}
