#include "engine/device/settings.h"
#include "engine/net/web_socket.h"
#include "engine/object/component.h"

// Greets the echo server and answers each reply with the next number, for as long as the connection holds.
class EchoTest : public Component {
protected:
    void started() override { start(Talk()); }

private:
    Task Talk();

    DESCRIBED(EchoTest, Component)
};
DESCRIBE(EchoTest) {}

Task EchoTest::Talk()
{
    WebSocket socket(settings().text("echo_test_url", "ws://127.0.0.1:7272/echo"));
    co_await socket;
    socket.send("Hi there");
    for (int i = 0;; co_await nextFrame()) {
        if (socket.take()) socket.send("Hi there" + std::to_string(i++));
        if (!socket.error().empty()) co_return socket.close();
    }
}
