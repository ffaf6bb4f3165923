/*
 * Finds ways over linked waypoints with A* and shortens them with sphere sweeps. created() gathers
 * the waypoints and works out their cells. findPath picks the waypoint nearest to either end, lets
 * findNodePath search between them and turns the result into positions, on which smoothPath can
 * then work. The state of a search lies in the waypoints and in lists of the root, so one search
 * has to end before the next begins.
 */
#include "game/battle/stage/pathway_root.h"

#include "engine/object/scene_object.h"
#include "engine/object/static.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics_world.h"
#include "game/core/util/vector3b.h"

#include <algorithm>

DESCRIBE(PathwayRoot) { FIELDS(maxSearchCount, obstacleLayerMask, onewayLayerMask); }

static Static<Ref<PathwayRoot>> s_SceneInstance;

PathwayRoot* PathwayRoot::sceneInstance() { return s_SceneInstance->get(); }

void PathwayRoot::created()
{
    pathwayPointArray = object().getBelow<PathwayPoint>(false);
    // Makes room up front, so that searches need not grow the lists.
    for (Nodes* list : {&openNodes, &closedNodes, &pathwayPointPath}) list->reserve(pathwayPointArray.size());
    buildBoundNeighbour();
    s_SceneInstance = Ref<PathwayRoot>(this);
}

void PathwayRoot::destroyed()
{
    // Another root may have taken over since; its entry has to stay.
    if (sceneInstance() == this) s_SceneInstance = Ref<PathwayRoot>();
}

// ---- whose cell a place lies in: halfway to each neighbour it ends

void PathwayRoot::buildBoundNeighbour()
{
    // Finds the waypoints that bound each cell by position alone; the links play no part here.
    for (PathwayPoint* point : pathwayPointArray) {
        const Vector3 center = point->object().position();
        const auto wayTo = [&center](const PathwayPoint* other) { return other->object().position() - center; };
        Nodes& neighbours = point->boundNeighbourArray;
        for (PathwayPoint* candidate : pathwayPointArray) {
            if (candidate == point) continue;
            const Vector3 way = wayTo(candidate);
            // A waypoint is hidden if it lies beyond the plane through a known one, at right
            // angles to the way there. Seen from (0, 0) with (2, 0) known, (5, 1) gives 10 >= 4
            // and is hidden, while (1, 3) gives 2 and stays.
            const auto hides = [&](const PathwayPoint* known) {
                return glm::dot(way, wayTo(known)) >= glm::dot(wayTo(known), wayTo(known));
            };
            if (std::ranges::any_of(neighbours, hides)) continue;
            // The same test the other way round, as a nearer waypoint may come later in the list:
            // (2, 0) then throws out (5, 1).
            std::erase_if(neighbours,
                          [&](const PathwayPoint* known) { return glm::dot(wayTo(known), way) >= glm::dot(way, way); });
            neighbours.push_back(candidate);
        }
        for (const PathwayPoint* neighbour : neighbours)
            point->boundNeighbourPosArray.push_back(center + wayTo(neighbour) * 0.5f);
    }
}

bool PathwayRoot::isInCell(const PathwayPoint& point, const Vector3& pos)
{
    const Vector3 center = point.object().position();
    return std::ranges::all_of(point.boundNeighbourPosArray, [&](const Vector3& border) {
        return glm::dot(pos - center, border - center) <= glm::dot(border - center, border - center);
    });
}

PathwayPoint* PathwayRoot::findNearestPathwayPoint(const Vector3& pos, NearestPathwayPoint* prevNear) const
{
    // While the place stays in the cell of the last result, the scan over all waypoints is saved.
    if (prevNear && prevNear->firstNearPoint && isInCell(*prevNear->firstNearPoint, pos))
        return prevNear->firstNearPoint.get();
    const auto distance = [&pos](const PathwayPoint* point) {
        const Vector3 way = point->object().position() - pos;
        return glm::dot(way, way);
    };
    const auto nearest = std::ranges::min_element(pathwayPointArray, {}, distance);
    PathwayPoint* found = nearest == pathwayPointArray.end() ? nullptr : *nearest;
    if (prevNear) prevNear->firstNearPoint = found;
    return found;
}

// ---- searches

