/*
 * Plays state machines on a test object and checks what the animator writes into the object, its
 * panel and the diary. animate() builds the machine and an object that is still off; show() turns
 * it on and empties the diary; then a test sets parameters and lets time pass with frames(). The
 * fade tests take the authored machines, the others write small ones of their own, often with
 * clips whose position equals their time, so that x tells how far a state has come.
 */
#include "panel.h"

#include "engine/physics/colliders.h"
#include "engine/scene/content.h"

DESCRIBE(Panel)
{
    FIELDS(alpha, interactable, tint);
    OPERATIONS(Step, Leave);
}

class Machines : public ObjectTest {
protected:
    static constexpr double FRAME = 1.0 / 60;
    Animator* animator = nullptr;
    Panel* panel = nullptr;

    void animate(const Value& parameters, std::vector<MachineLayer> layers)
    {
        Ref<StateMachine> machine = makeAsset<StateMachine>();
        EXPECT_TRUE(fill(&machine->parameters, kindOf<MachineParameters>(), parameters));
        machine->layers = std::move(layers);
        // Comes after parameters and layers are both set, since the transitions refer to either.
        machine->loaded();
        animate(machine);
    }
    void animate(const Ref<StateMachine>& machine)
    {
        SceneObject& object = SceneObject::make("thing");
        // Off while it is put together, so that the animator has its machine before it first
        // wakes.
        object.setOn(false);
        panel = &object.add<Panel>();
        animator = &object.add<Animator>();
        animator->machine = machine;
    }
    void show()
    {
        panel->object().setOn(true);
        // The first step after a start only shows the beginning. It is spent here without any
        // time, so 30 frames later a clip is at exactly 0.5 s.
        engine.step(0);
        takeDiary();
    }
    void frames(int count) { engine.run(count * FRAME); }
    std::string state(int layer = 0) { return std::string(animator->state(layer).name); }
    float x() { return panel->object().localPosition().x; }
};

// ---- the fades of all screens

// The authored machine, for a panel without any interface.
class Fades : public Machines {
protected:
    Content content{"nowhere"};

    void SetUp() override
    {
        Machines::SetUp();
        Content files;
        for (const char* name : {"Fade", "FadeHidden", "FadeShow"}) {
            const std::string file = std::string("animations/") + name + ".yaml";
            std::string text = files.bytes(file).value();
            // Each search starts from the front again, which ends only because the new word does
            // not contain the old one.
            for (size_t at; (at = text.find("Group")) != text.npos;) text.replace(at, 5, "Panel");
            content.put(file, text);
        }
        animate(refAs<StateMachine>(ref(content.asset("animations/Fade", kindOf<Ref<StateMachine>>()))));
        ASSERT_TRUE(content.problems().empty()) << content.problems()[0].full();
    }
};

TEST_F(Fades, APanelStaysTransparentUntilItIsShownAndCannotBeUsedBeforeItIsThere)
{
    show();
    EXPECT_EQ(panel->alpha, 0);
    EXPECT_FALSE(panel->interactable);
    frames(10);
    EXPECT_EQ(panel->alpha, 0);

    animator->setBool("isHidden", false);
    // Fifteen frames are 0.25 s and give half the alpha, so a whole fade takes about 0.5 s. The
    // panel can be used only at its end.
    frames(15);
    EXPECT_NEAR(panel->alpha, 0.5f, 0.02f);
    EXPECT_FALSE(panel->interactable);
    frames(20);
    EXPECT_EQ(panel->alpha, 1);
    EXPECT_TRUE(panel->interactable);
    // Once the fade is over, nothing may be written any more, which the count in fieldsWritten()
    // shows.
    int written = panel->written;
    frames(5);
    EXPECT_EQ(panel->written, written);
}

TEST_F(Fades, HiddenWhileItFadesInItEndsAtExactlyNothingAndBeginsAnew)
{
    show();
    animator->speed = 2;
    animator->setBool("isHidden", false);
    frames(7);
    EXPECT_NEAR(panel->alpha, 0.43f, 0.05f);
    animator->speed = 0.7f;
    animator->setBool("isHidden", true);
    float before = panel->alpha;
    frames(1);
    // Turned around halfway, alpha falls from where it is, by less than 0.1 in one frame, and does
    // not jump to 1 or 0 first.
    EXPECT_LT(panel->alpha, before);
    EXPECT_GT(panel->alpha, before - 0.1f);
    frames(30);
    EXPECT_EQ(panel->alpha, 0);

    animator->setBool("isHidden", false);
    frames(60);
    EXPECT_TRUE(panel->interactable);
    // Switching the object off and on resets the machine at once, without a frame: the parameter
    // has its authored value again. The speed belongs to the component and stays.
    panel->object().setOn(false);
    panel->object().setOn(true);
    EXPECT_FALSE(panel->interactable);
    EXPECT_TRUE(animator->getBool("isHidden"));
    EXPECT_EQ(animator->speed, 0.7f);
}

