/*
 * Connects the echo and chat components with doors that listen on this machine, and compares what
 * both sides hear. Door and game share one thread, so every wait polls the door and runs a frame
 * in turn until the condition holds. The addresses are written into the settings before the object
 * or scene that reads them is made.
 */
#include "game_test.h"

#include "engine/device/settings.h"
#include "engine/net/real_lines.h"
#include "engine/net/web_socket.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "game/workbench/sockets/web_socket_chat_client_test.h"
#include "server/rooms/talk_door.h"
#include "server/rooms/web_door.h"

#include <thread>

// A base of its own, named before GameTest: bases are destroyed in reverse order, so the lines go
// last.
struct SocketLines {
    RealLines lines; // outlives all who talk
};

// The clients talk through the sockets of this machine, which take their own time.
struct SocketsTest : SocketLines, GameTest {
    SocketsTest()
    {
        device.server.serveLines([this](const std::string& address) { return lines.connect(address); });
    }
    template<class Condition>
    bool waitWith(auto& door, Condition holds)
    {
        // Gives up after 2000 rounds, which take at least two seconds. The condition is asked once
        // more at the end, so it must bear being called again after it has held.
        for (int i = 0; i < 2000 && !holds(); ++i) {
            door.poll();
            frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return holds();
    }
};

TEST_F(SocketsTest, TheEchoIsAnsweredWithTheNextNumber)
{
    std::unique_ptr<Line> line;
    std::vector<std::string> heard;
    // Port 0 lets the system choose a free one, which is then asked for. The line has to be kept,
    // since the condition below talks through it.
    WebDoor door(0, [&](auto visitor, auto&) { line = std::move(visitor); });
    settings().set("echo_test_url", "ws://127.0.0.1:" + std::to_string(door.port()) + "/echo");
    content.put("Echo.yaml", "with: {EchoTest: }");
    content.make("Echo");
    ASSERT_TRUE(waitWith(door, [&] {
        if (!line) return false;
        for (const std::string& message : line->poll().messages) {
            heard.push_back(message);
            // Each message goes back as it came, and the component answers with the next number
            // behind its greeting.
            line->send(message);
        }
        return heard.size() == 3;
    }));
    EXPECT_EQ(heard, (std::vector<std::string>{"Hi there", "Hi there0", "Hi there1"}));
}

TEST_F(SocketsTest, TwoPeopleTalk)
{
    TalkDoor door;
    const std::string address = "ws://127.0.0.1:" + std::to_string(door.port());
    settings().set("chat_test_url", address);
    settings().set("echo_test_url", address + "/echo");
    openScene("Sockets");
    const auto* log = Player::find("View/Text").get<UILabel>();
    ASSERT_TRUE(waitWith(door, [&] { return log->text() == "OnConnect: True\n"; }));
    WebSocket friendly(address);
    // The second client must be connected before anyone logs in, or it would miss the greeting.
    ASSERT_TRUE(waitWith(door, [&] { return friendly.isOpen(); }));

    player.tap("Login"); // without a name
    Player::find("Box/Name").get<UIInputField>()->setValue("Mei \"the Lamp\"");
    player.tap("Box/Login");
    Player::find("Box/Message").get<UIInputField>()->setValue("Anybody here?");
    player.tap("Send");
    ASSERT_TRUE(waitWith(door, [&] { return log->text().find("here?") != std::string::npos; }));
    // The login without a name has left no trace, and the quotation marks in the name arrive
    // unchanged.
    EXPECT_EQ(log->text(), "OnConnect: True\nMei \"the Lamp\" is here\nMei \"the Lamp\": Anybody here?\n");
    EXPECT_EQ(friendly.take(), "Mei \"the Lamp\" is here");
}

TEST_F(SocketsTest, AChatThatIsCutOffSaysSoAndOneThatIsLeftDoesNot)
{
    auto door = std::make_unique<TalkDoor>();
    settings().set("chat_test_url", "ws://127.0.0.1:" + std::to_string(door->port()));
    openScene("Sockets");
    const auto* log = Player::find("View/Text").get<UILabel>();
    ASSERT_TRUE(waitWith(*door, [&] { return log->text() == "OnConnect: True\n"; }));
    int goodbyes = 0;
    WebSocketChatClientTest::OnDisconnectEvent->add([&] { ++goodbyes; });

    auto& chat = *log->object().getAbove<WebSocketChatClientTest>();
    SceneObject& second = SceneObject::copy(chat.object());
    // The copy goes before it has run a frame; it may neither say goodbye nor leave a listener
    // behind.
    second.destroy();
    frame();
    EXPECT_EQ(goodbyes, 0);
    EXPECT_EQ(WebSocketChatClientTest::OnMessageEvent->count(), 1);

    // Takes the place of the door in waitWith once the door is gone.
    struct Nothing {
        void poll() {}
    } nothing;
    door.reset();
    EXPECT_TRUE(waitWith(nothing, [&] { return goodbyes == 1; }));
    EXPECT_EQ(log->text(), "OnDisconnect");
    player.tap("Send"); // to nobody
}
