#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <vector>

// Plain surfaces. Three indices for each triangle; its corners may go round either way.
struct Triangles {
    std::vector<Vector3> positions;
    std::vector<uint32_t> indices;

    void add(const Vector3& a, const Vector3& b, const Vector3& c)
    {
        for (const Vector3& corner : {a, b, c}) {
            indices.push_back(static_cast<uint32_t>(positions.size()));
            positions.push_back(corner);
        }
    }
};

// An asset that is made of triangles, whatever else it may be.
class ITriangleSource {
public:
    virtual ~ITriangleSource() = default;
    virtual const std::vector<Vector3>& positions() const = 0;
    virtual const std::vector<uint32_t>& triangles() const = 0;
};

// A component that stands on a map for good, so that units walk on it and around it.
class IScenery {
public:
    virtual ~IScenery() = default;
    // Adds its surface as it stands in the world, if it really stands there for good.
    virtual void addSurface(Triangles& triangles) const = 0;
};
