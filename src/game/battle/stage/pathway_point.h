#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// A waypoint, linked with others that can be reached in a straight line. See PathwayRoot.
class PathwayPoint : public Component {
public:
    std::vector<Ref<PathwayPoint>> adjacency; // links in one direction; two-way links are in both lists

protected:
    void created() override;

private:
    friend class PathwayRoot;
    bool isExplored(uint32_t search) const { return searchNum == search; }
    void initSearch(uint32_t search, PathwayPoint* parent);

    std::vector<float> adjacencyDist;
    std::vector<PathwayPoint*> boundNeighbourArray; // neighbours, for the search of the nearest waypoint
    std::vector<Vector3> boundNeighbourPosArray;    // halfway positions to them

    // ---- of the last search that came here
    uint32_t searchNum = 0;
    bool closed = false;
    PathwayPoint* pathParent = nullptr;
    float fdist = 0; // from the start
    float hdist = 0; // to the goal, as the crow flies
    float gdist = 0; // both

    DESCRIBED(PathwayPoint, Component)
};
