/*
 * Looks up a skill's level entries and bullet events by number and derives its last event time and
 * its movement from the same component. Both lookups go through one range check, so a bad number
 * gives null instead of reading outside a list.
 */
#include "game/tables/skills/skill_event_info.h"

#include "engine/audio/sound_clip.h"
#include "engine/object/scene_object.h"
#include "game/tables/skills/attack_hit_info.h"
#include "game/tables/skills/buff_info.h"

DESCRIBE(SkillEvent)
{
    FIELDS(eventTime, skillEventType, para1, para2, para3, paraEulerAngles, paraPos, paraVelocity, isVelocityZForward,
           paraDamageType, soundVolume);
    OPTIONAL_FIELDS(paraPrefab, paraBuffInfo, attackHitInfo, sound);
}

DESCRIBE(SkillEventLevelInfo) { OPTIONAL_FIELDS(buffInfo); }

DESCRIBE(SkillEventInfo)
{
    FIELDS(levelInfoArray, events, locomotionEnable, locomotionX, locomotionY, locomotionZ, bulletEvents,
           cameraZoomLevel);
}

template<class T>
static const T* entry(const std::vector<T>& list, int index)
{
    // The sign is tested before the cast, which would turn -1 into a huge index.
    return index >= 0 && size_t(index) < list.size() ? &list[size_t(index)] : nullptr;
}

const SkillEventLevelInfo* SkillEventInfo::levelInfo(int skilllevel) const
{
    // Level 1 sits at index 0; level 0 becomes -1 and so finds nothing.
    return entry(levelInfoArray, skilllevel - 1);
}
const SkillEvent* SkillEventInfo::bulletEvent(int index) const { return entry(bulletEvents, index); }

float SkillEventInfo::lastEventTime() const
{
    float last = 0;
    // Events aren't sorted by time, so the last element may not be the latest; an empty list gives
    // 0.
    for (const SkillEvent& event : events) last = std::max(last, event.eventTime);
    return last;
}

Vector3 SkillEventInfo::locomotion(float time) const
{
    return locomotionEnable ? Vector3(locomotionX.at(time), locomotionY.at(time), locomotionZ.at(time))
                            : Vector3(0, 0, 0);
}
