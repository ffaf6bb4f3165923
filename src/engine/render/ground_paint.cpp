/*
 * Cuts the ground under each spot out of its mesh and draws all the pieces with one call. `add`
 * takes the triangles near the spot's box, `cut` trims them at its six sides, and what remains is
 * collected in `m_Corners` as triangles in world coordinates. `draw` uploads the whole collection
 * and leaves it in place, so `clear` has to come before the next one.
 */
#include "engine/render/ground_paint.h"

#include "engine/render/gl.h"
#include "engine/render/mesh.h"
#include "engine/render/program.h"

Matrix4 GroundPaint::Spot::box() const
{
    Matrix4 box = placement;
    // Moves the centre before the axis is scaled: a depth of 10 shifts it by 5 and then reaches 5
    // both ways, so the box spans 0 to 10.
    box[3] += box[2] * (depth * 0.5f);
    box[0] *= halfSize.x;
    box[1] *= halfSize.y;
    box[2] *= depth * 0.5f;
    return box;
}

void GroundPaint::add(const Spot& spot, Mesh& ground, int part, const Matrix4& world)
{
    const Matrix4 box = spot.box(), toBox = glm::inverse(box) * world;
    const Vector3 along = normalized(Vector3(box[2]));
    const Vector4 area(spot.halfSize, spot.opening, spot.filled);
    const Vector4 color(spot.color.r, spot.color.g, spot.color.b, spot.color.a);
    ground.onDevice();
    for (const auto& [first, count] : ground.near(part, toBox))
        for (uint32_t i = first; i < first + count; i += 3) {
            m_Piece.clear();
            for (uint32_t corner = i; corner < i + 3; ++corner) {
                const uint32_t vertex = ground.sortedTriangles()[corner];
                const Vector4 place(ground.positions()[vertex], 1);
                m_Piece.push_back({world * place, toBox * place, color, area, float(spot.kind)});
            }
            // Copied before cutting, which replaces the corners. The normal is that of the whole
            // triangle, since a thin remainder would give a poor one.
            const Vector3 origin = m_Piece[0].position, one = m_Piece[1].position, other = m_Piece[2].position;
            for (int axis = 0; axis < 3; ++axis)
                for (float side : {-1.0f, 1.0f}) cut(axis, side);
            if (m_Piece.size() < 3) continue;
            const Vector3 normal = normalized(glm::cross(one - origin, other - origin));
            // Walls along its direction stay clean.
            const float share = glm::smoothstep(0.1f, 0.5f, std::abs(glm::dot(along, normal)));
            if (share <= 0) continue;
            // The share is 0.5 where the cosine is 0.3, and full from 0.5 on, which is a slope of
            // 60 degrees or less.
            for (Corner& corner : m_Piece) corner.color.a *= share;
            // The piece is convex, so a fan from its first corner fills it: five corners give
            // three triangles.
            for (size_t corner = 2; corner < m_Piece.size(); ++corner)
                m_Corners.insert(m_Corners.end(), {m_Piece[0], m_Piece[corner - 1], m_Piece[corner]});
        }
}

// Cuts off what lies beyond one side of the box.
void GroundPaint::cut(int axis, float side)
{
    // Positive inside, 0 on the side itself. With `side` 1, corners at 0.5 and 1.5 have 0.5 and
    // -0.5, so the edge is cut at half its length, at 1.
    const auto depth = [&](const Corner& corner) { return 1 - side * corner.inside[axis]; };
    if (std::ranges::all_of(m_Piece, [&](const Corner& corner) { return depth(corner) >= 0; })) return;
    m_Rest.clear();
    for (size_t i = 0; i < m_Piece.size(); ++i) {
        const Corner &one = m_Piece[i], &next = m_Piece[(i + 1) % m_Piece.size()];
        const float from = depth(one), to = depth(next);
        if (from >= 0) m_Rest.push_back(one);
        // Beyond this line exactly one end is negative, so the division below never has a zero
        // divisor.
        if ((from >= 0) == (to >= 0)) continue;
        const float share = from / (from - to);
        m_Rest.push_back({glm::mix(one.position, next.position, share), glm::mix(one.inside, next.inside, share),
                          glm::mix(one.color, next.color, share), one.area, one.kind});
    }
    m_Piece.swap(m_Rest);
}

void GroundPaint::draw()
{
    const bool isNew = !m_Layout.made();
    if (isNew) m_Layout.make();
    if (!m_Buffer.made()) m_Buffer.make();
    glBindVertexArray(m_Layout.name());
    glBindBuffer(GL_ARRAY_BUFFER, m_Buffer.name());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_Corners.size() * sizeof(Corner)), m_Corners.data(), GL_STREAM_DRAW);
    // The vertex array remembers the layout and the buffer bound at this moment, so once is
    // enough, and the buffer must be bound before.
    if (isNew) {
        const auto describe = [](GLuint part, GLint length, size_t offset) {
            glEnableVertexAttribArray(part);
            glVertexAttribPointer(part, length, GL_FLOAT, GL_FALSE, sizeof(Corner), bufferOffset(offset));
        };
        describe(POSITION, 3, offsetof(Corner, position));
        describe(COLOR, 4, offsetof(Corner, color));
        describe(INSIDE, 3, offsetof(Corner, inside));
        describe(AREA, 4, offsetof(Corner, area));
        describe(KIND, 1, offsetof(Corner, kind));
    }
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(m_Corners.size()));
}
