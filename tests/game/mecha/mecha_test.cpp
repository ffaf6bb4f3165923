/*
 * Checks the generated machines by driving their animators with the parameters that battles use. A
 * test builds a unit, sets numbers and triggers, lets the engine run for a while, and compares the
 * state or its tag, or the position of a body part. State names tell variants apart, while tags
 * group them, so several states can count as one action.
 */
#include "diary.h"
#include "engine/animation/animator.h"
#include "engine/math/rotation.h"
#include "engine/render/graphics.h"
#include "engine/scene/content.h"

// The machines as the generator puts them together, moved the way battles move them.
class Machines : public ObjectTest {
protected:
    Content content{std::vector<std::string>{"content", "build/made"}};

    // Builds a new object on each call. The problem text is read only if the check fails, so an
    // empty list is not touched.
    Animator& unit(const std::string& id)
    {
        SceneObject& unit = content.make("Models/Units/" + id);
        EXPECT_TRUE(content.problems().empty()) << content.problems()[0].full();
        return *unit.need<Animator>();
    }
    // The tag that battles read: that of the next state during a transition.
    static std::string tag(const Animator& animator)
    {
        return std::string((animator.isInTransition() ? animator.nextState() : animator.state()).tag);
    }
};

// One animator goes through all rows, so each action also has to be reachable from the one before,
// the last one even from Die to Idle.
TEST_F(Machines, EveryActionFindsItsMovement)
{
    struct Row {
        int action;
        const char *trigger, *parameter;
        int value;
        std::string tag;
    };
    // Paper Heron, whose skills are a lunge, a swarm and a storm.
    Animator& animator = unit("1003");
    for (const Row& row :
         {Row{4, "", "", 0, "Walk"}, Row{10, "", "", 0, "Run"},
          Row{5, "triggerAction", "normalAttackSeq", 0, "Melee_A"},
          Row{5, "triggerAction", "normalAttackSeq", 3, "Melee_D"}, Row{6, "triggerAction", "skillIndex", 0, "Lunge"},
          Row{6, "triggerAction", "skillIndex", 2, "Storm"}, Row{7, "triggerAction", "", 0, "Dash"},
          Row{8, "triggerAction", "", 0, "Ready"}, Row{9, "triggerAction", "", 0, "Transform"},
          Row{11, "triggerAction", "", 0, "SpecialIdle"}, Row{12, "triggerBeingHit", "", 0, "Landing"},
          Row{3, "triggerBeingHit", "hittedLevel", 0, "Hitted"}, Row{2, "", "", 0, "Die"}, Row{1, "", "", 0, "Idle"}}) {
        // The numbers are set before the trigger, so they are in place when the transition is
        // chosen. Row 5 with normalAttackSeq 3 thus leads to Melee_D, where 0 gives Melee_A. Empty
        // names are skipped.
        animator.setInt("action", row.action);
        if (*row.parameter) animator.setInt(row.parameter, row.value);
        if (*row.trigger) animator.setTrigger(row.trigger);
        engine.run(0.1);
        EXPECT_EQ(tag(animator), row.tag);
        EXPECT_GT(animator.state().length, 0);
        engine.run(0.3);
        EXPECT_EQ(tag(animator), row.tag) << "it goes on";
    }
    // What screens show of it.
    animator.setInt("action", 7);
    // Action 7 would be the dash, but no trigger is set, so the state that was played directly has
    // to last the three seconds.
    animator.play("Hover");
    engine.run(3);
    EXPECT_EQ(tag(animator), "Hover");
    EXPECT_TRUE(animator.object().findBelow("SP_cam"));
}

TEST_F(Machines, ACutInShowsGiantsAsLargeAsOthers)
{
    for (const std::string id : {"Units/1009", "Units/1058", "Enemies/2109", "Enemies/2110"}) {
        SceneObject& body = content.make("Models/" + id);
        const Vector3 head = body.findBelow("Head")->position(), eye = body.findBelow("SP_cam")->position();
        // Measures the camera's distance in units of head height, so size cancels out. A head at 2
        // needs a camera 2.0 to 2.4 away, and one at 10 needs 10 to 12.
        EXPECT_NEAR(glm::distance(eye, head) / head.y, 1.1, 0.1) << id;
    }
}

