/*
 * A thin handle over a connection state that it gets from the network. Sending goes straight to
 * the line, while arrived messages are taken from a queue in that state.
 */
#include "engine/net/web_socket.h"

#include "engine/net/line.h"
#include "engine/net/network.h"

WebSocket::WebSocket(const std::string& address) : m_State(Network::connect(address)) {}

bool WebSocket::isConnecting() const { return m_State && m_State->line && !m_State->isOpen; }

bool WebSocket::isOpen() const { return m_State && m_State->isOpen; }

const std::string& WebSocket::error() const
{
    static const std::string none;
    return m_State ? m_State->error : none;
}

void WebSocket::send(std::string_view message)
{
    // Without a line the message is dropped silently.
    if (m_State && m_State->line) m_State->line->send(std::string(message));
}

std::optional<std::string> WebSocket::take()
{
    // Does not ask whether the connection is open, so messages left in the queue can still be
    // taken.
    if (!m_State || m_State->arrived.empty()) return {};
    std::string message = std::move(m_State->arrived.front());
    m_State->arrived.pop_front();
    return message;
}

void WebSocket::close()
{
    if (m_State) m_State->close();
}
