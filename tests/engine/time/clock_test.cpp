/*
 * Checks that fixed steps of 0.02 keep their pace at frame lengths shorter and longer than a step,
 * and that game time never runs backwards between fixed and frame calls. A stall is cut to 0.1
 * seconds of game time.
 */
#include "diary.h"

using Clock = ObjectTest;

TEST_F(Clock, FixedStepsKeepTheirPaceAtAnyFrameLength)
{
    for (double frameLength : {1.0 / 60, 0.1, 0.007}) {
        Stepper& a = SceneObject::make("a").add<Stepper>();
        int steps = 0;
        double last = clocks().game();
        a.doIn["fixed"] = [&] {
            ++steps;
            EXPECT_GT(clocks().game(), last);
            EXPECT_EQ(clocks().step(), 0.02);
            last = clocks().game();
        };
        a.doIn["frame"] = [&] {
            EXPECT_GE(clocks().game(), last);
            last = clocks().game();
        };
        engine.run(10, frameLength);
        // Ten seconds at 0.02 each make 500 steps; one may fall on either side of the end.
        EXPECT_NEAR(steps, 500, 1);
        a.object().destroy();
    }
}

TEST_F(Clock, AStallAddsLittleGameTimeButAllOfTheRealTime)
{
    engine.step(5);
    EXPECT_DOUBLE_EQ(clocks().game(), 0.1);
    EXPECT_DOUBLE_EQ(clocks().unscaled(), 5);
}
