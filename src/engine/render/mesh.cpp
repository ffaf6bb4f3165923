/*
 * Holds the data of a mesh, derives bounds and bone boxes from it, and sends it to OpenGL for
 * drawing. The setters store the data and mark the mesh as changed; onDevice() then binds the
 * vertex array and calls upload(), which builds the vertices and fills the buffers. Once near()
 * has been used, upload() also sorts the triangles into patches, from which near() picks those
 * that touch a box. Positions must be set before triangles and bones, since the bounds and bone
 * boxes are measured from them at that moment.
 */
#include "engine/render/mesh.h"

#include "engine/render/gl.h"
#include "engine/render/mesh_detail.h"
#include "engine/render/outline.h"
#include "engine/render/program.h"
#include "engine/time/frame_times.h"

DESCRIBE(Mesh)
{
    FIELD_NAMED(positions, m_Positions);
    FIELD_NAMED(texturePlaces, m_Places);
    FIELD_NAMED(colors, m_Colors);
    FIELD_NAMED(triangles, m_Triangles);
    FIELD_NAMED(parts, m_Parts);
    FIELD_NAMED(far, m_Far);
    FIELD_NAMED(closed, m_Closed);
    FIELD_NAMED(bones, m_Weights);
    FIELD_NAMED(bindPoses, m_BindPoses);
    OPTIONAL_FIELD_NAMED(detail, m_Detail);
}
DESCRIBE_AS(Mesh::Part, "MeshPart", __COUNTER__) { FIELDS(first, count); }

struct BoneWeightsForm {
    // A plain number keeps the full default weight. In a list, weights are rounded to 255ths: [3,
    // 0.5, 7, 0.5] gives 128 and 128, and measureBones() later takes the surplus 1 off the first.
    // An empty list, an odd count or more than four pairs is refused.
    static bool read(Mesh::BoneWeights& weights, const Value& value)
    {
        weights = {};
        if (value.isNumber()) {
            weights.bones[0] = uint8_t(value.number());
            return true;
        }
        const Value::List* list = value.as<Value::List>();
        if (!list || list->empty() || list->size() > 8 || list->size() % 2) return false;
        weights.weights[0] = 0;
        for (size_t i = 0; i < list->size(); i += 2) {
            weights.bones[i / 2] = uint8_t((*list)[i].number());
            weights.weights[i / 2] = uint8_t((*list)[i + 1].number() * 255 + 0.5);
        }
        return true;
    }
    // Writes all four pairs, also those without weight.
    static Value write(const Mesh::BoneWeights& weights)
    {
        Value::List list(8);
        for (size_t i = 0; i < 4; ++i) {
            list[i * 2].data = int64_t(weights.bones[i]);
            list[i * 2 + 1].data = weights.weights[i] / 255.0;
        }
        return {std::move(list)};
    }
};
const Kind KindOf<Mesh::BoneWeights>::kind = SpecialKind<Mesh::BoneWeights, BoneWeightsForm>::make();

void Mesh::clear()
{
    m_Positions.clear();
    m_Places.clear();
    m_Colors.clear();
    m_Triangles.clear();
    m_Parts.clear();
    m_Far = {};
    m_Closed = false;
    m_Weights.clear();
    m_BindPoses.clear();
    m_BoneBounds.clear();
    m_Bounds = {};
    m_Detail.reset();
    m_Changed = true;
}

void Mesh::setPositions(std::vector<Vector3> positions)
{
    m_Positions = std::move(positions);
    // These belong to the old positions. The next setShapeWeight() starts from the new ones.
    if (m_Detail) m_Detail->built.clear();
    m_Changed = true;
}

void Mesh::setTexturePlaces(std::vector<Vector2> places)
{
    m_Places = std::move(places);
    m_Changed = true;
}

void Mesh::setColors(std::vector<Color32> colors)
{
    m_Colors = std::move(colors);
    m_Changed = true;
}

void Mesh::setTriangles(std::vector<uint32_t> triangles, std::vector<Part> parts)
{
    m_Triangles = std::move(triangles);
    m_Parts = std::move(parts);
    // The simple form and the closed flag described the old triangles.
    m_Far = {};
    m_Closed = false;
    if (m_Parts.empty()) m_Parts.push_back({0, static_cast<uint32_t>(m_Triangles.size())});
    recomputeBounds();
    m_Changed = true;
}

void Mesh::setBones(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses)
{
    m_Weights = std::move(weights);
    m_BindPoses = std::move(bindPoses);
    m_Changed = true;
    measureBones();
}

