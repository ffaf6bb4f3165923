#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/stage/pathway_point.h"

// Cache for repeated searches of the nearest waypoint.
struct NearestPathwayPoint {
    Ref<PathwayPoint> firstNearPoint;
};

// Paths along hand-placed waypoints, for units that can't use the walkable ground since they fly or are too large.
//
//     std::vector<Vector3> way;
//     PathwayRoot::sceneInstance()->findPath(way, place, goal);
//     int next = root->smoothPath(radius, height, place, way);   // the last of them that can be reached in a straight
//     line
class PathwayRoot : public Component {
public:
    static constexpr float RAYCAST_INC_Y = 0.5f;

    int maxSearchCount = 100; // most waypoints that a search visits
    LayerMask obstacleLayerMask;
    LayerMask onewayLayerMask; // layers of obstacles that can be passed in one direction

    static PathwayRoot* sceneInstance(); // null without a map

    // Adds the positions of the path, ending with the goal. False if it only leads near the goal.
    bool findPath(std::vector<Vector3>& resultPoint, const Vector3& srcPos, const Vector3& destPos,
                  PathwayPoint* srcPathPoint = nullptr, PathwayPoint* destPathPoint = nullptr);
    PathwayPoint* findNearestPathwayPoint(const Vector3& pos, NearestPathwayPoint* prevNear = nullptr) const;
    // Adds the waypoints in reverse order.
    bool findNodePath(std::vector<PathwayPoint*>& resultPathArray, const Vector3& srcPos, const Vector3& destPos,
                      PathwayPoint& srcPathPoint, PathwayPoint& destPathPoint);
    // The last position that a body can reach in a straight line; `minStep` if there is none, or -1 if `testMinStep` is
    // set and that is not reachable either.
    int smoothPath(float bodyRadius, float bodyHeight, const Vector3& srcPos, const std::vector<Vector3>& resultPoint,
                   int minStep = 0, bool testMinStep = false) const;
    // Whether an obstacle is in between.
    bool rayCastTest(float bodyRadius, float bodyHeight, const Vector3& curPos, const Vector3& targetPos) const;

protected:
    void created() override;
    void destroyed() override;

private:
    using Nodes = std::vector<PathwayPoint*>;

    void buildBoundNeighbour();
    void beginSearch();
    void open(PathwayPoint& point);
    void reopen(PathwayPoint& point);
    void visitNeighbours(PathwayPoint& point, const Vector3& destPos);
    void recurUpdateChildNodes(PathwayPoint& parentPathNode);
    static bool isInCell(const PathwayPoint& point, const Vector3& pos);
    static void addRoute(Nodes& result, PathwayPoint* end);

    Nodes pathwayPointArray;
    uint32_t searchNum = 0; // number of the search; marks visited waypoints without clearing them
    Nodes openNodes;        // sorted by estimated length
    Nodes closedNodes;
    Nodes pathwayPointPath;

    DESCRIBED(PathwayRoot, Component)
};
