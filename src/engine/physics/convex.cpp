/*
 * Measures the gap between two convex solids and sweeps one along a way by asking for that gap
 * again and again. A round solid is a line segment with a radius: the nearest points of the
 * segment and the other shape are found first, and the radii are taken off at the end. Two flat
 * solids are taken apart into edges, which go through the same code as capsules of radius 0.
 * Nothing is kept between calls.
 */
#include "engine/physics/convex.h"

#include "engine/math/rotation.h"

#include <glm/gtc/quaternion.hpp>

// Solids closer than this touch.
static constexpr float TOUCHING = 1e-4f;
static constexpr float SAME_POINT = 1e-6f;

Convex Convex::capsule(const Vector3& end, const Vector3& otherEnd, float radius)
{
    return {Kind::Round, radius, {end, otherEnd, Vector3(0)}};
}

Convex Convex::box(const Vector3& center, const Vector3& halfSize, const Quaternion& rotation)
{
    return {Kind::Box, 0, {center, halfSize, Vector3(0)}, rotation};
}

Convex Convex::triangle(const Vector3& a, const Vector3& b, const Vector3& c) { return {Kind::Triangle, 0, {a, b, c}}; }

Box Convex::bounds() const
{
    if (kind == Kind::Box) {
        // Each column is one of the box's own axes in the world. Their absolute parts, scaled and
        // added, give the extents: half size (2, 1, 1) after a quarter turn about y gives (1, 1,
        // 2).
        glm::mat3 axes = glm::mat3_cast(rotation);
        const Vector3& half = points[1];
        return {points[0], glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z};
    }
    Vector3 lowest = glm::min(points[0], points[1]), highest = glm::max(points[0], points[1]);
    if (kind == Kind::Triangle) return Box::between(glm::min(lowest, points[2]), glm::max(highest, points[2]));
    return Box::between(lowest - radius, highest + radius);
}

void Convex::move(const Vector3& way)
{
    points[0] += way;
    // A box keeps its half size in points[1], which must not move with it.
    if (kind != Kind::Box) points[1] += way;
    if (kind == Kind::Triangle) points[2] += way;
}

static Vector3 cornerOf(const Convex& box, int i)
{
    // The bits of i choose the sides: 1 for x, 2 for y, 4 for z, so corner 5 is at +x, -y, +z.
    // addBox() and forEachEdge() rely on this numbering.
    Vector3 side{i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1};
    return box.points[0] + box.rotation * (side * box.points[1]);
}

