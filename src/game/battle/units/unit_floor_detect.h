#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/component.h"
#include "engine/physics/contact.h"
#include "game/tables/units/unit_enums.h"

// Tells whether a unit stands on the ground. Two moves without contact still count as standing, so that steps and gaps
// don't make it fall.
class UnitFloorDetect : public Component, public IMoveHandler, public IContactHandler {
public:
    static constexpr int MOVES_WITHOUT_FLOOR = 2;

    TerrainMask curTerrainType() const { return isGround ? TerrainMask::ALL_LANDS : TerrainMask::AIR; }
    void onHitFloor();

    bool isGround = false;
    int leaveAreaCheck = 0; // moves since the last contact; -1 right after it

protected:
    void moveTouched(CharacterController&, Collider& other) override { touched(other); }
    void contactGoesOn(const Contact& contact) override;

private:
    void touched(const Collider& other);

    LayerMask floorLayerMask;

    DESCRIBED(UnitFloorDetect, Component)
};
