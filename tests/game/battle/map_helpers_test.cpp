/*
 * Checks the helpers that designers place in a map: walls made from lines of points, geometry used
 * only for baking, scattered prefabs, and the search for ways between linked points. Each test
 * writes its map as YAML, has the fixture build it, and then asks the physics, the scene tree or
 * the path root for the outcome. The path tests share one grid, whose links and colliders are laid
 * out to agree with each other, so a change to one calls for a change to the other.
 */
#include "game_test.h"

#include "engine/math/rotation.h"
#include "engine/physics/body.h"
#include "engine/physics/colliders.h"
#include "engine/render/mesh_renderer.h"
#include "game/battle/stage/box_wall_creator.h"
#include "game/battle/stage/nav_mesh_baking_root.h"
#include "game/battle/stage/pathway_root.h"
#include "game/battle/stage/prefabed_object_rebuilder.h"

class MapHelpers : public GameTest {
protected:
    // Every call overwrites the same Map.yaml, and any problem reported by the loader fails the
    // test with its full text, so a typing error in a map doesn't pass for a wrong result.
    SceneObject& make(const std::string& yaml)
    {
        content.put("Map.yaml", yaml);
        SceneObject& made = content.make("Map");
        for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
        return made;
    }
};

TEST_F(MapHelpers, WallsStandOutsideOfALineAndInsideARock)
{
    SceneObject& map = make(R"(
children:
  - name: Edge
    with: {BoxWallCreator: {wallSize: [1, 4, 2], generatedCollidersParent: Walls}}
    children:
      - {name: Walls, layer: Ground}
      - name: group1
        children: [{name: point1, place: {at: [-10, 0, -10]}}, {name: point2, place: {at: [-10, 0, 10]}}, {name: point3, place: {at: [10, 0, 10]}}, {name: Notes}, {name: point4, place: {at: [10, 0, -10]}}]
      - {name: Group2}
  - name: Rock
    with: {BoxWallCreator: {wallSize: [1, 4, 0.5], clockwiseConcave: false, generatedCollidersParent: Walls}}
    children:
      - {name: Walls, layer: Ground}
      - name: group
        children: [{name: point, place: {at: [4, 0, 0]}}, {name: point, place: {at: [4, 0, 2]}}, {name: point, place: {at: [6, 0, 2]}}, {name: point, place: {at: [6, 0, 0]}}]
)");
    // Four colliders are expected for four points, although Notes stands among them and Group2 is
    // empty.
    EXPECT_EQ(map.findChild("Edge")->get<BoxWallCreator>()->generatedColliders.size(), 4u);
    // The vector gives direction and reach at once. A sweep reports how far the centre of the
    // sphere went, so its radius is added to get the distance to the surface: 14.9 + 0.1 = 15.
    // Without a hit the result is -1.
    const auto blocked = [](Vector3 from, Vector3 way) {
        const std::optional<Hit> hit = physics().sweepSphere(from, 0.1f, way);
        return hit ? hit->distance + 0.1f : -1;
    };
    EXPECT_NEAR(blocked({0, 1, -5}, {0, 0, 30}), 15, 0.01f); // up to the line itself
    EXPECT_NEAR(blocked({0, 1, -5}, {-30, 0, 0}), 10, 0.01f);
    // The rock's line runs at x = 4. A box 0.5 thick that stood outside or astride it would be met
    // earlier.
    EXPECT_NEAR(blocked({0, 1, 1}, {9, 0, 0}), 4, 0.01f);
    // The underside of the sphere is at 4.4 and passes over walls 4 high.
    EXPECT_EQ(blocked({0, 4.5f, -5}, {0, 0, 30}), -1) << "no higher than they were asked to be";
}

TEST_F(MapHelpers, WhatShapesTheGroundIsNotSeen)
{
    SceneObject& map = make(R"(
with: {NavMeshBakingRoot: {colliderRoots: [Slope]}}
children: [{name: Slope, with: {MeshRenderer: }, children: [{name: Off, active: false, with: {MeshRenderer: }}]}]
)");
    EXPECT_FALSE(map.isActive());
    EXPECT_FALSE(map.findBelow("Slope")->get<MeshRenderer>()->isEnabled());
    // The renderer below an inactive object keeps its own switch; only the one on the active Slope
    // was turned off.
    EXPECT_TRUE(map.findBelow("Off")->get<MeshRenderer>()->isEnabled());
}

