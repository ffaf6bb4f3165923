/*
 * Notes floor contacts in isGround and leaveAreaCheck; UnitMovement::onAfterCharacterMove() counts
 * the moves since then and ends the standing.
 */
#include "game/battle/units/unit_floor_detect.h"

#include "engine/physics/collider.h"
#include "game/battle/effects/foot_dust_area.h"

DESCRIBE(UnitFloorDetect) { FIELDS(floorLayerMask); }

void UnitFloorDetect::onHitFloor()
{
    isGround = true;
    leaveAreaCheck = -1;
}

void UnitFloorDetect::contactGoesOn(const Contact& contact)
{
    if (!contact.isSolid) touched(contact.other);
}

void UnitFloorDetect::touched(const Collider& other)
{
    if (!floorLayerMask.has(other.object().layer())) return;
    const auto* area = other.object().get<FootDustArea>();
    if (!area) return onHitFloor();
    const bool isFirstTouch = leaveAreaCheck >= 0;
    // The first contact after a counted move replaces the state; further ones can only add ground.
    // So floor beside a space area counts in either order.
    isGround = (!isFirstTouch && isGround) || !area->spaceGround;
    leaveAreaCheck = -1;
}