void Mesh::measureBones()
{
    // Weights that don't add up to 1 would shift the figure.
    for (BoneWeights& vertex : m_Weights) {
        int sum = vertex.weights[0] + vertex.weights[1] + vertex.weights[2] + vertex.weights[3];
        // The largest weight takes up the difference, where it matters least: 100, 100, 50, 0
        // becomes 105, 100, 50, 0.
        uint8_t& largest = *std::max_element(vertex.weights.begin(), vertex.weights.end());
        largest = static_cast<uint8_t>(std::clamp(largest + 255 - sum, 0, 255));
    }
    // Holds only if each vertex has its full weight in the first slot.
    m_Rigid = std::ranges::all_of(m_Weights, [](const BoneWeights& vertex) { return vertex.weights[0] == 255; });
    std::vector<bool> moves(m_BindPoses.size());
    m_BoneBounds.assign(m_BindPoses.size(), {});
    for (size_t i = 0; i < std::min(m_Weights.size(), m_Positions.size()); ++i)
        for (int j = 0; j < 4; ++j) {
            size_t bone = m_Weights[i].bones[j];
            if (!m_Weights[i].weights[j] || bone >= moves.size()) continue;
            Box vertex{m_Positions[i], {0, 0, 0}};
            // The first vertex replaces the box instead of widening it, or the box would also
            // reach to the origin.
            m_BoneBounds[bone] = moves[bone] ? m_BoneBounds[bone].with(vertex) : vertex;
            moves[bone] = true;
        }
    // Bones that move no vertex don't count.
    for (size_t bone = 0; bone < moves.size(); ++bone)
        if (!moves[bone]) m_BoneBounds[bone].extents = Vector3(-1);
}

// A vertex beyond the list of weights follows the first bone, like those that upload() fills up
// with default weights. Bones beyond `moved` add nothing.
Vector3 Mesh::placedBy(std::span<const Matrix4> moved, size_t vertex) const
{
    Vector4 point(m_Positions[vertex], 1);
    if (vertex >= m_Weights.size()) return moved.empty() ? m_Positions[vertex] : Vector3(moved[0] * point);
    Vector4 placed(0);
    for (int i = 0; i < 4; ++i)
        if (size_t bone = m_Weights[vertex].bones[i]; bone < moved.size())
            placed += moved[bone] * point * (m_Weights[vertex].weights[i] / 255.0f);
    return placed;
}

// A vertex lies at the weighted mean of the places its bones give it, so a box around all moved
// bone boxes contains it, though it may be larger than needed. If no bone counts, the bounds at
// rest are returned.
Box Mesh::boundsOf(std::span<const Matrix4> moved) const
{
    std::optional<Box> all;
    for (size_t bone = 0; bone < std::min(moved.size(), m_BoneBounds.size()); ++bone) {
        const Box& box = m_BoneBounds[bone];
        // measureBones() marks bones without vertices by negative extents; a bone with a single
        // vertex has 0.
        if (box.extents.x < 0) continue;
        Vector3 reach{0, 0, 0};
        // How far the turned box reaches along each axis: after a quarter turn about z, extents 1,
        // 2, 3 become 2, 1, 3.
        for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(moved[bone][axis])) * box.extents[axis];
        Box placed{moved[bone] * Vector4(box.center, 1), reach};
        all = all ? all->with(placed) : placed;
    }
    return all.value_or(m_Bounds);
}

// Derives what is not among the described fields: bounds, bone boxes and the rigid flag.
void Mesh::loaded()
{
    if (m_Parts.empty()) m_Parts.push_back({0, static_cast<uint32_t>(m_Triangles.size())});
    recomputeBounds();
    measureBones();
    m_Changed = true;
}

void Mesh::recomputeBounds()
{
    if (m_Positions.empty()) {
        m_Bounds = {};
        return;
    }
    Vector3 lowest = m_Positions.front(), highest = lowest;
    for (const Vector3& position : m_Positions) {
        lowest = glm::min(lowest, position);
        highest = glm::max(highest, position);
    }
    m_Bounds = Box::between(lowest, highest);
}

namespace {
// A vertex as it lies in the buffer. A zero normal means that no triangle has claimed it yet.
struct Vertex {
    Vector3 position;
    Vector2 place{0, 0};
    Color32 color;
    Vector3 normal{0, 0, 0};
};
} // namespace

