/*
 * Collects lines and balls once per frame and turns them into flat pieces for each view.
 * beforeCameras() empties the lists and lets the subscribers fill them; box(), sphere() and mesh()
 * all end in line(), which stores points already placed in the world. draw() builds the strips
 * anew from these lists, because thickness and facing depend on the view it is given.
 */
#include "engine/render/wires.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/object/static.h"
#include "engine/render/draw_list.h"

#include <set>

DESCRIBE(Wires) {}

static Static<Event<Wires&>> s_OnDraw;
Event<Wires&>& Wires::onDraw() { return *s_OnDraw; }

void Wires::beforeCameras()
{
    m_Lines.clear();
    m_Balls.clear();
    // What a subscriber set in the last frame must not reach the first one of this frame. Between
    // subscribers nothing is reset.
    color = {};
    matrix = Matrix4(1);
    onDraw().raiseGuarded(*this);
}

// ---- what is drawn

void Wires::line(const Vector3& from, const Vector3& to) { m_Lines.push_back({placed(from), placed(to), color}); }

void Wires::box(const Vector3& center, const Vector3& size)
{
    // The bits of the number choose the sides: 1 for x, 2 for y, 4 for z. Corner 5 has +0.5, -0.5,
    // +0.5.
    const auto corner = [&](int number) {
        const Vector3 side(number & 1 ? 0.5f : -0.5f, number & 2 ? 0.5f : -0.5f, number & 4 ? 0.5f : -0.5f);
        return center + side * size;
    };
    // An edge joins two corners that differ in one bit and starts where that bit is 0, so 12 of
    // the 24 pairs are drawn.
    for (int from = 0; from < 8; ++from)
        for (int axis : {1, 2, 4})
            if (!(from & axis)) line(corner(from), corner(from | axis));
}

void Wires::circle(const Vector3& center, const Vector3& right, const Vector3& up)
{
    constexpr int PIECES = 32;
    Vector3 last = center + right;
    for (int i = 1; i <= PIECES; ++i) {
        const float angle = 360.0f * i / PIECES * DEGREES_TO_RADIANS;
        const Vector3 next = center + right * std::cos(angle) + up * std::sin(angle);
        line(last, next);
        last = next;
    }
}

void Wires::sphere(const Vector3& center, float radius)
{
    const Vector3 x(radius, 0, 0), y(0, radius, 0), z(0, 0, radius);
    circle(center, x, y);
    circle(center, x, z);
    circle(center, z, y);
}

void Wires::mesh(std::span<const Vector3> positions, std::span<const uint32_t> triangles)
{
    // Neighbouring triangles share edges; with the smaller index first the set keeps one of each.
    // Triangles 0 1 2 and 2 1 3 give five edges, not six.
    std::set<std::pair<uint32_t, uint32_t>> edges;
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        for (size_t side = 0; side < 3; ++side)
            edges.insert(std::minmax({triangles[i + side], triangles[i + (side + 1) % 3]}));
    for (const auto& [from, to] : edges) line(positions[from], positions[to]);
}

// The matrix moves only the centre; the radius stays as given, whereas a sphere() is scaled with
// its points.
void Wires::ball(const Vector3& center, float radius) { m_Balls.push_back({placed(center), radius, color}); }

// ---- how it comes into the picture

Box Wires::bounds() { return {object().position(), {0, 0, 0}}; }

namespace {
// Draws flat pieces twice: normally, and faintly without a depth test.
class WirePainter {
public:
    // glm counts columns first, so m_Upwards is the length of the row that yields clip y: how much
    // y grows for one unit upwards in the picture.
    WirePainter(const View& view, Shapes& shapes)
        : m_View(view), m_FromClip(glm::inverse(view.toClip)), m_Shapes(shapes),
          m_Upwards(glm::length(Vector3(view.toClip[0][1], view.toClip[1][1], view.toClip[2][1])))
    {
    }

