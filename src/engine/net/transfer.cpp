#include "engine/net/address.h"
#include "engine/net/network.h"
#include "engine/net/transfer_state.h"

static const std::string NOTHING;

Transfer::Transfer(Request request) : m_state(std::make_shared<State>())
{
    m_state->server = serverOf(request.address);
    m_state->request = std::move(request);
    if (Network* network = Network::current()) network->add(m_state);
    else m_state->finish("there is no network");
}

Transfer& Transfer::operator=(Transfer&& other)
{
    if (this == &other) return *this;
    abort();
    m_state = std::move(other.m_state);
    return *this;
}

bool Transfer::done() const { return !m_state || m_state->done; }

const std::string& Transfer::error() const { return m_state ? m_state->error : NOTHING; }

int Transfer::status() const { return m_state ? m_state->status : 0; }

size_t Transfer::received() const { return m_state ? m_state->received : 0; }

float Transfer::progress() const
{
    if (!m_state) return 0;
    if (m_state->done && m_state->error.empty()) return 1;
    // A server may send more than it announced.
    constexpr float ALMOST = 0.999f;
    return m_state->expected == 0 ? 0 : std::min(ALMOST, float(m_state->received) / float(m_state->expected));
}

const std::string& Transfer::body() const { return m_state ? m_state->body : NOTHING; }

void Transfer::abort()
{
    if (done()) return;
    m_state->network->cancel(*m_state);
}
