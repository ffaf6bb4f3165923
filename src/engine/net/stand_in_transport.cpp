/*
 * Answers requests inside the program, without a network or a thread. The reply is fixed when a
 * request starts and then handed out over as many polls as it asks for, with growing byte counts
 * until the final news. A silent reply stays in the list until it is cancelled.
 */
#include "engine/device/files.h"
#include "engine/net/address.h"
#include "engine/net/transport.h"

// Files are real ones, on any device.
static StandInTransport::Reply fileOf(const Request& request)
{
    std::optional<std::string> bytes = readFile(pathOfFile(request.address));
    if (!bytes) return {.error = "There is no such file"};
    return {.body = std::move(*bytes)};
}

void StandInTransport::start(int number, const Request& request)
{
    m_Requests.push_back(request);
    // Stands when the address is no file and no server is set.
    Reply reply{.error = "no connection"};
    if (schemeOf(request.address) == "file")
        reply = fileOf(request);
    else if (m_Server)
        reply = m_Server(request);
    m_Answers.push_back({number, std::move(reply)});
}

void StandInTransport::cancel(int number)
{
    std::erase_if(m_Answers, [&](const Answer& answer) { return answer.number == number; });
}

std::vector<Transport::News> StandInTransport::poll()
{
    std::vector<News> news;
    for (Answer& answer : m_Answers) {
        const Reply& reply = answer.reply;
        if (reply.silent) continue;

        const size_t size = reply.body.size();
        // With 100 bytes and 4 polls the news says 25, 50 and 75, and the fourth poll delivers the
        // body. With 1 poll the first one does.
        if (++answer.polled < reply.polls) {
            news.push_back({.number = answer.number, .received = size * answer.polled / reply.polls, .expected = size});
        } else {
            news.push_back(
                {answer.number, size, size, true, reply.error.empty() ? reply.status : 0, reply.error, reply.body});
        }
    }
    // Removes exactly those whose final news went out above.
    std::erase_if(m_Answers,
                  [](const Answer& answer) { return !answer.reply.silent && answer.polled >= answer.reply.polls; });
    return news;
}

namespace {
// A line that drops what is sent and reports the same error at each poll.
struct NoConnection : Line {
    void send(std::string) override {}
    News poll() override { return {.error = "no connection"}; }
};
}

std::unique_ptr<Line> StandInTransport::connect(const std::string& address)
{
    std::unique_ptr<Line> line = m_LineServer ? m_LineServer(address) : nullptr;
    return line ? std::move(line) : std::make_unique<NoConnection>();
}
