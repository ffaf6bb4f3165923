/*
 * Maps the type of a skill event to the way it works on a target. The constructor looks the type
 * up in a table, whose entry says whether one or several targets are meant and which function
 * applies the effect. Damage has an entry but no function, so `apply` does nothing for it and the
 * caller has to deal it by other means. An effect whose type isn't in the table is false and must
 * not be used further.
 */
#include "game/battle/attack/target_effects.h"

#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"

namespace {

using Skill = TargetEffect::Skill;

void heal(IAttacked& target, const SkillEvent& event, const Skill& skill)
{
    target.receiveHeal(skill.source, skill.skillInfo, skill.skilllevel, event);
}

void supply(IAttacked& target, const SkillEvent& event, const Skill& skill)
{
    target.receiveSupplySp(skill.source, skill.skillInfo, skill.skilllevel, event);
}

void buff(IAttacked& target, const SkillEvent& event, const Skill& skill)
{
    // The record of the level goes before the event's own buff, and either may yield none.
    BuffInfo* info = skill.eventLevel ? skill.eventLevel->adjustBuffInfo(event) : event.paraBuffInfo.get();
    if (info)
        target.UnitAttribComponent()->addBuff(*info, skill.level.damagePara2,
                                              skill.level.durationAdd + skill.extraDuration, true);
}

void clean(IAttacked& target, const SkillEvent&, const Skill& skill)
{
    // Here the two damage parameters of the level are the lowest and the highest buff level to
    // remove.
    target.UnitAttribComponent()->cleanBuff(skill.level.damagePara1, skill.level.damagePara2, true);
}

void shield(IAttacked& target, const SkillEvent& event, const Skill& skill)
{
    // Index 0 means no bone, as does one beyond the list. The test for at least 1 comes first,
    // since a negative number would turn into a huge `size_t`.
    const bool hasBone = event.para2 >= 1 && size_t(event.para2) < SkillInfo::attachBoneNames.size();
    // The duration is a sum: 5 from the event, 2 from the level and 1 extra give 8.
    target.UnitAttribComponent()->addDamageShield(skill.level.adjustAddPara1(event), skill.level.damagePara2,
                                                  float(event.para3) + skill.level.durationAdd + skill.extraDuration,
                                                  event.paraPrefab.get(),
                                                  hasBone ? SkillInfo::attachBoneNames[size_t(event.para2)] : "", true);
}

}

struct TargetEffect::Kind {
    SkillEventEnum type;
    bool isSingle;
    void (*apply)(IAttacked&, const SkillEvent&, const Skill&); // null for damage
};

// Only a reference to the event is kept, so the event must outlive this object.
TargetEffect::TargetEffect(const SkillEvent& event) : m_Event(event)
{
    using enum SkillEventEnum;
    // Static, because `m_Kind` points into this table after the constructor has returned.
    static constexpr Kind KINDS[] = {
        // clang-format off
        {DAMAGE_SINGLE,              true,  nullptr},
        {DAMAGE_MULTIPLE,            false, nullptr},
        {HP_DAMAGE_SINGLE,           true,  nullptr},
        {HP_DAMAGE_MULTIPLE,         false, nullptr},
        {HEAL_SINGLE,                true,  heal   },
        {HEAL_MULTIPLE,              false, heal   },
        {BUFF_SINGLE,                true,  buff   },
        {BUFF_MULTIPLE,              false, buff   },
        {CLEAN_BUFF_SINGLE,          true,  clean  },
        {CLEAN_BUFF_MULTIPLE,        false, clean  },
        {SUPPLY_SP_SINGLE,           true,  supply },
        {SUPPLY_SP_MULTIPLE,         false, supply },
        {ADD_DAMAGE_SHIELD_SINGLE,   true,  shield },
        {ADD_DAMAGE_SHIELD_MULTIPLE, false, shield },
        // clang-format on
    };
    for (const Kind& kind : KINDS)
        if (kind.type == event.skillEventType) m_Kind = &kind;
}

// This and the next two methods dereference `m_Kind`, so test the object as a bool before calling
// them.
bool TargetEffect::isSingle() const { return m_Kind->isSingle; }
bool TargetEffect::isDamage() const { return !m_Kind->apply; }

void TargetEffect::apply(IAttacked& target, const Skill& skill) const
{
    // Targets without attributes are passed over, even for healing and skill points, whose
    // functions don't use the attributes themselves.
    if (m_Kind->apply && target.UnitAttribComponent()) m_Kind->apply(target, m_Event, skill);
}
