#include "engine/render/bone_pose.h"

#include "engine/render/gl.h"
#include "engine/render/program.h"

void BonePose::set(std::span<const Matrix4> moved)
{
    m_rows.assign(MOST_BONES * 3, Vector4(0));
    for (size_t bone = 0; bone < std::min(moved.size(), size_t(MOST_BONES)); ++bone) {
        Matrix4 rows = glm::transpose(moved[bone]);
        for (int row = 0; row < 3; ++row) m_rows[bone * 3 + row] = rows[row];
    }
    m_changed = true;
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
