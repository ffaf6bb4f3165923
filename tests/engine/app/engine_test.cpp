/*
 * Sends an application through messages, the background and its end, and reads the order of the
 * callbacks from the diary. The receiver is disabled, yet hears all of it.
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
    // While the engine ends, no new single object may come into being, so make() has to give
    // nothing here.
    void destroyed() override { note(Single<Receiver>::make("again") ? "made" : "destroyed"); }
    DESCRIBED(Receiver, Component)
};
DESCRIBE(Receiver)
{
    // A message from the device reaches only what is listed here; Secret is an ordinary operation
    // and stays silent.
    REMOTE_OPERATIONS(OnMessage);
    OPERATIONS(Secret);
}
}

TEST(Application, TellsPauseFocusMessagesAndItsEndInOrder)
{
    diary.clear();
    MemoryDevice device;
    {
        Engine engine(device);
        SceneObject::make("Sdk").add<Receiver>().setEnabled(false);
        device.java.send("Sdk", "OnMessage", "signed in");
        device.java.send("Sdk", "Secret", "x");
        device.java.send("Nobody", "OnMessage", "late");
        engine.step(0.01);
        EXPECT_EQ(takeDiary(), "signed in");

        device.setPaused(true);
        // Waits until the game is back, and then comes after resumed and focused.
        device.java.send("Sdk", "OnMessage", "paid");
        engine.run(1);
        EXPECT_EQ(takeDiary(), "left paused");
        EXPECT_FLOAT_EQ(clocks().unscaled(), 0.01) << "no frames in the background";
        EXPECT_GT(clocks().real(), 1);
        device.setPaused(false);
        engine.step(0.01);
        EXPECT_EQ(takeDiary(), "resumed focused paid");
    }
    EXPECT_EQ(takeDiary(), "quitting destroyed");
    // A new engine allows single objects again.
    Engine again(device);
    EXPECT_TRUE(Single<Receiver>::make("Sdk"));
}
