/*
 * Checks the life of scene objects and their components: the order of callbacks, the moment
 * destruction takes effect, and how references, events, messages and delayed calls treat hidden or
 * dying owners. Components write their callbacks into a shared diary. takeDiary() returns what was
 * written and empties it, so a call whose result is ignored clears away the entries of the setup.
 * destroy() marks an object, and the frame that follows tells its disabled and destroyed, which is
 * why most checks of an end run a frame first.
 */
#include "diary.h"

using Life = ObjectTest;

TEST_F(Life, CallbacksComeInTheirOrderAndStartSeesWhatTheCallerSet)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    EXPECT_EQ(takeDiary(), "a.created a.enabled");
    a.mark = "!";
    // started waits for the first step and not for add(), so the mark set just before is already
    // in its entry. The step is long enough to bring one fixed pass; the plain frame() of the
    // tests below brings none.
    engine.step(0.021);
    EXPECT_EQ(takeDiary(), "a!.started a!.fixed a!.frame a!.late");
    a.object().destroy();
    frame();
    EXPECT_EQ(takeDiary(), "a!.disabled a!.destroyed");
}

TEST_F(Life, OneActivationRunsEveryCreatedBeforeTheFirstEnabled)
{
    SceneObject& top = SceneObject::make("top");
    top.setOn(false);
    top.add<Witness>();
    SceneObject& first = SceneObject::make("first", &top);
    first.add<Witness>();
    SceneObject::make("second", &top).add<Witness>();
    EXPECT_EQ(takeDiary(), "");
    // Runs in the middle of the activation of top: first is switched off before its own turn, so
    // it gets neither created nor enabled until it is switched on itself.
    top.get<Witness>()->doIn["created"] = [&] { first.setOn(false); };
    top.setOn(true);
    EXPECT_EQ(takeDiary(), "top.created second.created top.enabled second.enabled");
    first.setOn(true);
    EXPECT_EQ(takeDiary(), "first.created first.enabled");
}

TEST_F(Life, AnObjectThatDestroysItselfWhenCreatedNeverRuns)
{
    SceneObject& object = SceneObject::make("a");
    object.setOn(false);
    // Destroyed between created and enabled, the object skips enabled and therefore has no
    // disabled to tell either.
    object.add<Witness>().doIn["created"] = [&] { object.destroy(); };
    object.setOn(true);
    frame();
    EXPECT_EQ(takeDiary(), "a.created a.destroyed");
}

TEST_F(Life, AnObjectThatNeverWasActiveStillTellsItsEnd)
{
    SceneObject& object = SceneObject::make("a");
    object.setOn(false);
    object.add<Witness>();
    object.destroy();
    frame();
    EXPECT_EQ(takeDiary(), "a.destroyed");
}

TEST_F(Life, HidingAndShowingInOneCallAreTwoRealChanges)
{
    Witness& a = witness("a");
    Witness& child = witness("child", &a.object());
    frame();
    takeDiary();
    child.doIn["call"] = [&] {
        a.object().setOn(false);
        // The mark changes between the two switches, so the diary proves that disabled ran inside
        // the first setOn and enabled inside the second. The repeated setOn(true) changes nothing
        // and writes nothing.
        a.mark = "!";
        a.object().setOn(true);
        a.object().setOn(true);
        note("done");
    };
    child.Call();
    EXPECT_EQ(takeDiary(), "child.call a.disabled child.disabled a!.enabled child.enabled done");
}

TEST_F(Life, SwitchedOffInItsOwnStartItGetsNoStep)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    // Once off, the component is passed over by the fixed, frame and late passes of the very step
    // that started it.
    a.doIn["started"] = [&] { a.object().setOn(false); };
    engine.step(0.021);
    EXPECT_EQ(takeDiary(), "a.created a.enabled a.started a.disabled");
}