TEST_F(Fades, APopupClosesWhileTheBattleStandsStill)
{
    clocks().setScale(0);
    animator->clock = Animator::Clock::Real;
    show();
    animator->setBool("isHidden", false);
    frames(40);
    EXPECT_TRUE(panel->interactable);
    // On the game clock, which stands still, the way back never gets going, so alpha is still 1.
    animator->clock = Animator::Clock::Game;
    animator->setBool("isHidden", true);
    frames(40);
    EXPECT_EQ(panel->alpha, 1);
}

// ---- machines of units

TEST_F(Machines, AStateThatWasJumpedToIsSeenFromItsBeginning)
{
    animate(valueOf({{"action", {int64_t(1)}}}),
            {{.states = {{"Idle", "Idle", walk(1, true)}, {"Cheer", "Fun", walk(0.5f, false), {}, 2}}}});
    panel->object().setOn(true);
    animator->play("Cheer");
    EXPECT_EQ(animator->state().time, 0);
    EXPECT_EQ(state(), "Cheer");
    EXPECT_EQ(animator->state().tag, "Fun");
    // The clip of 0.5 s runs at a state speed of 2, hence 0.25 s. The animator's own speed does
    // not change this length.
    EXPECT_FLOAT_EQ(animator->state().length, 0.25f);
    animator->speed = 2;
    EXPECT_FLOAT_EQ(animator->state().length, 0.25f);
    // The first step after a jump shows the beginning, however long it is. The next one counts:
    // 0.05 s times both speeds of 2 is 0.2 s of a 0.5 s clip, so 0.4.
    engine.step(1);
    EXPECT_EQ(x(), 0);
    engine.step(0.05);
    EXPECT_NEAR(animator->state().time, 0.4, 1e-6);
    engine.step(0.5);
    EXPECT_EQ(animator->state().time, 1);
    EXPECT_FLOAT_EQ(x(), 0.5f);

    animator->play("Nowhere");
    EXPECT_EQ(state(), "Cheer");
    // An empty id means the state that is running, here from its half.
    animator->play(AnimationId(), 0, 0.5);
    animator->evaluate(0);
    EXPECT_FLOAT_EQ(x(), 0.25f);
    animator->play("Idle");
    // One frame shows the beginning; the other 90 are 1.5 s, at speed 2 three rounds. A looping
    // state goes on counting beyond 1.
    frames(91);
    EXPECT_NEAR(animator->state().time, 3, 1e-6);
}

TEST_F(Machines, ATriggerWaitsForItsTransitionAndOnlyTheFirstInOrderTakesIt)
{
    animate(valueOf({{"hit", {std::string("trigger")}}, {"ready", {false}}, {"level", {0.0}}}),
            {{.states = {{"Idle", "", walk(1, true)}, {"Stagger", "", walk(1, false)}, {"Fall", "", walk(1, false)}},
              .transitions = {{"Idle", "Stagger", {"hit", "ready", "level > 0.5"}},
                              {"Idle", "Fall", {"hit", "ready"}},
                              {"", "Idle", {"hit", "!ready", "level < 0"}}}}});
    show();
    animator->setTrigger("hit");
    // No transition holds yet, as the last one also needs a level below 0, so the trigger stays
    // set.
    frames(3);
    EXPECT_EQ(state(), "Idle");
    EXPECT_TRUE(animator->getBool("hit"));
    animator->setFloat("level", 1);
    // Now the first two transitions both hold and the earlier one wins. Taking it uses up the
    // trigger.
    animator->setBool("ready", true);
    frames(1);
    EXPECT_EQ(animator->nextState().name, "Stagger");
    EXPECT_TRUE(animator->isInTransition());
    EXPECT_FALSE(animator->getBool("hit"));
    frames(10);
    EXPECT_EQ(state(), "Stagger");
    EXPECT_FALSE(animator->isInTransition());
    // The level is a float, so setInt() leaves it at 1.
    animator->setInt("level", 7);
    animator->setBool("unknown", true);
    EXPECT_EQ(animator->getFloat("level"), 1);
    EXPECT_EQ(animator->getInt("unknown"), 0);
}

