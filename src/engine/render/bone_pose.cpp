#include "engine/render/bone_pose.h"

#include "engine/render/gl.h"
#include "engine/render/program.h"

void BonePose::set(std::span<const Matrix4> moved)
{
    m_Rows.assign(MOST_BONES * 3, Vector4(0));
    for (size_t bone = 0; bone < std::min(moved.size(), size_t(MOST_BONES)); ++bone) {
        Matrix4 rows = glm::transpose(moved[bone]);
        for (int row = 0; row < 3; ++row) m_Rows[bone * 3 + row] = rows[row];
    }
    m_Changed = true;
}

void BonePose::onDevice()
{
    if (!m_Buffer.made()) {
        m_Buffer.make();
        m_Changed = true;
    }
    glBindBufferBase(GL_UNIFORM_BUFFER, BONE_BLOCK, m_Buffer.name());
    if (!m_Changed) return;
    glBufferData(GL_UNIFORM_BUFFER, m_Rows.size() * sizeof(Vector4), m_Rows.data(), GL_STREAM_DRAW);
    m_Changed = false;
}
