#pragma once
#include "engine/math/numbers.h"
#include "engine/reflect/ref.h"
#include "game/tables/skills/skill_event_info.h"

#include <array>
#include <memory>

class SceneObject;
class SkillEventScheduler;
class SkillInfo;
class Unit;
struct SkillLevelInfo;

// The side of a unit that plays skills: what each timed event of a skill does, and what must end with it.
class UnitSkillEvents {
public:
    static constexpr int ACTION_PARTICLE_SLOT_COUNT = 8;
    static constexpr float MAX_CLEAR_ACTION_PARTICLES_REMAIN_LIFE = 3;

    // Runs the events from `startTime` up to `endTime`; answers when the next one is due, or NEVER. With
    // `postSkillOffEvent` an action is playing them, and what they switch on ends with it.
    float executeSkillEvent(SkillInfo* skillInfo, int skilllevel, SkillEventInfo* skillEventInfo, bool postSkillOffEvent,
                            float startTime, float endTime);
    void executeSkillEvent(const SkillEvent& event, SkillInfo* skillInfo, int skilllevel, SkillEventInfo* skillEventInfo,
                           const SkillLevelInfo* levelInfo, const SkillEventLevelInfo* eventLevelInfo, bool postSkillOffEvent);
    // The end of an action: everything that it switched on for its own time.
    void endSkillEvent();

    // A whole skill beside the actions: from a chest, or on show.
    void PlaySkillEventSequence(SkillInfo& skillInfo, int skillLevel);
    void PlaySkillEventSequenceRealtime(SkillInfo& skillInfo, int skillLevel);

    // ---- what ends later, by kind and slot
    void scheduleSkillEvent(SkillEventEnum type, int slot, float duration);
    void addEndSkillEvent(SkillEventEnum type, int slot);
    void removeEndSkillEvent(SkillEventEnum type, int slot);
    bool hasEndSkillEvent(SkillEventEnum type, int slot) const;
    bool hasAnyScheduledSkillEvent(SkillEventEnum type, int slot) const;
    void updateScheduledSkillEvent(); // when something of it is due

    // A slot below 0 means all of them.
    void clearActionParticle(int fxSlot, float minRemainLife, float maxRemainLife, bool detachParent, bool emitOff);
    void addPainlessTime(float painlessDuration);

    std::array<Ref<SceneObject>, ACTION_PARTICLE_SLOT_COUNT> curActionParticles;
    std::unique_ptr<SkillEventScheduler> skillEventScheduler;
    double invokeScheduledEndSkillEventTime = NEVER;

protected:
    UnitSkillEvents();
    ~UnitSkillEvents();

private:
    Unit& unit();
    const Unit& unit() const;
};
