#include "diary.h"
#include "engine/navigation/ground.h"

using GroundTest = ObjectTest;

TEST_F(GroundTest, IsMadeFromWhatStandsThereForGoodAndGoesWithItsMap)
{
    Content content;
    content.put("maps/Yard.yaml", R"(
with: [Ground: ]
children:
  - {name: floor, place: {at: [0, -0.5, 0]}, with: {BoxCollider: {m_Size: [40, 1, 40]}}}
  - {name: wall, place: {at: [0, 2, 0]}, with: {BoxCollider: {m_Size: [4, 4, 30]}}}
  - {name: trap, place: {at: [10, 1, 10]}, with: {BoxCollider: {m_Size: [4, 2, 4], m_Trigger: true}}}
  - {name: crate, place: {at: [10, 1, -10]}, with: {BoxCollider: {m_Size: [4, 2, 4]}, Body: }}
  - {name: open gate, active: false, place: {at: [-10, 1, 10]}, with: {BoxCollider: {m_Size: [4, 2, 4]}}}
  - {name: keep out, place: {at: [-10, 1, -10]}, with: {BoxCollider: {m_Size: [4, 2, 4], m_OnlyForGround: true}}}
)");
    Vector3 found;
    std::vector<Vector3> corners;
    EXPECT_FALSE(Ground::nearest({10, 0, 10}, 5, found));
    SceneObject& map = content.make("maps/Yard");
    EXPECT_TRUE(content.problems().empty());
    for (Vector3 place : {Vector3(10, 0, 10), Vector3(10, 0, -10), Vector3(-10, 0, 10)})
        EXPECT_TRUE(Ground::nearest(place, 0.2f, found));
    for (Vector3 place : {Vector3(0, 0, 0), Vector3(-10, 0, -10)}) EXPECT_FALSE(Ground::nearest(place, 1.5f, found));
    EXPECT_TRUE(Ground::path({-8, 0, 0}, {8, 0, 0}, corners));
    EXPECT_GT(corners.size(), 2);
    map.setOn(false);
    EXPECT_FALSE(Ground::path({-8, 0, 0}, {8, 0, 0}, corners));
}
