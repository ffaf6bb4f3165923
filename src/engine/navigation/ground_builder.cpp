#include "engine/navigation/ground_builder.h"

#include "engine/math/box.h"
#include "engine/math/numbers.h"
#include "engine/math/placement.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

static constexpr float CELL = 0.25f;
static constexpr float CELL_HEIGHT = 0.1f;
static constexpr float SMALLEST_PIECE = 4; // square units; what is smaller is the top of a post

template<class T, void (*FREE)(T*)>
struct Freed {
    void operator()(T* object) const { FREE(object); }
};
template<class T, void (*FREE)(T*)>
using Held = std::unique_ptr<T, Freed<T, FREE>>;

static void addBlock(const Solids::Block& block, Solids& surfaces)
{
    auto corner = [&](int i) {
        Vector3 side{i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1};
        return block.center + block.rotation * (side * block.halfSize);
    };
    constexpr int SIDES[6][4] = {{0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    for (const int(&side)[4] : SIDES) {
        surfaces.addTriangle(corner(side[0]), corner(side[1]), corner(side[2]));
        surfaces.addTriangle(corner(side[0]), corner(side[2]), corner(side[3]));
    }
}

// Fills a block with matter. Its surface alone would leave a room inside that counts as walkable.
static void fillBlock(const Solids::Block& block, rcHeightfield& field, rcContext& context)
{
    glm::mat3 back = glm::transpose(glm::mat3_cast(block.rotation));
    Vector3 up = back * Vector3(0, 1, 0);
    Box bounds = Box{{0, 0, 0}, block.halfSize}.placed({block.center, block.rotation, {1, 1, 1}});
    auto cell = [&](const Vector3& place, int axis) { return static_cast<int>((place[axis] - field.bmin[axis]) / field.cs); };
    for (int z = cell(bounds.lowest(), 2); z <= std::min(cell(bounds.highest(), 2), field.height - 1); ++z) {
        for (int x = cell(bounds.lowest(), 0); x <= std::min(cell(bounds.highest(), 0), field.width - 1); ++x) {
            Vector3 foot{field.bmin[0] + (x + 0.5f) * field.cs, field.bmin[1], field.bmin[2] + (z + 0.5f) * field.cs};
            Vector3 local = back * (foot - block.center);
            float low = 0, high = field.bmax[1] - field.bmin[1];
            for (int axis = 0; axis < 3; ++axis) {
                float half = block.halfSize[axis];
                if (std::abs(up[axis]) < 1e-6f) {
                    if (std::abs(local[axis]) > half) high = -1;
                    continue;
                }
                float one = (-half - local[axis]) / up[axis], other = (half - local[axis]) / up[axis];
                low = std::max(low, std::min(one, other));
                high = std::min(high, std::max(one, other));
            }
            int from = static_cast<int>(low / field.ch), to = static_cast<int>(high / field.ch);
            if (high > low && to > from && to < RC_SPAN_MAX_HEIGHT)
                rcAddSpan(&context, field, x, z, static_cast<unsigned short>(from), static_cast<unsigned short>(to),
                          RC_NULL_AREA, 1);
        }
    }
}

std::vector<uint8_t> buildWalkableGround(const Solids& solids, const GroundWalker& walker)
{
    Solids surfaces{solids.vertices, solids.indices, {}};
    for (const Solids::Block& block : solids.blocks) addBlock(block, surfaces);
    if (surfaces.indices.empty()) return {};
    const float* vertices = &surfaces.vertices[0].x;
    const int* indices = reinterpret_cast<const int*>(surfaces.indices.data());
    int vertexCount = static_cast<int>(surfaces.vertices.size()), triangles = static_cast<int>(surfaces.indices.size() / 3);

    rcContext context(false);
    float lowest[3], highest[3];
    rcCalcBounds(vertices, vertexCount, lowest, highest);
    highest[1] += walker.height;
    int width = 0, depth = 0;
    rcCalcGridSize(lowest, highest, CELL, &width, &depth);
    Held<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    if (!rcCreateHeightfield(&context, *field, width, depth, lowest, highest, CELL, CELL_HEIGHT)) return {};

    int climb = roundToInt(walker.stepHeight / CELL_HEIGHT), room = static_cast<int>(std::ceil(walker.height / CELL_HEIGHT));
    std::vector<unsigned char> areas(triangles, RC_NULL_AREA);
    rcMarkWalkableTriangles(&context, walker.slope, vertices, vertexCount, indices, triangles, areas.data());
    rcRasterizeTriangles(&context, vertices, vertexCount, indices, areas.data(), triangles, *field, climb);
    for (const Solids::Block& block : solids.blocks) fillBlock(block, *field, context);
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, room, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, room, *field);

    Held<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    Held<rcContourSet, rcFreeContourSet> outlines(rcAllocContourSet());
    Held<rcPolyMesh, rcFreePolyMesh> mesh(rcAllocPolyMesh());
    Held<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
    int smallest = static_cast<int>(SMALLEST_PIECE / (CELL * CELL));
    bool isBuilt = rcBuildCompactHeightfield(&context, room, climb, *field, *open) &&
                   rcErodeWalkableArea(&context, static_cast<int>(std::ceil(walker.radius / CELL)), *open) &&
                   rcBuildDistanceField(&context, *open) && rcBuildRegions(&context, *open, 0, smallest, 20 * smallest) &&
                   rcBuildContours(&context, *open, 1.3f, static_cast<int>(12 / CELL), *outlines) &&
                   rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *mesh) &&
                   rcBuildPolyMeshDetail(&context, *mesh, *open, 6 * CELL, CELL_HEIGHT, *detail);
    if (!isBuilt || mesh->npolys == 0) return {};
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
    std::vector<uint8_t> made(data, data + size);
    dtFree(data);
    return made;
}
