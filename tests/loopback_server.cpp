#include "loopback_server.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

std::string LoopbackServer::Asked::path() const
{
    // "GET /paid?7 HTTP/1.1" gives "/paid?7".
    const size_t begin = head.find(' ') + 1;
    return head.substr(begin, head.find(' ', begin) - begin);
}

std::string LoopbackServer::page(const std::string& body, const std::string& status, const std::string& headers)
{
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
           headers + "\r\n" + body;
}

LoopbackServer::LoopbackServer(Answer answer) : m_Answer(std::move(answer)), m_Socket(socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    bind(m_Socket, reinterpret_cast<sockaddr*>(&place), size);
    listen(m_Socket, 128);
    getsockname(m_Socket, reinterpret_cast<sockaddr*>(&place), &size);
    m_Port = ntohs(place.sin_port);

    m_Listener = std::thread([this] {
        for (int connection; (connection = accept(m_Socket, nullptr, nullptr)) >= 0;) {
            std::lock_guard lock(m_Mutex);
            m_Connections.emplace_back([this, connection] { serve(connection); });
        }
    });
}

LoopbackServer::~LoopbackServer()
{
    // Wakes the listener out of accept. It is joined before the connections are, so that no thread
    // is added to the list during the last loop.
    shutdown(m_Socket, SHUT_RDWR);
    m_Listener.join();
    close(m_Socket);
    for (std::thread& connection : m_Connections) connection.join();
}

void LoopbackServer::serve(int connection)
{
    std::string text;
    size_t headEnd = text.npos, bodySize = 0;
    char buffer[65536];
    // The 4 is the blank line's "\r\n\r\n": a head of 80 bytes and a body of 20 are complete at
    // 104.
    while (headEnd == text.npos || text.size() < headEnd + 4 + bodySize) {
        const ssize_t count = recv(connection, buffer, sizeof buffer, 0);
        if (count <= 0) break;
        text.append(buffer, size_t(count));
        headEnd = text.find("\r\n\r\n");
        const size_t length = text.find("Content-Length: ");
        if (headEnd != text.npos && length < headEnd) bodySize = std::stoul(text.substr(length + 16));
    }
    if (headEnd != text.npos) {
        ++m_Requests;
        const std::string answer = m_Answer({text.substr(0, headEnd), text.substr(headEnd + 4)});
        for (size_t sent = 0; sent < answer.size();) {
            // MSG_NOSIGNAL turns a client that has gone into an error here, not a SIGPIPE that
            // ends the process.
            const ssize_t count = send(connection, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += size_t(count);
        }
    }
    close(connection);
}
