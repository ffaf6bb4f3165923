/*
 * Keeps the lists of living and dead targets and answers spatial questions about them. Targets
 * enter by `add`, move to the dead list by `die` and leave by `remove`; the layer mask that `add`
 * builds up limits the physics searches. Capsules and boxes are both reduced to a Figure, so
 * `isInside` is the one area test. The aim functions change a target's two lists together, and the
 * notify functions loop over a list of their own because handlers may edit the real one.
 */
#include "game/battle/attack/attacked_static.h"

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/object/static.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "game/battle/attack/damage_text.h"
#include "game/core/util/vector3b.h"

namespace {

constexpr size_t CROWD = 32; // with more targets, a search by physics is faster
// Half angles in degrees from which a test is skipped: 180 to each side is the full circle, and
// near 90 upwards the tangent grows without bound.
constexpr float ALL_AROUND = 180, STRAIGHT_UP = 89;

// An upright body, relative to the searcher.
struct Figure {
    float height;
    float reach;     // sum of both radii
    float halfWidth; // across the line between them
};

bool isInside(const Figure& body, const Searcher& searcher, const SearchArea& area)
{
    const Vector3& box = area.searchDimension;
    const float lx = searcher.localDelta.x, lz = searcher.localDelta.z;
    const float ly = searcher.localDelta.y + (body.height - searcher.bodyHeight) / 2;
    const float away = std::hypot(lx, lz), heights = (body.height + searcher.bodyHeight) / 2;

    // Distances from the body's axis to the box, 0 where it lies within. The box begins at the
    // searcher and extends forward, so its middle is at half its length.
    const float ex = std::max(std::abs(lx) - box.x, 0.0f), ey = std::max(std::abs(ly) - box.y, 0.0f);
    const float ez = std::max(std::abs(lz - box.z / 2) - box.z / 2, 0.0f);
    // A body behind the searcher counts only if the two bodies overlap on the ground plane.
    if ((lz >= 0 || away <= body.reach) && ex * ex + ez * ez <= body.reach * body.reach && ey <= heights) return true;

    const Vector3& sector = area.searchEAngles;
    // The sector's reach is measured between the surfaces of both bodies, not between their
    // centres.
    const float gap = std::max(away - body.reach, 0.0f), lift = std::max(std::abs(ly) - heights, 0.0f);
    if (gap * gap + lift * lift > sector.z * sector.z || lift > sector.z) return false;
    // Half the angle that the body covers as seen from the searcher, so that touching the sector's
    // edge is enough. A half width of 0.5 at distance 1 covers 30 degrees, so a sector of 45
    // accepts centres up to 75 degrees aside.
    const float halfAngle = away <= body.halfWidth ? 90 : std::asin(body.halfWidth / away) * RADIANS_TO_DEGREES;
    if (sector.y < ALL_AROUND && std::abs(std::atan2(lx, lz)) * RADIANS_TO_DEGREES > sector.y + halfAngle) return false;
    return sector.x >= STRAIGHT_UP || lift <= away * std::tan(sector.x * DEGREES_TO_RADIANS);
}

}

std::vector<Ref<IAttacked>>& IAttackedStatic::livingAttackTargets()
{
    static Static<std::vector<Ref<IAttacked>>> s_LivingAttackTargets;
    return *s_LivingAttackTargets;
}

std::vector<Ref<IAttacked>>& IAttackedStatic::deadAttackTargets()
{
    static Static<std::vector<Ref<IAttacked>>> s_DeadAttackTargets;
    return *s_DeadAttackTargets;
}

LayerMask& IAttackedStatic::allAttackedLayerMask()
{
    static Static<LayerMask> s_AllAttackedLayerMask;
    return *s_AllAttackedLayerMask;
}

void IAttackedStatic::add(IAttacked& target)
{
    // Layers are only ever added, since other targets may still use the layer of one that leaves.
    allAttackedLayerMask() = allAttackedLayerMask() | LayerMask::of(target.object().layer());
    // A revived unit leaves the dead list here. Adding a living one again changes nothing.
    std::erase(deadAttackTargets(), &target);
    auto& living = livingAttackTargets();
    if (std::find(living.begin(), living.end(), &target) == living.end()) living.push_back(&target);
}