    void line(Vector3 from, Vector3 to, const Color& color)
    {
        const float fromDepth = beforeLens(from), toDepth = beforeLens(to);
        if (fromDepth <= 0 && toDepth <= 0) return;
        // Depth changes evenly along the line: with 3 and -1 the border lies at 3/4 of the way.
        // Equal depths divide by zero, but then both ends are in front and the border is not used.
        const Vector3 border = from + (to - from) * (fromDepth / (fromDepth - toDepth));
        if (fromDepth <= 0) from = border;
        if (toDepth <= 0) to = border;
        const Vector3 side = normalized(glm::cross(to - from, m_View.eye - from));
        // Each end has its own width, since a pixel covers more of the world farther away.
        const Vector3 fromSide = side * (pixelAt(from) * WIDTH / 2), toSide = side * (pixelAt(to) * WIDTH / 2);
        const Vector3 corners[] = {from - fromSide, from + fromSide, to + toSide, to - toSide};
        static constexpr uint32_t INDICES[] = {0, 1, 2, 0, 2, 3};
        add(corners, INDICES, color);
    }

    // A disc that faces the camera, on the near side of the ball.
    void ball(const Vector3& center, float radius, const Color& color)
    {
        if (beforeLens(center) <= radius) return;
        const Vector3 toEye = normalized(m_View.eye - center);
        // The cross product with UP would vanish when looking straight up or down.
        const Vector3 right = normalized(glm::cross(toEye, std::abs(toEye.y) > 0.9f ? Vector3(1, 0, 0) : UP));
        const Vector3 up = glm::cross(right, toEye);
        std::vector<Vector3> corners;
        std::vector<uint32_t> indices;
        for (uint32_t i = 0; i < 24; ++i) {
            const float angle = 15.0f * float(i) * DEGREES_TO_RADIANS;
            corners.push_back(center + (toEye + right * std::cos(angle) + up * std::sin(angle)) * radius);
            if (i > 1) indices.insert(indices.end(), {0, i - 1, i});
        }
        add(corners, indices, color);
    }

private:
    static constexpr float WIDTH = 2; // pixels

    // Above 0: in front of the camera.
    float beforeLens(const Vector3& point) const
    {
        const Vector4 clip = m_View.toClip * Vector4(point, 1);
        return clip.z + clip.w - 0.001f;
    }
    // The size of a pixel in the world at this point. With m_Upwards 1, w 10 and a height of 1000
    // it is 2 * 10 / 1000 = 0.02.
    float pixelAt(const Vector3& point) const
    {
        return 2 * (m_View.toClip * Vector4(point, 1)).w / (m_Upwards * m_View.area.height);
    }
    void add(std::span<const Vector3> corners, std::span<const uint32_t> indices, const Color& color)
    {
        Color faint = color;
        faint.a *= 0.3f;
        std::vector<Shapes::Corner> inFront, inPlace;
        for (const Vector3& corner : corners) {
            Vector4 clip = m_View.toClip * Vector4(corner, 1);
            // After the division by w this is -0.99, almost the nearest depth there is, so the
            // faint copy passes the usual depth test before nearly everything. x and y stay, and
            // so does its place in the picture.
            clip.z = -0.99f * clip.w;
            const Vector4 near = m_FromClip * clip;
            inFront.push_back({Vector3(near) / near.w, {0, 0}, toBytes(faint)});
            // Slightly closer than the surface on which it lies.
            inPlace.push_back({corner + (m_View.eye - corner) * 0.003f, {0, 0}, toBytes(color)});
        }
        m_Shapes.triangles(nullptr, inFront, indices);
        m_Shapes.triangles(nullptr, inPlace, indices);
    }

    const View& m_View;
    const Matrix4 m_FromClip;
    Shapes& m_Shapes;
    const float m_Upwards;
};
}

void Wires::draw(DrawList& list)
{
    m_Strips.clear();
    WirePainter painter(list.view(), m_Strips);
    for (const Line& line : m_Lines) painter.line(line.from, line.to, line.color);
    for (const Ball& ball : m_Balls) painter.ball(ball.center, ball.radius, ball.color);
    list.add(m_Strips, Matrix4(1), object().position(), order, object().layer());
}