// The device takes a triangle's normal from its last corner, so only triangles of one plane may share that vertex.
static void addNormals(std::vector<Vertex>& vertices, std::vector<uint32_t>& triangles)
{
    for (size_t i = 0; i < triangles.size(); i += 3) {
        uint32_t* corners = &triangles[i];
        const Vector3 origin = vertices[corners[0]].position;
        const Vector3 normal =
            normalized(glm::cross(vertices[corners[1]].position - origin, vertices[corners[2]].position - origin));
        // The limit allows about 0.8 degrees, so nearly parallel triangles still share a vertex.
        const auto fits = [&](uint32_t corner) {
            const Vector3& taken = vertices[corner].normal;
            return taken == Vector3(0) || glm::dot(taken, normal) > 0.9999f;
        };
        // Turning the corners keeps the direction in which they go round. After three turns they
        // are back in their old order, and the last corner gets a vertex of its own.
        for (int turn = 0; turn < 3 && !fits(corners[2]); ++turn) std::rotate(corners, corners + 1, corners + 3);
        if (!fits(corners[2])) {
            vertices.push_back(vertices[corners[2]]);
            corners[2] = uint32_t(vertices.size() - 1);
        }
        vertices[corners[2]].normal = normal;
    }
}

// Leaves the buffer bound, on which the attribute calls in upload() rely.
template<class T>
static void fill(GLenum kind, DeviceObject& buffer, const std::vector<T>& values)
{
    if (!buffer.made()) buffer.make();
    glBindBuffer(kind, buffer.name());
    glBufferData(kind, values.size() * sizeof(T), values.data(), GL_DYNAMIC_DRAW);
}

// Near places mostly have near numbers: the bits of the coordinates take turns.
static uint32_t placeNumber(const Vector3& place, const Box& bounds)
{
    constexpr int BITS = 10;
    // One side for all axes keeps the cells cubic; the minimum avoids a division by 0 if all
    // positions are the same.
    const float side = 2 * std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z, 1e-6f});
    // Steps from 0 to 1023. The place must lie within the bounds, since a negative number can't
    // become a uint32_t.
    const Vector3 steps = (place - bounds.center + bounds.extents) / side * float((1 << BITS) - 1);
    uint32_t number = 0;
    // Highest bits first, one of each axis in turn: steps 2, 0, 0 give 32, and 1, 1, 0 give 6. The
    // result has 30 bits.
    for (int bit = BITS; bit-- > 0;)
        for (int axis = 0; axis < 3; ++axis) number = number << 1 | (uint32_t(steps[axis]) >> bit & 1);
    return number;
}

// Also puts the triangles of each part into an order in which neighbours follow each other.
void Mesh::findPatches(std::vector<uint32_t>& triangles)
{
    // In triangles: a part with 150 of them gets patches of 64, 64 and 22.
    constexpr size_t LENGTH = 64;
    struct Triangle {
        uint32_t number;
        std::array<uint32_t, 3> corners;
    };
    m_Patches.clear();
    m_Sorted.clear();
    if (m_Positions.empty()) return;
    for (const Part& part : m_Parts) {
        // A part that reaches beyond the list is cut off there.
        const size_t end = std::min(size_t(part.first) + part.count, triangles.size());
        std::vector<Triangle> sorted;
        for (size_t i = part.first; i + 3 <= end; i += 3) {
            const std::array<uint32_t, 3> corners{triangles[i], triangles[i + 1], triangles[i + 2]};
            Box bounds{m_Positions[corners[0]], {0, 0, 0}};
            for (uint32_t corner : corners) bounds = bounds.with({m_Positions[corner], {0, 0, 0}});
            // Large ones come last, or each patch would reach as far as they do.
            const bool isLarge = glm::length(bounds.extents) > glm::length(m_Bounds.extents) / 8;
            // Bit 30 lies just above the bits of placeNumber(), so it outweighs any place.
            sorted.push_back({placeNumber(bounds.center, m_Bounds) | uint32_t(isLarge) << 30, corners});
        }
        std::ranges::stable_sort(sorted, {}, &Triangle::number);
        // A part without triangles gets an entry too, as near() looks patches up by the number of
        // the part.
        std::vector<Patch>& patches = m_Patches.emplace_back();
        for (size_t i = 0; i < sorted.size(); ++i) {
            const uint32_t first = part.first + uint32_t(i) * 3;
            std::ranges::copy(sorted[i].corners, triangles.begin() + first);
            if (i % LENGTH == 0) patches.push_back({{first, 0}, {m_Positions[sorted[i].corners[0]], {0, 0, 0}}});
            Patch& patch = patches.back();
            patch.triangles.count += 3;
            for (uint32_t corner : sorted[i].corners)
                patch.bounds = patch.bounds.with({m_Positions[corner], {0, 0, 0}});
        }
    }
    m_Sorted = triangles;
}

