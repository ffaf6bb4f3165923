#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/component.h"
#include "engine/physics/contact.h"
#include "game/tables/units/unit_enums.h"

// Feels the ground under a unit. It keeps believing in it for two moves without a touch, so that steps and seams don't
// count as flight.
class UnitFloorDetect : public Component, public IMoveHandler, public IContactHandler {
public:
    static constexpr int MOVES_WITHOUT_FLOOR = 2;

    TerrainMask curTerrainType() const { return isGround ? TerrainMask::ALL_LANDS : TerrainMask::AIR; }
    void onHitFloor();

    bool isGround = false;
    int leaveAreaCheck = 0; // moves since the last touch, -1 right after one

protected:
    void moveTouched(CharacterController&, Collider& other) override { touched(other); }
    void contactGoesOn(const Contact& contact) override;

private:
    void touched(const Collider& other);

    LayerMask floorLayerMask;

    DESCRIBED(UnitFloorDetect, Component)
};
