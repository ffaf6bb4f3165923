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
