#pragma once
#include "engine/math/vector.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class dtNavMesh;
class dtNavMeshQuery;

// Where units can walk on a map: finds the nearest place on it and ways across it.
class WalkableGround {
public:
    static constexpr int ALL_AREAS = -1;

    // As made by buildWalkableGround(); none when the data is not that.
    static std::unique_ptr<WalkableGround> load(std::span<const uint8_t> data);
    ~WalkableGround();

    // The nearest walkable point no further than `reach` in a straight line.
    bool nearest(const Vector3& position, float reach, Vector3& found, int areas = ALL_AREAS) const;
    // The corners of the shortest way, both ends included. The ends may lie a bit off the ground. Where the goal can't
    // be reached the way leads to the reachable point nearest to it, and counts as found.
    bool path(const Vector3& from, const Vector3& to, std::vector<Vector3>& corners, int areas = ALL_AREAS) const;
    // Whether the ground ends on the straight way there. Then `stop` is the last point on it, and `back` points level
    // away from the edge.
    bool isCut(const Vector3& from, const Vector3& to, Vector3& stop, Vector3& back, int areas = ALL_AREAS) const;

private:
    struct Place;
    struct Search;
    WalkableGround();
    void markIslands();
    Place find(const Vector3& position, const Vector3& reach, int areas, int island = -1) const;

    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> m_Mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> m_Query;
    std::vector<int> m_Islands; // which connected piece of ground each polygon belongs to
    Vector3 m_Lowest{0, 0, 0};
    Vector3 m_Highest{0, 0, 0};
};
