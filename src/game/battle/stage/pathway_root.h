#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/stage/pathway_point.h"

// What somebody remembers between two questions for the nearest point.
struct NearestPathwayPoint {
    Ref<PathwayPoint> firstNearPoint;
};

// Ways over a map by hand-placed points, for those whom the walkable ground does not serve: who flies, or is too large.
//
//     std::vector<Vector3> way;
//     PathwayRoot::sceneInstance()->findPath(way, place, goal);
//     int next = root->smoothPath(radius, height, place, way);   // the last of them that can be reached in a straight
//     line
class PathwayRoot : public Component {
public:
    static constexpr float RAYCAST_INC_Y = 0.5f;

    int maxSearchCount = 100; // points that one search looks at
    LayerMask obstacleLayerMask;
    LayerMask onewayLayerMask; // what one passes only the way that it faces

    static PathwayRoot* sceneInstance(); // of the open map; none without one

    // Adds the places on the way, the goal itself last. False: it leads only as near as it can.
    bool findPath(std::vector<Vector3>& resultPoint, const Vector3& srcPos, const Vector3& destPos,
                  PathwayPoint* srcPathPoint = nullptr, PathwayPoint* destPathPoint = nullptr);
    PathwayPoint* findNearestPathwayPoint(const Vector3& pos, NearestPathwayPoint* prevNear = nullptr) const;
    // Adds the points from the end back to the start.
    bool findNodePath(std::vector<PathwayPoint*>& resultPathArray, const Vector3& srcPos, const Vector3& destPos,
                      PathwayPoint& srcPathPoint, PathwayPoint& destPathPoint);
    // Which of the places a body can reach in a straight line, seen from the end; `minStep` when none, and with
    // `testMinStep` -1 when not even that.
    int smoothPath(float bodyRadius, float bodyHeight, const Vector3& srcPos, const std::vector<Vector3>& resultPoint,
                   int minStep = 0, bool testMinStep = false) const;
    // Whether something is in the way.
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
    uint32_t searchNum = 0; // marks what the present search has reached, so that nothing is cleared between two
    Nodes openNodes;        // the most promising first
    Nodes closedNodes;
    Nodes pathwayPointPath;

    DESCRIBED(PathwayRoot, Component)
};
