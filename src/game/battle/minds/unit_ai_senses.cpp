/*
 * Finds out whether curTarget can be hit from here and how close an enemy's blow will come.
 * lineOfSightTest sweeps a sphere to the target and keeps the result with both end points and the
 * point of the obstacle; insideLightOfSightVol decides whether it still holds, which saves the
 * next sweep. isOpenToBlows needs that test unless the target is at hand and the attack is no
 * bullet. Both need curTarget to be set. getDistFromAttackEvent stands apart from them and only
 * measures.
 */
#include "engine/math/layer_mask.h"
#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event.h"
#include "game/tables/units/unit_info.h"

// How the AI checks its line of fire and the danger of an attack.

namespace {

constexpr float LINE_OF_FIRE = 0.75f;
// The lowest point of the sphere travels 1.25 - 0.75 = 0.5 above the position of the unit.
constexpr Vector3 OVER_THE_GROUND{0, LINE_OF_FIRE + 0.5f, 0}; // higher than the foot of walls and the edge of a step
constexpr float LOS_REUSE_RADIUS_SQ = 0.0625f;

enum Interval { ALONG, BEFORE_OBSTACLE, BEHIND_OBSTACLE };

}

bool UnitAI::lineOfSightTest()
{
    const Vector3 from = object().position(), to = curTarget->object().position(), way = to - from;
    const float touching = bodyRadius + curTargetBodyRadius;
    if (glm::dot(way, way) < touching * touching) return true;
    // A clear result holds while both ends stay along the old line, a blocked one only while the
    // obstacle still lies between them.
    if (lastLOSTest && insideLightOfSightVol(from, lastLOSResult ? ALONG : BEFORE_OBSTACLE) &&
        insideLightOfSightVol(to, lastLOSResult ? ALONG : BEHIND_OBSTACLE))
        return lastLOSResult;

    LayerMask walls = Bullet::CollideLayerMask() | LayerMask::of(layerOf("Edge")); // nobody runs across a gap
    // Units are taken out of the mask, so bystanders do not block the line. If the sweep meets the
    // target itself, that counts as clear too.
    walls.value &= ~Unit::allUnitsLayerMask().value;
    const std::optional<Hit> hit = physics().sweepSphere(from + OVER_THE_GROUND, LINE_OF_FIRE, way, walls);
    lastLOSResult = !hit || (hit->collider && IAttackedStatic::getIAttacked(*hit->collider) == curTarget.get());
    if (hit) lastLOSCollidePos = hit->point;
    lastLOSTest = true;
    lastLOSSourcePos = from;
    lastLOSTargetPos = to;
    return lastLOSResult;
}

// Walls stop shots and the movement of attacks, so an attack through a wall would fail again and again. Targets within
// arm's length can be hit around a corner.
bool UnitAI::isOpenToBlows(float away)
{
    const CharBaseInfo *own = unit().charInfo(), *target = curTargetUnit ? curTargetUnit->charInfo() : nullptr;
    const float heights = ((own ? own->bodyHeight : 0) + (target ? target->bodyHeight : 0)) / 2;
    const bool isAtHand = away <= armsLength + curTargetBodyRadius &&
                          std::abs(curTarget->object().position().y - object().position().y) <= heights;
    return (isAtHand && !isNormalAttackBullet) || lineOfSightTest();
}

bool UnitAI::insideLightOfSightVol(const Vector3& unitPos, int intervalType) const
{
    const Vector3 line = lastLOSTargetPos - lastLOSSourcePos, seen = unitPos - lastLOSSourcePos;
    const float along = glm::dot(seen, line), length = glm::dot(line, line),
                obstacle = glm::dot(lastLOSCollidePos - lastLOSSourcePos, line);
    switch (intervalType) {
    case ALONG:
        if (along < 0 || along > length) return false;
        break;
    case BEFORE_OBSTACLE:
        if (along < 0 || along >= obstacle) return false;
        break;
    default:
        if (along >= length || along <= obstacle) return false;
    }
    const Vector3 aside = glm::cross(seen, line);
    return glm::dot(aside, aside) <= length * LOS_REUSE_RADIUS_SQ;
}

// Distance between the area of the attack and the own body; below 0 it will hit.
float UnitAI::getDistFromAttackEvent(const Unit& sourceUnit, const SkillEvent& event, Vector3& targetAttackDir) const
{
    targetAttackDir = sourceUnit.object().rotation() * FORWARD;
    if (event.skillEventType != SkillEventEnum::DAMAGE_SINGLE &&
        event.skillEventType != SkillEventEnum::DAMAGE_MULTIPLE)
        return ::NEVER;
    const CharBaseInfo *own = unit().charInfo(), *source = sourceUnit.charInfo();
    if (!own || !source) return ::NEVER;
    const float bodies = source->bodyRadius + bodyRadius;
    // The own place in the attacker's axes, less the way that the attacker itself moves until the
    // event.
    Vector3 seen =
        sourceUnit.object().world().pointToLocal(object().position()) - sourceUnit.getLocomotionDelta(event.eventTime);
    seen.y += (own->bodyHeight - source->bodyHeight) / 2;

    // First the box in front of the attacker,
    const float half = event.paraPos.z / 2;
    // paraPos.z is the whole depth, counted forwards from the attacker, while x and y are half
    // sizes. With depth 3, seen.z 4 and bodies 0.8, the centre is 4 - 1.5 = 2.5 away, the body 1
    // outside and the gap 0.2.
    const Vector3 fromCenter = seen - Vector3(0, 0, half);
    const Vector3 outside =
        glm::max(glm::abs(fromCenter) - Vector3(event.paraPos.x, event.paraPos.y, half), Vector3(0));
    float boxGap = outside.z - bodies;
    Vector3 boxWay{0, 0, fromCenter.z};
    if (outside.x - bodies > boxGap) {
        boxGap = outside.x - bodies;
        boxWay = {seen.x, 0, 0};
    }
    // Off a corner the diagonal counts: 3 and 4 outside are 5 away, where the axes alone would
    // give 4.
    if (outside.x > 0 && outside.z > 0 && Vector3B::HMagnitude(outside) - bodies > boxGap) {
        boxGap = Vector3B::HMagnitude(outside) - bodies;
        boxWay = {moveTowards(seen.x, 0, event.paraPos.x), 0, moveTowards(fromCenter.z, 0, half)};
    }

    // then the sector.
    const float angle = event.paraEulerAngles.y, reach = event.paraEulerAngles.z;
    const float cosine = std::cos(angle * DEGREES_TO_RADIANS), sine = std::sin(angle * DEGREES_TO_RADIANS);
    float sectorGap = Vector3B::HMagnitude(seen) - reach - bodies;
    Vector3 sectorWay{seen.x, 0, seen.z};
    // The largest gap wins, because a body outside one border is outside the sector.
    const auto edge = [&](float gap, const Vector3& way) {
        if (gap - bodyRadius <= sectorGap) return;
        sectorGap = gap - bodyRadius;
        sectorWay = way;
    };
    if (angle < 90) {
        edge(seen.x * cosine - seen.z * sine, {cosine, 0, -sine});
        edge(-seen.x * cosine - seen.z * sine, {-cosine, 0, -sine});
    } else if (angle < 180) {
        edge(-seen.z - reach * cosine, {0, 0, -1});
    }

    // One of the two shapes is enough for a hit, so the smaller gap counts, and its direction is
    // turned back into world axes.
    targetAttackDir = sourceUnit.object().rotation() * normalized(boxGap < sectorGap ? boxWay : sectorWay);
    return std::min(boxGap, sectorGap);
}
