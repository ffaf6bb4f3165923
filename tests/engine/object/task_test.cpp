/*
 * Checks coroutine tasks owned by components: when each kind of wait goes on, how tasks wait for
 * one another, and what ends them. start() runs a task at once up to its first real wait, and
 * later passes of the engine resume it. Ending a task early unwinds its coroutine, so the AtEnd
 * guards write their entry even where the rest of the body is skipped. The diary therefore shows
 * both the steps that ran and the moment of the clean-up.
 */
#include "diary.h"

using Tasks = ObjectTest;

// Writes a plus at the start, its name after each waited frame and a minus when its scope ends,
// whether it finished or was dropped. With 0 frames it does not wait at all.
static Task inner(std::string name, int frames)
{
    note(name + "+");
    AtEnd end([name] { note(name + "-"); });
    for (int i = 0; i < frames; ++i) {
        co_await nextFrame();
        note(name);
    }
}

static Task outer(int frames)
{
    note("outer+");
    AtEnd end([] { note("outer-"); });
    co_await inner("inner", frames);
    note("outer");
}

TEST_F(Tasks, AnInnerTaskThatNeverWaitsCostsNoFrame)
{
    Witness& a = witness("a");
    takeDiary();
    EXPECT_TRUE(a.start(outer(0)).done());
    EXPECT_EQ(takeDiary(), "outer+ inner+ inner- outer outer-");
    // With one frame to wait, start() returns at the first nextFrame() inside inner. In the next
    // frame the owner's started comes before the task goes on.
    TaskHandle running = a.start(outer(1));
    EXPECT_EQ(takeDiary(), "outer+ inner+");
    frame();
    EXPECT_TRUE(running.done());
    EXPECT_EQ(takeDiary(), "a.started inner inner- outer outer-");
}

TEST_F(Tasks, EachWaitGoesOnInItsOwnPass)
{
    Stepper& a = SceneObject::make("a").add<Stepper>();
    frame();
    takeDiary();
    // What the coroutine needs is handed in by value as parameters: these are kept in its own
    // frame, while captures would stay in the lambda object.
    static const auto wait = [](std::string name, Wait wait) -> Task {
        co_await wait;
        note(name);
    };
    // The flag makes the tasks begin in the first frame pass only; the exchange returns the old
    // value, so later passes leave at once.
    a.doIn["frame"] = [&, begun = false]() mutable {
        if (std::exchange(begun, true)) return;
        a.start(wait("fixed", nextFixedStep()));
        a.start(wait("next", nextFrame()));
        a.start(wait("end", endOfFrame()));
        a.start(wait("soon", seconds(0)));
        a.start(wait("over", until([] { return true; })));
        a.start(wait("real", realSeconds(0.01)));
        a.start(wait("game", seconds(0.01)));
    };
    frame();
    EXPECT_EQ(takeDiary(), "a.frame over a.late end");
    // Game time stands, yet next, soon and real go on: seconds(0) needs no time to pass and 0.01
    // real seconds are over after 0.02. The waits for a fixed step and for game time stay until
    // the scale is 1 again.
    clocks().setScale(0);
    engine.step(0.02);
    EXPECT_EQ(takeDiary(), "a.frame next soon real a.late");
    clocks().setScale(1);
    engine.step(0.02);
    EXPECT_EQ(takeDiary(), "a.fixed fixed a.frame game a.late");
}

TEST_F(Tasks, HidingEndsATaskForGoodAndItsGuardsRunOnce)
{
    Witness& a = witness("a");
    takeDiary();
    static const auto hideAndShow = [](SceneObject* object) -> Task {
        AtEnd end([] { note("guard"); });
        // Hiding the owner ends the task, but the step that is running goes on to its next
        // co_await. Showing the object again does not bring the task back.
        object->setOn(false);
        object->setOn(true);
        note("step runs on");
        co_await nextFrame();
        note("never");
    };
    a.start(hideAndShow(&a.object()));
    frame();
    frame();
    EXPECT_EQ(takeDiary(), "a.disabled a.enabled step runs on guard a.started");
    // Disabling the component, unlike hiding its object, neither ends tasks nor prevents new ones.
    a.setEnabled(false);
    a.start(inner("goes on", 1));
    frame();
    EXPECT_EQ(takeDiary(), "a.disabled goes on+ goes on goes on-");
}

