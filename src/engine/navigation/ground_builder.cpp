/*
 * Turns loose triangles into the bytes of a Detour mesh. `buildWalkableGround` marks the triangles
 * gentle enough to stand on, draws them into a field of columns with Recast, and lets `Filler` put
 * matter into closed solids. Then it narrows the field by what the walker needs and traces the
 * rest into polygons. Each stage works on the result of the one before, so their order is fixed.
 */
#include "engine/navigation/ground_builder.h"

#include "engine/math/numbers.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <numeric>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>
#include <tuple>

static constexpr float CELL = 0.25f;
static constexpr float CELL_HEIGHT = 0.1f;
static constexpr float SMALLEST_PIECE = 4; // square units; what is smaller is the top of a post

template<class T, void (*FREE)(T*)>
struct Freed {
    void operator()(T* object) const { FREE(object); }
};
template<class T, void (*FREE)(T*)>
using Held = std::unique_ptr<T, Freed<T, FREE>>;

// Fills closed solids with matter. Their surface alone would leave rooms inside that count as walkable.
class Filler {
public:
    // Works on copies, because welding rewrites the indices. Joining comes second, as it links
    // triangles through the corner indices they share.
    explicit Filler(const Triangles& scenery) : m_Positions(scenery.positions), m_Indices(scenery.indices)
    {
        weld();
        join();
    }

