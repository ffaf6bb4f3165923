#include "diary.h"
#include "engine/navigation/ground.h"
#include "engine/physics/body.h"
#include "engine/physics/colliders.h"

using GroundTest = ObjectTest;

static BoxCollider& box(SceneObject& map, const Vector3& position, const Vector3& size)
{
    SceneObject& object = SceneObject::make("box", &map);
    object.setLocalPosition(position);
    auto& collider = object.add<BoxCollider>();
    collider.setSize(size);
    return collider;
}

TEST_F(GroundTest, IsMadeFromWhatStandsThereForGoodAndGoesWithItsMap)
{
    SceneObject& map = SceneObject::makeTemplate("map");
    box(map, {0, -0.5f, 0}, {40, 1, 40});
    box(map, {0, 2, 0}, {4, 4, 30});                              // a wall
    box(map, {10, 1, 10}, {4, 2, 4}).setTrigger(true);            // nothing to bump into
    box(map, {10, 1, -10}, {4, 2, 4}).object().add<Body>();       // may be gone tomorrow
    box(map, {-10, 1, 10}, {4, 2, 4}).setEnabled(false);
    Ground& ground = map.add<Ground>();
    ASSERT_TRUE(ground.build({&map}));

    Vector3 found;
    std::vector<Vector3> corners;
    EXPECT_FALSE(Ground::nearest({10, 0, 10}, 5, found));
    SceneObject& open = SceneObject::copy(map);
    for (Vector3 place : {Vector3(10, 0, 10), Vector3(10, 0, -10), Vector3(-10, 0, 10)})
        EXPECT_TRUE(Ground::nearest(place, 0.2f, found));
    EXPECT_FALSE(Ground::nearest({0, 0, 0}, 1.5f, found));
    EXPECT_TRUE(Ground::path({-8, 0, 0}, {8, 0, 0}, corners));
    EXPECT_GT(corners.size(), 2);
    open.setOn(false);
    EXPECT_FALSE(Ground::path({-8, 0, 0}, {8, 0, 0}, corners));
    map.destroy();
}