TEST_F(MapHelpers, ThingsLieAboutByChanceOrAsWritten)
{
    // Gravity is off so that it can't change the speed measured after the step.
    content.put("Barrel.yaml", "place: {scale: 2}\nwith: {SphereCollider: , Body: {m_UseGravity: false}}\n");
    SceneObject& map = make(R"(
active: false
place: {at: [10, 0, 0], turn: [0, 90, 0], scale: 3}
with:
  PrefabedObjectRebuilder:
    randomVelocityFlag: true
    randomVelocity: [9, 0, 0]
    randomVelocityMinSpeed: 2
    randomVelocityMaxSpeed: 3
    storedMapObjects:
      - {sourcePrefabPath: {resRef: Barrel}, name: Own, localPosition: [0, 0, 2], localEulerAngles: [0, 45, 0]}
      - {sourcePrefabPath: {resRef: Barrel}, localPosition: [0, 0, 1], rootGameObject: true}
      - {sourcePrefabPath: {resRef: Barrel}, active: false}
      - {sourcePrefabPath: {assetPath: Assets/Resources/Nothing.yaml}}
)");
    auto& rebuilder = *map.get<PrefabedObjectRebuilder>();
    // The map is written as inactive and switched on here, so nothing is placed before this point.
    map.setOn(true);
    // At a speed of at most 3, a step this short moves a barrel by 0.003, which stays within the
    // tolerance of the positions below.
    engine.step(0.001);
    // Four entries leave two children: the one marked rootGameObject lies outside the map, and the
    // path to Nothing yields no object.
    ASSERT_EQ(map.childCount(), 2u);
    const SceneObject &own = *map.child(0), &free = *World::current().find("Barrel");
    EXPECT_EQ(own.name(), "Own");
    EXPECT_NEAR(glm::distance(own.localPosition(), Vector3(0, 0, 2)), 0, 0.01f);
    EXPECT_NEAR(anglesOf(own.localRotation()).y, 45, 0.1f);
    // One unit along local z becomes 3 by the map's scale, and the turn of 90 degrees points it
    // along x: 10 + 3 = 13.
    EXPECT_NEAR(glm::distance(free.position(), Vector3(13, 0, 0)), 0, 0.01f);
    // The place is taken from the map but the size isn't: the barrel keeps its own scale of 2
    // instead of 6.
    EXPECT_NEAR(free.worldScale().x, 2, 0.01f);
    // The 9 in randomVelocity exceeds the greatest speed, so the length has to be brought between
    // 2 and 3.
    const float speed = glm::length(free.get<Body>()->velocity());
    EXPECT_GE(speed, 1.99f);
    EXPECT_LE(speed, 3.01f);

    rebuilder.storedMapObjects.resize(1);
    rebuilder.storedMapObjects.resize(6, rebuilder.storedMapObjects[0]);
    rebuilder.reproduceChanceEnable = true;
    // With no chance at all the least count decides: 2 of 6, while 9 is cut to the 6 there are. A
    // probability above 1 takes all of them.
    for (const auto& [probability, least, made] : {std::tuple(0.0f, 2, 2u), {0.0f, 9, 6u}, {2.0f, 0, 6u}}) {
        rebuilder.reproduceChanceProbability = probability;
        rebuilder.reproduceMinCount = least;
        // Earlier children stay where they are, so only the growth is compared.
        const size_t before = map.childCount();
        rebuilder.Reproduce();
        EXPECT_EQ(map.childCount() - before, made) << probability << " " << least;
    }
}