    void fill(rcHeightfield& field, rcContext& context)
    {
        // Keyed by the root corner of each connected piece, with the first index of each of its
        // triangles. Open pieces such as a sheet of terrain are left out, since they have no
        // inside.
        std::map<size_t, std::vector<size_t>> solids;
        for (size_t i = 0; i < m_Indices.size(); i += 3) solids[find(m_Indices[i])].push_back(i);
        for (const auto& [root, triangles] : solids)
            if (isClosed(triangles)) fillSolid(triangles, field, context);
    }

private:
    // Corners at the same place become one, since drawn meshes keep one for each triangle.
    void weld()
    {
        auto isLess = [](const Vector3& a, const Vector3& b) {
            return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z);
        };
        // Only exactly equal places match; corners a hair apart stay separate, and a solid with
        // such a seam counts as open.
        std::map<Vector3, uint32_t, decltype(isLess)> known(isLess);
        for (uint32_t& index : m_Indices) index = known.try_emplace(m_Positions[index], index).first->second;
    }
    void join()
    {
        m_Parents.resize(m_Positions.size());
        std::iota(m_Parents.begin(), m_Parents.end(), 0);
        for (size_t i = 0; i < m_Indices.size(); i += 3) {
            m_Parents[find(m_Indices[i])] = find(m_Indices[i + 1]);
            m_Parents[find(m_Indices[i])] = find(m_Indices[i + 2]);
        }
    }
    // Points each corner it passes at its grandparent, which shortens the way for later calls.
    size_t find(size_t corner)
    {
        while (m_Parents[corner] != corner) corner = m_Parents[corner] = m_Parents[m_Parents[corner]];
        return corner;
    }
    // Every edge has a triangle on both sides.
    bool isClosed(const std::vector<size_t>& triangles) const
    {
        // An even count is asked for rather than two, because solids touching along an edge give
        // it four triangles. Sorting the two corners makes both directions the same edge.
        std::map<std::pair<uint32_t, uint32_t>, int> edges;
        for (size_t triangle : triangles)
            for (size_t i = 0; i < 3; ++i)
                ++edges[std::minmax(m_Indices[triangle + i], m_Indices[triangle + (i + 1) % 3])];
        return std::all_of(edges.begin(), edges.end(), [](const auto& edge) { return edge.second % 2 == 0; });
    }
    // A line straight up enters the solid at every odd surface and leaves it at every even one.
    void fillSolid(const std::vector<size_t>& triangles, rcHeightfield& field, rcContext& context) const
    {
        std::map<std::pair<int, int>, std::vector<float>> columns;
        for (size_t triangle : triangles) cross(triangle, field, columns);
        for (auto& [place, heights] : columns) {
            std::sort(heights.begin(), heights.end());
            // Takes heights in pairs: 0, 1, 3, 4 fill 0 to 1 and 3 to 4, and the room from 1 to 3
            // stays open. A last height without a partner is ignored.
            for (size_t i = 0; i + 1 < heights.size(); i += 2) {
                int from = static_cast<int>((heights[i] - field.bmin[1]) / field.ch);
                int to = std::min(static_cast<int>((heights[i + 1] - field.bmin[1]) / field.ch), RC_SPAN_MAX_HEIGHT);
                // The matter itself can't be walked on. Where its top is within one step of the
                // drawn surface, merging keeps the surface's area, so the top of a solid stays
                // walkable.
                if (to > from)
                    rcAddSpan(&context, field, place.first, place.second, static_cast<unsigned short>(from),
                              static_cast<unsigned short>(to), RC_NULL_AREA, 1);
            }
        }
    }
    void cross(size_t triangle, const rcHeightfield& field,
               std::map<std::pair<int, int>, std::vector<float>>& columns) const
    {
        const Vector3 &a = m_Positions[m_Indices[triangle]], &b = m_Positions[m_Indices[triangle + 1]],
                      &c = m_Positions[m_Indices[triangle + 2]];
        // Twice the area seen from above, signed by the winding. Zero is an upright triangle,
        // which a line straight up doesn't cross.
        float area = (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x);
        if (area == 0) return;
        // A little beside the middle of the cells, where edges of authored objects often lie.
        constexpr float X = 0.4987f, Z = 0.5019f;
        auto cell = [&](float place, int axis) { return static_cast<int>((place - field.bmin[axis]) / field.cs); };
        // Only the upper end needs a limit, as the field begins at the lowest corner of the
        // scenery. In a field of 40 cells a corner 10 units along gives cell 40, one past the
        // last.
        for (int z = cell(std::min({a.z, b.z, c.z}), 2);
             z <= std::min(cell(std::max({a.z, b.z, c.z}), 2), field.height - 1); ++z) {
            for (int x = cell(std::min({a.x, b.x, c.x}), 0);
                 x <= std::min(cell(std::max({a.x, b.x, c.x}), 0), field.width - 1); ++x) {
                float px = field.bmin[0] + (static_cast<float>(x) + X) * field.cs - a.x;
                float pz = field.bmin[2] + (static_cast<float>(z) + Z) * field.cs - a.z;
                // The shares of b and c in the point; dividing by the signed area makes them right
                // for either winding. With shares 0.25 and 0.5 and heights 0, 2 and 4 the surface
                // is at 2.5.
                float v = (px * (c.z - a.z) - pz * (c.x - a.x)) / area,
                      w = (pz * (b.x - a.x) - px * (b.z - a.z)) / area;
                if (v >= 0 && w >= 0 && v + w <= 1) columns[{x, z}].push_back(a.y + v * (b.y - a.y) + w * (c.y - a.y));
            }
        }
    }

    std::vector<Vector3> m_Positions;
    std::vector<uint32_t> m_Indices;
    std::vector<size_t> m_Parents;
};

// Drawn meshes are seen from both sides, so a triangle's front tells nothing.
static std::vector<unsigned char> walkableAreas(const Triangles& scenery, float slope)
{
    std::vector<unsigned char> areas;
    // The upward part of a unit normal is the cosine of the slope: at 50 degrees the limit is
    // about 0.64, so 45 degrees with 0.71 passes. A triangle without area has a zero normal and
    // fails.
    float gentlest = std::cos(slope * DEGREES_TO_RADIANS);
    for (size_t i = 0; i < scenery.indices.size(); i += 3) {
        const Vector3& corner = scenery.positions[scenery.indices[i]];
        Vector3 one = scenery.positions[scenery.indices[i + 1]] - corner,
                other = scenery.positions[scenery.indices[i + 2]] - corner;
        bool isWalkable = std::abs(normalized(glm::cross(one, other)).y) >= gentlest;
        areas.push_back(isWalkable ? RC_WALKABLE_AREA : RC_NULL_AREA);
    }
    return areas;
}

