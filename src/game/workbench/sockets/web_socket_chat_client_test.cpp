/*
 * Keeps one chat connection and writes what happens on it into a label. Connect starts a task that
 * opens a socket, hands it to the member and then starts a second task, which polls it once a
 * frame. Both tasks report through static events, and this component listens to those itself to
 * write the log. m_IsConnected guards sending and closing, so it has to change together with
 * m_WebSocket.
 */
#include "game/workbench/sockets/web_socket_chat_client_test.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/input/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"

DESCRIBE(WebSocketChatClientTest)
{
    FIELDS(m_InputFieldName, m_InputFieldMsg, m_Msg);
    OPTIONAL_FIELDS(m_ServerUrl);
    OPERATIONS(Connect, Login, SendToAll, Close);
}

Static<Event<bool>> WebSocketChatClientTest::OnConnectEvent;
Static<Event<const std::string&>> WebSocketChatClientTest::OnErrorEvent;
Static<Event<>> WebSocketChatClientTest::OnDisconnectEvent;
Static<Event<const std::string&>> WebSocketChatClientTest::OnMessageEvent;

void WebSocketChatClientTest::created()
{
    // The events are static, so every living instance hears the events of all the others. Each add
    // needs its matching remove in destroyed(), or the event would keep a handler of a component
    // that is gone.
    OnConnectEvent->add(this, &WebSocketChatClientTest::OnConnect);
    OnErrorEvent->add(this, &WebSocketChatClientTest::OnError);
    OnDisconnectEvent->add(this, &WebSocketChatClientTest::OnDisconnect);
    OnMessageEvent->add(this, &WebSocketChatClientTest::OnMessage);
}

void WebSocketChatClientTest::destroyed()
{
    // Closes quietly: no disconnect event goes out while this component is being taken down.
    Close(false);
    OnConnectEvent->remove(this, &WebSocketChatClientTest::OnConnect);
    OnErrorEvent->remove(this, &WebSocketChatClientTest::OnError);
    OnDisconnectEvent->remove(this, &WebSocketChatClientTest::OnDisconnect);
    OnMessageEvent->remove(this, &WebSocketChatClientTest::OnMessage);
}

void WebSocketChatClientTest::started()
{
    // An address set on the component wins over the one in the settings, and the local one is the
    // last resort.
    Connect(m_ServerUrl.empty() ? settings().text("chat_test_url", "ws://127.0.0.1:7272") : m_ServerUrl);
}

void WebSocketChatClientTest::frame()
{
    if (input().key("Escape").wentDown) device().quit();
}

// ---- the connection

// There is one connection at a time; a new one closes the old one.
void WebSocketChatClientTest::Connect(const std::string& url)
{
    // The tasks stop first. Otherwise an attempt still under way could put its socket in place
    // later, or the old Receive loop would go on polling beside the new one.
    stopAllTasks();
    Close(false);
    start(ConnectTo(url));
}

// Takes the address by value, because the task goes on after Connect has returned and a reference
// could then point at a string that no longer exists.
Task WebSocketChatClientTest::ConnectTo(std::string url)
{
    WebSocket socket(url);
    co_await socket;
    // A failed attempt is reported as OnConnectEvent(false), not through OnErrorEvent, and leaves
    // m_WebSocket as it was.
    m_IsConnected = socket.isOpen();
    if (m_IsConnected) m_WebSocket = std::move(socket);
    (*OnConnectEvent)(m_IsConnected); // clears the log, so it must come before the first message
    if (m_IsConnected) start(Receive());
}

Task WebSocketChatClientTest::Receive()
{
    // Takes at most one message per frame. The error is looked at first, and ends the loop by
    // closing with the disconnect event.
    for (;; co_await nextFrame()) {
        if (const std::string error = m_WebSocket.error(); !error.empty()) {
            (*OnErrorEvent)(error);
            co_return Close(true);
        }
        if (const std::optional<std::string> message = m_WebSocket.take()) (*OnMessageEvent)(*message);
    }
}

void WebSocketChatClientTest::Close(bool fireEvent)
{
    // Makes repeated calls harmless: without a connection there is neither an event nor anything
    // to close.
    if (!m_IsConnected) return;
    if (fireEvent) (*OnDisconnectEvent)();
    m_WebSocket.close();
    m_WebSocket = {};
    m_IsConnected = false;
}

// ---- what is said

static std::string quoted(const std::string& text)
{
    std::string json;
    appendJsonText(json, text);
    return json;
}

void WebSocketChatClientTest::Login()
{
    const std::string& name = m_InputFieldName->value();
    if (!m_IsConnected || name.empty()) return;
    // The raw text stops right after the colon, so quoted() has to supply the quotation marks
    // around the name as well.
    m_WebSocket.send(R"({ "type":"login","room_id":"1","client_name":)" + quoted(name) + "}");
}

void WebSocketChatClientTest::SendToAll()
{
    const std::string& message = m_InputFieldMsg->value();
    if (!m_IsConnected || message.empty()) return;
    m_WebSocket.send(R"({"type":"say","to_client_name":"","to_client_id":"all","content":)" + quoted(message) + "}");
}

// ---- the log

void WebSocketChatClientTest::OnConnect(bool flag)
{
    // Replaces the whole text, while OnMessage appends. A connection followed by the message "hi"
    // reads "OnConnect: True", then "hi" on the next line.
    m_Msg->setText(std::string("OnConnect: ") + (flag ? "True" : "False") + "\n");
}
void WebSocketChatClientTest::OnError(const std::string& error) { m_Msg->setText("OnError: " + error + "\n"); }
void WebSocketChatClientTest::OnDisconnect() { m_Msg->setText("OnDisconnect"); }
void WebSocketChatClientTest::OnMessage(const std::string& msg)
{
    m_Msg->setText(m_Msg->text() + msg + "\n");
    if (auto* view = m_Msg->object().getAbove<UIScrollView>()) view->setPosition({0, 0}); // the newest line
}
