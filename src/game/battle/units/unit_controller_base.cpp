/*
 * Gives player input and AI their common ways to find targets and to turn a move into a pending
 * action. The searches differ in where they look: among everything attackable, among the living
 * units, or in a given list. Each leaves out the unit itself, which created() has looked up once.
 */
#include "game/battle/units/unit_controller_base.h"

#include "engine/math/numbers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(UnitControllerBase) { OPTIONAL_FIELDS(stepSkillInfo); }

// unit() dereferences this without a test, so a controller must sit on the same object as its
// Unit.
void UnitControllerBase::created() { unitComponent = get<Unit>(); }

IAttacked* UnitControllerBase::searchNearestTarget(float maxDist,
                                                   const std::function<bool(IAttacked&)>& validTargetFunc)
{
    return IAttackedStatic::searchNearestTarget(object().position(), maxDist, unitComponent.get(), validTargetFunc);
}

Unit* UnitControllerBase::searchNearestTargetUnit(float maxDist, const std::function<bool(Unit&)>& validTargetFunc)
{
    constexpr size_t CROWD = 32; // with more units, a search by physics is faster
    const Vector3 place = object().position();
    Unit* nearest = nullptr;
    float distance = maxDist * maxDist;
    // Both searches below share this, so a unit seen twice changes nothing. Distances are squared,
    // and one exactly at maxDist is not taken. The caller's test runs last, just for units nearer
    // than the best so far.
    const auto look = [&](Unit* other) {
        if (!other || other == unitComponent.get() || !other->Targetable()) return;
        const Vector3 way = other->object().position() - place;
        if (glm::dot(way, way) >= distance || !validTargetFunc(*other)) return;
        distance = glm::dot(way, way);
        nearest = other;
    };
    // With 40 units and a maxDist of 64, a sphere of 32 is searched first, and the whole list only
    // if nobody valid was in it. With a maxDist of 20 the sphere covers the range, so its result
    // is final even if null.
    if (Unit::livingUnits().size() >= CROWD) {
        for (const Ref<Collider>& collider :
             physics().inSphere(place, std::min(maxDist, NEAR_DISTANCE), Unit::allUnitsLayerMask()))
            if (collider && collider->isEnabled()) look(UnitHits::getUnit(*collider));
        if (nearest || maxDist <= NEAR_DISTANCE) return nearest;
    }
    for (const Ref<Unit>& other : Unit::livingUnits()) look(other.get());
    return nearest;
}

IAttacked* UnitControllerBase::selectNearestTarget(std::span<const Ref<IAttacked>> candidates,
                                                   const std::function<bool(IAttacked&)>& validTargetFunc)
{
    const Vector3 place = object().position();
    IAttacked* best = nullptr;
    bool isBestUnit = false; // units are preferred to all other targets
    float distance = ::NEVER;
    for (const Ref<IAttacked>& candidate : candidates) {
        if (!candidate || candidate == unitComponent.get() || !candidate->Targetable() || !validTargetFunc(*candidate))
            continue;
        const Vector3 way = candidate->object().position() - place;
        const bool isUnit = candidate->object().get<Unit>();
        // Distance decides between two of the same kind. Otherwise a unit wins: one at distance 10
        // beats another target at 2, whichever comes first in the list.
        if (isUnit == isBestUnit ? glm::dot(way, way) >= distance : !isUnit) continue;
        best = candidate.get();
        isBestUnit = isUnit;
        distance = glm::dot(way, way);
    }
    return best;
}

bool UnitControllerBase::defaultValidTarget(IAttacked& candTarget) const
{
    return candTarget.isTargetType(&unit(), unit().sideId, SkillTargetEnum::HOSTILE);
}

// Continues a run but doesn't start one. At an axisMag of 0.85 a running unit keeps running with
// 1.5 times the vector, while a walking one keeps walking.
void UnitControllerBase::setPendingMoveAction(const Vector3& moveVec, float axisMag)
{
    const bool keepsRunning = unit().LatestActionEnum() == ActionEnum::RUN && axisMag >= RUN_LOW_THRESHOLD;
    unit().setPendingAction(keepsRunning ? ActionEnum::RUN : ActionEnum::WALK,
                            keepsRunning ? moveVec * DRIFT_SPEED_GAIN : moveVec);
}