void IAttackedStatic::die(IAttacked& target)
{
    // Clearing both lists first keeps a second call from listing the unit twice.
    remove(target);
    deadAttackTargets().push_back(&target);
}

void IAttackedStatic::remove(IAttacked& target)
{
    std::erase(livingAttackTargets(), &target);
    std::erase(deadAttackTargets(), &target);
}

IAttacked* IAttackedStatic::getIAttacked(const Collider& collider)
{
    const SceneObject& object = collider.object();
    if (!allAttackedLayerMask().has(object.layer())) return nullptr;
    // The collider may sit on the target or on a direct child of it; higher ancestors are not
    // searched.
    if (auto* found = object.get<IAttacked>()) return found;
    return object.parent() ? object.parent()->get<IAttacked>() : nullptr;
}

IAttacked* IAttackedStatic::searchNearestTarget(const Vector3& searcherPos, float maxDist,
                                                const IAttacked* excludeTarget,
                                                const std::function<bool(IAttacked&)>& validTargetFunc)
{
    struct Best {
        IAttacked* target = nullptr;
        float distance; // squared
    };
    Best fighter{nullptr, maxDist * maxDist}, thing = fighter; // fighters are preferred to chests and other things
    const auto look = [&](IAttacked* target) {
        if (!target || target == excludeTarget || !target->Targetable()) return;
        const Vector3 way = target->object().position() - searcherPos;
        const float distance = glm::dot(way, way);
        if (distance > maxDist * maxDist) return;
        Best& best = dynamic_cast<IAttacker*>(target) ? fighter : thing;
        // The caller's check runs last, and only for a target that would become the new best of
        // its group.
        if ((best.target && distance >= best.distance) || !validTargetFunc(*target)) return;
        best = {target, distance};
    };
    const auto found = [&] { return fighter.target ? fighter.target : thing.target; };

    if (livingAttackTargets().size() >= CROWD) {
        for (const Ref<Collider>& collider :
             physics().inSphere(searcherPos, std::min(maxDist, NEAR_DISTANCE), allAttackedLayerMask()))
            if (collider && collider->isEnabled()) look(getIAttacked(*collider));
        // In a crowd, the full list is scanned only if nothing was found nearby and `maxDist` goes
        // beyond the near distance.
        if (found() || maxDist <= NEAR_DISTANCE) return found();
    }
    // A copy, so that `validTargetFunc` may change the list during the loop.
    for (const Ref<IAttacked>& target : std::vector(livingAttackTargets())) look(target.get());
    return found();
}

bool IAttackedStatic::isCapsuleInUnitSearchArea(float bodyRadius, float bodyHeight, const Searcher& searcher,
                                                const SearchArea& area)
{
    return isInside({bodyHeight, bodyRadius + searcher.bodyRadius, bodyRadius}, searcher, area);
}

bool IAttackedStatic::isBoxInUnitSearchArea(const Placement& box, const Vector3& boxCenter, const Vector3& boxSize,
                                            const Searcher& searcher, const SearchArea& area)
{
    Vector3 eye = searcher.place.position;
    // Looks from the point of the searcher's body nearest in height to the middle of the box. This
    // matters for a tilted box, where height shifts the local x and z used below.
    eye.y += std::clamp(boxCenter.y - eye.y, 0.0f, searcher.bodyHeight);
    const Vector3 seen = box.pointToLocal(eye);
    const float away = std::hypot(seen.x, seen.z), ax = std::abs(seen.x), az = std::abs(seen.z);
    // Depth and width of the box as seen from the searcher.
    float depth = boxSize.z, width = boxSize.x;
    // Lengths of the lines through the middle of the box, along the view and across it; each ends
    // at whichever pair of sides it meets first. A box 4 wide and 2 deep has depth 2 and width 4
    // from the front, and about 2.83 for both at 45 degrees. Directly above or below there is no
    // direction, so the plain sizes stay.
    if (away > 0.0001f) {
        depth = boxSize.z * ax >= boxSize.x * az ? boxSize.x * away / ax : boxSize.z * away / az;
        width = boxSize.z * az >= boxSize.x * ax ? boxSize.x * away / az : boxSize.z * away / ax;
    }
    return isInside({boxSize.y, depth / 2 + searcher.bodyRadius, width / 2}, searcher, area);
}

