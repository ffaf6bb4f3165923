/*
 * Finds the targets of a skill event and picks single ones from such a search. AreaSearch asks
 * physics for a generous sphere of colliders, then filters by state, type, earlier visits and
 * exact area before it calls `each`; dead units come from their own list. The two choosers let the
 * search run to its end, since their callbacks always return true, and remember the best target so
 * far.
 */
#include "game/battle/attack/area_search.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/core/util/vector3b.h"

void AreaSearch::operator()(const SearchArea& area, const EachTarget& each) const
{
    const Placement place = from.world(); // a copy, since `each` may move the object
    const Vector3 center = place.position + UP * (bodyHeight / 2);
    const Placement frame{center, Vector3B::EulerYQuaternion(anglesOf(place.rotation).y)};
    // Only a coarse radius for the physics query; `inUnitSearchArea` decides exactly. A body of
    // radius 0.5 and height 2 with a sector reach of 3 and a box vector of length 5 gives about
    // 2.06 + 5 = 7.06.
    const float reach =
        std::hypot(bodyRadius, bodyHeight) + std::max(area.searchEAngles.z, glm::length(area.searchDimension));

    std::vector<uint32_t> met;
    // Returns false to end the search.
    const auto offer = [&](IAttacked* target) {
        if (!target || !target->UnitAttribComponent() || target->UnitAttribComponent()->IsDead() != targetDead)
            return true;
        if (!target->isTargetType(searcher, sideId, targetType)) return true;
        const uint32_t id = target->GetInstanceID();
        if (std::find(met.begin(), met.end(), id) != met.end()) return true;
        // One target can own several colliders. It is noted before the area test, so it is tested
        // and offered at most once, and an id stays comparable even if `each` destroys the unit.
        met.push_back(id);
        if (!findsSelf || !searcher || !searcher->Equals(target)) {
            const Searcher seenFrom{place, frame.pointToLocal(target->object().position()), bodyRadius, bodyHeight};
            if (!target->inUnitSearchArea(seenFrom, area)) return true;
        }
        return each(*target);
    };
    for (const Ref<Collider>& collider : physics().inSphere(center, reach, IAttackedStatic::allAttackedLayerMask()))
        if (collider && collider->isEnabled() && !offer(IAttackedStatic::getIAttacked(*collider))) return;
    if (!targetDead) return;
    // Dead units have no colliders, so they are checked one by one.
    for (const Ref<IAttacked>& dead : std::vector(IAttackedStatic::deadAttackTargets()))
        if (dead && dead->object().isActive() && !offer(dead.get())) return;
}

IAttacked* nearestTarget(const SceneObject& from, const SearchArea& area, const TargetSearch& search)
{
    const Vector3 place = from.position();
    IAttacked* nearest = nullptr;
    float distance = NEVER;
    search(area, [&](IAttacked& target) {
        const Vector3 way = target.object().position() - place;
        // Squared lengths order the same way as lengths. The strict comparison keeps the first of
        // two equally near targets.
        if (glm::dot(way, way) < distance) {
            distance = glm::dot(way, way);
            nearest = &target;
        }
        return true;
    });
    return nearest;
}

IAttacked* targetAhead(const SceneObject& from, SearchArea area, float deltaXWeight, const TargetSearch& search)
{
    constexpr float WIDEST = 45;
    // Narrows only the sector, and only in this function's own copy of the area; the box part
    // stays as wide as it was.
    area.searchEAngles.x = std::min(area.searchEAngles.x, WIDEST);
    area.searchEAngles.y = std::min(area.searchEAngles.y, WIDEST);
    const Placement place = from.world();
    IAttacked* best = nullptr;
    float lowest = NEVER;
    search(area, [&](IAttacked& target) {
        const Vector3 seen = place.pointToLocal(target.object().position());
        // The lowest score wins. With a weight of 2, a target 6 ahead and 0 aside scores 6 and
        // beats one 3 ahead and 2 aside, which scores 7.
        const float score = seen.z + std::abs(seen.x) * deltaXWeight;
        if (seen.z >= 0 && score < lowest) {
            lowest = score;
            best = &target;
        }
        return true;
    });
    return best;
}