TEST_F(Life, WhoJoinsAPassWaitsForTheNextAndStartOrderIsKept)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    Stepper& b = SceneObject::make("b").add<Stepper>();
    frame();
    b.setEnabled(false);
    takeDiary();
    // b joins while the frame pass is running, so it has no frame entry this time, but the late
    // pass begins afterwards and includes it.
    a.doIn["frame"] = [&] { b.setEnabled(true); };
    frame();
    EXPECT_EQ(takeDiary(), "a.frame b.enabled a.late b.late");
    // Leaving and joining again does not move a behind b: the order of their start still decides.
    a.setEnabled(false);
    a.setEnabled(true);
    takeDiary();
    frame();
    EXPECT_EQ(takeDiary(), "a.frame b.frame a.late b.late");
}

TEST_F(Life, AnErrorEndsThatOneCallOnly)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    SceneObject::make("b").add<Stepper>();
    // The entry a.frame is written before the throw. Neither b.frame nor the later a.late may be
    // lost through it.
    a.doIn["frame"] = [] { throw std::runtime_error("bent rotor"); };
    expectError("bent rotor");
    frame();
    EXPECT_EQ(takeDiary(), "a.created a.enabled b.created b.enabled a.started b.started a.frame b.frame a.late b.late");
}

TEST_F(Life, ReferencesReadAsNoneAfterTheFrameOfDestruction)
{
    Witness& a = witness("a");
    Ref<Witness> held(&a);
    Event<> event;
    event.add(&a, &Witness::Call);
    // Destroying the owner in the middle of the event marks it only, so the third listener is
    // still called and held still reads as set. After the frame both listeners and reference are
    // gone. The same method added twice is called twice.
    event.add(&a, [&] { a.object().destroy(); });
    event.add(&a, &Witness::Call);
    takeDiary();
    event();
    EXPECT_TRUE(held);
    EXPECT_EQ(takeDiary(), "a.call a.call");
    frame();
    EXPECT_FALSE(held);
    takeDiary();
    event();
    EXPECT_EQ(takeDiary(), "");
    EXPECT_EQ(event.count(), 0u);
}

TEST_F(Life, ACallbackFallsSilentWithItsOwner)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    Callback<> call{&a, &Stepper::Call}; // inherited
    Callback<int> pick{&a, [](int place) { note(std::to_string(place)); }};
    // An empty callback may be called and does nothing, so there is no 3 in the diary.
    Callback<int> none;
    takeDiary();
    call();
    pick(2);
    none(3);
    EXPECT_EQ(takeDiary(), "a.call 2");
    a.object().destroy();
    frame();
    takeDiary();
    call();
    pick(2);
    EXPECT_FALSE(call || pick);
    EXPECT_EQ(takeDiary(), "");
}

TEST_F(Life, ThoseWhoGoTogetherKnowEachOtherToTheEnd)
{
    Ref<Witness> a = &witness("a"), b = &witness("b");
    // Each reads the name of the other while both are being destroyed. b still reads a after a has
    // told its own destroyed, so references must hold until the whole group is through.
    a->doIn["destroyed"] = [b] { note(b->object().name()); };
    b->doIn["destroyed"] = [a] { note(a->object().name()); };
    a->object().destroy();
    b->object().destroy();
    takeDiary();
    frame();
    EXPECT_EQ(takeDiary(), "a.disabled b.disabled a.destroyed b b.destroyed a");
}

TEST_F(Life, MarkedObjectsAreNotFoundAndNotCounted)
{
    SceneObject& list = SceneObject::make("list");
    // No frame runs between the rounds, so the three rows of round 0 are merely marked when their
    // successors of the same name arrive. Counting and searching must pass over them: 3 rows and
    // mark 1, not 6 and 0.
    for (int round = 0; round < 2; ++round) {
        for (SceneObject* row : list.children()) row->destroy();
        for (int i = 0; i < 3; ++i) SceneObject::make("row", &list).add<Witness>().mark = std::to_string(round);
    }
    EXPECT_EQ(list.childCount(), 3u);
    EXPECT_EQ(list.findChild("row")->get<Witness>()->mark, "1");
    EXPECT_EQ(engine.world().find("row")->get<Witness>()->mark, "1");
    EXPECT_EQ(list.getBelow<Witness>().size(), 3u);
}

