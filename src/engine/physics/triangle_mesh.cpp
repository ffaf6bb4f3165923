/*
 * Holds a triangle list together with a Bullet search tree over it, and hands out the triangles
 * near a region as solids in the world. The constructor cleans the indices first, since the bounds
 * and the tree are built from what is left. Bullet reads the mesh's own arrays in place, so these
 * must not change afterwards.
 */
#include "engine/physics/triangle_mesh.h"

#include "engine/physics/bullet.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>
#include <algorithm>
#include <unordered_map>

struct TriangleMesh::Arrays : btTriangleIndexVertexArray {
    using btTriangleIndexVertexArray::btTriangleIndexVertexArray;
};

std::shared_ptr<const TriangleMesh> TriangleMesh::of(const Ref<const ITriangleSource>& source)
{
    // Weak pointers, so this table keeps no mesh alive: it goes when its last user lets go.
    static std::unordered_map<uint32_t, std::weak_ptr<const TriangleMesh>> known;
    static const auto empty = std::make_shared<const TriangleMesh>(Triangles());
    if (!source) return empty;
    std::weak_ptr<const TriangleMesh>& held = known[source.instance()];
    std::shared_ptr<const TriangleMesh> mesh = held.lock();
    if (mesh) return mesh;
    held = mesh = std::make_shared<const TriangleMesh>(Triangles{source->positions(), source->triangles()});
    // Clears out entries of meshes that are gone. The new one survives because `mesh` already
    // holds it.
    std::erase_if(known, [](const auto& entry) { return entry.second.expired(); });
    return mesh;
}

TriangleMesh::TriangleMesh(Triangles triangles) : m_Triangles(std::move(triangles))
{
    std::vector<Vector3>& positions = m_Triangles.positions;
    std::vector<uint32_t>& indices = m_Triangles.indices;
    size_t kept = 0;
    // Moves the valid triangles to the front and drops an unfinished one at the end. With 4
    // positions, 0 1 2, 1 2 9, 1 2 3, 1 becomes 0 1 2, 1 2 3.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t* corners = &indices[i];
        if (std::max({corners[0], corners[1], corners[2]}) >= positions.size()) continue;
        std::copy_n(corners, 3, &indices[kept]);
        kept += 3;
    }
    indices.resize(kept);
    // Without triangles there is no shape: shape() gives null and collect() adds nothing.
    if (indices.empty()) return;

    Vector3 lowest = positions[indices[0]], highest = lowest;
    for (uint32_t index : indices) {
        lowest = glm::min(lowest, positions[index]);
        highest = glm::max(highest, positions[index]);
    }
    m_Bounds = Box::between(lowest, highest);
    m_Arrays = std::make_unique<Arrays>(static_cast<int>(indices.size() / 3), reinterpret_cast<int*>(indices.data()),
                                        static_cast<int>(3 * sizeof(uint32_t)), static_cast<int>(positions.size()),
                                        &positions[0].x, static_cast<int>(sizeof(Vector3)));
    m_Shape = std::make_unique<btBvhTriangleMeshShape>(m_Arrays.get(), true);
}

TriangleMesh::~TriangleMesh() = default;

void TriangleMesh::collect(const Box& region, const Placement& placement, std::vector<Convex>& triangles) const
{
    if (!m_Shape) return;

    struct Collector : btTriangleCallback {
        const Box& region;
        const Placement& placement;
        std::vector<Convex>& triangles;

        Collector(const Box& region, const Placement& placement, std::vector<Convex>& triangles)
            : region(region), placement(placement), triangles(triangles)
        {
        }
        void processTriangle(btVector3* corners, int, int) override
        {
            Convex triangle = Convex::triangle(placement.pointToWorld(fromBullet(corners[0])),
                                               placement.pointToWorld(fromBullet(corners[1])),
                                               placement.pointToWorld(fromBullet(corners[2])));
            const Vector3(&points)[3] = triangle.points;
            // One squeezed to a line has no surface; its neighbours share its sides.
            if (glm::cross(points[1] - points[0], points[2] - points[0]) == Vector3(0)) return;
            // The box searched in the mesh's frame can be larger than the region, so each triangle
            // is checked again in the world.
            if (region.touches(triangle.bounds())) triangles.push_back(triangle);
        }
    };
    Collector collector(region, placement, triangles);
    // Builds the box around the region as the mesh sees it, by adding up the absolute images of
    // its three half sides. Extents (1, 1, 1) turned by 45 degrees about y give about (1.41, 1,
    // 1.41).
    Vector3 center = placement.pointToLocal(region.center), reach{0, 0, 0};
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 side = region.center;
        side[axis] += region.extents[axis];
        reach += glm::abs(placement.pointToLocal(side) - center);
    }
    m_Shape->processAllTriangles(&collector, toBullet(center - reach), toBullet(center + reach));
}