std::vector<Mesh::Part> Mesh::near(int part, const Matrix4& toBox)
{
    constexpr uint32_t GAP = 3 * 64; // fewer triangles between two pieces are drawn as well
    // The first call builds the patches, and each later upload() renews them. The buffers go into
    // the vertex array that is bound now, so onDevice() must have come before.
    if (!std::exchange(m_HasPatches, true)) upload();
    if (size_t(part) >= m_Patches.size()) return {};
    std::array<Vector4, 6> sides; // of the box, facing inwards
    const Matrix4 rows = glm::transpose(toBox);
    // Inside, -w <= x <= w, so the first side is w + x >= 0 and the second w - x >= 0; y and z
    // follow. It needs no division by w, so it also holds for a lens.
    for (size_t i = 0; i < sides.size(); ++i) sides[i] = rows[3] + rows[int(i / 2)] * (i % 2 ? -1.0f : 1.0f);
    std::vector<Part> found;
    for (const auto& [triangles, bounds] : m_Patches[size_t(part)]) {
        // Tests the corner of the bounds that lies farthest inwards. A patch near an edge of the
        // box may pass although it lies outside, which only costs some drawing.
        const auto isInside = [&bounds](const Vector4& side) {
            const Vector3 inwards(side);
            return glm::dot(inwards, bounds.center) + side.w + glm::dot(glm::abs(inwards), bounds.extents) >= 0;
        };
        if (!std::ranges::all_of(sides, isInside)) continue;
        const uint32_t end = found.empty() ? 0 : found.back().first + found.back().count;
        // Relies on the rising order of the patches. If indices 0 to 191 and 384 to 575 are found,
        // 384 is not beyond 192 + 192, so they become one piece of 576. With two patches left out
        // between them, a new piece begins.
        if (found.empty() || triangles.first > end + GAP)
            found.push_back(triangles);
        else
            found.back().count = triangles.first + triangles.count - found.back().first;
    }
    return found;
}

void Mesh::upload()
{
    const FrameTimes::Work work("mesh", name());
    std::vector<Vertex> vertices(m_Positions.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        vertices[i].position = m_Positions[i];
        if (i < m_Places.size()) vertices[i].place = m_Places[i];
        if (i < m_Colors.size()) vertices[i].color = m_Colors[i];
    }

    // A wrong index would read foreign memory, so its triangle gets no area.
    std::vector<uint32_t> triangles = m_Triangles;
    // Drops an incomplete triangle at the end, as the code below reads three indices at once.
    triangles.resize(triangles.size() / 3 * 3);
    for (size_t i = 0; i < triangles.size(); i += 3)
        if (std::max({triangles[i], triangles[i + 1], triangles[i + 2]}) >= vertices.size())
            triangles[i] = triangles[i + 1] = triangles[i + 2] = 0;
    // Must come before addNormals(), which adds vertices that m_Positions doesn't have. Afterwards
    // corners change only within their triangle, so the patches stay right.
    if (m_HasPatches) findPatches(triangles);
    if (m_Weights.empty() && !vertices.empty()) addNormals(vertices, triangles);
    if (!m_Weights.empty()) { // figures are shaded without normals, but outlines need the outward direction
        // Adds no vertices, so the weights still match them by index.
        const std::vector<Vector3> outwards = outwardDirections(m_Positions, triangles);
        for (size_t i = 0; i < vertices.size(); ++i) vertices[i].normal = outwards[i];
    }

    // The attribute calls refer to the array buffer bound at that moment, so the weights may be
    // filled only after them.
    fill(GL_ARRAY_BUFFER, m_VertexBuffer, vertices);
    glEnableVertexAttribArray(POSITION);
    glEnableVertexAttribArray(TEXTURE_PLACE);
    glEnableVertexAttribArray(COLOR);
    glEnableVertexAttribArray(NORMAL);
    glVertexAttribPointer(POSITION, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, position)));
    glVertexAttribPointer(TEXTURE_PLACE, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, place)));
    glVertexAttribPointer(COLOR, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), bufferOffset(offsetof(Vertex, color)));
    glVertexAttribPointer(NORMAL, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, normal)));

    if (!m_Weights.empty()) {
        // The device reads weights for each vertex. Added ones get the default, the first bone
        // with full weight.
        m_Weights.resize(m_Positions.size());
        fill(GL_ARRAY_BUFFER, m_WeightBuffer, m_Weights);
        glEnableVertexAttribArray(BONES);
        glEnableVertexAttribArray(WEIGHTS);
        // Bone numbers stay integers, while weights are scaled to 0..1 and begin behind the four
        // bone bytes.
        glVertexAttribIPointer(BONES, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights), bufferOffset(0));
        glVertexAttribPointer(WEIGHTS, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(BoneWeights), bufferOffset(4));
    }
    fill(GL_ELEMENT_ARRAY_BUFFER, m_IndexBuffer, triangles);
}

void Mesh::onDevice()
{
    bool made = m_Layout.made();
    if (!made) m_Layout.make();
    // Comes before upload(), because the vertex array records the attributes and the index buffer.
    // An unchanged mesh needs nothing but this.
    glBindVertexArray(m_Layout.name());
    if (made && !m_Changed) return;
    upload();
    m_Changed = false;
}
