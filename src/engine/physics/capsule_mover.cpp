#include "engine/physics/capsule_mover.h"

#include "engine/math/numbers.h"

#include <algorithm>
#include <cmath>

// Ground this near below the foot carries.
static constexpr float GROUND_REACH = 0.05f;
// Overlaps below this are rounding, not something to push out of.
static constexpr float SLACK = 3e-4f;
static constexpr float DEEP_OVERLAP = 1e-3f;
// How far from its middle its feet stand, in radii.
static constexpr float FEET = 0.35f;

static bool isSomebody(const Obstacle& obstacle)
{
    return !obstacle.isScenery && obstacle.solid.kind == Convex::Kind::Round;
}

CapsuleMover::CapsuleMover(const Vector3& foot, float radius, float height, const WalkingLimits& limits,
                           std::vector<Obstacle>& obstacles, std::vector<int>& touched)
    : m_Foot(foot), m_Radius(radius), m_Height(std::max(height, 2 * radius)), m_StepHeight(limits.stepHeight),
      m_WalkableNormal(std::cos(limits.slope * DEGREES_TO_RADIANS)), m_Obstacles(obstacles), m_Touched(touched)
{
    m_Touched.clear();
    for (Obstacle& obstacle : m_Obstacles) obstacle.bounds = obstacle.solid.bounds();
}

Box CapsuleMover::room(const Vector3& foot, float radius, float height, const WalkingLimits& limits, const Vector3& way)
{
    Vector3 middle = foot + UP * (height / 2);
    Vector3 reach{radius, std::max(height / 2, radius) + limits.stepHeight, radius};
    return Box{middle, reach + 0.1f}.along(way);
}

Convex CapsuleMover::capsule() const
{
    return Convex::capsule(m_Foot + UP * m_Radius, m_Foot + UP * (m_Height - m_Radius), m_Radius);
}

void CapsuleMover::note(const Obstacle& obstacle)
{
    if (std::find(m_Touched.begin(), m_Touched.end(), obstacle.who) == m_Touched.end())
        m_Touched.push_back(obstacle.who);
}

void CapsuleMover::move(const Vector3& way, float follow)
{
    undoOverlaps();
    Vector3 start = m_Foot;
    m_Walks = way.x != 0 || way.z != 0;
    m_Grounded = false;
    m_Ground = nullptr;
    if (way.y > 0) slide({0, way.y, 0});
    float risen = m_Foot.y - start.y;
    walk({way.x, 0, way.z});
    float walked = m_Foot.y;
    if (way.y <= 0) fall(-way.y, follow);
    float fallen = std::min(walked - m_Foot.y, -way.y);
    m_Achieved = {m_Foot.x - start.x, way.y > 0 ? risen : -std::max(fallen, 0.0f), m_Foot.z - start.z};
    if (m_Grounded && follow > 0) m_Achieved.y = 0;
}

void CapsuleMover::undoOverlaps()
{
    for (int i = 0; i < 8; ++i) {
        Gap deepest{-DEEP_OVERLAP};
        for (const Obstacle& obstacle : m_Obstacles) {
            if (!obstacle.isScenery) continue;
            Gap gap = gapBetween(capsule(), obstacle.solid);
            if (gap.distance < deepest.distance) deepest = gap;
        }
        if (deepest.distance >= -DEEP_OVERLAP) break;
        m_Foot -= deepest.normal * deepest.distance;
    }
    // Several units may start on one spot: what still overlaps only keeps from going deeper. The slack comes on top
    // again in this move; without taking it off, a crowd would creep into each other.
    for (Obstacle& obstacle : m_Obstacles)
        obstacle.allowed = std::max(0.0f, -gapBetween(capsule(), obstacle.solid).distance - SLACK);
}

// In steps so short that the capsule's core never passes through anything.
void CapsuleMover::walk(const Vector3& way)
{
    float length = glm::length(way);
    if (length == 0) return;
    int steps = std::clamp(toInt(std::ceil(length / (m_Radius / 2))), 1, 1000);
    for (int i = 0; i < steps; ++i) {
        Vector3 before = m_Foot;
        m_Foot += way / static_cast<float>(steps);
        if (pushOut()) continue;
        m_Foot = before;
        return;
    }
}

// Out of walls and others to the side, onto what can be climbed upwards. False where there is no room.
bool CapsuleMover::pushOut()
{
    for (int i = 0; i < 12; ++i) {
        const Obstacle *wall = nullptr, *ground = nullptr;
        Gap wallGap{-SLACK}, groundGap{-SLACK};
        Convex self = capsule();
        Box bounds = self.bounds();
        for (const Obstacle& obstacle : m_Obstacles) {
            if (!bounds.touches(obstacle.bounds)) continue;
            Gap gap = gapBetween(self, obstacle.solid);
            gap.distance += obstacle.allowed;
            if (gap.distance >= -SLACK) continue;
            note(obstacle);
            bool isGround = !isSomebody(obstacle) && carries(obstacle, gap.normal, gap.point, m_Foot.y);
            Gap& worst = isGround ? groundGap : wallGap;
            if (gap.distance >= worst.distance) continue;
            worst = gap;
            (isGround ? ground : wall) = &obstacle;
        }
        if (wall) {
            Vector3 aside{wallGap.normal.x, 0, wallGap.normal.z};
            float share = glm::dot(aside, aside);
            if (share < 0.01f) return false; // a ceiling
            m_Foot -= aside * (wallGap.distance / share);
        } else if (ground) {
            m_Foot.y += liftOnto(*ground, groundGap);
        } else {
            return true;
        }
    }
    return false;
}

