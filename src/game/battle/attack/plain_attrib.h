/*
 * Answers most of the attribute interface for targets without modifiers, pain defence, element or
 * skill points, and refuses buffs and shields. Death, battle values and the suffering of damage
 * stay pure virtual, so a derived class must supply them.
 */
#pragma once
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/tables/units/unit_enums.h"

// Attributes without buffs or shields.
class PlainAttrib : public IUnitAttribCPN {
public:
    int getModifier(UnitAttribModifierEnum) override { return 0; }
    int CurPainDef() override { return 0; }
    DamageElementType damageElementType() const override { return DamageElementType::NONE; }
    void absorbSpByKill() override {}
    void absorbSpByHit() override {}
    bool addBuff(BuffInfo&, int, float, bool) override { return false; }
    bool cleanBuff(int, int, bool) override { return false; }
    bool addDamageShield(int, int, float, SceneObject*, const std::string&, bool) override { return false; }
};
