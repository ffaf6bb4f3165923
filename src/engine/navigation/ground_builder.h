#pragma once
#include "engine/math/triangles.h"

// Who shall walk on the ground that is built.
struct GroundWalker {
    float radius = 1;
    float height = 2;
    float stepHeight = 0.4f;
    float slope = 50; // degrees
};

// Works out where one can walk on and among scenery; WalkableGround loads the answer. Takes seconds on a large map and
// gives nothing when there is no room to walk.
std::vector<uint8_t> buildWalkableGround(const Triangles& scenery, const GroundWalker& walker = {});