bool PathwayRoot::findPath(std::vector<Vector3>& resultPoint, const Vector3& srcPos, const Vector3& destPos,
                           PathwayPoint* srcPathPoint, PathwayPoint* destPathPoint)
{
    // Callers that know the waypoints can pass them and save the scan.
    if (!srcPathPoint) srcPathPoint = findNearestPathwayPoint(srcPos);
    if (!destPathPoint) destPathPoint = findNearestPathwayPoint(destPos);
    bool isFound = false;
    if (srcPathPoint && srcPathPoint == destPathPoint) {
        resultPoint.push_back(srcPathPoint->object().position());
        isFound = true;
    } else if (srcPathPoint && destPathPoint) {
        pathwayPointPath.clear();
        isFound = findNodePath(pathwayPointPath, srcPos, destPos, *srcPathPoint, *destPathPoint);
        // addRoute lists the waypoints from the end to the start, so they are read backwards.
        for (size_t i = pathwayPointPath.size(); i-- > 0;)
            resultPoint.push_back(pathwayPointPath[i]->object().position());
    }
    // Added even if the search failed, so the result gains at least one position. Earlier contents
    // of resultPoint stay in front.
    resultPoint.push_back(destPos);
    return isFound;
}

void PathwayRoot::beginSearch()
{
    openNodes.clear();
    closedNodes.clear();
    // When the numbers run out, the marks are wiped, or an old mark could pass for one of the
    // current search. 0 stays reserved for waypoints without a search.
    if (++searchNum != UINT32_MAX) return;
    for (PathwayPoint* point : pathwayPointArray) point->searchNum = 0;
    searchNum = 1;
}

bool PathwayRoot::findNodePath(Nodes& resultPathArray, const Vector3& srcPos, const Vector3& destPos,
                               PathwayPoint& srcPathPoint, PathwayPoint& destPathPoint)
{
    beginSearch();
    srcPathPoint.initSearch(searchNum, nullptr);
    srcPathPoint.fdist = glm::distance(srcPos, srcPathPoint.object().position());
    srcPathPoint.hdist = glm::distance(destPos, srcPathPoint.object().position());
    srcPathPoint.gdist = srcPathPoint.fdist + srcPathPoint.hdist;
    open(srcPathPoint);
    // Counts the waypoints taken from the list, which bounds the cost on large maps.
    for (int looked = 0; !openNodes.empty() && looked < maxSearchCount; ++looked) {
        PathwayPoint* point = openNodes.front();
        openNodes.erase(openNodes.begin());
        // Tested when the goal is taken out, not when it is first seen, as a shorter way to it may
        // turn up in between.
        if (point == &destPathPoint) {
            addRoute(resultPathArray, point);
            return true;
        }
        visitNeighbours(*point, destPos);
        point->closed = true;
        closedNodes.push_back(point);
    }
    // Without a path, uses the visited waypoint nearest to the goal.
    const auto nearest = std::ranges::min_element(
        closedNodes, {}, [](const PathwayPoint* point) { return point->fdist + 4 * point->hdist; });
    // The remaining distance counts four times, so being near the goal beats a short way: 10
    // walked and 5 left gives 30 and wins over 2 walked and 9 left with 38. The list is empty only
    // if maxSearchCount allows no step.
    if (nearest != closedNodes.end()) addRoute(resultPathArray, *nearest);
    return false;
}

void PathwayRoot::addRoute(Nodes& result, PathwayPoint* end)
{
    // Ends at the start, whose parent initSearch set to null.
    for (; end; end = end->pathParent) result.push_back(end);
}

void PathwayRoot::visitNeighbours(PathwayPoint& point, const Vector3& destPos)
{
    for (size_t i = 0; i < point.adjacency.size(); ++i) {
        PathwayPoint* next = point.adjacency[i].get();
        if (!next || next == point.pathParent) continue;
        const float distance = point.fdist + point.adjacencyDist[i];
        const bool isNew = !next->isExplored(searchNum);
        if (isNew) {
            next->initSearch(searchNum, &point);
            // Depends on the goal alone, so it is worked out once per search.
            next->hdist = glm::distance(next->object().position(), destPos);
        } else if (next->gdist <= distance + next->hdist) {
            continue;
        }
        // Parent and distances have to be set before the calls below, which sort by gdist and pass
        // fdist on.
        next->pathParent = &point;
        next->fdist = distance;
        next->gdist = distance + next->hdist;
        if (isNew)
            open(*next);
        else if (next->closed)
            recurUpdateChildNodes(*next);
        else
            reopen(*next);
    }
}

