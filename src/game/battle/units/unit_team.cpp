#include "game/battle/units/unit_team.h"

#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"

std::vector<std::shared_ptr<NetUnitInfo>> UnitTeam::enumCharAttrib() const
{
    std::vector<std::shared_ptr<NetUnitInfo>> records;
    for (const Ref<Unit>& unit : *this)
        if (auto* attrib = unit ? dynamic_cast<CharAttribCPN*>(unit->unitAttribComponent.get()) : nullptr)
            records.push_back(attrib->charUnitInfo);
    return records;
}
