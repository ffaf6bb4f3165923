#include "game/battle/attack/area_search.h"

#include "engine/math/rotation.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/attributes/unit_attrib_interface.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"

void AreaSearch::operator()(const SearchArea& area, const std::function<bool(IAttacked&)>& each) const
{
    const Placement place = from.world(); // as it is now: what it finds may push it
    const Vector3 center = place.position + UP * (bodyHeight / 2);
    const Placement frame{center, Vector3B::EulerYQuaternion(anglesOf(place.rotation).y)};
    const float reach = std::hypot(bodyRadius, bodyHeight) + std::max(area.searchEAngles.z, glm::length(area.searchDimension));

    std::vector<uint32_t> met;
    // Answers false when the search is over.
    const auto offer = [&](IAttacked* target) {
        if (!target || !target->UnitAttribComponent() || target->UnitAttribComponent()->IsDead() != targetDead) return true;
        if (!target->isTargetType(searcher, sideId, targetType)) return true;
        const uint32_t id = target->GetInstanceID();
        if (std::find(met.begin(), met.end(), id) != met.end()) return true;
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
    // The dead lie without a body that searches could touch.
    for (const Ref<Unit>& dead : std::vector(Unit::deadUnits()))
        if (dead && dead->object().isActive() && !offer(dead.get())) return;
}
