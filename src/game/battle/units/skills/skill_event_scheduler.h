#pragma once
#include "game/tables/skills/skill_event.h"

#include <memory>
#include <optional>
#include <span>

class SkillEventInfo;
class SkillInfo;

// Identifies an effect that must be ended: the kind of its event and its slot or part.
struct SkillEventScheduleKey {
    SkillEventEnum skillEventType;
    int slot = 0;
    auto operator<=>(const SkillEventScheduleKey&) const = default;
};

struct SkillEventExecuteParam {
    const SkillEvent* skillEvent = nullptr;
    Ref<SkillInfo> skillInfo;
    int skilllevel = 1;
    Ref<SkillEventInfo> skillEventInfo;
};

// Stores which effects must end: at a time, with the running action, or after both. Each key is stored
// once.
class SkillEventScheduler {
public:
    using Due = std::vector<SkillEventExecuteParam>;

    SkillEventScheduler();
    ~SkillEventScheduler();

    // False if it is already stored with a later end.
    bool AddSkillOffEventAtTime(SkillEventEnum type, int slot, double executeTime);
    bool AddSkillOffEventAtActionEnd(SkillEventEnum type, int slot);
    bool RemoveSkillOffEventAtActionEnd(SkillEventEnum type, int slot);
    bool IsSkillOffEventAtActionEnd(SkillEventEnum type, int slot) const;
    bool IsUnexecutedSkillOffEvent(SkillEventEnum type, int slot) const;

    Due GetExpiredSkillEventAtTime(double curTime, bool removeEvents);
    std::optional<double> GetFirstExecuteTime() const;
    Due GetExpiredSkillEventAtActionEnd(bool removeEvents);

    // ---- single events, which may wait several times
    void AddSkillEventAtTime(const SkillEvent& event, int slot, double executeTime, SkillInfo* skillInfo, int level,
                             SkillEventInfo* eventInfo);
    void AddSkillEventAtActionEnd(const SkillEvent& event, int slot, SkillInfo* skillInfo, int level,
                                  SkillEventInfo* eventInfo);
    void RemoveSkillEventAtActionEnd(const SkillEvent& event, int slot);
    bool IsSkillEventAtActionEnd(const SkillEvent& event, int slot) const;

private:
    struct Schedule;
    using Schedules = std::vector<std::shared_ptr<Schedule>>;

    Schedule* find(SkillEventEnum type, int slot) const;
    std::shared_ptr<Schedule>& offEvent(SkillEventEnum type, int slot);
    void insertByTime(std::shared_ptr<Schedule> schedule);

    Schedules m_SkillOffEventByKey;
    Schedules m_ScheduleByTime; // soonest first
    Schedules m_ScheduleAtActionEnd;
};
