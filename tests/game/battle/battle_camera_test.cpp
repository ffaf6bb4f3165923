/*
 * Drives the camera rig of a battle through its public calls and through simulated fingers and
 * wheel. The outcome is read from the main camera's distance and from the zoom level in the
 * settings. The fixture makes a rig before each test and lets one frame pass, so a test can take
 * the starting distance as its measure. Short runs of the engine stop in the middle of a movement,
 * longer ones wait for its end.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "engine/math/curve.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/stages/stage_info.h"

struct BattleCamera : GameTest {
    void SetUp() override
    {
        rig = content.make("battle/modes/CameraRig").get<BattleCameraController>();
        frame();
    }
    // The camera stands on the negative z axis of its parent; the sign is turned so that a greater
    // number means farther away.
    float distance() const { return -Camera::main()->object().localPosition().z; }
    static float level() { return GameConfigManager::I()->CameraZoomLevel; }

    Ref<BattleCameraController> rig;
};

TEST_F(BattleCamera, ComesCloserAndGoesBackToThePlayersOwnView)
{
    ASSERT_EQ(BattleCameraController::findInstance(), rig.get());
    const float far = distance();
    rig->CameraZoomIn();
    const float close = distance();
    EXPECT_LT(close, far);
    rig->CameraZoomOut();
    // A second call must not disturb the way back: after 0.15 s the camera is still between both
    // views, after 0.35 s exactly at the far one.
    rig->CameraZoomOut();
    engine.run(0.15);
    EXPECT_GT(distance(), close + 1);
    EXPECT_LT(distance(), far - 1);
    engine.run(0.2);
    EXPECT_EQ(distance(), far);

    const Curve skill({{0, 1}, {0.5f, 0}, {1, 0.5f}});
    // A curve value of 0 is the close view and 1 the far one. After 0.5 s the curve reads 0; past
    // its end it stays at 0.5, halfway between them.
    rig->SetCameraZoomCurve(&skill, 0);
    engine.run(0.5);
    EXPECT_NEAR(distance(), close, 0.5f);
    engine.run(1);
    EXPECT_NEAR(distance(), (close + far) / 2, 0.01f);
    rig->SetCameraZoomCurve(nullptr, 0);
    engine.run(0.4);
    EXPECT_EQ(distance(), far);
    // The level ends at 1, so 1.7 becomes 1 and moves nothing.
    rig->CameraZoomLevel(1.7f);
    EXPECT_EQ(distance(), far);
    EXPECT_EQ(level(), 1);
}

TEST_F(BattleCamera, IsBackInItsPlaceWhenItWasHiddenOnItsWay)
{
    const float far = distance();
    for (int i = 0; i < 2; ++i) {
        rig->CameraZoomIn();
        rig->ReturnToDefaultZoomLevel();
        engine.run(0.1);
        // After 0.1 s the camera is still on its way; switching the rig off and on has to finish
        // the movement at once, without another frame.
        rig->object().setOn(false);
        rig->object().setOn(true);
        EXPECT_EQ(distance(), far);
    }
}

TEST_F(BattleCamera, FollowsFingersAndWheelForGood)
{
    const float far = distance();
    input().setHasTouch(true);
    input().touch(0, PointerStep::Kind::DOWN, {400, 300});
    input().touch(1, PointerStep::Kind::DOWN, {500, 300});
    frame();
    input().touch(1, PointerStep::Kind::MOVE, {530, 300});
    frame();
    EXPECT_NEAR(level(), 0.7f, 0.001f);
    EXPECT_LT(distance(), far);
    // The gap grows from 130 to 500 pixels, more than the level has left, so it stops at 0.
    input().touch(1, PointerStep::Kind::MOVE, {900, 300});
    frame();
    EXPECT_EQ(level(), 0);
    input().touch(0, PointerStep::Kind::UP, {400, 300});
    input().touch(1, PointerStep::Kind::UP, {900, 300});
    engine.run(0.1);
    // Each call changes sides: from 0 to 0.7, then back to 0.
    rig->ForceZoomCamera();
    EXPECT_EQ(level(), 0.7f);
    rig->ForceZoomCamera();
    EXPECT_EQ(level(), 0);
    input().turnWheel({0, -2});
    frame();
    EXPECT_NEAR(level(), 0.2f, 0.001f);
    EXPECT_EQ(device.preferences.number("CameraZoomLevel", 1), double(level())) << "the next battle begins with it";
}

TEST_F(BattleCamera, ShowsNothingWhileItIsCutOff)
{
    const Camera& camera = *Camera::main();
    const float farthest = camera.farthest;
    rig->SetSafeDisabled(true);
    // The repeated call must not take the shortened view for the one to restore, since a single
    // false has to bring the old value back.
    rig->SetSafeDisabled(true);
    EXPECT_LT(camera.farthest, camera.nearest + 0.5f);
    rig->SetSafeDisabled(false);
    EXPECT_EQ(camera.farthest, farthest);
}

TEST_F(BattleCamera, LooksTheWayInWhichItsStageBegins)
{
    // The first rig began without this stage, so a new one has to start after the stage is set.
    rig->object().destroy();
    frame();
    StageInfo& stage = SceneObject::make("Stage").add<StageInfo>();
    stage.object().setRotation(rotationFromAngles(0, 270, 0));
    state().battleStageInfo = &stage;
    rig = content.make("battle/modes/CameraRig").get<BattleCameraController>();
    frame();
    EXPECT_NEAR(BattleCameraController::heading(), 270, 0.01f);
    // Turned by 270 degrees, the view runs along negative x, which puts a camera behind the
    // machine at positive x.
    EXPECT_GT(Camera::main()->object().position().x, 5) << "it stands behind the machine";
}

TEST_F(BattleCamera, SeesTheWiderThroughWallsTheMoreTheyHide)
{
    Sight& sight = Camera::main()->sight;
    const auto radiusWith = [&](const char* hidden) {
        // The radius changes over several frames; sixty of them let it settle before it is
        // compared.
        for (int i = 0; i < 60; ++i) {
            sight.hidden = std::bitset<Sight::PLACES>(hidden);
            rig->CameraPivotUpdate({3, 0, 4});
            frame();
        }
        return sight.radius;
    };
    const float usual = radiusWith("00000");
    EXPECT_GT(usual, 1) << "a crate would hide the machine";
    EXPECT_EQ(radiusWith("00100"), usual);
    EXPECT_GT(radiusWith("11111"), 2 * usual);
    EXPECT_EQ(radiusWith("00000"), usual);
    EXPECT_EQ(sight.feet, Vector3(3, 0, 4));
}
