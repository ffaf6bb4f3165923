#include "engine/math/random.h"
#include "engine/navigation/ground.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"

// How the AI walks around units that stand in its way, so that crowds don't push.

namespace {

constexpr float LOOKS_AHEAD = 4;
constexpr double PLANS_EVERY = 1;
constexpr double DETOUR_TIME = 0.5;
constexpr float COLLISION_MARGIN = 0.1f;
constexpr float SEPARATION_RND_MAX = 1;
constexpr size_t MOST_PASSES = 4;

// A unit in the way. Coordinates are relative to the walking unit: z along its way, x to the right.
struct Blocker {
    Vector3 seen;
    float radius;
    float centerDistLimit; // least distance to its centre
};

// A point to walk to, right or left of the units in the way.
struct Candidate {
    Vector3 point;
    float side; // 1 right, -1 left

    bool isBlockedBy(const Blocker& blocker) const
    {
        const float length = Vector3B::HMagnitude(point);
        const Vector3 way = point / length;
        const float along = Vector3B::HDotProduct(blocker.seen, way);
        if (along <= 0) return false;
        if (along < length) return std::abs(Vector3B::HCrossProduct(blocker.seen, way)) < blocker.centerDistLimit;
        return Vector3B::HSqrDistance(blocker.seen, point) < blocker.centerDistLimit * blocker.centerDistLimit;
    }
    // Moves the point out beside the blocker, if that is farther out.
    void passBeside(const Blocker& blocker, float ownRadius)
    {
        const float x = blocker.seen.x + side * (blocker.radius + ownRadius + COLLISION_MARGIN), z = blocker.seen.z;
        if (side * (point.x * z - point.z * x) < 0) point = {x, 0, z};
    }
    float lengthTo(float goal) const { return Vector3B::HMagnitude(point) + Vector3B::HDistance(point, {0, 0, goal}); }
};

}

std::optional<Vector3> UnitAI::getDispersedPos(const Vector3& targetPos, const IAttacked* moveTarget)
{
    const double now = clocks().game();
    const float far = Vector3B::HDistance(object().position(), targetPos);
    const bool hasGoalMoved = Vector3B::HSqrDistance(targetPos, lastDispersedTargetPos) > far * far / 16 + 4;
    if (!aiPara.disperseMoveDisable && now > lastDispersedDetectTime + PLANS_EVERY &&
        far > bodyRadius + curTargetBodyRadius &&
        (!lastDispersedPosFlag || hasGoalMoved || now > lastDispersedExpireTime))
        planDetour(targetPos, moveTarget);

    if (!lastDispersedPosFlag) return {};
    const Vector3 leg = lastDispersedPos - lastDispersedMyPos;
    const float length = Vector3B::HSqrMagnitude(leg);
    if (Vector3B::HDotProduct(object().position() - lastDispersedMyPos, leg) < length) return lastDispersedPos;
    // Behind the blocker it stays on its side without going back.
    Vector3 shifted = targetPos + leg;
    const float back = Vector3B::HDotProduct(shifted - object().position(), leg);
    if (back < 0 && length > 0) shifted -= leg * (back / length);
    return shifted;
}

void UnitAI::planDetour(const Vector3& targetPos, const IAttacked* moveTarget)
{
    const double now = clocks().game();
    const Vector3 place = object().position();
    lastDispersedDetectTime = now;
    const Vector3 ahead = Vector3B::HNormalized(Vector3B::HDifference(targetPos, place)), right{ahead.z, 0, -ahead.x};
    const float goal = Vector3B::HDistance(place, targetPos);

    static thread_local std::vector<Blocker> s_Blockers; // static, to allocate its memory only once
    s_Blockers.clear();
    for (const Ref<Collider>& collider :
         physics().inSphere(place, bodyRadius + LOOKS_AHEAD, Unit::allUnitsLayerMask())) {
        const Unit* other = collider && collider->isEnabled() ? UnitHits::getUnit(*collider) : nullptr;
        if (!other || other == &unit() || other == moveTarget || other->attrib().IsDead()) continue;
        const float radius = other->charInfo() ? other->charInfo()->bodyRadius : 0;
        const Vector3 way = other->object().position() - place;
        s_Blockers.push_back({{Vector3B::HDotProduct(way, right), 0, Vector3B::HDotProduct(way, ahead)},
                              radius,
                              radius + bodyRadius - COLLISION_MARGIN});
    }
    if (s_Blockers.empty()) return;

    Candidate onRight{{0, 0, goal}, 1}, onLeft{{0, 0, goal}, -1};
    const size_t passes = std::min(s_Blockers.size(), MOST_PASSES);
    for (size_t pass = 0; pass < passes && !s_Blockers.empty(); ++pass)
        std::erase_if(s_Blockers, [&](const Blocker& blocker) {
            bool blocked = false;
            for (Candidate* candidate : {&onRight, &onLeft})
                if (candidate->isBlockedBy(blocker)) {
                    candidate->passBeside(blocker, bodyRadius);
                    blocked = true;
                }
            return blocked;
        });

    // Prefers the shorter side unless a wall is there.
    const auto isOpen = [&](const Candidate& candidate) {
        Vector3 stop, back(0);
        return !Ground::isCut(place, place + right * candidate.point.x + ahead * candidate.point.z, stop, back);
    };
    const bool isRightShorter = onRight.lengthTo(goal) <= onLeft.lengthTo(goal);
    const Candidate &shorter = isRightShorter ? onRight : onLeft, &longer = isRightShorter ? onLeft : onRight;
    const Vector3 chosen = isOpen(shorter) || !isOpen(longer) ? shorter.point : longer.point;
    if (chosen.x == 0) return;
    const float length = Vector3B::HMagnitude(chosen);
    const float spread = (length + chance().real(0, SEPARATION_RND_MAX)) / length; // spreads the units
    beginDetour(place + right * (chosen.x * spread) + ahead * (chosen.z * spread), targetPos, DETOUR_TIME);
}

void UnitAI::beginDetour(const Vector3& corner, const Vector3& targetPos, double seconds)
{
    lastDispersedPos = corner;
    lastDispersedPosFlag = true;
    lastDispersedExpireTime = clocks().game() + seconds;
    lastDispersedMyPos = object().position();
    lastDispersedTargetPos = targetPos;
    lastDispersedNeedDash = false;
}

// Right below a pile, a shooter only sees the edge on which its target stands. If no way leads up, it looks from
// further away.
void UnitAI::stepBackFromPile(const Vector3& toTarget)
{
    constexpr float HIGH = 1, FAR = 8; // it stops sooner, once it sees its target
    constexpr double TIME = 3;
    if (lastDispersedPosFlag || toTarget.y < HIGH) return;
    if (Vector3B::HMagnitude(toTarget) > bodyRadius + curTargetBodyRadius + 1) return;
    const Vector3 place = object().position(), target = place + toTarget;
    std::vector<Vector3> way;
    if (Ground::path(place, target, way) && !way.empty() && way.back().y > target.y - HIGH) return;
    const Vector3 away = place - Vector3B::HNormalized(toTarget) * FAR;
    Vector3 stop, back(0);
    beginDetour(Ground::isCut(place, away, stop, back) ? stop : away, target, TIME);
}
