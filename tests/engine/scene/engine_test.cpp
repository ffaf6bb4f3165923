/*
 * Runs an engine on an in-memory device from start to end and compares what one component wrote
 * into the shared diary. Messages and pauses come in from the device side. The engine lives in an
 * inner scope, so what its end writes can be checked after the brace.
 */
#include "diary.h"

#include "engine/device/memory_device.h"

namespace {
class Receiver : public Component {
public:
    void OnMessage(const std::string& text) { note(text); }
    void Secret(const std::string& text) { note("secret " + text); }

protected:
    void paused(bool paused) override { note(paused ? "paused" : "resumed"); }
    void focused(bool focused) override { note(focused ? "focused" : "left"); }
    void quitting() override { note("quitting"); }
    // Runs while the engine ends; the expected "destroyed" means that no new Single can be made by
    // then.
    void destroyed() override { note(Single<Receiver>::make("again") ? "made" : "destroyed"); }
    DESCRIBED(Receiver, Component)
};
DESCRIBE(Receiver)
{
    REMOTE_OPERATIONS(OnMessage);
    OPERATIONS(Secret);
}
}

TEST(Application, TellsPauseFocusMessagesAndItsEndInOrder)
{
    diary.clear();
    {
        MemoryDevice device;
        Engine engine(device);
        SceneObject::make("Sdk").add<Receiver>().setEnabled(false);
        device.java.send("Sdk", "OnMessage", "signed in");
        // Secret is listed under OPERATIONS but not under REMOTE_OPERATIONS, so this message
        // leaves nothing in the diary.
        device.java.send("Sdk", "Secret", "x");
        device.java.send("Nobody", "OnMessage", "late");
        device.setPaused(true);
        engine.step(0.01);
        EXPECT_EQ(takeDiary(), "signed in left paused");
        device.setPaused(false);
        engine.step(0.01);
        EXPECT_EQ(takeDiary(), "resumed focused");
    }
    EXPECT_EQ(takeDiary(), "quitting destroyed");
}