TEST_F(Life, MessagesReachHiddenObjectsAndTakeTheFittingForm)
{
    Witness& a = witness("a");
    a.object().setOn(false);
    takeDiary();
    Ref<SceneObject> nobody;
    // The result counts the receivers that answered. An empty reference fits a form of Call, a
    // number fits none and gives 0 without an error; sendNeeded turns the lack of an answer into
    // one.
    EXPECT_EQ(a.object().send("Call", nobody), 1);
    EXPECT_EQ(a.object().send("Call", 3), 0);
    EXPECT_EQ(takeDiary(), "a.call");
    expectError("answers to Repair");
    a.object().sendNeeded("Repair");
}

TEST_F(Life, LaterCallsComeOnceAlsoToHiddenObjects)
{
    Witness& a = witness("a");
    a.object().setOn(false);
    takeDiary();
    a.callLater(&Witness::Call, 0);
    a.callLater(&Witness::Call, 0);
    frame();
    EXPECT_EQ(takeDiary(), "a.call a.call");
    a.callLater(&Witness::Call, 1);
    a.callLater(&Witness::Call, 0.5);
    a.callOnceLater(&Witness::Call, 0.5);
    // Cancels by method, whichever way the call was ordered: both callLater and callOnceLater
    // entries go.
    a.cancelCalls(&Witness::Call);
    engine.run(2);
    EXPECT_EQ(takeDiary(), "");
    // A call that orders itself again with delay 0 waits for the next frame. Three frames give
    // three calls, not an endless loop in one.
    a.doIn["call"] = [&] { a.callLater(&Witness::Call, 0); };
    a.callLater(&Witness::Call, 0);
    for (int i = 0; i < 3; ++i) frame();
    EXPECT_EQ(takeDiary(), "a.call a.call a.call");
}

TEST_F(Life, TimedDestructionWaitsForGameTime)
{
    Ref<SceneObject> object(&SceneObject::make("a"));
    object->destroy(0.5);
    object->setOn(false);
    // With game time standing still, a whole second of running uses up none of the 0.5. Hiding the
    // object does not hold the countdown: 0.6 at normal scale ends it.
    clocks().setScale(0);
    engine.run(1);
    EXPECT_TRUE(object);
    clocks().setScale(1);
    engine.run(0.6);
    EXPECT_FALSE(object);
}

namespace {
// A component with one registered instance, which I() finds or makes. It claims its place in
// created and gives it back in destroyed.
class Manager : public Component {
public:
    static Manager* I() { return Single<Manager>::once("Manager"); }

protected:
    void created() override { Single<Manager>::claim(this); }
    // Passes itself along because its end may come after a successor has claimed the place;
    // release must then leave the successor registered.
    void destroyed() override { Single<Manager>::release(this); }
    DESCRIBED(Manager, Component)
};
DESCRIBE(Manager) {}
}

TEST_F(Life, AManagerThatGoesLeavesItsSuccessorRegistered)
{
    Manager* first = Manager::I();
    ASSERT_TRUE(first);
    Ref<SceneObject> second(&SceneObject::make("another"));
    second->add<Manager>();
    frame();
    EXPECT_FALSE(second);
    first->object().destroy();
    EXPECT_EQ(Manager::I(), nullptr);
    // Until this call I() answers nullptr after the manager was marked. The successor is made
    // before the frame, so the destroyed of first runs when the place already belongs to next.
    Singles::forgetAll();
    Manager* next = Manager::I();
    EXPECT_NE(next, first);
    frame();
    EXPECT_EQ(Manager::I(), next);
}

TEST_F(Life, ADyingSceneMakesNoManager)
{
    // Asked from within a destroyed callback, I() returns nullptr and makes no new object.
    witness("a").doIn["destroyed"] = [] { note(Manager::I() ? "made" : "none"); };
    takeDiary();
    engine.world().find("a")->destroy();
    frame();
    EXPECT_EQ(takeDiary(), "a.disabled a.destroyed none");
}
