#include "engine/render/mesh.h"

#include "engine/render/gl.h"
#include "engine/render/program.h"

DESCRIBE(Mesh) {}

void Mesh::clear()
{
    m_positions.clear();
    m_places.clear();
    m_colors.clear();
    m_triangles.clear();
    m_parts.clear();
    m_weights.clear();
    m_bindPoses.clear();
    m_boneBounds.clear();
    m_bounds = {};
    m_changed = true;
}

void Mesh::setPositions(std::vector<Vector3> positions)
{
    m_positions = std::move(positions);
    m_changed = true;
}

void Mesh::setTexturePlaces(std::vector<Vector2> places)
{
    m_places = std::move(places);
    m_changed = true;
}

void Mesh::setColors(std::vector<Color32> colors)
{
    m_colors = std::move(colors);
    m_changed = true;
}

void Mesh::setTriangles(std::vector<uint32_t> triangles, std::vector<Part> parts)
{
    m_triangles = std::move(triangles);
    m_parts = std::move(parts);
    if (m_parts.empty()) m_parts.push_back({0, static_cast<uint32_t>(m_triangles.size())});
    recomputeBounds();
    m_changed = true;
}

void Mesh::setBones(std::vector<BoneWeights> weights, std::vector<Matrix4> bindPoses)
{
    m_weights = std::move(weights);
    m_bindPoses = std::move(bindPoses);
    m_changed = true;

    std::vector<bool> moves(m_bindPoses.size());
    m_boneBounds.assign(m_bindPoses.size(), {});
    for (size_t i = 0; i < std::min(m_weights.size(), m_positions.size()); ++i)
        for (int j = 0; j < 4; ++j) {
            size_t bone = m_weights[i].bones[j];
            if (!m_weights[i].weights[j] || bone >= moves.size()) continue;
            Box vertex{m_positions[i], {0, 0, 0}};
            m_boneBounds[bone] = moves[bone] ? m_boneBounds[bone].with(vertex) : vertex;
            moves[bone] = true;
        }
    // A bone that moves nothing must not widen the whole.
    for (size_t bone = 0; bone < moves.size(); ++bone)
        if (!moves[bone]) m_boneBounds[bone].extents = Vector3(-1);
}

Vector3 Mesh::placedBy(std::span<const Matrix4> moved, size_t vertex) const
{
    Vector4 point(m_positions[vertex], 1);
    if (vertex >= m_weights.size()) return moved.empty() ? m_positions[vertex] : Vector3(moved[0] * point);
    Vector4 placed(0);
    for (int i = 0; i < 4; ++i)
        if (size_t bone = m_weights[vertex].bones[i]; bone < moved.size())
            placed += moved[bone] * point * (m_weights[vertex].weights[i] / 255.0f);
    return placed;
}

Box Mesh::boundsOf(std::span<const Matrix4> moved) const
{
    std::optional<Box> all;
    for (size_t bone = 0; bone < std::min(moved.size(), m_boneBounds.size()); ++bone) {
        const Box& box = m_boneBounds[bone];
        if (box.extents.x < 0) continue;
        Vector3 reach{0, 0, 0};
        for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vector3(moved[bone][axis])) * box.extents[axis];
        Box placed{moved[bone] * Vector4(box.center, 1), reach};
        all = all ? all->with(placed) : placed;
    }
    return all.value_or(m_bounds);
}

void Mesh::recomputeBounds()
{
    if (m_positions.empty()) {
        m_bounds = {};
        return;
    }
    Vector3 lowest = m_positions.front(), highest = lowest;
    for (const Vector3& position : m_positions) {
        lowest = glm::min(lowest, position);
        highest = glm::max(highest, position);
    }
    m_bounds = Box::between(lowest, highest);
}

namespace {
struct Vertex {
    Vector3 position;
    Vector2 place{0, 0};
    Color32 color;
};
} // namespace

template<class T>
static void fill(GLenum kind, DeviceObject& buffer, const std::vector<T>& values)
{
    if (!buffer.made()) buffer.make();
    glBindBuffer(kind, buffer.name());
    glBufferData(kind, values.size() * sizeof(T), values.data(), GL_DYNAMIC_DRAW);
}

void Mesh::upload()
{
    std::vector<Vertex> vertices(m_positions.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        vertices[i].position = m_positions[i];
        if (i < m_places.size()) vertices[i].place = m_places[i];
        if (i < m_colors.size()) vertices[i].color = m_colors[i];
    }
    fill(GL_ARRAY_BUFFER, m_vertexBuffer, vertices);
    glEnableVertexAttribArray(POSITION);
    glEnableVertexAttribArray(TEXTURE_PLACE);
    glEnableVertexAttribArray(COLOR);
    glVertexAttribPointer(POSITION, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, position)));
    glVertexAttribPointer(TEXTURE_PLACE, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), bufferOffset(offsetof(Vertex, place)));
    glVertexAttribPointer(COLOR, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), bufferOffset(offsetof(Vertex, color)));

    if (!m_weights.empty()) {
        m_weights.resize(m_positions.size());
        fill(GL_ARRAY_BUFFER, m_weightBuffer, m_weights);
        glEnableVertexAttribArray(BONES);
        glEnableVertexAttribArray(WEIGHTS);
        glVertexAttribIPointer(BONES, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights), bufferOffset(0));
        glVertexAttribPointer(WEIGHTS, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(BoneWeights), bufferOffset(4));
    }

    // A wrong index would read foreign memory; its triangle shrinks to nothing instead.
    std::vector<uint32_t> triangles = m_triangles;
    triangles.resize(triangles.size() / 3 * 3);
    for (size_t i = 0; i < triangles.size(); i += 3)
        if (std::max({triangles[i], triangles[i + 1], triangles[i + 2]}) >= vertices.size())
            triangles[i] = triangles[i + 1] = triangles[i + 2] = 0;
    fill(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer, triangles);
}

void Mesh::onDevice()
{
    bool made = m_layout.made();
    if (!made) m_layout.make();
    glBindVertexArray(m_layout.name());
    if (made && !m_changed) return;
    upload();
    m_changed = false;
}