static void addBox(const Convex& box, Triangles& triangles)
{
    auto corner = [&](int i) { return cornerOf(box, i); };
    constexpr int SIDES[6][4] = {{0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    for (const int(&side)[4] : SIDES) {
        triangles.add(corner(side[0]), corner(side[1]), corner(side[2]));
        triangles.add(corner(side[0]), corner(side[2]), corner(side[3]));
    }
}

void Convex::addSurface(Triangles& triangles) const
{
    if (kind == Kind::Triangle) return triangles.add(points[0], points[1], points[2]);
    if (kind == Kind::Box) return addBox(*this, triangles);
    // Rings from one end to the other, half of them around each.
    constexpr int CORNERS = 12, RINGS = 8;
    Quaternion turn = turnBetween(UP, points[1] - points[0]);
    auto corner = [&](int ring, int i) {
        bool isFirstEnd = ring < RINGS / 2, isTip = ring == 0 || ring == RINGS - 1;
        // Rings 0 to 3 rise from -90 to 0 degrees around the first end, rings 4 to 7 from 0 to 90
        // around the second. The band between rings 3 and 4 is the straight wall.
        float height = glm::radians(-90 + 180.0f * static_cast<float>(isFirstEnd ? ring : ring - 1) / (RINGS - 2));
        float around = glm::radians(360.0f * static_cast<float>(i % CORNERS) / CORNERS);
        float width = isTip ? 0 : std::cos(height);
        Vector3 way{width * std::cos(around), std::sin(height), width * std::sin(around)};
        return points[isFirstEnd ? 0 : 1] + turn * way * radius;
    };
    for (int ring = 0; ring + 1 < RINGS; ++ring) {
        for (int i = 0; i < CORNERS; ++i) {
            triangles.add(corner(ring, i), corner(ring, i + 1), corner(ring + 1, i));
            triangles.add(corner(ring, i + 1), corner(ring + 1, i + 1), corner(ring + 1, i));
        }
    }
}

// The nearest points of two lines of solid matter without thickness, and how deep they cut into each other.
struct Nearest {
    Vector3 here{0, 0, 0};
    Vector3 there{0, 0, 0};
    float depth = 0;
    Vector3 wayOut{0, 1, 0}; // of use only where the two points are the same
};

static float square(const Vector3& v) { return glm::dot(v, v); }

// A whole of 0 comes from a segment without length, as a sphere has; its start is then the answer.
static float clampedFraction(float part, float whole) { return whole > 0 ? glm::clamp(part / whole, 0.0f, 1.0f) : 0; }

static Nearest nearestOfSegments(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d)
{
    Vector3 here = b - a, there = d - c, offset = a - c;
    float hereSquare = square(here), thereSquare = square(there), across = glm::dot(here, there);
    float hereOffset = glm::dot(here, offset), thereOffset = glm::dot(there, offset);
    // Shrinks to 0 as the lines become parallel, where the formula for s would divide by almost
    // nothing. Then s starts at 0, and the two steps after it still find a nearest pair.
    float room = hereSquare * thereSquare - across * across;
    float s = 0;
    if (room > 1e-6f * hereSquare * thereSquare)
        s = glm::clamp((across * thereOffset - hereOffset * thereSquare) / room, 0.0f, 1.0f);
    float t = clampedFraction(across * s + thereOffset, thereSquare);
    // Clamping t may have moved the point on the second line, so s must be found again for it.
    // From (0,0,0)-(2,0,0) to (1,1,0)-(1,3,0), t is clamped from -0.5 to 0 and s is 0.5.
    s = clampedFraction(across * t - hereOffset, hereSquare);
    Nearest nearest{a + here * s, c + there * t};
    // Through one another: out sideways for something upright, as two units on one spot are.
    if (hereSquare > 0)
        nearest.wayOut = normalized(glm::cross(here, std::abs(here.x) < std::abs(here.y) ? FORWARD : UP));
    return nearest;
}

static Vector3 nearestOnTriangle(const Vector3& p, const Vector3& a, const Vector3& b, const Vector3& c)
{
    // Tries the corners and sides one after another and takes the inside only when none of them
    // fits. Each side test leans on the corner tests before it having failed.
    Vector3 ab = b - a, ac = c - a, ap = p - a;
    float d1 = glm::dot(ab, ap), d2 = glm::dot(ac, ap);
    if (d1 <= 0 && d2 <= 0) return a;
    Vector3 bp = p - b;
    float d3 = glm::dot(ab, bp), d4 = glm::dot(ac, bp);
    if (d3 >= 0 && d4 <= d3) return b;
    float vc = d1 * d4 - d3 * d2;
    if (vc <= 0 && d1 >= 0 && d3 <= 0) return a + ab * (d1 / (d1 - d3));
    Vector3 cp = p - c;
    float d5 = glm::dot(ab, cp), d6 = glm::dot(ac, cp);
    if (d6 >= 0 && d5 <= d6) return c;
    float vb = d5 * d2 - d1 * d6;
    if (vb <= 0 && d2 >= 0 && d6 <= 0) return a + ac * (d2 / (d2 - d6));
    float va = d3 * d6 - d5 * d4;
    if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0) return b + (c - b) * ((d4 - d3) / ((d4 - d3) + (d5 - d6)));
    float share = 1 / (va + vb + vc);
    return a + ab * (vb * share) + ac * (vc * share);
}

static Nearest nearestOnTriangle(const Vector3& from, const Vector3& to, const Vector3 (&corners)[3])
{
    Nearest best{from, nearestOnTriangle(from, corners[0], corners[1], corners[2])};
    // Needs a triangle with an area, or there is no direction to normalize;
    // TriangleMesh::collect() drops the squeezed ones of a mesh.
    Vector3 normal = normalized(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    best.wayOut = normal.y < 0 ? -normal : normal;
    if (from == to) return best;

    float heightFrom = glm::dot(normal, from - corners[0]), heightTo = glm::dot(normal, to - corners[0]);
    // Opposite signs mean that the ends lie on different sides of the plane. Heights 3 and -1
    // cross it at 3 / (3 + 1) = 0.75 of the way, which counts only if that spot is on the
    // triangle.
    if (heightFrom * heightTo < 0) {
        Vector3 crossing = from + (to - from) * (heightFrom / (heightFrom - heightTo));
        Vector3 on = nearestOnTriangle(crossing, corners[0], corners[1], corners[2]);
        if (square(on - crossing) < TOUCHING * TOUCHING) {
            // The end that reaches less far through the plane sets the depth: heights 3 and -1
            // come free after 1 along the normal. It is the unflipped normal, as the heights were
            // measured along it.
            float below = -std::min(heightFrom, heightTo), above = std::max(heightFrom, heightTo);
            return {on, on, std::min(below, above), below <= above ? normal : -normal};
        }
    }
    auto consider = [&](const Vector3& here, const Vector3& there) {
        if (square(here - there) < square(best.here - best.there)) best.here = here, best.there = there;
    };
    // A line that does not cut the triangle is nearest at one of its own ends or at one of the
    // triangle's sides, so both are tried.
    consider(to, nearestOnTriangle(to, corners[0], corners[1], corners[2]));
    for (int i = 0; i < 3; ++i) {
        Nearest edge = nearestOfSegments(from, to, corners[i], corners[(i + 1) % 3]);
        consider(edge.here, edge.there);
    }
    return best;
}

// The distance to a box along a line falls, then rises; this finds where its slope passes 0 by looking at the places
// where the line passes a side's plane.
static float nearestFraction(const Vector3& from, const Vector3& way, const Vector3& half)
{
    // This is half the slope of the squared distance. Between two neighbouring plane crossings it
    // changes evenly, so the slopes at both are enough to find its 0.
    auto slope = [&](float t) {
        Vector3 p = from + way * t;
        return glm::dot(way, p - glm::clamp(p, -half, half));
    };
    float low = 0, high = 1, lowSlope = slope(0), highSlope = slope(1);
    if (lowSlope >= 0) return 0;
    if (highSlope <= 0) return 1;
    for (int axis = 0; axis < 3; ++axis) {
        if (way[axis] == 0) continue;
        for (float side : {-half[axis], half[axis]}) {
            float t = (side - from[axis]) / way[axis];
            if (t <= low || t >= high) continue;
            float there = slope(t);
            if (there <= 0) low = t, lowSlope = there;
            if (there >= 0) high = t, highSlope = there;
        }
    }
    // With half size 1, a line from (3,0,0) to (0,3,0) is narrowed to t = 1/3 with slope -3 and t
    // = 2/3 with slope 3, which gives 0.5. The slopes are equal only when both are 0.
    return highSlope > lowSlope ? low + (high - low) * (-lowSlope / (highSlope - lowSlope)) : low;
}

static Nearest nearestOnBox(const Vector3& from, const Vector3& to, const Convex& box)
{
    const Vector3& half = box.points[1];
    Quaternion back = inverse(box.rotation);
    Vector3 a = back * (from - box.points[0]), b = back * (to - box.points[0]);
    Vector3 p = a == b ? a : a + (b - a) * nearestFraction(a, b - a, half);
    Vector3 on = glm::clamp(p, -half, half);

    Nearest nearest{box.points[0] + box.rotation * p, box.points[0] + box.rotation * on};
    if (square(p - on) > SAME_POINT * SAME_POINT) return nearest;
    nearest.depth = std::numeric_limits<float>::max();
    for (int axis : {1, 0, 2}) { // upwards when all are equal
        for (float side : {1.0f, -1.0f}) {
            // How far the segment must move to bring both ends past this side. With half size 1
            // and ends at y 0.5 and 3, up takes 0.5 and down takes 4.
            float depth = half[axis] - std::min(side * a[axis], side * b[axis]);
            if (depth >= nearest.depth) continue;
            Vector3 out{0, 0, 0};
            out[axis] = side;
            nearest.depth = depth;
            nearest.wayOut = box.rotation * out;
        }
    }
    return nearest;
}

static Gap gapOfRound(const Convex& round, const Convex& other)
{
    const Vector3 &from = round.points[0], &to = round.points[1];
    Nearest nearest;
    if (other.kind == Convex::Kind::Round) nearest = nearestOfSegments(from, to, other.points[0], other.points[1]);
    if (other.kind == Convex::Kind::Box) nearest = nearestOnBox(from, to, other);
    if (other.kind == Convex::Kind::Triangle) nearest = nearestOnTriangle(from, to, other.points);

    Vector3 way = nearest.here - nearest.there;
    float distance = glm::length(way);
    // Right on the surface the way between the points has no direction left.
    Vector3 normal = distance > SAME_POINT && nearest.depth == 0 ? way / distance : nearest.wayOut;
    distance = nearest.depth > 0 ? -nearest.depth : distance;
    // Two spheres of radius 1 and 0.5 give 1.5 when their centres are 3 apart, and -0.5 when they
    // are 1 apart. The point moves from the other's core out to its surface.
    return {distance - round.radius - other.radius, normal, nearest.there + normal * other.radius};
}

// The same gap seen from the other side.
static Gap turned(const Gap& gap) { return {gap.distance, -gap.normal, gap.point + gap.normal * gap.distance}; }

template<class Visit>
static void forEachEdge(const Convex& solid, const Visit& visit)
{
    if (solid.kind == Convex::Kind::Triangle) {
        for (int i = 0; i < 3; ++i) visit(solid.points[i], solid.points[(i + 1) % 3]);
        return;
    }
    Vector3 corners[8];
    for (int i = 0; i < 8; ++i) corners[i] = cornerOf(solid, i);
    // Corners share an edge when their numbers differ in one bit. Starting where that bit is 0
    // visits each of the 12 edges once: corner 1 leads to 3 and 5.
    for (int i = 0; i < 8; ++i)
        for (int side : {1, 2, 4})
            if (!(i & side)) visit(corners[i], corners[i | side]);
}

// Two solids with flat sides are nearest, or cut into each other, at an edge of one of them.
static Gap gapOfFlat(const Convex& solid, const Convex& other)
{
    Gap nearest{std::numeric_limits<float>::max()};
    forEachEdge(solid, [&](const Vector3& from, const Vector3& to) {
        Gap gap = gapOfRound(Convex::capsule(from, to, 0), other);
        if (gap.distance < nearest.distance) nearest = gap;
    });
    forEachEdge(other, [&](const Vector3& from, const Vector3& to) {
        Gap gap = turned(gapOfRound(Convex::capsule(from, to, 0), solid));
        if (gap.distance < nearest.distance) nearest = gap;
    });
    // An overlap is reported as a plain 0 with a rough direction between the first points, which
    // are the centre of a box and the first corner of a triangle.
    if (nearest.distance > 0) return nearest;
    return {0, normalized(solid.points[0] - other.points[0]), solid.points[0]};
}

Gap gapBetween(const Convex& solid, const Convex& other)
{
    if (solid.kind == Convex::Kind::Round) return gapOfRound(solid, other);
    // gapOfRound() needs the round solid first, so a swapped call is turned back; that also moves
    // the point onto the surface of `other`.
    return other.kind == Convex::Kind::Round ? turned(gapOfRound(other, solid)) : gapOfFlat(solid, other);
}

bool isInReach(const Vector3& point, float reach, const Convex& solid)
{
    // The shortest way from the solid's core to the point, compared by squares to save the root.
    // Inside a box the clamp changes nothing and the way is 0.
    Vector3 way;
    if (solid.kind == Convex::Kind::Box) {
        Vector3 local = inverse(solid.rotation) * (point - solid.points[0]);
        way = local - glm::clamp(local, -solid.points[1], solid.points[1]);
    } else if (solid.kind == Convex::Kind::Round) {
        Vector3 along = solid.points[1] - solid.points[0];
        way = point - solid.points[0];
        way -= along * clampedFraction(glm::dot(way, along), square(along));
    } else {
        way = point - nearestOnTriangle(point, solid.points[0], solid.points[1], solid.points[2]);
    }
    reach += solid.radius;
    return square(way) <= reach * reach;
}

bool sweep(const Convex& solid, const Vector3& way, const Convex& other, Touch& touch)
{
    Convex moved = solid;
    float fraction = 0, length = glm::length(way);
    // The distance between two convex solids bends upwards along the way, so a step along its slope never goes too far.
    for (int i = 0; i < 32; ++i) {
        Gap gap = gapBetween(moved, other);
        // How much the gap closes over the whole way. A gap of 3 and a way of 10 straight towards
        // it make a step of 0.3. A way of length 0 gives 0 here and ends in false.
        float approach = -glm::dot(way, gap.normal);
        // The limits for the approach scale with the length of the way, and the one for touching
        // solids is looser, so that a nearly sideways move along a surface is no hit.
        bool isTouching = gap.distance <= TOUCHING;
        // Along a wall is not into it.
        if (approach <= (isTouching ? 1e-3f : 1e-6f) * length) return false;
        if (isTouching) {
            touch = {fraction, gap.normal, gap.point};
            return true;
        }
        float step = gap.distance / approach;
        fraction += step;
        if (fraction > 1) return false;
        moved.move(way * step);
    }
    return false;
}