TEST_F(Tasks, AWaiterGoesOnWhenItsTaskEndsOrLosesItsOwner)
{
    Witness& a = witness("a");
    Witness& b = witness("b");
    takeDiary();
    static const auto waitFor = [](std::string name, TaskHandle task) -> Task {
        co_await task;
        note(name);
    };
    TaskHandle load = b.start(inner("load", 1));
    // Two tasks may wait for one handle. When load ends by itself, both go on in the same frame,
    // in the order in which they began to wait.
    a.start(waitFor("first", load));
    a.start(waitFor("second", load));
    frame();
    EXPECT_EQ(takeDiary(), "load+ a.started b.started load load- first second");
    static const auto stopNext = [](Witness* owner, TaskHandle task) -> Task {
        co_await nextFrame();
        owner->stop(task);
    };
    TaskHandle stopped = b.start(inner("stopped", 9));
    // Started after the task it stops, so that one still takes its step first: stopped, then
    // stopped-. Its waiter goes on a frame later.
    a.start(stopNext(&b, stopped));
    a.start(waitFor("later", stopped));
    frame();
    EXPECT_EQ(takeDiary(), "stopped+ stopped stopped-");
    frame();
    EXPECT_EQ(takeDiary(), "later");
    TaskHandle lost = b.start(inner("lost", 9));
    a.start(waitFor("third", lost));
    b.object().destroy();
    frame();
    frame();
    EXPECT_EQ(takeDiary(), "lost+ b.disabled lost- b.destroyed third");
}

TEST_F(Tasks, StopAllFromARunningStepSparesANewTask)
{
    Witness& a = witness("a");
    takeDiary();
    static const auto restart = [](Witness* self) -> Task {
        co_await nextFrame();
        // Ends the calling task too, though its current step runs on to the next wait. The task
        // started after this line is not touched.
        self->stopAllTasks();
        self->start(inner("new", 1));
        note("rest of the step");
        co_await nextFrame();
        note("never");
    };
    a.start(restart(&a));
    frame();
    frame();
    EXPECT_EQ(takeDiary(), "a.started new+ rest of the step new new-");
}

TEST_F(Tasks, AnErrorGoesOutwardsAndCanBeCaught)
{
    Witness& a = witness("a");
    takeDiary();
    static const auto fails = []() -> Task {
        co_await nextFrame();
        throw std::runtime_error("no route");
    };
    static const auto catches = []() -> Task {
        try {
            co_await fails();
        } catch (const std::exception& error) {
            note(error.what());
        }
    };
    a.start(catches());
    a.start(fails());
    // Announced after start() because both tasks wait a frame before they throw. The caught error
    // only reaches the diary; the one nobody catches is reported.
    expectError("no route");
    frame();
    frame();
    EXPECT_EQ(takeDiary(), "a.started no route");
}

TEST_F(Tasks, AConditionMayFailInItsTaskOrEndIt)
{
    Witness& a = witness("a");
    frame();
    takeDiary();
    static const auto ask = [](std::function<bool()> condition) -> Task {
        try {
            co_await until(condition);
            note("on");
        } catch (const std::exception& error) {
            note(error.what());
        }
    };
    // False at first, so that both conditions are asked once without effect and their tasks really
    // wait. Then the first throws into its task at the co_await, and the second stops its own
    // task, whose true must no longer lead to the entry on.
    bool isAsked = false;
    a.start(ask([&] { return isAsked ? throw std::runtime_error("no answer") : false; }));
    a.start(ask([&] {
        if (isAsked) a.stopAllTasks();
        return isAsked;
    }));
    isAsked = true;
    frame();
    frame();
    EXPECT_EQ(takeDiary(), "no answer");
}

TEST_F(Tasks, ATaskCanBeSteppedByHandAndDropped)
{
    {
        Task task = outer(2);
        EXPECT_EQ(takeDiary(), "");
        // Nothing runs before the first step. The wait of outer is then that of the inner task it
        // stands in.
        task.step();
        EXPECT_EQ(task.wait().what, Wait::For::Frame);
        // The second step passes one of the two frames. Leaving the block drops the task halfway,
        // and the guards run from the inside outwards.
        task.step();
    }
    EXPECT_EQ(takeDiary(), "outer+ inner+ inner inner- outer-");
}
