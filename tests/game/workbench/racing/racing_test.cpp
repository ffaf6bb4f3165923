/*
 * Lets one unit run along z through the racing scene and measures how far it gets in a given time.
 * The fixture waits for the unit to be loaded, and the tests then steer it sideways along x with
 * fingers or keys, comparing its place in the world or on the screen before and after.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "game/battle/units/unit.h"
#include "game/workbench/racing/unit_player_racing.h"

using Step = PointerStep::Kind;

struct RacingTest : GameTest {
    RacingTest()
    {
        device.screen = {1280, 720};
        openScene("Racing");
        // The unit appears some frames after the scene, and its start and its model are finished
        // later still. If it never comes, the reference stays empty and the tests end at their
        // first check.
        waitFor([this] {
            racer = Unit::livingUnits().empty() ? nullptr : Unit::livingUnits()[0].get();
            return racer && racer->OnStartDone() && racer->PrepareModelDone();
        });
        engine.run(0.5);
    }
    Vector3 place() const { return racer->object().position(); }
    Vector2 seen() const { return Camera::main()->toScreen(place()); }
    // How far it went meanwhile.
    Vector3 run(double seconds)
    {
        const Vector3 from = place();
        engine.run(seconds);
        return place() - from;
    }
    void touch(int finger, PointerStep::Kind kind, float y) { input().touch(finger, kind, {600, y}); }

    Ref<Unit> racer;
};

TEST_F(RacingTest, ItRunsStraightOnWithTheCameraAheadUntilItStops)
{
    ASSERT_TRUE(racer);
    Vector3 way = run(2);
    EXPECT_NEAR(way.z, 2 * racer->CurMoveSpeedW(), 0.5f);
    EXPECT_NEAR(way.x, 0, 0.01f);
    EXPECT_NEAR(Camera::main()->object().root().position().z, place().z + 6, 0.2f);

    // It takes a second to stop: after 0.8 it has still gone forward, and after 1.3 it stands.
    racer->get<UnitPlayerRacing>()->stopMove(1);
    EXPECT_GT(run(0.8).z, 1);
    engine.run(0.5);
    EXPECT_NEAR(run(1).z, 0, 0.01f);
    EXPECT_EQ(racer->LatestActionEnum(), ActionEnum::IDLE);
}

TEST_F(RacingTest, ItDriftsTowardsTheRowOfTheFingerThatCameFirst)
{
    ASSERT_TRUE(racer);
    touch(0, Step::DOWN, seen().y - 120); // nearer to the camera
    EXPECT_GT(run(0.5).x, 0.5f);
    touch(1, Step::DOWN, seen().y + 200);
    EXPECT_GT(run(0.2).x, 0.2f); // the second one changes nothing
    // Kept before the finger is lifted, because the touch is read from the list of present ones.
    const float wanted = input().touches()[0].position.y;
    touch(0, Step::UP, wanted);
    engine.run(3);
    EXPECT_NEAR(seen().y, wanted, 14); // it goes on until it is there
    EXPECT_NEAR(run(0.5).x, 0, 0.01f);

    racer->get<UnitPlayerRacing>()->setControlEnable(false);
    touch(2, Step::DOWN, seen().y + 200);
    EXPECT_NEAR(run(0.5).x, 0, 0.01f);
}

TEST_F(RacingTest, KeysSteerWhileTheyAreHeld)
{
    ASSERT_TRUE(racer);
    const auto hold = [&](const char* key) {
        input().pressKey(key, true);
        const Vector3 way = run(0.8);
        input().pressKey(key, false);
        // A second to straighten out, after which it may no longer drift.
        engine.run(1);
        EXPECT_NEAR(run(0.5).x, 0, 0.01f);
        return way.x;
    };
    EXPECT_GT(hold("S"), 0.5f);
    EXPECT_LT(hold("W"), -0.5f);
    EXPECT_NEAR(hold("D"), 0, 0.01f); // it runs there anyway
}
