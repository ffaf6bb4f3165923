#include "engine/net/transport.h"

void StandInTransport::start(int number, const Request& request)
{
    m_requests.push_back(request);
    m_answers.push_back({number, m_server ? m_server(request) : Reply{.error = "no connection"}});
}

void StandInTransport::cancel(int number)
{
    std::erase_if(m_answers, [&](const Answer& answer) { return answer.number == number; });
}

std::vector<Transport::News> StandInTransport::poll()
{
    std::vector<News> news;
    for (Answer& answer : m_answers) {
        const Reply& reply = answer.reply;
        if (reply.silent) continue;

        const size_t size = reply.body.size();
        if (++answer.polled < reply.polls) {
            news.push_back({.number = answer.number, .received = size * answer.polled / reply.polls, .expected = size});
        } else {
            news.push_back({answer.number, size, size, true, reply.error.empty() ? reply.status : 0, reply.error, reply.body});
        }
    }
    std::erase_if(m_answers, [](const Answer& answer) { return !answer.reply.silent && answer.polled >= answer.reply.polls; });
    return news;
}
