/*
 * Looks up the unit's element when it starts and replaces the dash skill in the controllers of the
 * same object.
 */
#include "engine/object/component.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"

// Gives a unit the dash of its element.
class SchoolStep : public Component {
public:
    std::vector<Ref<SkillInfo>> steps; // by DamageElementType

protected:
    void started() override;

    DESCRIBED(SchoolStep, Component)
};

DESCRIBE(SchoolStep) { FIELDS(steps); }

void SchoolStep::started()
{
    const Unit* unit = get<Unit>();
    const CharBaseInfo* info = unit ? unit->charInfo() : nullptr;
    // Without unit data the index becomes steps.size(), which the next check rejects just like an
    // element that has no entry in the list.
    const size_t school = info ? size_t(info->defaultDamageElementType) : steps.size();
    if (school >= steps.size()) return;
    for (UnitControllerBase* controller : object().getAll<UnitControllerBase>())
        if (controller->stepSkillInfo) controller->stepSkillInfo = steps[school]; // null means that it can't dash
}
