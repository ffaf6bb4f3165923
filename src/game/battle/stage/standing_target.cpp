/*
 * Keeps the target registered with IAttackedStatic from its start to its destruction and answers
 * questions of searching and aiming from its colliders.
 */
#include "game/battle/stage/standing_target.h"

#include "engine/object/scene_object.h"
#include "engine/physics/colliders.h"
#include "game/battle/attack/attacked_static.h"

DESCRIBE(StandingTarget) {}

void StandingTarget::started() { IAttackedStatic::add(*this); }

void StandingTarget::destroyed()
{
    // Leaves the list before the loss is reported, so that a search made in response no longer
    // finds it.
    IAttackedStatic::remove(*this);
    IAttackedStatic::notifyTargetLost(*this);
}

Vector3 StandingTarget::getAimPosition(const Vector3&) const { return object().position(); }

bool StandingTarget::inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const
{
    const Placement& place = object().world();
    // A box takes precedence over a capsule. With neither, no area search finds the target.
    if (const auto* box = get<BoxCollider>())
        return IAttackedStatic::isBoxInUnitSearchArea(place, place.pointToWorld(box->center()), box->size(), searcher,
                                                      area);
    const auto* capsule = get<CapsuleCollider>();
    return capsule && IAttackedStatic::isCapsuleInUnitSearchArea(capsule->radius(), capsule->height(), searcher, area);
}

Vector3 StandingTarget::ClosestPointOnBounds(const Vector3& position) const
{
    const auto* body = get<Collider>();
    // Without a collider the target counts as a single point.
    return body ? body->nearestPointOnBounds(position) : object().position();
}
