/*
 * Keeps events that wait for a time, for the end of the running action, or for both. An off event
 * has one entry per key, which both waiting lists share, so one that waits in both is handed out
 * only by the list that lets go of it last. Single events get a new entry with each call. The
 * getters return what is due and leave running it to the caller; the entries stop waiting only if
 * removeEvents is set.
 */
#include "game/battle/units/skills/skill_event_scheduler.h"

#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"

#include <algorithm>
#include <map>

// One waiting event. executeTime is set just while the entry is in m_ScheduleByTime, and
// executeAtActionEnd is true just while it is in m_ScheduleAtActionEnd; whoever changes a list
// must change the mark too.
struct SkillEventScheduler::Schedule {
    SkillEventScheduleKey key;
    bool executeAtActionEnd = false;
    std::optional<double> executeTime;
    SkillEventExecuteParam param;

    bool isBefore(const Schedule& other) const
    {
        // Both entries must have a time, as it is read unchecked. At equal times the key decides.
        return std::pair(*executeTime, key) < std::pair(*other.executeTime, other.key);
    }
};

namespace {

// The event that switches a key off. Units share it, so it must not be changed.
const SkillEvent& skillOffEvent(const SkillEventScheduleKey& key)
{
    static std::map<SkillEventScheduleKey, SkillEvent> s_SkillOffEventTable;
    // A map does not move its elements, so the address that a schedule keeps stays valid when
    // further keys are added.
    const auto [found, isNew] = s_SkillOffEventTable.try_emplace(key);
    if (isNew) {
        SkillEvent& event = found->second;
        event.skillEventType = key.skillEventType;
        event.para1 = key.slot;
        if (key.skillEventType == SkillEventEnum::MODEL_FEATURE_ON ||
            key.skillEventType == SkillEventEnum::MODEL_FEATURE_OFF)
            event.para2 = key.slot;
        // For this kind SkillPerformer reads para3 as a flag: other than 0, the effect is detached
        // from its parent while it fades.
        if (key.skillEventType == SkillEventEnum::PARTICLE_EMIT_OFF) event.para3 = 1;
    }
    return found->second;
}

}

SkillEventScheduler::SkillEventScheduler() = default;
SkillEventScheduler::~SkillEventScheduler() = default;

SkillEventScheduler::Schedule* SkillEventScheduler::find(SkillEventEnum type, int slot) const
{
    const SkillEventScheduleKey key{type, slot};
    for (const auto& schedule : m_SkillOffEventByKey)
        if (schedule->key == key) return schedule.get();
    return nullptr;
}

// Finds the entry of a key or makes one. Entries stay here after they have run and are used again.
// The reference points into the vector, so it holds only until another new key is added.
std::shared_ptr<SkillEventScheduler::Schedule>& SkillEventScheduler::offEvent(SkillEventEnum type, int slot)
{
    const SkillEventScheduleKey key{type, slot};
    for (auto& schedule : m_SkillOffEventByKey)
        if (schedule->key == key) return schedule;
    return m_SkillOffEventByKey.emplace_back(
        std::make_shared<Schedule>(Schedule{.key = key, .param = {.skillEvent = &skillOffEvent(key)}}));
}

void SkillEventScheduler::insertByTime(std::shared_ptr<Schedule> schedule)
{
    // upper_bound puts a new entry behind those equal to it, so events with the same time and key
    // keep the order in which they were added.
    const auto place = std::upper_bound(m_ScheduleByTime.begin(), m_ScheduleByTime.end(), schedule,
                                        [](const auto& a, const auto& b) { return a->isBefore(*b); });
    m_ScheduleByTime.insert(place, std::move(schedule));
}

bool SkillEventScheduler::AddSkillOffEventAtTime(SkillEventEnum type, int slot, double executeTime)
{
    std::shared_ptr<Schedule> schedule = offEvent(type, slot);
    // An end can only be put off: with 5.0 stored, 4.0 and 5.0 are refused, while 6.0 takes the
    // entry out and sorts it in anew. It must not change its time while in the list, which has to
    // stay sorted.
    if (schedule->executeTime) {
        if (executeTime <= *schedule->executeTime) return false;
        std::erase(m_ScheduleByTime, schedule);
    }
    schedule->executeTime = executeTime;
    insertByTime(std::move(schedule));
    return true;
}

bool SkillEventScheduler::AddSkillOffEventAtActionEnd(SkillEventEnum type, int slot)
{
    const std::shared_ptr<Schedule>& schedule = offEvent(type, slot);
    if (schedule->executeAtActionEnd) return false;
    schedule->executeAtActionEnd = true;
    m_ScheduleAtActionEnd.push_back(schedule);
    return true;
}

