#include "diary.h"

#include <random>

// Random actions in the middle of callbacks, tasks, events and destruction. Whatever happens, components get their
// callbacks in the right order, and the same seed gives the same result.

namespace {
struct Run {
    std::mt19937 dice;
    int depth = 0; // of actions within actions
    int subjects = 0;
    int alive = 0;
    uint64_t starts = 0;
    std::tuple<std::string, uint64_t, double> pass;
    uint64_t lastInPass = 0;
    std::vector<Ref<Component>> all;
    Event<> event;
    TaskHandle task;

    int roll(int sides) { return int(dice() % unsigned(sides)); }
};
Run* run;
int roll(int sides) { return run->roll(sides); }

class Subject : public Component {
public:
    Subject()
    {
        ++run->alive;
        run->all.push_back(this);
    }
    ~Subject() override
    {
        EXPECT_TRUE(m_Destroyed);
        --run->alive;
    }

    void Act();
    void Hear() { happens("heard"); }
    void CheckAfterFrame() const
    {
        if (isMarked()) return; // by a scene that has just opened
        const SceneObject* parent = object().parent();
        EXPECT_EQ(object().isActive(), object().isOn() && (!parent || parent->isActive()));
        EXPECT_EQ(m_Enabled, isActiveAndEnabled());
        EXPECT_TRUE(m_Created || !object().isActive());
        EXPECT_TRUE(object().isActive() || !m_Tasks) << "a task outlived the hiding of its object";
    }

protected:
    void created() override
    {
        EXPECT_FALSE(std::exchange(m_Created, true));
        EXPECT_TRUE(object().isActive() && !isMarked());
        happens("created");
    }
    void enabled() override
    {
        EXPECT_FALSE(std::exchange(m_Enabled, true));
        EXPECT_TRUE(m_Created && isActiveAndEnabled());
        happens("enabled");
    }
    void started() override
    {
        EXPECT_FALSE(m_Start);
        EXPECT_TRUE(m_Enabled && isActiveAndEnabled());
        EXPECT_EQ(run->depth, 0) << "started inside a call";
        m_Start = ++run->starts;
        happens("started");
    }
    void fixedStep() override { steps("fixed"); }
    void frame() override { steps("frame"); }
    void lateFrame() override { steps("late"); }
    void disabled() override
    {
        EXPECT_TRUE(std::exchange(m_Enabled, false));
        happens("disabled");
    }
    void destroyed() override
    {
        EXPECT_FALSE(m_Enabled || m_Tasks || std::exchange(m_Destroyed, true));
        happens("destroyed");
    }

private:
    void steps(const char* what)
    {
        EXPECT_TRUE(m_Start && m_Enabled && isActiveAndEnabled());
        const std::tuple<std::string, uint64_t, double> pass(what, clocks().frame(), clocks().game());
        const bool samePass = std::exchange(run->pass, pass) == pass;
        EXPECT_TRUE(!samePass || m_Start > run->lastInPass) << "out of the order of starts";
        run->lastInPass = m_Start;
        happens(what);
    }
    void happens(const char* what)
    {
        note(std::to_string(m_Number) + what);
        if (run->depth >= 3 || roll(5)) return;
        ++run->depth;
        Component* other = run->all[size_t(roll(int(run->all.size())))].get();
        if (other) static_cast<Subject*>(other)->Act();
        --run->depth;
    }
    void CallLater()
    {
        EXPECT_FALSE(isMarked());
        happens("called");
    }
    Task Work(int steps)
    {
        ++m_Tasks;
        AtEnd end([this] { --m_Tasks; });
        for (int i = 0; i < steps; ++i) {
            const double soon = roll(3) * 0.01;
            const int wait = roll(8);
            switch (wait) {
            case 0: co_await seconds(soon); break;
            case 1: co_await realSeconds(soon); break;
            case 2: co_await nextFixedStep(); break;
            case 3: co_await endOfFrame(); break;
            case 4: co_await nextFrame(); break;
            case 5: co_await until([] { return !roll(3); }); break;
            case 6: co_await run->task; break;
            case 7: co_await Work(steps - 1); break;
            }
            // The last three may be over at once: then this is still the step that has put the object to sleep.
            EXPECT_TRUE(wait >= 5 || (object().isActive() && !isMarked())) << "a task of a sleeping object took a step";
            happens("worked");
        }
    }

