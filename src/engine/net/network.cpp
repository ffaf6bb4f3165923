/*
 * Sorts transfers into queues by server, passes them to the transport and ends them when poll
 * brings an answer or time runs out. Until it ends, a transfer stands in one place: refused,
 * waiting or running. It gets its number when it is sent, so 0 marks one that has not gone out.
 * The running count of a server rises in send and falls in end, and both must leave out urgent
 * transfers alike.
 */
#include "engine/net/network.h"

#include "engine/net/address.h"
#include "engine/net/line.h"
#include "engine/net/transfer_state.h"
#include "engine/net/transport.h"

static constexpr int TRANSFERS_PER_SERVER = 6;

static Network* s_Current = nullptr;

Network* Network::current() { return s_Current; }

Network::Network(std::unique_ptr<Transport> transport) : m_Transport(std::move(transport)), m_Former(s_Current)
{
    // The former network becomes current again when this one goes, so networks must be destroyed
    // in the reverse order of their making.
    s_Current = this;
}

Network::~Network()
{
    s_Current = m_Former;
    // Finished directly, since end would erase from the map while the loop walks through it.
    for (const auto& [number, transfer] : m_Running) transfer->finish("aborted");
    for (const auto& [name, server] : m_Servers) {
        for (const State& transfer : server.waiting) transfer->finish("aborted");
    }
    for (const State& transfer : m_Refused) transfer->finish("aborted");
    for (const auto& line : m_Lines) {
        // Whoever holds a line may outlive the network, so its connection is closed here, while
        // the transport still exists.
        if (const std::shared_ptr<LineState> state = line.lock()) state->close();
    }
}

std::shared_ptr<LineState> Network::connect(const std::string& address)
{
    auto state = std::make_shared<LineState>();
    // Without a network the caller still gets a state, one without a line, which counts as closed.
    if (!s_Current) return state;
    state->line = s_Current->m_Transport->connect(address);
    s_Current->m_Lines.push_back(state);
    return state;
}

static bool mayGoOut(const Request& request)
{
    const std::string scheme = schemeOf(request.address);
    return scheme == "http" || scheme == "https" || (scheme == "file" && request.localFile && !request.post);
}

void Network::add(State transfer)
{
    transfer->network = this;
    // The refusal is reported in the next poll, not from within this call.
    if (!mayGoOut(transfer->request)) return m_Refused.push_back(std::move(transfer));

    Server& server = m_Servers[transfer->server];
    // Places that become free are filled only in poll, so a newcomer must queue behind those
    // waiting even when a place is free; otherwise it would overtake them.
    const bool isFree = server.running < TRANSFERS_PER_SERVER && server.waiting.empty();
    if (transfer->request.urgent || isFree) return send(std::move(transfer));
    server.waiting.push_back(std::move(transfer));
}

void Network::send(State transfer)
{
    transfer->number = ++m_LastNumber;
    if (!transfer->request.urgent) ++m_Servers[transfer->server].running;
    m_Transport->start(transfer->number, transfer->request);
    m_Running[transfer->number] = std::move(transfer);
}

void Network::poll(double realSeconds)
{
    // With the expired ones gone, lock can be used below without a check.
    std::erase_if(m_Lines, [](const auto& line) { return line.expired(); });
    for (const auto& line : m_Lines) line.lock()->poll();

    for (const State& transfer : std::exchange(m_Refused, {})) end(*transfer, "this address is not allowed");

    for (Transport::News& news : m_Transport->poll()) {
        const auto found = m_Running.find(news.number);
        if (found == m_Running.end()) continue; // given up meanwhile

        // A copy of the pointer, because end takes the transfer by reference and erases the map's
        // own.
        const State transfer = found->second;
        transfer->heardAt = realSeconds;
        transfer->received = news.received;
        transfer->expected = news.expected;
        // Tested before `done`, so an answer that is complete but too large fails as well.
        if (news.received > transfer->request.sizeLimit) {
            m_Transport->cancel(news.number);
            end(*transfer, "larger than allowed");
        } else if (news.done) {
            transfer->status = news.status;
            transfer->body = std::move(news.body);
            if (news.error.empty() && news.status >= 400) news.error = "HTTP status " + std::to_string(news.status);
            end(*transfer, std::move(news.error));
        }
    }

    // Gathered first, as end changes m_Running.
    std::vector<State> late;
    for (const auto& [number, transfer] : m_Running) {
        const double limit = transfer->request.timeLimit, silence = transfer->request.silenceLimit;
        // The clocks start at the first poll that finds the transfer running, not at its sending.
        // With a limit of 10 seconds and a first poll at 5.0, it is late at 15.0. A limit of 0
        // means none.
        if (transfer->sentAt < 0) transfer->sentAt = transfer->heardAt = realSeconds;
        const bool isLate = limit > 0 && realSeconds - transfer->sentAt >= limit;
        if (isLate || (silence > 0 && realSeconds - transfer->heardAt >= silence)) late.push_back(transfer);
    }
    for (const State& transfer : late) {
        m_Transport->cancel(transfer->number);
        end(*transfer, "no answer in time");
    }

    // Only here, so that dropping a whole list does not send what it drops next.
    for (auto& [name, server] : m_Servers) {
        while (server.running < TRANSFERS_PER_SERVER && !server.waiting.empty()) {
            const State next = std::move(server.waiting.front());
            server.waiting.pop_front();
            // This looks up the server in the map being walked. Its entry exists already, so
            // nothing is inserted and the loop stays valid.
            send(next);
        }
    }
}

void Network::cancel(Transfer::State& transfer)
{
    if (transfer.number != 0) {
        m_Transport->cancel(transfer.number);
    } else {
        const auto isIt = [&](const State& other) { return other.get() == &transfer; };
        std::erase_if(m_Refused, isIt);
        std::erase_if(m_Servers[transfer.server].waiting, isIt);
    }
    end(transfer, "aborted");
}

void Network::end(Transfer::State& transfer, std::string error)
{
    transfer.finish(std::move(error));
    // Erasing tells whether it was running, so the count falls only for transfers that had raised
    // it. This may drop the map's last hold on the transfer, so the caller must keep it alive.
    const bool wasSent = m_Running.erase(transfer.number) > 0;
    if (wasSent && !transfer.request.urgent) --m_Servers[transfer.server].running;
}
