#pragma once
#include "engine/net/web_socket.h"
#include "engine/object/component.h"
#include "engine/object/static.h"

class UIInputField;
class UILabel;

// A small chat client for the chat test server.
class WebSocketChatClientTest : public Component {
public:
    static Static<Event<bool>> OnConnectEvent; // true after connecting, false when that has failed
    static Static<Event<const std::string&>> OnErrorEvent;
    static Static<Event<>> OnDisconnectEvent;
    static Static<Event<const std::string&>> OnMessageEvent;

    void Connect(const std::string& url);
    void Login();
    void SendToAll();
    void Close(bool fireEvent);

protected:
    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

private:
    Task ConnectTo(std::string url);
    Task Receive();

    void OnConnect(bool flag);
    void OnError(const std::string& error);
    void OnDisconnect();
    void OnMessage(const std::string& msg);

    Ref<UIInputField> m_InputFieldName, m_InputFieldMsg;
    Ref<UILabel> m_Msg; // everything so far
    WebSocket m_WebSocket;
    bool m_IsConnected = false;
    std::string m_ServerUrl; // empty: as the settings say

    DESCRIBED(WebSocketChatClientTest, Component)
};
