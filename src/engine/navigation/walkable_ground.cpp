/*
 * Finds places and ways on a ground loaded from bytes. `load` gives the mesh a copy of the bytes,
 * prepares the query and numbers the connected islands. After that `nearest`, `path` and `isCut`
 * all begin with `find`, which hands the polygons in a box to `Search` and gets back the nearest
 * place. The query keeps working memory between calls, so even the const methods share state
 * within one ground.
 */
#include "engine/navigation/walkable_ground.h"

#include "engine/math/numbers.h"

#include <algorithm>
#include <glm/common.hpp>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

// How far the ends of a way may lie off the ground: units jump, get pushed, stand at edges.
static constexpr Vector3 END_REACH{4, 8, 4};
static constexpr int MOST_POLYGONS = 1024;
static constexpr int MOST_CORNERS = 256;

// Polygon 0 means nothing was found, and the infinite distance lets the first fitting polygon win.
struct WalkableGround::Place {
    dtPolyRef polygon = 0;
    Vector3 point{0, 0, 0};
    float square = std::numeric_limits<float>::infinity(); // of the distance
};

// Measures every polygon near a position. The library's own search favours what lies right below.
struct WalkableGround::Search : dtPolyQuery {
    const WalkableGround& ground;
    Vector3 position;
    Vector3 reach;
    int island;
    Place best;

    Search(const WalkableGround& ground, const Vector3& position, const Vector3& reach, int island)
        : ground(ground), position(position), reach(reach), island(island)
    {
    }

    // The library calls this with batches of polygons, so `best` has to last from one call to the
    // next.
    void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override
    {
        for (int i = 0; i < count; ++i) {
            if (island >= 0 && ground.m_Islands[ground.m_Mesh->decodePolyIdPoly(polygons[i])] != island) continue;
            Place place{polygons[i]};
            bool isAbove = false;
            ground.m_Query->closestPointOnPoly(polygons[i], &position.x, &place.point.x, &isAbove);
            Vector3 way = place.point - position;
            place.square = glm::dot(way, way);
            // Height and level distance are judged apart, so the reach is an upright cylinder:
            // with 4, 8, 4 a point 3 aside on both level axes is too far, as 18 exceeds 16.
            if (place.square >= best.square || std::abs(way.y) > reach.y) continue;
            if (way.x * way.x + way.z * way.z <= reach.x * reach.x) best = place;
        }
    }
};

WalkableGround::WalkableGround()
    : m_Mesh(dtAllocNavMesh(), dtFreeNavMesh), m_Query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery)
{
}

WalkableGround::~WalkableGround() = default;

std::unique_ptr<WalkableGround> WalkableGround::load(std::span<const uint8_t> data)
{
    if (data.size() < sizeof(dtMeshHeader)) return nullptr;
    std::unique_ptr<WalkableGround> ground(new WalkableGround);
    // The mesh keeps this memory and frees it with dtFree, so it has to come from dtAlloc. Only
    // when the mesh's `init` fails is it still ours to free.
    auto* copy = static_cast<unsigned char*>(dtAlloc(data.size(), DT_ALLOC_PERM));
    std::copy(data.begin(), data.end(), copy);
    if (dtStatusFailed(ground->m_Mesh->init(copy, static_cast<int>(data.size()), DT_TILE_FREE_DATA))) {
        dtFree(copy);
        return nullptr;
    }
    const dtMeshHeader& header = *std::as_const(*ground->m_Mesh).getTile(0)->header;
    ground->m_Lowest = {header.bmin[0], header.bmin[1], header.bmin[2]};
    ground->m_Highest = {header.bmax[0], header.bmax[1], header.bmax[2]};
    // Four search nodes for each polygon, at least 64; 65535 is the most the query accepts.
    int nodes = std::clamp(header.polyCount * 4, 64, 65535);
    if (dtStatusFailed(ground->m_Query->init(ground->m_Mesh.get(), nodes))) return nullptr;
    ground->markIslands();
    return ground;
}

// Floods over the links from each polygon without a number and numbers the island after that
// polygon: with 0, 1, 2 linked and 3, 4 linked, the list is 0, 0, 0, 3, 3.
void WalkableGround::markIslands()
{
    const dtMeshTile& tile = *std::as_const(*m_Mesh).getTile(0);
    dtPolyRef base = m_Mesh->getPolyRefBase(&tile);
    m_Islands.assign(tile.header->polyCount, -1);
    std::vector<int> open;
    for (int first = 0; first < tile.header->polyCount; ++first) {
        if (m_Islands[first] >= 0) continue;
        m_Islands[first] = first;
        open.push_back(first);
        while (!open.empty()) {
            const dtPoly& polygon = tile.polys[open.back()];
            open.pop_back();
            for (unsigned int link = polygon.firstLink; link != DT_NULL_LINK; link = tile.links[link].next) {
                // With a single tile, the reference less the base is the polygon's index.
                int next = static_cast<int>(tile.links[link].ref - base);
                if (m_Islands[next] >= 0) continue;
                m_Islands[next] = first;
                open.push_back(next);
            }
        }
    }
}

