/*
 * Creates the skill side of a unit together with its scheduler, and gives access to the unit that
 * it is part of. Playing, scheduling and clearing change nothing here: executeSkillEvent answers
 * NEVER, so no next event is due, and the queries answer false.
 */
#include "game/battle/skills/unit_skill_events.h"

#include "game/battle/skills/skill_event_scheduler.h"
#include "game/battle/units/unit.h"

UnitSkillEvents::UnitSkillEvents() : skillEventScheduler(std::make_unique<SkillEventScheduler>()) {}
// Defined here because the unique_ptr needs the complete SkillEventScheduler to delete it, and the
// header only declares that.
UnitSkillEvents::~UnitSkillEvents() = default;
// Valid only because this is a base of Unit; an object of another class must not derive from it.
Unit& UnitSkillEvents::unit() { return static_cast<Unit&>(*this); }
const Unit& UnitSkillEvents::unit() const { return static_cast<const Unit&>(*this); }

float UnitSkillEvents::executeSkillEvent(SkillInfo*, int, SkillEventInfo*, bool, float, float) { return NEVER; }
void UnitSkillEvents::executeSkillEvent(const SkillEvent&, SkillInfo*, int, SkillEventInfo*, const SkillLevelInfo*, const SkillEventLevelInfo*, bool) {}
void UnitSkillEvents::endSkillEvent() {}
void UnitSkillEvents::PlaySkillEventSequence(SkillInfo&, int) {}
void UnitSkillEvents::PlaySkillEventSequenceRealtime(SkillInfo&, int) {}
void UnitSkillEvents::scheduleSkillEvent(SkillEventEnum, int, float) {}
void UnitSkillEvents::addEndSkillEvent(SkillEventEnum, int) {}
void UnitSkillEvents::removeEndSkillEvent(SkillEventEnum, int) {}
bool UnitSkillEvents::hasEndSkillEvent(SkillEventEnum, int) const { return false; }
bool UnitSkillEvents::hasAnyScheduledSkillEvent(SkillEventEnum, int) const { return false; }
void UnitSkillEvents::updateScheduledSkillEvent() {}
void UnitSkillEvents::clearActionParticle(int, float, float, bool, bool) {}
void UnitSkillEvents::addPainlessTime(float) {}