TEST_F(Machines, ABlowStartsOverAndAFlinchOnAnotherLayerLeavesItRunning)
{
    AnimationTrack nod{"Head", "", "rotation", false, {{0, 0, 0, 0}, {0.2f, 30, 0, 0}, {0.4f, 0, 0, 0}}};
    AnimationTrack look{"Head", "", "rotation", false, {{0, 0, 90, 0}}};
    // The true at the end lets Blow interrupt itself. The 1 between Flinch and None holds that
    // transition back until the clip is over.
    animate(valueOf({{"blow", {std::string("trigger")}}, {"flinch", {std::string("trigger")}}}),
            {{.states = {{"Idle", "", clip(1, true, {look})}, {"Blow", "", clip(1, false, {look})}},
              .transitions = {{"", "Blow", {"blow"}, 0, 0, true}}},
             {.adding = true,
              .bones = {"Head"},
              .states = {{"None"}, {"Flinch", "", clip(0.4f, false, {nod})}},
              .transitions = {{"", "Flinch", {"flinch"}, 0, 0, true}, {"Flinch", "None", {}, 1, 0}}}});
    SceneObject& head = SceneObject::make("Head", &panel->object());
    show();
    animator->setTrigger("blow");
    frames(30);
    animator->setTrigger("flinch");
    frames(12);
    EXPECT_EQ(state(), "Blow");
    // Blow has run for 42 frames, 0.7 s. The flinch is 12 frames old, at the 30 degrees of its
    // nod, which the adding layer multiplies onto the 90 of the layer below.
    EXPECT_NEAR(animator->state().time, 0.7, 0.02);
    EXPECT_NEAR(angleBetween(head.localRotation(), rotationFromAngles(0, 90, 0) * rotationFromAngles(30, 0, 0)), 0, 1);
    animator->setTrigger("blow");
    frames(1);
    EXPECT_LT(animator->state().time, 0.02);
    frames(20);
    // After 33 frames the flinch of 0.4 s is over, and None has no clip, so it adds nothing.
    EXPECT_EQ(state(1), "None");
    EXPECT_NEAR(angleBetween(head.localRotation(), rotationFromAngles(0, 90, 0)), 0, 0.1f);
}

TEST_F(Machines, WhoeverEndsATransitionSeesTheNextOneBeginWhereThingsAre)
{
    auto at = [](float place) { return clip(1, true, {{"", "", "position", false, {{0, place, 0, 0}}}}); };
    animate(valueOf({{"go", {int64_t(0)}}}),
            {{.states = {{"Idle", "", at(0)}, {"Walk", "", at(10)}, {"Blow", "", at(0)}},
              .transitions = {{.to = "Walk", .when = {"go == 1"}, .blend = 1, .unless = {"Blow"}},
                              {.to = "Blow", .when = {"go == 2"}, .blend = 1}}}});
    show();
    animator->finishTransition(); // there is none
    animator->setInt("go", 1);
    frames(30);
    EXPECT_NEAR(x(), 5, 0.2f);
    // Cut short halfway between 0 and 10. Walk is the state now, yet the next blend starts at the
    // 5 where the object is and not at Walk's 10.
    animator->finishTransition();
    EXPECT_EQ(state(), "Walk");
    EXPECT_FALSE(animator->isInTransition());
    animator->setInt("go", 2);
    frames(1);
    EXPECT_EQ(animator->nextState().name, "Blow");
    EXPECT_NEAR(x(), 5, 0.2f);
    frames(60);
    // This would lead to Walk, but that transition's unless names Blow.
    animator->setInt("go", 1);
    frames(2);
    EXPECT_EQ(state(), "Blow");
    EXPECT_FALSE(animator->isInTransition());
}

TEST_F(Machines, ABlendFollowsItsWeightsAndEndsWhereverTheNextOneBegins)
{
    auto at = [](float place) { return clip(1, true, {{"", "", "position", false, {{0, place, 0, 0}}}}); };
    animate(valueOf({{"left", {0.0}}, {"go", {std::string("trigger")}}}),
            {{.states = {{.name = "Strafe", .blend = {{at(0), ""}, {at(10), "left"}}},
                         {"A", "", at(100)},
                         {"B", "", at(0)}},
              .transitions = {{"Strafe", "A", {"go"}, 0, 1}, {"A", "B", {"go"}, 0, 1}}}});
    show();
    animator->setFloat("left", 0.3f);
    frames(2);
    EXPECT_NEAR(x(), 3, 1e-4f);
    // Halfway from 3 to 100 is 51.5. The second trigger comes while A is still blending in, so the
    // next blend starts there and is halfway to 0 after 30 frames.
    animator->setTrigger("go");
    frames(30);
    EXPECT_NEAR(x(), 51.5f, 0.1f);
    animator->setTrigger("go");
    frames(30);
    EXPECT_NEAR(x(), 25.7f, 0.2f);
}