static dtQueryFilter filterFor(int areas)
{
    dtQueryFilter filter;
    filter.setIncludeFlags(static_cast<unsigned short>(areas));
    return filter;
}

WalkableGround::Place WalkableGround::find(const Vector3& position, const Vector3& reach, int areas, int island) const
{
    Search search(*this, position, reach, island);
    // Any reach is fine, but the library walks through the whole box.
    Vector3 lowest = glm::max(position - reach, m_Lowest - 1.0f),
            highest = glm::min(position + reach, m_Highest + 1.0f);
    if (lowest.x > highest.x || lowest.y > highest.y || lowest.z > highest.z) return search.best;
    // The box was cut to the map, so its middle may differ from the position; `Search` still
    // measures from the position itself.
    Vector3 center = (lowest + highest) * 0.5f, half = (highest - lowest) * 0.5f;
    dtQueryFilter filter = filterFor(areas);
    m_Query->queryPolygons(&center.x, &half.x, &filter, &search);
    return search.best;
}

bool WalkableGround::nearest(const Vector3& position, float reach, Vector3& found, int areas) const
{
    Place place = find(position, Vector3(reach), areas);
    if (!place.polygon || place.square > reach * reach) return false;
    found = place.point;
    return true;
}

bool WalkableGround::path(const Vector3& from, const Vector3& to, std::vector<Vector3>& corners, int areas) const
{
    corners.clear();
    Place start = find(from, END_REACH, areas), goal = find(to, END_REACH, areas);
    if (!start.polygon || !goal.polygon) return false;

    int island = m_Islands[m_Mesh->decodePolyIdPoly(start.polygon)];
    if (m_Islands[m_Mesh->decodePolyIdPoly(goal.polygon)] != island) {
        // In growing boxes: the shore is near as a rule, and the whole map is large.
        Vector3 target = goal.point;
        // Doubled before use, so the first box reaches 8. A hit farther than the reach is not
        // taken, since a nearer point may lie outside the box. The start's own polygon is on the
        // island, so the loop ends.
        float reach = 4;
        do {
            reach *= 2;
            goal = find(target, Vector3(reach), areas, island);
        } while (!goal.polygon || goal.square > reach * reach);
    }

    dtPolyRef polygons[MOST_POLYGONS];
    int count = 0;
    dtQueryFilter filter = filterFor(areas);
    m_Query->findPath(start.polygon, goal.polygon, &start.point.x, &goal.point.x, &filter, polygons, &count,
                      MOST_POLYGONS);
    if (count == 0) return false;
    Vector3 end = goal.point;
    // The search stopped short of the goal, so the way ends at the point of the last polygon
    // nearest to it.
    if (polygons[count - 1] != goal.polygon)
        m_Query->closestPointOnPoly(polygons[count - 1], &goal.point.x, &end.x, nullptr);

    corners.resize(MOST_CORNERS);
    m_Query->findStraightPath(&start.point.x, &end.x, polygons, count, &corners[0].x, nullptr, nullptr, &count,
                              MOST_CORNERS);
    corners.resize(count);
    return count > 0;
}

bool WalkableGround::isCut(const Vector3& from, const Vector3& to, Vector3& stop, Vector3& back, int areas) const
{
    dtQueryFilter filter = filterFor(areas);
    Place start = find(from, END_REACH, areas);
    if (!start.polygon) return false;
    const Vector3 edge = start.point;
    // For a start exactly on an edge the search may fail or follow the edge. Then it is repeated from both sides of
    // it.
    for (float aside : {0.0f, 0.02f, -0.02f}) {
        // Only later rounds read `back`, so it is the one from the round before and not the
        // caller's.
        if (aside != 0)
            start = find(edge + (back != Vector3(0) ? back : normalized(glm::cross(UP, to - edge))) * aside, END_REACH,
                         areas);
        dtPolyRef polygons[MOST_POLYGONS];
        dtRaycastHit hit{};
        hit.path = polygons;
        hit.maxPath = MOST_POLYGONS;
        m_Query->raycast(start.polygon, &start.point.x, &to.x, &filter, 0, &hit);
        // A `t` above 1 means the goal was reached; no path at all means the search failed. Both
        // count as not cut.
        if (hit.pathCount == 0 || hit.t > 1) return false;
        stop = start.point + (to - start.point) * hit.t;
        // The ray runs level, so the height is taken from the polygon where it stopped.
        m_Query->closestPointOnPoly(polygons[hit.pathCount - 1], &stop.x, &stop.x, nullptr);
        back = {hit.hitNormal[0], 0, hit.hitNormal[2]};
        // A hit right at the start or without a direction is tried again; the third try's result
        // stands as it is.
        if (hit.t > 1e-4f && back != Vector3(0)) break;
    }
    return true;
}