TEST_F(Machines, AHitThatStopsNothingShakesAndAHardOneThrowsDown)
{
    Animator& animator = unit("1009");
    animator.setInt("action", 5);
    animator.setTrigger("triggerAction");
    engine.run(0.2);
    const double time = animator.state().time;
    // The action is still 5, so the hit must not break off the blow: its time runs on while layer
    // 4 shows the flinch.
    animator.setTrigger("triggerBeingHit");
    engine.run(0.1);
    EXPECT_EQ(tag(animator), "Melee_A");
    EXPECT_GT(animator.state().time, time);
    EXPECT_EQ(animator.state(4).name, "Flinch");

    animator.setInt("action", 3);
    animator.setInt("hittedLevel", 2);
    // As long as air is set the machine stays in Hitted, even after three seconds; clearing it
    // lets the machine get up.
    animator.setBool("air", true);
    animator.setTrigger("triggerBeingHit");
    engine.run(3);
    EXPECT_EQ(tag(animator), "Hitted");
    animator.setBool("air", false);
    engine.run(0.1);
    EXPECT_EQ(tag(animator), "Getup");

    // A machine that already lies on the ground dies without falling again.
    animator.play("Down", 0, 1);
    animator.setInt("action", 2);
    engine.run(0.3);
    EXPECT_EQ(animator.state().name, "DieLying");
    // The state differs from the ordinary death but has the same tag, so whoever reads the tag
    // sees no difference.
    EXPECT_EQ(tag(animator), "Die");
}

TEST_F(Machines, FallingAndBeingHitFromBehindLookDifferent)
{
    Animator& animator = unit("1009");
    engine.run(0.1);
    // A slight fall of -1 keeps Idle, -6 changes to Fly, and 0 has to lead back. The state's own
    // name is compared, so the transition must be over after 0.4 seconds.
    for (auto [speed, state] : {std::pair{-1.0f, "Idle"}, {-6.0f, "Fly"}, {0.0f, "Idle"}}) {
        animator.setFloat("speedY", speed);
        engine.run(0.4);
        EXPECT_EQ(animator.state().name, state);
    }
    animator.setInt("action", 3);
    // Both directions carry the tag Hitted; just the name shows which side was hit. The trigger is
    // set again for each, while the action stays 3.
    for (auto [angle, state] : {std::pair{0, "Hitted"}, {180, "HittedBehind"}}) {
        animator.setInt("hittedAbsDir", angle);
        animator.setTrigger("triggerBeingHit");
        engine.run(0.2);
        EXPECT_EQ(animator.state().name, state);
        EXPECT_EQ(tag(animator), "Hitted");
    }
}

TEST_F(Machines, LegsWalkUnderABlowAndStandAgain)
{
    Animator& animator = unit("1003");
    SceneObject& foot = *animator.object().findBelow("LeftFoot");
    engine.run(0.1);
    const Vector3 stand = foot.position();
    animator.setFloat("strafeLeftWeight", 1);
    float farthest = 0;
    for (bool walks : {true, false}) {
        animator.setBool("lowerWalk", walks);
        // 40 steps of 1/60 make about 0.67 seconds for walking and as much for coming to rest.
        for (int i = 0; i < 40; ++i) {
            engine.run(1.0 / 60);
            // A foot swings to and fro and may be near its start when the time ends, so the
            // greatest distance is kept.
            if (walks) farthest = std::max(farthest, glm::distance(stand, foot.position()));
        }
    }
    EXPECT_GT(farthest, 0.2f);
    EXPECT_NEAR(glm::distance(stand, foot.position()), 0, 0.05f);
}

TEST_F(Machines, AGunPointsAtTheSamePlaceWithAndWithoutAScreen)
{
    // Builds a fresh unit, reads the muzzle a quarter second into the attack, and destroys the
    // unit, so the two measurements share no state. The values are copied before the object goes.
    auto muzzle = [&] {
        Animator& animator = unit("1040");
        animator.setInt("action", 5);
        animator.setTrigger("triggerAction");
        engine.run(0.25);
        SceneObject* muzzle = animator.object().findBelow("Ef_muzzle_00");
        const std::pair<Vector3, Vector3> place{muzzle->position(), muzzle->forward()};
        animator.object().destroy();
        return place;
    };
    const auto blind = muzzle();
    EXPECT_GT(blind.second.z, 0.9f);
    EXPECT_GT(blind.first.z, 0.8f);
    // Created after the first measurement and kept alive during the second, which is the one
    // difference between them. The comparison is exact, without a tolerance.
    std::unique_ptr<Graphics> graphics = Graphics::offscreen(64, 64);
    EXPECT_EQ(muzzle(), blind);
}
