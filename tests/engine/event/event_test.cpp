#include "engine/event/event.h"

#include <gtest/gtest.h>

namespace {
std::string heard;

struct Listener {
    void hear(int what) { heard += std::to_string(what); }
};
struct KeenListener : Listener {};
}

TEST(Event, ARaiseRunsTheHandlersThatItBeganWith)
{
    heard.clear();
    Event<int> event;
    Listener listener;
    HandlerToken self{};
    self = event.add([&](int) {
        heard += "a";
        event.remove(self);
        event.remove(&listener, &Listener::hear);
        event.add([](int) { heard += "c"; });
    });
    event.add(&listener, &Listener::hear);
    event(1);
    EXPECT_EQ(heard, "a1");
    event(2);
    EXPECT_EQ(heard, "a1c");
}

TEST(Event, EqualHandlersAreRemovedOneByOne)
{
    heard.clear();
    Event<int> event;
    KeenListener listener;
    event.add(&listener, &KeenListener::hear);
    event.add(static_cast<Listener*>(&listener), &Listener::hear);
    Event<int> copy = event;
    event.remove(&listener, &Listener::hear);
    event(1);
    event.remove(&listener, &Listener::hear);
    event.remove(&listener, &Listener::hear);
    event(2);
    copy(3);
    EXPECT_EQ(heard, "133");
}

TEST(Event, TakenHandlersRunOnceAndNewestFirstWhenAddedSo)
{
    heard.clear();
    auto event = std::make_unique<Event<>>();
    event->addFirst(nullptr, [] { heard += "1"; });
    event->addFirst(nullptr, [&] {
        heard += "2";
        event->add([] { heard += "3"; });
    });
    event->takeAndRaise();
    EXPECT_EQ(heard, "21");
    event->add([&] { event.reset(); });
    event->add([] { heard += "4"; });
    (*event)();
    EXPECT_EQ(heard, "2134");
}
