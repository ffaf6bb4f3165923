#pragma once
#include "game/tables/skills/skill_event.h"

class IAttacked;
class IAttacker;
class SkillInfo;
struct SkillEventLevelInfo;
struct SkillLevelInfo;

// What an event does to each whom it reaches, whether a unit, a shot, a ship or a turret brings it: hits, heals, buffs,
// cleaning, skill points, shields. False for events that reach nobody.
class TargetEffect {
public:
    explicit TargetEffect(const SkillEvent& event);
    explicit operator bool() const { return m_Kind; }
    bool isSingle() const; // the nearest one only
    bool isDamage() const; // hits take their own road, see hit_delivery.h

    struct Skill {
        IAttacker* source; // none when it is gone
        SkillInfo* skillInfo;
        int skilllevel;
        const SkillLevelInfo& level;
        const SkillEventLevelInfo* eventLevel;
        float extraDuration = 0;
    };
    void apply(IAttacked& target, const Skill& skill) const;

private:
    struct Kind;
    const SkillEvent& m_Event;
    const Kind* m_Kind = nullptr;
};
