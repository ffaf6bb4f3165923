#pragma once
#include "game/battle/units/skills/skill_performer.h"

// How turrets play their skill: what flies, shines, sounds and warns. They neither strike by hand nor do anything else
// that such an event may ask of a machine.
class TurretSkillEvents : public SkillPerformer {
public:
    // For authors: numbers that lead nowhere, or an empty text.
    static std::string whatIsWrongWith(const SkillInfo* skill, int slots);

protected:
    bool perform(const Moment& moment) override;
    void searchAll(const SearchArea&, const Moment&, const std::function<bool(IAttacked&)>&) override {}
    IAttacked* self() override { return nullptr; }
    void strike(IAttacked&, const UnitBattleAttrib*, AttackDamageEventArgs&) override {}
};
