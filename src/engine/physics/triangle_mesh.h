#pragma once
#include "engine/math/placement.h"
#include "engine/math/triangles.h"
#include "engine/physics/convex.h"
#include "engine/reflect/ref.h"

#include <cstdint>
#include <memory>
#include <vector>

class btBvhTriangleMeshShape;

// Triangles that things can touch, sorted for fast searches. Shared by all colliders that use it.
class TriangleMesh : public std::enable_shared_from_this<TriangleMesh> {
public:
    explicit TriangleMesh(Triangles triangles);
    ~TriangleMesh();
    // The one for this asset, sorted when the first collider asks.
    static std::shared_ptr<const TriangleMesh> of(const Ref<const ITriangleSource>& source);

    const Box& bounds() const { return m_Bounds; }
    const Triangles& triangles() const { return m_Triangles; }

    // Adds the triangles near `region`, which is a box in the world, for a mesh that stands at `placement`.
    void collect(const Box& region, const Placement& placement, std::vector<Convex>& triangles) const;

    btBvhTriangleMeshShape* shape() const { return m_Shape.get(); }

private:
    struct Arrays;

    Triangles m_Triangles;
    Box m_Bounds;
    std::unique_ptr<Arrays> m_Arrays;
    std::unique_ptr<btBvhTriangleMeshShape> m_Shape;
};