Vector3 IAttackedStatic::closestPointOnBody(const Vector3& foot, float bodyRadius, float bodyHeight,
                                            const Vector3& position)
{
    Vector3 way = position - foot;
    const float away = Vector3B::HMagnitude(way);
    // A point within the radius keeps its horizontal place. For a foot at the origin, radius 0.5
    // and height 2, the position (3, 5, 4) gives (0.3, 2, 0.4).
    if (away > bodyRadius) {
        way.x *= bodyRadius / away;
        way.z *= bodyRadius / away;
    }
    way.y = std::clamp(way.y, 0.0f, bodyHeight);
    return foot + way;
}

namespace {

// Removes a single entry, unlike `std::erase`. A unit that is listed twice, for the player's input
// and for its AI, must keep the other entry.
template<class List, class One>
void eraseOne(List& list, const One& one)
{
    if (const auto found = std::find(list.begin(), list.end(), &one); found != list.end()) list.erase(found);
}

}

// Does not look for an earlier entry, so each call needs its own `dropAim`.
void IAttackedStatic::takeAim(IAttacked& target, IAttacker& attacker)
{
    target.TargetByList().push_back(&attacker);
    target.RefererList().push_back(&attacker);
}

void IAttackedStatic::dropAim(IAttacked& target, IAttacker& attacker)
{
    eraseOne(target.TargetByList(), attacker);
    leaveReferers(target, attacker);
}

void IAttackedStatic::leaveReferers(IAttacked& target, IAttackedReferer& referer)
{
    eraseOne(target.RefererList(), referer);
}

void IAttackedStatic::notifyReplaceTarget(IAttacked& oldTarget, IAttacked& newTarget)
{
    // A copy, because `replaceTarget` may take the referer off this list. One that is listed twice
    // is told twice.
    const IAttacked::Referers referers = oldTarget.RefererList();
    for (size_t i = referers.size(); i-- > 0;)
        if (referers[i]) referers[i]->replaceTarget(&oldTarget, &newTarget);
}

void IAttackedStatic::notifyTargetLost(IAttacked& lostTarget)
{
    // The list is emptied before anyone is told, so referers that remove themselves meanwhile do
    // not disturb the loop. `TargetByList` stays filled until all have been told.
    const IAttacked::Referers referers = std::exchange(lostTarget.RefererList(), {});
    for (const Ref<IAttackedReferer>& referer : referers)
        if (referer) referer->onTargetLost(&lostTarget);
    // Drops whatever was added again during the calls.
    lostTarget.RefererList().clear();
    lostTarget.TargetByList().clear();
}

SceneObject* IAttackedStatic::InstantiateDamageText(SceneObject* prefab, const Vector3& textPosition,
                                                    float randomRadius, const Quaternion& rotation, DamageResult result,
                                                    bool, int sortingOrder, float removeDelay)
{
    if (!prefab) return nullptr;
    const Camera* camera = Camera::main();
    // The random offset runs along the camera's right, so texts spread sideways on the screen;
    // without a camera the world's right is used.
    const Vector3 aside = camera ? camera->object().rotation() * RIGHT : RIGHT;
    SceneObject& made =
        SceneObject::copy(*prefab, textPosition + aside * chance().real(-randomRadius, randomRadius), rotation);
    if (auto* text = made.getFirstBelow<DamageText>()) text->SetDamage(result, sortingOrder);
    if (auto* canvas = made.getFirstBelow<UICanvas>()) canvas->setOrder(sortingOrder);
    // The returned object is already due for removal, so the plain pointer must not be kept longer
    // than `removeDelay`.
    made.destroy(double(removeDelay));
    return &made;
}
