#include "diary.h"

#include "engine/device/device.h"
#include "engine/device/log.h"
#include "engine/input/input.h"

using Inputs = ObjectTest;
using Did = PointerStep::Kind;
using Phase = Finger::Phase;

TEST_F(Inputs, AFingerThatCameAndWentWithinAFrameIsSeenTwice)
{
    input().touch(4, Did::DOWN, {10, 10});
    input().touch(4, Did::UP, {12, 10});
    input().touch(5, Did::DOWN, {50, 50});
    frame();
    ASSERT_EQ(input().touches().size(), 2);
    EXPECT_EQ(input().touches()[0].phase, Phase::BEGAN);
    EXPECT_EQ(input().touches()[0].movement, Vector2(2, 0));
    input().touch(5, Did::MOVE, {53, 50});
    input().touch(5, Did::MOVE, {54, 51});
    frame();
    EXPECT_EQ(input().touches()[0].phase, Phase::ENDED);
    EXPECT_EQ(input().touches()[1].phase, Phase::MOVED);
    EXPECT_EQ(input().touches()[1].movement, Vector2(4, 1));
    frame();
    ASSERT_EQ(input().touches().size(), 1);
    EXPECT_EQ(input().touches()[0].phase, Phase::RESTING);
    input().touch(5, Did::CANCEL, {54, 51});
    frame();
    EXPECT_EQ(input().touches()[0].phase, Phase::CANCELLED);
}

TEST_F(Inputs, AStickThatIsLetGoReadsExactlyNothing)
{
    auto settle = [this] {
        for (int i = 0; i < 30; ++i) engine.step(1.0 / 60);
    };
    input().moveStick("LeftX", 1);
    input().moveStick("LeftY", 1);
    settle();
    EXPECT_NEAR(glm::length(Vector2(input().axis("Horizontal"), input().axis("Vertical"))), 1, 1e-5f);
    input().moveStick("LeftX", 0.12f); // a worn stick that doesn't rest at 0
    input().moveStick("LeftY", -0.08f);
    engine.step(1.0 / 60);
    EXPECT_EQ(input().rawAxis("Horizontal"), 0);
    EXPECT_NEAR(input().axis("Horizontal"), std::sqrt(0.5f) - 0.05f, 1e-4f);
    settle();
    EXPECT_EQ(input().axis("Horizontal"), 0);
    EXPECT_EQ(input().axis("Vertical"), 0);
}

TEST_F(Inputs, KeysAreHeldAndNamesStandForThem)
{
    input().pressKey("J", true);
    input().pressKey("D", true);
    frame();
    EXPECT_TRUE(input().button("Attack").wentDown);
    EXPECT_TRUE(input().axisWentDown("Horizontal"));
    EXPECT_EQ(input().rawAxis("Horizontal"), 1);
    input().pressKey("J", true);
    frame();
    EXPECT_FALSE(input().button("Attack").wentDown);
    EXPECT_TRUE(input().key("J").held);
    input().pressKey("J", false);
    input().pressKey("J", true);
    frame();
    EXPECT_TRUE(input().button("Attack").wentUp && input().button("Attack").wentDown && input().button("Attack").held);

    // When another window has the focus, no events tell that a key was released.
    input().touch(0, Did::DOWN, {10, 10});
    frame();
    device().setFocused(false);
    frame();
    frame();
    EXPECT_FALSE(input().key("J").held || input().key("D").held);
    EXPECT_EQ(input().touches()[0].phase, Phase::CANCELLED);

    LogReader log;
    EXPECT_EQ(input().axis("Yaw"), 0);
    EXPECT_FALSE(input().button("Yaw").held || input().button("Yaw").held);
    EXPECT_EQ(log.lines().size(), 1);
}
