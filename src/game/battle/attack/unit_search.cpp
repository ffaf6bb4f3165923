/*
 * Finds the unit behind a collider and the targets of a skill. `searchAllTargetInArea` fills in
 * the searcher's side, place and size and leaves the work to `AreaSearch`. The two single searches
 * run it with a callback that keeps the best candidate so far, and they return null if none
 * qualifies.
 */
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/area_search.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"

#include <set>

// How a unit finds whom its skills reach.

Unit* UnitHits::getUnit(const Collider& collider)
{
    const SceneObject& object = collider.object();
    if (!Unit::allUnitsLayerMask().has(object.layer())) return nullptr;
    // The unit may sit on the collider's own object or, if the collider belongs to a part of the
    // body, on the object of the physics body.
    if (Unit* unit = object.get<Unit>()) return unit;
    const Body* body = collider.body();
    return body ? body->object().get<Unit>() : nullptr;
}

void UnitHits::searchAllTargetInArea(const SearchArea& area, bool targetDead, SkillTargetEnum targetType,
                                     const std::function<bool(IAttacked&)>& each)
{
    // Without a record the searcher counts as a point of no size.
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
    // The searcher is returned at once, whatever the area and `targetDead` say.
    if (targetType == SkillTargetEnum::SELF) return this;
    IAttacked* nearest = nullptr;
    float distance = NEVER;
    searchAllTargetInArea(area, targetDead, targetType, [&](IAttacked& target) {
        const Vector3 way = target.object().position() - object().position();
        // Squared distances give the same order and spare the root. Of two equally near targets
        // the first one found stays.
        if (glm::dot(way, way) < distance) {
            distance = glm::dot(way, way);
            nearest = &target;
        }
        return true;
    });
    return nearest;
}

IAttacked* UnitHits::searchSingleTargetFacing(const SearchArea& area, float deltaXWeight, bool targetDead, SkillTargetEnum targetType)
{
    constexpr float WIDEST = 45;
    if (targetType == SkillTargetEnum::SELF) return this;
    SearchArea ahead = area;
    // Narrows the area but never widens it: an angle of 90 becomes 45, one of 30 stays.
    ahead.searchEAngles.x = std::min(ahead.searchEAngles.x, WIDEST);
    ahead.searchEAngles.y = std::min(ahead.searchEAngles.y, WIDEST);
    IAttacked* best = nullptr;
    float lowest = NEVER;
    searchAllTargetInArea(ahead, targetDead, targetType, [&](IAttacked& target) {
        const Vector3 seen = object().world().pointToLocal(target.object().position());
        // The lowest score wins, and being off to the side costs extra. With a weight of 2, a
        // target 4 ahead scores 4, while one 2 ahead and 1.5 aside scores 5 and loses although it
        // is nearer. Height doesn't count.
        const float score = seen.z + std::abs(seen.x) * deltaXWeight;
        // Negative z lies behind the searcher; without this test such targets would score lowest.
        if (seen.z >= 0 && score < lowest) {
            lowest = score;
            best = &target;
        }
        return true;
    });
    return best;
}
