#include "engine/net/network.h"

#include "engine/net/address.h"
#include "engine/net/transfer_state.h"
#include "engine/net/transport.h"

static constexpr int TRANSFERS_PER_SERVER = 6;

static Network* s_current = nullptr;

Network* Network::current() { return s_current; }

Network::Network(std::unique_ptr<Transport> transport) : m_transport(std::move(transport)), m_former(s_current)
{
    s_current = this;
}

Network::~Network()
{
    s_current = m_former;
    for (const auto& [number, transfer] : m_running) transfer->finish("aborted");
    for (const auto& [name, server] : m_servers) {
        for (const State& transfer : server.waiting) transfer->finish("aborted");
    }
    for (const State& transfer : m_refused) transfer->finish("aborted");
}

static bool mayGoOut(const Request& request)
{
    const std::string scheme = schemeOf(request.address);
    return scheme == "http" || scheme == "https" || (scheme == "file" && request.localFile && !request.post);
}

void Network::add(State transfer)
{
    transfer->network = this;
    if (!mayGoOut(transfer->request)) return m_refused.push_back(std::move(transfer));

    Server& server = m_servers[transfer->server];
    const bool isFree = server.running < TRANSFERS_PER_SERVER && server.waiting.empty();
    if (transfer->request.urgent || isFree) return send(std::move(transfer));
    server.waiting.push_back(std::move(transfer));
}

void Network::send(State transfer)
{
    transfer->number = ++m_lastNumber;
    if (!transfer->request.urgent) ++m_servers[transfer->server].running;
    m_transport->start(transfer->number, transfer->request);
    m_running[transfer->number] = std::move(transfer);
}

void Network::poll(double realSeconds)
{
    for (const State& transfer : std::exchange(m_refused, {})) end(*transfer, "this address is not allowed");

    for (Transport::News& news : m_transport->poll()) {
        const auto found = m_running.find(news.number);
        if (found == m_running.end()) continue; // given up meanwhile

        const State transfer = found->second;
        transfer->received = news.received;
        transfer->expected = news.expected;
        if (news.received > transfer->request.sizeLimit) {
            m_transport->cancel(news.number);
            end(*transfer, "larger than allowed");
        } else if (news.done) {
            transfer->status = news.status;
            transfer->body = std::move(news.body);
            if (news.error.empty() && news.status >= 400) news.error = "HTTP status " + std::to_string(news.status);
            end(*transfer, std::move(news.error));
        }
    }

    std::vector<State> late;
    for (const auto& [number, transfer] : m_running) {
        const double limit = transfer->request.timeLimit;
        if (transfer->sentAt < 0) transfer->sentAt = realSeconds;
        if (limit > 0 && realSeconds - transfer->sentAt >= limit) late.push_back(transfer);
    }
    for (const State& transfer : late) {
        m_transport->cancel(transfer->number);
        end(*transfer, "no answer in time");
    }

    // Only here, so that dropping a whole list does not send what it drops next.
    for (auto& [name, server] : m_servers) {
        while (server.running < TRANSFERS_PER_SERVER && !server.waiting.empty()) {
            const State next = std::move(server.waiting.front());
            server.waiting.pop_front();
            send(next);
        }
    }
}

void Network::cancel(Transfer::State& transfer)
{
    if (transfer.number != 0) {
        m_transport->cancel(transfer.number);
    } else {
        const auto isIt = [&](const State& other) { return other.get() == &transfer; };
        std::erase_if(m_refused, isIt);
        std::erase_if(m_servers[transfer.server].waiting, isIt);
    }
    end(transfer, "aborted");
}

void Network::end(Transfer::State& transfer, std::string error)
{
    transfer.finish(std::move(error));
    const bool wasSent = m_running.erase(transfer.number) > 0;
    if (wasSent && !transfer.request.urgent) --m_servers[transfer.server].running;
}
