#pragma once
#include "engine/math/vector.h"

// How a unit may move while it uses a skill.
struct StrafeTurnLimit {
    static constexpr Vector3 UNLIMITED_VECTOR3{9.2233715e18f, 9.2233715e18f, 9.2233715e18f};

    bool allowStrafe = false;
    Vector3 strafeVelocityLimit{0, 0, 0}; // along the unit's axes
    Vector3 turningLimit{0, 0, 0};        // degrees a second
    bool turningToTarget = false;
    bool lowerLayerEnable = false; // the legs walk while the arms go on

    void reset() { *this = {}; }
};