std::vector<uint8_t> buildWalkableGround(const Triangles& scenery, const GroundWalker& walker)
{
    if (scenery.indices.empty()) return {};
    const float* vertices = &scenery.positions[0].x;
    const int* indices = reinterpret_cast<const int*>(scenery.indices.data());
    int vertexCount = static_cast<int>(scenery.positions.size()),
        triangles = static_cast<int>(scenery.indices.size() / 3);

    rcContext context(false);
    float lowest[3], highest[3];
    rcCalcBounds(vertices, vertexCount, lowest, highest);
    highest[1] += walker.height;
    int width = 0, depth = 0;
    rcCalcGridSize(lowest, highest, CELL, &width, &depth);
    Held<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    if (!rcCreateHeightfield(&context, *field, width, depth, lowest, highest, CELL, CELL_HEIGHT)) return {};

    // In cells: by default a step is 4 and the room overhead 20. Room is rounded up, so a gap
    // slightly too low doesn't count.
    int climb = roundToInt(walker.stepHeight / CELL_HEIGHT),
        room = static_cast<int>(std::ceil(walker.height / CELL_HEIGHT));
    std::vector<unsigned char> areas = walkableAreas(scenery, walker.slope);
    rcRasterizeTriangles(&context, vertices, vertexCount, indices, areas.data(), triangles, *field, climb);
    // Before the filters, which judge the gap above each span; otherwise floors inside hollow
    // solids would still have room.
    Filler(scenery).fill(*field, context);
    // Low obstacles such as kerbs become walkable first; then spans beside a drop deeper than a
    // step and spans with too little room above lose that.
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, room, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, room, *field);

    Held<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    Held<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    Held<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
    Held<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
    // 4 square units are 64 cells of 0.25 by 0.25. Smaller lone regions vanish, and those under
    // 1280 cells are merged with neighbours where possible.
    int smallest = static_cast<int>(SMALLEST_PIECE / (CELL * CELL));
    // Stops at the first failure. Erosion takes 4 cells off every border for a radius of 1, so the
    // ground is where the walker's middle may be.
    bool isBuilt = rcBuildCompactHeightfield(&context, room, climb, *field, *open) &&
                   rcErodeWalkableArea(&context, static_cast<int>(std::ceil(walker.radius / CELL)), *open) &&
                   rcBuildDistanceField(&context, *open) &&
                   rcBuildRegions(&context, *open, 0, smallest, 20 * smallest) &&
                   rcBuildContours(&context, *open, 1.3f, static_cast<int>(12 / CELL), *outlines) &&
                   rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *mesh) &&
                   rcBuildPolyMeshDetail(&context, *mesh, *open, 6 * CELL, CELL_HEIGHT, *detail);
    if (!isBuilt || mesh->npolys == 0) return {};
    // Detour's filter passes only polygons that share a flag with it, so polygons without any
    // would never be found.
    std::fill_n(mesh->flags, mesh->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams params{};
    params.verts = mesh->verts;
    params.vertCount = mesh->nverts;
    params.polys = mesh->polys;
    params.polyFlags = mesh->flags;
    params.polyAreas = mesh->areas;
    params.polyCount = mesh->npolys;
    params.nvp = mesh->nvp;
    params.detailMeshes = detail->meshes;
    params.detailVerts = detail->verts;
    params.detailVertsCount = detail->nverts;
    params.detailTris = detail->tris;
    params.detailTriCount = detail->ntris;
    params.walkableHeight = walker.height;
    params.walkableRadius = walker.radius;
    params.walkableClimb = walker.stepHeight;
    params.cs = CELL;
    params.ch = CELL_HEIGHT;
    params.buildBvTree = true;
    std::copy_n(mesh->bmin, 3, params.bmin);
    std::copy_n(mesh->bmax, 3, params.bmax);
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size)) return {};
    // The bytes belong to Detour's allocator, so they are copied out and given back with its own
    // function.
    std::vector<uint8_t> made(data, data + size);
    dtFree(data);
    return made;
}
