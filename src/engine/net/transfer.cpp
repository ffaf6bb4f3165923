/*
 * The game's handle on one request. It shares its state with the network, which gets it on
 * construction; the accessors only read that state, and a handle without one counts as done.
 */
#include "engine/net/address.h"
#include "engine/net/network.h"
#include "engine/net/transfer_state.h"

static const std::string NOTHING;

Transfer::Transfer(Request request) : m_State(std::make_shared<State>())
{
    // Read before the request is moved away in the next step.
    m_State->server = serverOf(request.address);
    m_State->request = std::move(request);
    if (Network* network = Network::current())
        network->add(m_State);
    else
        m_State->finish("there is no network");
}

Transfer& Transfer::operator=(Transfer&& other)
{
    if (this == &other) return *this;
    // Ends the old transfer first, since its state is about to be let go.
    abort();
    m_State = std::move(other.m_State);
    return *this;
}

bool Transfer::done() const { return !m_State || m_State->done; }

const std::string& Transfer::error() const { return m_State ? m_State->error : NOTHING; }

int Transfer::status() const { return m_State ? m_State->status : 0; }

size_t Transfer::received() const { return m_State ? m_State->received : 0; }

float Transfer::progress() const
{
    if (!m_State) return 0;
    if (m_State->done && m_State->error.empty()) return 1;
    // A server may send more than it announced.
    constexpr float ALMOST = 0.999f;
    // 50 of 200 bytes give 0.25, while 300 of 200 stay at 0.999.
    return m_State->expected == 0 ? 0 : std::min(ALMOST, float(m_State->received) / float(m_State->expected));
}

const std::string& Transfer::body() const { return m_State ? m_State->body : NOTHING; }

void Transfer::abort()
{
    // A finished state has no network any more, so this check guards the call below.
    if (done()) return;
    m_State->network->cancel(*m_State);
}
