/*
 * Finds units from colliders and targets from areas. Both single searches hand
 * searchAllTargetInArea to a helper that picks one target, so side, body size and filters are
 * applied in one place. Type SELF bypasses the search.
 */
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/area_search.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"

#include <set>

// How a unit finds the targets of its skills.

Unit* UnitHits::getUnit(const Collider& collider)
{
    const SceneObject& object = collider.object();
    // The layer of the collider's own object decides, even when the unit is found through the
    // body.
    if (!Unit::allUnitsLayerMask().has(object.layer())) return nullptr;
    if (Unit* unit = object.get<Unit>()) return unit;
    // A collider on a child object leads to its unit through the body it belongs to.
    const Body* body = collider.body();
    return body ? body->object().get<Unit>() : nullptr;
}

void UnitHits::searchAllTargetInArea(const SearchArea& area, bool targetDead, SkillTargetEnum targetType,
                                     const std::function<bool(IAttacked&)>& each)
{
    // Without unit info the searcher has no extent: radius and height are 0.
    const CharBaseInfo* info = unit().charInfo();
    AreaSearch search{.searcher = this,
                      .sideId = sideId,
                      .from = object(),
                      .bodyRadius = info ? info->bodyRadius : 0,
                      .bodyHeight = info ? info->bodyHeight : 0,
                      .targetDead = targetDead,
                      .targetType = targetType};
    search(area, each);
}

IAttacked* UnitHits::searchSingleTargetInArea(const SearchArea& area, bool targetDead, SkillTargetEnum targetType)
{
    // The unit is returned without testing the area or whether it is dead.
    if (targetType == SkillTargetEnum::SELF) return this;
    return nearestTarget(object(), area, [&](const SearchArea& where, const EachTarget& each) {
        searchAllTargetInArea(where, targetDead, targetType, each);
    });
}

IAttacked* UnitHits::searchSingleTargetFacing(const SearchArea& area, float deltaXWeight, bool targetDead,
                                              SkillTargetEnum targetType)
{
    if (targetType == SkillTargetEnum::SELF) return this;
    // The helper supplies the area for each search it makes; the lambda fixes only the filters.
    return targetAhead(object(), area, deltaXWeight, [&](const SearchArea& where, const EachTarget& each) {
        searchAllTargetInArea(where, targetDead, targetType, each);
    });
}
