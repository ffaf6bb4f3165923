#pragma once
#include "engine/math/placement.h"
#include "engine/object/asset.h"
#include "engine/physics/convex.h"

#include <cstdint>
#include <memory>
#include <vector>

class btBvhTriangleMeshShape;

// Triangles that things can touch, sorted for fast searches. Shared by all colliders that use it.
class TriangleMesh : public Asset {
public:
    TriangleMesh();
    // Three indices for each triangle; the order of its corners does not matter.
    TriangleMesh(std::vector<Vector3> vertices, std::vector<uint32_t> indices);
    ~TriangleMesh() override;

    const Box& bounds() const { return m_Bounds; }
    const std::vector<Vector3>& vertices() const { return m_Vertices; }
    const std::vector<uint32_t>& indices() const { return m_Indices; }

    // Adds the triangles near `region`, which is a box in the world, for a mesh that stands at `placement`.
    void collect(const Box& region, const Placement& placement, std::vector<Convex>& triangles) const;

    btBvhTriangleMeshShape* shape() const { return m_Shape.get(); }

private:
    struct Arrays;

    std::vector<Vector3> m_Vertices;
    std::vector<uint32_t> m_Indices;
    Box m_Bounds;
    std::unique_ptr<Arrays> m_Arrays;
    std::unique_ptr<btBvhTriangleMeshShape> m_Shape;

    DESCRIBED_ASSET(TriangleMesh, Asset)
};
