#pragma once
#include "game/battle/units/skills/skill_performer.h"

// The skill events that turrets support: shots, effects, sounds and warnings. All events that need a unit are
// ignored.
class TurretSkillEvents : public SkillPerformer {
public:
    // Describes invalid values of the skill, for authors; empty if there are none.
    static std::string whatIsWrongWith(const SkillInfo* skill, int slots);

protected:
    bool perform(const Moment& moment) override;
    void searchAll(const SearchArea&, const Moment&, const std::function<bool(IAttacked&)>&) override {}
    IAttacked* self() override { return nullptr; }
    void strike(IAttacked&, const UnitBattleAttrib*, AttackDamageEventArgs&) override {}
};