TEST_F(Machines, EventsAreCalledOnceForEachPassAndMayEndThePlayer)
{
    animate({Value::Map()},
            {{.states = {{"Walk", "", walk(0.5f, true, {{0, "Step"}, {0.25f, "Step"}, {0.4f, "Unheard"}})},
                         {"Go", "", walk(0.2f, false, {{0.1f, "Leave"}, {0.1f, "Step"}})}}}});
    show();
    // A little over 0.75 s: the steps at 0 and 0.25 are heard in the first round and again in the
    // second. Panel has no operation Unheard, so that event leaves no entry.
    frames(46);
    EXPECT_EQ(takeDiary(), "thing.step thing.step thing.step thing.step");
    animator->play("Walk", 0, 0.9);
    animator->evaluate(0);
    EXPECT_EQ(takeDiary(), "");
    // Leave and Step lie at the same time. Once Leave has hidden the object, Step must not follow;
    // the same holds below, where Leave destroys it.
    panel->doIn["leave"] = [&] { panel->object().setOn(false); };
    animator->play("Go");
    frames(10);
    EXPECT_EQ(takeDiary(), "thing.leave thing.disabled");
    panel->doIn["leave"] = [&] { throw std::runtime_error("no way out"); };
    panel->object().setOn(true);
    animator->play("Go");
    expectError("no way out");
    frames(10);
    panel->doIn["leave"] = [&] { panel->object().destroy(); };
    animator->play("Go");
    takeDiary();
    frames(10);
    EXPECT_EQ(takeDiary(), "thing.leave thing.disabled thing.destroyed");
}

TEST_F(Machines, ATrackMayHideWhoeverPlaysAndWhatIsNotThereIsToldOnce)
{
    // The first track hides the object at 0.1 s. Two others lead nowhere: there is no child Lost,
    // and Panel has no field size.
    animate({Value::Map()}, {{.states = {{"Fade", "",
                                          clip(1, true,
                                               {{"", "", "active", false, {{0, 1}, {0.1f, 0}}},
                                                {"Lost", "", "position", false, {{0, 0, 0, 0}}},
                                                {"", "Panel", "tint", false, {{0, 0, 0, 0, 1}, {1, 1, 1, 1, 1}}},
                                                {"", "Panel", "size", false, {{0, 1}}}})}}}});
    LogReader log;
    show();
    frames(10);
    EXPECT_EQ(takeDiary(), "thing.disabled");
    EXPECT_NEAR(panel->tint.r, 0.1f, 0.01f);
    // One line for each of the two bad tracks, not one for each frame.
    EXPECT_EQ(log.lines().size(), 2u);
    panel->object().setOn(true);
    EXPECT_EQ(animator->state().time, 0);
}

TEST_F(Machines, ADisabledMachineFreezesAndGoesOnAndAReplacedBoneIsFoundAgain)
{
    animate(
        {Value::Map()},
        {{.states = {{"Turn", "", clip(1, false, {{"Arm", "", "position", false, {{0, 0, 0, 0}, {1, 1, 0, 0}}}})}}}});
    SceneObject* arm = &SceneObject::make("Arm", &panel->object());
    show();
    frames(30);
    // Disabling only the component keeps its time, unlike switching off the object: the clip later
    // goes on from 0.5 to 0.75.
    animator->setEnabled(false);
    frames(10);
    EXPECT_NEAR(arm->localPosition().x, 0.5f, 1e-3f);
    arm->destroy();
    // The new arm shares only its path with the old one, so the animator has to look it up again.
    arm = &SceneObject::make("Arm", &panel->object());
    animator->setEnabled(true);
    frames(15);
    EXPECT_NEAR(arm->localPosition().x, 0.75f, 1e-3f);
}

TEST_F(Machines, WhenItsPackIsClosedAFigureStandsStillAndCanStillBeTouched)
{
    animate(
        {Value::Map()},
        {{.states = {{"Turn", "", clip(1, false, {{"Arm", "", "position", false, {{0, 0, 0, 0}, {1, 1, 0, 0}}}})}}}});
    SceneObject& arm = SceneObject::make("Arm", &panel->object());
    show();
    frames(30);
    animator->machine->destroy(); // before the position of the arm was read
    arm.add<BoxCollider>();
    EXPECT_NO_THROW(frames(2));
    EXPECT_LT(arm.localPosition().x, 1);
}

TEST_F(Machines, AMachineThatNamesWhatItDoesNotHaveSaysSo)
{
    // Expected before animate(), which already brings out both errors: the object is never shown
    // and no frame runs.
    expectError("\"spede\", which is no parameter");
    expectError("names a state that is not there");
    animate(valueOf({{"speed", {0.0}}}),
            {{.states = {{"Idle"}}, .transitions = {{"Idle", "Run", {}}, {"", "Idle", {"spede > 1"}}}}});
}