// Passes a shortened distance on to the waypoints reached through this one. If it fell from 10 to
// 7 and the link measures 3, the child falls from 13 to 10. Children with another parent have a
// way of their own and are left alone.
void PathwayRoot::recurUpdateChildNodes(PathwayPoint& parentPathNode)
{
    for (size_t i = 0; i < parentPathNode.adjacency.size(); ++i) {
        PathwayPoint* child = parentPathNode.adjacency[i].get();
        if (!child || !child->isExplored(searchNum) || child->pathParent != &parentPathNode) continue;
        child->fdist = parentPathNode.fdist + parentPathNode.adjacencyDist[i];
        child->gdist = child->fdist + child->hdist;
        if (child->closed)
            recurUpdateChildNodes(*child);
        else
            reopen(*child);
    }
}

// Equal ones keep their order.
void PathwayRoot::open(PathwayPoint& point)
{
    // Keeps the smallest gdist in front, where findNodePath takes it.
    openNodes.insert(std::ranges::upper_bound(openNodes, point.gdist, {}, &PathwayPoint::gdist), &point);
}

// Moves a waypoint forward after its gdist fell; it has to be in openNodes. In 5, 8, 9 with the 9
// lowered to 6, the 8 before it is larger, so it moves and the order is 5, 6, 8.
void PathwayRoot::reopen(PathwayPoint& point)
{
    const auto old = std::ranges::find(openNodes, &point);
    if (old == openNodes.begin() || (*(old - 1))->gdist <= point.gdist) return;
    // Taken out first, because open() searches by halves and needs a sorted list.
    openNodes.erase(old);
    open(point);
}

// ---- straight lines

bool PathwayRoot::rayCastTest(float bodyRadius, float, const Vector3& curPos, const Vector3& targetPos) const
{
    constexpr float NO_WAY = 1e-8f;
    const Vector3 way = targetPos - curPos;
    if (glm::length(way) <= NO_WAY) return false;
    // Raised by the radius, so that the sphere rests on the place and does not start in the
    // ground.
    const Vector3 from = curPos + UP * bodyRadius;
    if (onewayLayerMask == LayerMask())
        return physics().sweepSphere(from, bodyRadius, way, obstacleLayerMask).has_value();
    // Needs all hits, since an obstacle that lets the body pass may stand in front of one that
    // doesn't. A one-way obstacle blocks movement against its forward direction: way (0, 0, 3) and
    // forward (0, 0, -1) give -3.
    for (const Hit& hit : physics().sweepSphereAll(from, bodyRadius, way, obstacleLayerMask | onewayLayerMask)) {
        const SceneObject& thing = hit.collider->object();
        if (obstacleLayerMask.has(thing.layer()) || glm::dot(way, thing.forward()) < 0) return true;
    }
    return false;
}

int PathwayRoot::smoothPath(float bodyRadius, float bodyHeight, const Vector3& srcPos,
                            const std::vector<Vector3>& resultPoint, int minStep, bool testMinStep) const
{
    constexpr float SAME_PLACE_SQ = 1e-4f;
    const Vector3 from = srcPos + UP * RAYCAST_INC_Y;
    const int last = int(resultPoint.size()) - 1;
    // Goes from the far end back, so the first free line skips the most. With 5 positions and
    // minStep 1 it tries 4, 3 and 2.
    for (int i = last; i > minStep; --i) {
        const Vector3& place = resultPoint[size_t(i)];
        if (Vector3B::HSqrDistance(place, from) <= SAME_PLACE_SQ) break;
        if (!rayCastTest(bodyRadius, bodyHeight, from, i == last ? place + UP * RAYCAST_INC_Y : place)) return i;
    }
    // A minStep beyond the end is returned untested, which also covers an empty path.
    const bool isCut =
        testMinStep && minStep <= last && rayCastTest(bodyRadius, bodyHeight, from, resultPoint[size_t(minStep)]);
    return isCut ? -1 : minStep;
}
