/*
 * Bends a mesh by weighted shapes. The first change of a weight keeps the original positions in
 * the detail, and each change computes all positions anew from these, adding what Shape::offset()
 * gives for each shape.
 */
#include "engine/render/mesh_detail.h"
#include "engine/render/mesh.h"

DESCRIBE_AS(MeshDetail::Part, "MeshDetailPart", __COUNTER__) { FIELDS(primitive, corners); }
DESCRIBE_AS(MeshDetail::Frame, "MeshDetailFrame", __COUNTER__) { FIELDS(weight, positions, normals, tangents); }
DESCRIBE_AS(MeshDetail::Shape, "MeshDetailShape", __COUNTER__) { FIELDS(name, frames); }
DESCRIBE(MeshDetail) { FIELDS(readable, normals, tangents, texturePlaces, parts, shapes); }

static Vector3 offsetIn(const MeshDetail::Frame& frame, size_t vertex)
{
    return vertex < frame.positions.size() ? frame.positions[vertex] : Vector3(0);
}

// Expects frames with rising weights. With offsets 1 at 50 and 3 at 100, weight 25 gives 0.5 and
// 75 gives 2; beyond the last frame its offset stays.
Vector3 MeshDetail::Shape::offset(size_t vertex) const
{
    if (frames.empty() || weight == 0) return Vector3(0);
    Vector3 before(0);
    float from = 0;
    for (const Frame& frame : frames) {
        const Vector3 here = offsetIn(frame, vertex);
        // The second test avoids a division by 0 for frames of equal weight.
        if (weight <= frame.weight && frame.weight > from)
            return glm::mix(before, here, (weight - from) / (frame.weight - from));
        before = here;
        from = frame.weight;
    }
    return before;
}

void Mesh::setDetail(std::shared_ptr<MeshDetail> detail) { m_Detail = std::move(detail); }

const std::vector<Vector3>& Mesh::builtPositions() const
{
    return m_Detail && !m_Detail->built.empty() ? m_Detail->built : m_Positions;
}

void Mesh::setShapeWeight(size_t shape, float weight)
{
    if (!m_Detail || shape >= m_Detail->shapes.size()) return;
    MeshDetail& detail = *m_Detail;
    if (detail.shapes[shape].weight == weight) return;
    detail.shapes[shape].weight = weight;
    // Only once, or bent positions would be taken for the original ones.
    if (detail.built.empty()) detail.built = m_Positions;
    for (size_t vertex = 0; vertex < detail.built.size(); ++vertex) {
        m_Positions[vertex] = detail.built[vertex];
        for (const MeshDetail::Shape& bent : detail.shapes) m_Positions[vertex] += bent.offset(vertex);
    }
    // Bounds and bone boxes follow the positions, which have just moved.
    recomputeBounds();
    measureBones();
    m_Changed = true;
}
