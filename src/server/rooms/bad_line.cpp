/*
 * Puts delay, jitter, loss and doubling between a line and its user. Messages of both directions
 * wait in maps sorted by moment of arrival, and send() and poll() pass on whatever is due by the
 * network's clock, so a late message moves only when one of them is called.
 */
#include "server/rooms/bad_line.h"

// What was sent before the end still arrives.
BadLine::~BadLine()
{
    // Datagrams still under way are dropped instead.
    if (m_Kind == Kind::STREAM)
        for (auto& [moment, message] : m_Out) m_Line->send(std::move(message));
}

void BadLine::send(std::string message)
{
    fly(m_Out, std::move(message));
    for (std::string& due : arrived(m_Out)) m_Line->send(std::move(due));
}

Line::News BadLine::poll()
{
    for (std::string& due : arrived(m_Out)) m_Line->send(std::move(due));
    News news = m_Line->poll();
    for (std::string& message : news.messages) fly(m_In, std::move(message));
    news.messages = arrived(m_In);
    return news;
}

void BadLine::fly(Flying& way, std::string message)
{
    constexpr double SENT_AGAIN_AFTER = 0.2;
    const LineTroubles& troubles = m_Network.troubles;
    // A share of 0 draws no random number.
    const auto happens = [&](double share) { return share > 0 && m_Network.random.real(0, 1) < share; };
    const auto arrival = [&] {
        return m_Network.now + troubles.delay +
               (troubles.jitter > 0 ? m_Network.random.real(0, float(troubles.jitter)) : 0);
    };

    if (m_Kind == Kind::STREAM) {
        const double moment = arrival() + (happens(troubles.loss) ? SENT_AGAIN_AFTER : 0);
        // Never earlier than the last one under way: if that arrives at 5.3 and this one would at
        // 5.1, it gets 5.3 too, and equal moments keep their order of insertion.
        way.emplace(way.empty() ? moment : std::max(moment, way.rbegin()->first), std::move(message)); // in order
        return;
    }
    if (happens(troubles.loss)) return;
    // Each copy draws its own arrival, so the two may come apart.
    if (happens(troubles.doubled)) way.emplace(arrival(), message);
    way.emplace(arrival(), std::move(message));
}

std::vector<std::string> BadLine::arrived(Flying& way) const
{
    std::vector<std::string> messages;
    for (; !way.empty() && way.begin()->first <= m_Network.now; way.erase(way.begin()))
        messages.push_back(std::move(way.begin()->second));
    return messages;
}
