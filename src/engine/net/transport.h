#pragma once
#include "engine/net/line.h"
#include "engine/net/transfer.h"

#include <functional>

// What carries the requests: the real network, or a stand-in. Called on the game thread only.
class Transport {
public:
    struct News {
        int number;
        size_t received = 0;
        size_t expected = 0; // 0 while unknown
        bool done = false;
        int status = 0;
        std::string error;
        std::string body; // filled when done
    };

    virtual ~Transport() = default;
    virtual void start(int number, const Request& request) = 0;
    virtual void cancel(int number) = 0;
    // What has happened since the last call, at most one entry for each request.
    virtual std::vector<News> poll() = 0;

    // Connections that stay, by a "ws:" or "udp:" address. One that fails tells so by its news.
    virtual std::unique_ptr<Line> connect(const std::string& address) = 0;
};

// The real network. A thread of its own carries the transfers; the game thread only picks up what has arrived.
std::unique_ptr<Transport> makeRealTransport();

// A server inside the program. It sees each request and says what becomes of it.
class StandInTransport : public Transport {
public:
    struct Reply {
        std::string body;
        int status = 200;
        std::string error;   // such as "no connection"
        int polls = 1;       // how many frames it takes
        bool silent = false; // never answers
    };
    using Server = std::function<Reply(const Request&)>;

    // Without a server there is no connection.
    explicit StandInTransport(Server server = {}) : m_Server(std::move(server)) {}
    void serve(Server server) { m_Server = std::move(server); }
    const std::vector<Request>& requests() const { return m_Requests; }

    void start(int number, const Request& request) override;
    void cancel(int number) override;
    std::vector<News> poll() override;

    // Answers the game's end of a LinePair, or none for "no connection".
    using LineServer = std::function<std::unique_ptr<Line>(const std::string& address)>;
    void serveLines(LineServer server) { m_LineServer = std::move(server); }
    std::unique_ptr<Line> connect(const std::string& address) override;

private:
    struct Answer {
        int number;
        Reply reply;
        int polled = 0;
    };

    Server m_Server;
    LineServer m_LineServer;
    std::vector<Request> m_Requests;
    std::vector<Answer> m_Answers;
};
