#include "engine/render/bone_pose.h"

#include "engine/render/gl.h"
#include "engine/render/mesh.h"
#include "engine/render/program.h"

void BonePose::set(std::span<const Matrix4> bones, const Mesh& mesh)
{
    size_t count = std::min({bones.size(), mesh.bindPoses().size(), size_t(MOST_BONES)});
    m_rows.assign(MOST_BONES * 3, Vector4(0));
    for (size_t bone = 0; bone < count; ++bone) {
        Matrix4 moved = glm::transpose(bones[bone] * mesh.bindPoses()[bone]);
        for (int row = 0; row < 3; ++row) m_rows[bone * 3 + row] = moved[row];
    }
    m_changed = true;
}

Vector3 BonePose::place(const Mesh& mesh, size_t vertex) const
{
    Vector3 placed{0, 0, 0};
    if (vertex >= mesh.boneWeights().size() || m_rows.empty()) return mesh.positions()[vertex];
    const Mesh::BoneWeights& weights = mesh.boneWeights()[vertex];
    Vector4 point(mesh.positions()[vertex], 1);
    for (int i = 0; i < 4; ++i) {
        const Vector4* rows = &m_rows[weights.bones[i] * 3];
        placed += Vector3(glm::dot(rows[0], point), glm::dot(rows[1], point), glm::dot(rows[2], point)) *
                  (weights.weights[i] / 255.0f);
    }
    return placed;
}

void BonePose::onDevice()
{
    if (!m_buffer.made()) {
        m_buffer.make();
        m_changed = true;
    }
    glBindBufferBase(GL_UNIFORM_BUFFER, BONE_BLOCK, m_buffer.name());
    if (!m_changed) return;
    glBufferData(GL_UNIFORM_BUFFER, m_rows.size() * sizeof(Vector4), m_rows.data(), GL_STREAM_DRAW);
    m_changed = false;
}
