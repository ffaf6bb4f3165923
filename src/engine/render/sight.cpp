/*
 * Tests whether a mesh stands between an eye and a target by looking at the middle of the target
 * through a lens that just fits it. Triangles that can't matter are sorted out first, and the
 * others are checked against a row of places across the target. The results gather in hidden,
 * which isBehind() doesn't reset, so several meshes can cover the target together.
 */
#include "engine/render/sight.h"

#include "engine/math/numbers.h"
#include "engine/render/mesh.h"
#include "engine/render/view.h"

#include <glm/ext/matrix_transform.hpp>

// The sides of the box from -1 to 1 beyond which a point lies, one bit each.
static int sidesBeyond(const Vector4& point)
{
    // Compares with w instead of dividing by it, so corners behind the eye need no special case. A
    // bit that all three corners share means that the whole triangle lies beyond that side.
    int sides = 0;
    for (int axis = 0; axis < 3; ++axis)
        sides |= int(point[axis] > point.w) << (2 * axis) | int(point[axis] < -point.w) << (2 * axis + 1);
    return sides;
}

// Without the depth, which tells nothing here.
static Vector3 flat(const Vector4& corner) { return {corner.x, corner.y, corner.w}; }

static float volume(const std::array<Vector4, 3>& corners)
{
    return glm::dot(flat(corners[0]), glm::cross(flat(corners[1]), flat(corners[2])));
}

static bool facesAway(const std::array<Vector4, 3>& corners) { return volume(corners) >= 0; }

// Whether a triangle covers this place in the middle row of the picture.
static bool covers(const std::array<Vector4, 3>& corners, float x, float nearest)
{
    const Vector3 place(x, 0, 1);
    Vector3 shares;
    // Shares with equal signs mean that the ray through the place passes inside the triangle,
    // whichever way it faces.
    for (size_t i = 0; i < 3; ++i)
        shares[int(i)] = glm::dot(place, glm::cross(flat(corners[(i + 1) % 3]), flat(corners[(i + 2) % 3])));
    const bool isInside =
        glm::all(glm::greaterThanEqual(shares, Vector3(0))) || glm::all(glm::lessThanEqual(shares, Vector3(0)));
    const float sum = shares.x + shares.y + shares.z;
    // The quotient is the depth of the hit: volume 10 and sum 2 give 5.
    return isInside && sum != 0 && volume(corners) / sum > nearest;
}

// True if a triangle that counts may lie in the view before the middle, even if it covers none of
// the places.
bool Sight::isBehind(Mesh& mesh, int part, const Matrix4& world, const Vector3& eye, float nearest)
{
    const Vector3 way = middle() - eye;
    const float distance = glm::length(way);
    if (distance <= nearest) return false;
    const Vector3 up = std::abs(way.y) > 0.99f * distance ? Vector3(0, 0, 1) : Vector3(0, 1, 0);
    // The far plane goes through the middle, so whatever lies beyond it is sorted out. At that
    // distance the picture reaches radius to each side.
    const Matrix4 lens = View::perspective(2 * std::atan(radius / distance) / DEGREES_TO_RADIANS, 1, nearest, distance);
    const Matrix4 toBox = lens * glm::lookAtLH(eye, middle(), up) * world;
    const std::vector<Vector2>& firm = mesh.texturePlaces();
    bool isBefore = false;
    mesh.onDevice();
    for (const auto& [first, count] : mesh.near(part, toBox))
        for (uint32_t i = first; i < first + count; i += 3) {
            std::array<Vector4, 3> corners;
            int beyond = ~0;
            bool stays = true;
            for (uint32_t corner = 0; corner < 3; ++corner) {
                const uint32_t vertex = mesh.sortedTriangles()[i + corner];
                const Vector4 place(mesh.positions()[vertex], 1);
                corners[corner] = toBox * place;
                beyond &= sidesBeyond(corners[corner]);
                // A triangle is left out if each corner is below the feet or has a texture place
                // with x above 0.
                stays = stays && ((world * place).y < feet.y || (vertex < firm.size() && firm[vertex].x > 0));
            }
            if (beyond || stays || (mesh.isClosed() && facesAway(corners))) continue;
            isBefore = true;
            // Places are 1 apart: with radius 2, the one next to the middle lies at x 0.5.
            for (int place = 0; place < PLACES; ++place)
                if (!hidden[size_t(place)])
                    hidden[size_t(place)] = covers(corners, float(place - PLACES / 2) / radius, nearest);
            if (hidden.all()) return true;
        }
    return isBefore;
}
