#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <vector>

// Solid things as plain geometry: what a map is made of when only its shape counts.
struct Solids {
    struct Block {
        Vector3 center;
        Vector3 halfSize;
        Quaternion rotation;
    };

    // Three indices for each triangle. Its corners run clockwise for someone who sees its front.
    std::vector<Vector3> vertices;
    std::vector<uint32_t> indices;
    std::vector<Block> blocks;

    void addTriangle(const Vector3& a, const Vector3& b, const Vector3& c)
    {
        for (const Vector3& corner : {a, b, c}) {
            indices.push_back(static_cast<uint32_t>(vertices.size()));
            vertices.push_back(corner);
        }
    }
};
