/*
 * Joins a KCP session to a datagram line. Sending only queues a message in the session; the bytes
 * leave in the next pump, when the session is updated. Pump takes the datagrams that the network's
 * poll has gathered in the line, feeds them to the session and hands each complete message to the
 * handler.
 */
#include "engine/net/kcp.h"

#include "engine/device/log.h"
#include "engine/net/kcp_session.h"
#include "engine/net/line.h"
#include "engine/net/network.h"

struct Kcp::State {
    State(const std::string& address, uint32_t conversation, Handler received)
        : line(Network::connect(address)), received(std::move(received)),
          session(conversation, [this](std::string datagram) {
              // A line that has failed, or was made without a network, holds no connection, and
              // what the session puts out is then dropped.
              if (line->line) line->line->send(std::move(datagram));
          })
    {
    }

    std::shared_ptr<LineState> line;
    Handler received;
    KcpSession session;
};

Kcp::Kcp(const std::string& host, int port, uint32_t conversation, Handler received)
    : m_State(std::make_shared<State>("udp://" + host + ":" + std::to_string(port), conversation, std::move(received)))
{
}

bool Kcp::isClosed() const { return !m_State || !m_State->line->line || m_State->session.isDead(); }

void Kcp::send(std::string_view message)
{
    if (!isClosed() && !m_State->session.send(message)) Log::warning("A message is too long to be sent in a battle");
}

void Kcp::pump(uint32_t now)
{
    // This copy keeps the state alive while the handler runs, even if the handler closes or
    // destroys the Kcp. Once the copy is the only owner left, no member may be touched again.
    const std::shared_ptr<State> state = m_State;
    if (isClosed()) return;
    for (const std::string& datagram : std::exchange(state->line->arrived, {})) {
        state->session.input(datagram, now);
        while (const std::optional<std::string> message = state->session.take()) {
            state->received(*message);
            if (state.use_count() == 1) return; // closed or dropped meanwhile
        }
    }
    state->session.update(now);
}
