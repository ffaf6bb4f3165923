#include "engine/object/scene_object.h"
#include "engine/render/wires.h"
#include "game/battle/stage/pathway_root.h"

// Shows how the waypoints of a map are linked, and the way by them from here to the goal without needless corners. Half
// a link is one that leads only to the other end.
class PathwayTest : public Component {
protected:
    void enabled() override { Wires::onDraw().add(this, &PathwayTest::Draw); }
    void disabled() override { Wires::onDraw().remove(this, &PathwayTest::Draw); }

private:
    void Draw(Wires& wires) const;

    Ref<SceneObject> goal;
    float bodyRadius = 0;
    Color linkColor{0, 0, 0, 0};
    Color wayColor{0, 0, 0, 0};

    DESCRIBED(PathwayTest, Component)
};

DESCRIBE(PathwayTest) { FIELDS(goal, bodyRadius, linkColor, wayColor); }

void PathwayTest::Draw(Wires& wires) const
{
    PathwayRoot& map = *PathwayRoot::sceneInstance();
    wires.color = linkColor;
    for (const PathwayPoint* point : map.object().getBelow<PathwayPoint>(false))
        for (const Ref<PathwayPoint>& next : point->adjacency)
            wires.ray(point->object().position(), (next->object().position() - point->object().position()) * 0.5f);

    Vector3 place = object().position();
    std::vector<Vector3> way;
    map.findPath(way, place, goal->position());
    wires.color = wayColor;
    for (int next = 0; next < int(way.size()); ++next) {
        next = map.smoothPath(bodyRadius, 2 * bodyRadius, place, way, next);
        wires.line(place, way[size_t(next)]);
        place = way[size_t(next)];
    }
}