// Whether one can stand there: on a gentle slope, or, while walking, on the edge of something low enough to climb.
// Whoever stops slips off such an edge, and doesn't hang beside it in the air.
bool CapsuleMover::carries(const Obstacle& obstacle, const Vector3& normal, const Vector3& point, float foot) const
{
    if (normal.y >= m_WalkableNormal) return true;
    if (!m_Walks) return false;
    float step = foot + m_StepHeight;
    if (obstacle.solid.kind == Convex::Kind::Round || normal.y < -0.1f || point.y > step) return false;
    if (obstacle.solid.kind == Convex::Kind::Triangle) {
        const Vector3(&corners)[3] = obstacle.solid.points;
        float slope = std::abs(normalized(glm::cross(corners[1] - corners[0], corners[2] - corners[0])).y);
        if (slope >= m_WalkableNormal) return true;
        if (slope > 0.2f) return false; // a steep slope, not the front of a stair
    }
    return obstacle.bounds.highest().y <= step;
}

// How far up the round foot must go to rest on the point where it cuts in.
float CapsuleMover::liftOnto(const Obstacle& obstacle, const Gap& gap) const
{
    bool isEdge = gap.normal.y < m_WalkableNormal;
    float height = isEdge && obstacle.solid.kind == Convex::Kind::Box ? obstacle.bounds.highest().y : gap.point.y;
    Vector3 aside = gap.point - m_Foot;
    float square = m_Radius * m_Radius - aside.x * aside.x - aside.z * aside.z;
    float lift = height + std::sqrt(std::max(square, 0.0f)) - m_Radius - m_Foot.y;
    return std::max(lift, -gap.distance);
}

CapsuleMover::Meeting CapsuleMover::firstMeeting(const Vector3& way) const
{
    Meeting first;
    first.touch.fraction = 1;
    Convex self = capsule();
    Box bounds = self.bounds().along(way);
    bool isCarried = false;
    for (const Obstacle& obstacle : m_Obstacles) {
        Touch touch;
        if (!bounds.touches(obstacle.bounds) || !sweep(self, way, obstacle.solid, touch)) continue;
        // Where a wall and the floor are met at once, the floor counts.
        float foot = m_Foot.y + way.y * touch.fraction;
        bool carries = way.y < 0 && this->carries(obstacle, touch.normal, touch.point, foot);
        float lead = (touch.fraction - first.touch.fraction) * glm::length(way);
        bool isFirst = carries == isCarried ? lead < 0 : lead < (carries ? SLACK : -SLACK);
        if (first.obstacle && !isFirst) continue;
        first = {&obstacle, touch};
        isCarried = carries;
    }
    return first;
}

void CapsuleMover::fall(float way, float follow)
{
    if (setDown(std::max(way, follow) + GROUND_REACH)) return;
    float height = m_Foot.y;
    slide({0, -way, 0});
    // Stuck between steep slopes it counts as standing, so that it does not fall without end.
    if (!setDown(GROUND_REACH) && way > 0) m_Grounded = height - m_Foot.y < way * 0.1f;
}

bool CapsuleMover::setDown(float reach)
{
    Vector3 way{0, -reach, 0};
    Meeting ground = firstMeeting(way);
    if (!ground.obstacle) return false;
    float height = m_Foot.y + way.y * ground.touch.fraction;
    if (!carries(*ground.obstacle, ground.touch.normal, ground.touch.point, height)) return false;
    m_Foot.y = height;
    note(*ground.obstacle);
    m_Ground = ground.obstacle;
    m_GroundPoint = ground.touch.point;
    return m_Grounded = true;
}

Vector3 CapsuleMover::wayOff() const
{
    if (!m_Ground) return m_Grounded ? wayFromShoulders() : Vector3(0);
    const bool isHead = isSomebody(*m_Ground);
    const Vector3 from = isHead ? m_Ground->solid.points[1] : m_GroundPoint;
    const Vector3 way{m_Foot.x - from.x, 0, m_Foot.z - from.z};
    if (!isHead && (m_Walks || glm::length(way) < m_Radius * FEET || hasGroundBelow())) return Vector3(0);
    return way == Vector3(0) ? Vector3(1, 0, 0) : normalized(way);
}

// Stuck on somebody's shoulder, between him and a wall or another one: away from all that hold it there.
Vector3 CapsuleMover::wayFromShoulders() const
{
    constexpr float OPPOSITE = 0.3f;
    bool isOnSomebody = false;
    Vector3 way(0), aside(0);
    for (const Obstacle& obstacle : m_Obstacles) {
        const Gap gap = gapBetween(capsule(), obstacle.solid);
        const Vector3 level{gap.normal.x, 0, gap.normal.z};
        if (gap.distance > GROUND_REACH || level == Vector3(0)) continue;
        isOnSomebody |= isSomebody(obstacle);
        aside = normalized(level);
        way += aside;
    }
    if (!isOnSomebody) return Vector3(0);
    return glm::length(way) > OPPOSITE ? normalized(way) : Vector3(aside.z, 0, -aside.x);
}

// Under its middle, no deeper than a step.
bool CapsuleMover::hasGroundBelow() const
{
    constexpr float PROBE = 0.05f;
    const Vector3 middle = m_Foot + UP * m_Radius;
    Touch touch;
    return std::ranges::any_of(m_Obstacles, [&](const Obstacle& obstacle) {
        return sweep(Convex::capsule(middle, middle, PROBE), {0, -m_Radius - m_StepHeight, 0}, obstacle.solid, touch);
    });
}

void CapsuleMover::slide(Vector3 way)
{
    for (int i = 0; i < 4 && way != Vector3(0); ++i) {
        Meeting met = firstMeeting(way);
        m_Foot += way * met.touch.fraction;
        if (!met.obstacle) return;
        note(*met.obstacle);
        way *= 1 - met.touch.fraction;
        way -= met.touch.normal * glm::dot(way, met.touch.normal);
    }
}
