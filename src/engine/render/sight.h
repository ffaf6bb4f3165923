#pragma once
#include "engine/math/layer_mask.h"
#include "engine/math/vector.h"

#include <bitset>

class Mesh;

// Somebody whom the eye never loses behind a wall: what stands before him gives way in a soft oval. What lies lower
// than his feet stays, and so do things that bones move. In meshes without a texture, parts whose texture place has an
// x of 1 stay, too, such as the steep sides of a hill.
struct Sight {
    static constexpr int PLACES = 5; // from two metres beside him on one side to the other

    Vector3 feet{0, 0, 0};
    float height = 2.6f;
    float radius = 0; // of the oval round his middle, to each side; 0: nothing gives way
    LayerMask through = LayerMask::all();
    std::bitset<PLACES> hidden; // what would be hidden if nothing gave way; known after each picture

    Vector3 middle() const { return feet + Vector3(0, height / 2, 0); }
    // Whether a part of the mesh gives way before this eye. Leaving out some of it costs time, so few should. What is
    // nearer than `nearest` is not drawn.
    bool isBehind(Mesh& mesh, int part, const Matrix4& world, const Vector3& eye, float nearest);
};