bool SkillEventScheduler::RemoveSkillOffEventAtActionEnd(SkillEventEnum type, int slot)
{
    Schedule* schedule = find(type, slot);
    if (!schedule || !schedule->executeAtActionEnd) return false;
    schedule->executeAtActionEnd = false;
    std::erase_if(m_ScheduleAtActionEnd, [&](const auto& other) { return other.get() == schedule; });
    return true;
}

bool SkillEventScheduler::IsSkillOffEventAtActionEnd(SkillEventEnum type, int slot) const
{
    const Schedule* schedule = find(type, slot);
    return schedule && schedule->executeAtActionEnd;
}

bool SkillEventScheduler::IsUnexecutedSkillOffEvent(SkillEventEnum type, int slot) const
{
    const Schedule* schedule = find(type, slot);
    return schedule && (schedule->executeAtActionEnd || schedule->executeTime);
}

SkillEventScheduler::Due SkillEventScheduler::GetExpiredSkillEventAtTime(double curTime, bool removeEvents)
{
    Due due;
    size_t count = 0;
    // The list is sorted, so the first entry still to come ends the loop. One that also waits for
    // the action's end is counted but not returned; it loses its time below and is then due at
    // that end.
    for (; count < m_ScheduleByTime.size() && *m_ScheduleByTime[count]->executeTime <= curTime; ++count)
        if (!m_ScheduleByTime[count]->executeAtActionEnd) due.push_back(m_ScheduleByTime[count]->param);
    if (removeEvents) {
        for (size_t i = 0; i < count; ++i) m_ScheduleByTime[i]->executeTime.reset();
        m_ScheduleByTime.erase(m_ScheduleByTime.begin(), m_ScheduleByTime.begin() + ptrdiff_t(count));
    }
    return due;
}

std::optional<double> SkillEventScheduler::GetFirstExecuteTime() const
{
    return m_ScheduleByTime.empty() ? std::nullopt : m_ScheduleByTime.front()->executeTime;
}

SkillEventScheduler::Due SkillEventScheduler::GetExpiredSkillEventAtActionEnd(bool removeEvents)
{
    Due due;
    // An entry whose time is still to come is passed over; once its flag is cleared,
    // GetExpiredSkillEventAtTime returns it.
    for (const auto& schedule : m_ScheduleAtActionEnd)
        if (!schedule->executeTime) due.push_back(schedule->param);
    if (removeEvents)
        for (const auto& schedule : std::exchange(m_ScheduleAtActionEnd, {})) schedule->executeAtActionEnd = false;
    return due;
}

void SkillEventScheduler::AddSkillEventAtTime(const SkillEvent& event, int slot, double executeTime,
                                              SkillInfo* skillInfo, int level, SkillEventInfo* eventInfo)
{
    // Single events are not entered in m_SkillOffEventByKey, so the methods for off events do not
    // find them.
    insertByTime(std::make_shared<Schedule>(Schedule{.key = {event.skillEventType, slot},
                                                     .executeTime = executeTime,
                                                     .param = {&event, skillInfo, level, eventInfo}}));
}

void SkillEventScheduler::AddSkillEventAtActionEnd(const SkillEvent& event, int slot, SkillInfo* skillInfo, int level,
                                                   SkillEventInfo* eventInfo)
{
    m_ScheduleAtActionEnd.push_back(
        std::make_shared<Schedule>(Schedule{.key = {event.skillEventType, slot},
                                            .executeAtActionEnd = true,
                                            .param = {&event, skillInfo, level, eventInfo}}));
}

void SkillEventScheduler::RemoveSkillEventAtActionEnd(const SkillEvent& event, int slot)
{
    // Goes from the back and stops at the first match, so one call takes back only the latest of
    // several equal additions. Events are compared by address, not by content.
    for (size_t i = m_ScheduleAtActionEnd.size(); i-- > 0;) {
        const Schedule& schedule = *m_ScheduleAtActionEnd[i];
        if (schedule.key.slot != slot || schedule.param.skillEvent != &event) continue;
        m_ScheduleAtActionEnd.erase(m_ScheduleAtActionEnd.begin() + ptrdiff_t(i));
        return;
    }
}

bool SkillEventScheduler::IsSkillEventAtActionEnd(const SkillEvent& event, int slot) const
{
    return std::any_of(m_ScheduleAtActionEnd.begin(), m_ScheduleAtActionEnd.end(), [&](const auto& schedule) {
        return schedule->key.slot == slot && schedule->param.skillEvent == &event;
    });
}
