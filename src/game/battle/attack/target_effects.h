#pragma once
#include "game/tables/skills/skill_event.h"

class IAttacked;
class IAttacker;
class SkillInfo;
struct SkillEventLevelInfo;
struct SkillLevelInfo;

// The effect of a skill event on its targets: damage, healing, buffs, cleansing, skill points or shields. Shared by
// units, shots, ships and turrets. False for events without targets.
class TargetEffect {
public:
    explicit TargetEffect(const SkillEvent& event);
    explicit operator bool() const { return m_Kind; }
    bool isSingle() const; // affects only the nearest target
    bool isDamage() const; // see hit_delivery.h

    struct Skill {
        IAttacker* source; // null if it no longer exists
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