    int m_Number = ++run->subjects;
    bool m_Created = false, m_Enabled = false, m_Destroyed = false;
    int m_Tasks = 0;
    uint64_t m_Start = 0;

    DESCRIBED(Subject, Component)
};
DESCRIBE(Subject) {}
}

void Subject::Act()
{
    SceneObject& self = object();
    Component* other = run->all[size_t(roll(int(run->all.size())))].get();
    if (self.isTemplate()) return; // a scene that is about to open
    const bool mayGrow = run->alive < 80;
    switch (roll(22)) {
    case 0:
    case 1:
        if (mayGrow) SceneObject::make("made", roll(3) ? &self : nullptr).add<Subject>();
        break;
    case 2:
        if (mayGrow) self.add<Subject>();
        break;
    case 3:
        if (mayGrow) SceneObject::copy(self);
        break;
    case 4:
    case 5: self.setOn(false); break;
    case 6:
    case 7:
    case 8: self.setOn(true); break;
    case 9: setEnabled(!isEnabled()); break;
    case 10:
        if (other && !other->object().isTemplate() && &other->object() != &self && !other->object().isBelow(self))
            self.setParent(&other->object(), Keep::LOCAL);
        break;
    case 11: self.setParent(nullptr, Keep::WORLD); break;
    case 12: self.destroy(); break;
    case 13: destroy(); break;
    case 14: self.destroy(0.05); break;
    case 15: callLater(&Subject::CallLater, roll(3) * 0.02, roll(2) ? Later::GAME_TIME : Later::REAL_TIME); break;
    case 16:
    case 17:
        if (self.isActive() && !isMarked()) run->task = start(Work(1 + roll(3)));
        break;
    case 18: roll(2) ? stopAllTasks() : stop(run->task); break;
    case 19: run->event.add(this, &Subject::Hear); break;
    case 20: roll(2) ? run->event() : run->event.takeAndRaise(); break;
    case 21:
        if (!self.parent() && !roll(4)) World::current().survive(self);
        if (!roll(4)) {
            const char* names[] = {"hub", "battle", "torn"};
            Scenes::current().open(names[roll(3)], roll(3) ? Scenes::Mode::ADD : Scenes::Mode::REPLACE);
        }
        if (!roll(8)) Scenes::current().close("battle");
        break;
    }
}

static std::string live(unsigned seed, int frames)
{
    diary.clear();
    Run here;
    run = &here;
    here.dice.seed(seed);
    {
        Engine engine;
        for (const char* name : {"hub", "battle"})
            engine.scenes().provide(name, [name]() -> std::vector<SceneObject*> {
                SceneObject& root = SceneObject::makeTemplate(name);
                root.add<Subject>();
                SceneObject::makeTemplate("inner", &root).add<Subject>();
                return {&root};
            });
        engine.scenes().provide("torn", []() -> std::vector<SceneObject*> { throw std::runtime_error("half a file"); });
        for (int i = 0; i < frames; ++i) {
            if (here.alive < 10) SceneObject::make("new").add<Subject>();
            clocks().setScale(roll(20) ? 1 : 0);
            engine.step((1 + roll(30)) * 0.001);
            const std::vector<std::string> open = engine.scenes().openNames();
            EXPECT_LE(std::count(open.begin(), open.end(), "hub"), 1);
            EXPECT_LE(std::count(open.begin(), open.end(), "battle"), 1);
            std::erase_if(here.all, [](const Ref<Component>& subject) { return !subject; });
            for (const Ref<Component>& subject : here.all) static_cast<const Subject&>(*subject).CheckAfterFrame();
            if (testing::Test::HasFailure()) break;
        }
        here.event.removeAll();
        here.depth = 3; // the end is quiet
    }
    EXPECT_EQ(here.alive, 0);
    return takeDiary();
}

TEST(AnyOrder, EveryComponentLivesByTheRulesAndTheSameDiceGiveTheSameLife)
{
    expectError("half a file");
    for (unsigned seed = 1; seed <= 30 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        live(seed, 200);
    }
    const std::string first = live(0, 1000);
    EXPECT_GT(first.size(), 100'000u);
    EXPECT_TRUE(first == live(0, 1000));
}
