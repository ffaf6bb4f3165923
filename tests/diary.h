#pragma once
#include "engine/app/engine.h"
#include "engine/object/single.h"
#include "engine/time/clocks.h"
#include "expect_error.h"

#include <gtest/gtest.h>

// What the components of a test write down, in order.
inline std::string diary;

inline std::string takeDiary() { return std::exchange(diary, {}); }

inline void note(const std::string& line) { diary += (diary.empty() ? "" : " ") + line; }

// Writes down each of its callbacks. A test can add an action to one of them.
class Witness : public Component {
public:
    std::map<std::string, std::function<void()>> doIn;
    std::string mark;

    void Call() { happens("call"); }

protected:
    void created() override { happens("created"); }
    void enabled() override { happens("enabled"); }
    void started() override { happens("started"); }
    void disabled() override { happens("disabled"); }
    void destroyed() override { happens("destroyed"); }

    void happens(const std::string& what)
    {
        note(object().name() + mark + "." + what);
        if (doIn.contains(what)) doIn[what]();
    }

    DESCRIBED(Witness, Component)
};

// A witness that also tells its steps.
class Stepper : public Witness {
protected:
    void fixedStep() override { happens("fixed"); }
    void frame() override { happens("frame"); }
    void lateFrame() override { happens("late"); }

    DESCRIBED(Stepper, Witness)
};

class ObjectTest : public testing::Test {
protected:
    void SetUp() override { diary.clear(); }
    void TearDown() override { diary.clear(); }
    Engine engine;

    // One frame without a fixed step, or with so many.
    void frame() { engine.step(0.001); }
    Witness& witness(const std::string& name, SceneObject* parent = nullptr)
    {
        return SceneObject::make(name, parent).add<Witness>();
    }
};
