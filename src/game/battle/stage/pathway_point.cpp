/*
 * Measures the links of a waypoint once at creation and resets its state for a new search.
 */
#include "game/battle/stage/pathway_point.h"

#include "engine/object/scene_object.h"

DESCRIBE(PathwayPoint) { OPTIONAL_FIELDS(adjacency); }

void PathwayPoint::created()
{
    // Has to come first, so that adjacencyDist[i] belongs to adjacency[i].
    std::erase(adjacency, nullptr);
    for (const Ref<PathwayPoint>& next : adjacency)
        adjacencyDist.push_back(glm::distance(next->object().position(), object().position()));
}

void PathwayPoint::initSearch(uint32_t search, PathwayPoint* parent)
{
    searchNum = search;
    pathParent = parent;
    closed = false;
    fdist = hdist = gdist = 0;
}