// Twenty points in rows of five, each linked with its neighbours. The wall between the second and the third row has a
// gap at the far right, and at the left a passage that only leads back.
class Pathways : public MapHelpers {
protected:
    Pathways()
    {
        std::string points;
        for (int row = 0; row < 4; ++row)
            for (int column = 0; column < 5; ++column) {
                // Takes the column first but writes the row first: column 4 in row 1 is P14, at
                // (40, 0, 10).
                const auto name = [](int x, int z) { return "P" + std::to_string(z) + std::to_string(x); };
                std::string next;
                for (const auto& [x, z] :
                     {std::pair(column - 1, row), {column + 1, row}, {column, row - 1}, {column, row + 1}}) {
                    const bool crosses = (row == 1 && z == 2) || (row == 2 && z == 1);
                    // Links between rows 1 and 2 are dropped except in column 4, where they go
                    // both ways, and in column 0, where only the one starting in row 2 is kept. So
                    // P20 lists P10, but P10 doesn't list P20.
                    if (x < 0 || x > 4 || z < 0 || z > 3 || (crosses && column != 4 && !(column == 0 && row == 2)))
                        continue;
                    next += (next.empty() ? "" : ", ") + name(x, z);
                }
                points += "  - {name: " + name(column, row) + ", place: {at: [" + std::to_string(column * 10) +
                          ", 0, " + std::to_string(row * 10) + "]}, with: {PathwayPoint: {adjacency: [" + next +
                          "]}}}\n";
            }
        // It covers x from 4 to 34, which leaves column 4 at x = 40 open, and column 0 to the
        // valve.
        points +=
            "  - {name: Wall, layer: Ground, place: {at: [19, 0, 15]}, with: {BoxCollider: {m_Size: [30, 8, 1]}}}\n";
        // Fills the rest, x from -4 to 4. Its turn decides which side lets a ray through, and has
        // to match the one-way link from P20 to P10.
        points += "  - {name: Valve, layer: Floor, place: {at: [0, 0, 15], turn: [0, 180, 0]}, with: {BoxCollider: "
                  "{m_Size: [8, 8, 1]}}}\n";
        make("with: {PathwayRoot: {obstacleLayerMask: [Ground], onewayLayerMask: [Floor]}}\nchildren:\n" + points);
        ways = PathwayRoot::sceneInstance();
    }
    // Writes each place as row, column and a space, three characters in all, so (40, 0, 20) reads
    // "24 ". It also checks whether the search reports that it got there.
    std::string path(const Vector3& from, const Vector3& to, bool reaches = true)
    {
        std::vector<Vector3> places;
        EXPECT_EQ(ways->findPath(places, from, to), reaches);
        std::string text;
        for (const Vector3& place : places)
            text += std::to_string(int(place.z) / 10) + std::to_string(int(place.x) / 10) + " ";
        return text;
    }
    PathwayRoot* ways;
};

TEST_F(Pathways, LeadRoundWallsAndOneWayThroughValves)
{
    const std::string round = path({1, 0, 1}, {1, 0, 31});
    // Eleven links lead from P00 round the right end to P30, which makes twelve points, and the
    // goal itself is the thirteenth.
    EXPECT_EQ(round.size(), 13 * 3u) << round;
    EXPECT_NE(round.find(" 14 24 "), std::string::npos) << round;
    // The second 00 is the goal at (1, 0, 1), which rounds down to the same digits as P00.
    EXPECT_EQ(path({1, 0, 31}, {1, 0, 1}), "30 20 10 00 00 ");
    EXPECT_EQ(path({21, 0, 1}, {22, 0, 2}), "02 02 ");
    ways->maxSearchCount = 3;
    EXPECT_EQ(path({1, 0, 1}, {1, 0, 31}, false).substr(0, 3), "00 ") << "as near as it comes";
    // With no search allowed a single entry remains, and the way still counts as not found.
    ways->maxSearchCount = 0;
    EXPECT_EQ(path({1, 0, 1}, {1, 0, 31}, false), "30 ");
}

TEST_F(Pathways, AreShortenedToWhatLiesInAStraightLine)
{
    std::vector<Vector3> places;
    ways->findPath(places, {0, 0, 0}, {40, 0, 30});
    // Seven links join eight points, and the goal is added even though it coincides with the last
    // one.
    ASSERT_EQ(places.size(), 9u);
    const int next = ways->smoothPath(0.5f, 2, {0, 0, 0}, places);
    // From the start, P14 can be seen along the near side of the wall, but the line to P24 crosses
    // z = 15 at x = 30, inside it.
    EXPECT_EQ(places[size_t(next)], Vector3(40, 0, 10)) << "no further than round the corner";
    EXPECT_EQ(ways->smoothPath(0.5f, 2, {40, 0, 10}, places), 8);
    // True means that something is in the way: the valve stops a ray from row 1 to row 2 and lets
    // the opposite one pass.
    EXPECT_TRUE(ways->rayCastTest(0.5f, 2, {0, 1, 10}, {0, 1, 20}));
    EXPECT_FALSE(ways->rayCastTest(0.5f, 2, {0, 1, 20}, {0, 1, 10}));
}

TEST_F(Pathways, RememberWhereSomebodyWas)
{
    NearestPathwayPoint memory;
    // The second place is still nearest to P01, the third to P02, and the last jumps across the
    // grid to P34. A remembered point must not hold on to the answer in any of these cases.
    for (const Vector3& place : {Vector3(11, 0, 1), {14, 0, 4}, {16, 0, 4}, {39, 0, 28}}) {
        const PathwayPoint* found = ways->findNearestPathwayPoint(place, &memory);
        EXPECT_EQ(found, ways->findNearestPathwayPoint(place));
        EXPECT_EQ(found, memory.firstNearPoint.get());
    }
}
