#pragma once
#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A real web server on this machine, for tests of everything that goes through the network. Each connection carries one
// request and has a thread of its own.
class LoopbackServer {
public:
    struct Asked {
        std::string head; // request line and headers, as they came
        std::string body;
        std::string path() const; // with the query
    };
    // What goes back, byte for byte; `page` builds the usual answer.
    using Answer = std::function<std::string(const Asked&)>;

    explicit LoopbackServer(Answer answer);
    ~LoopbackServer();

    std::string address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(m_Port) + path; }
    int requests() const { return m_Requests; }

    static std::string page(const std::string& body, const std::string& status = "200 OK",
                            const std::string& headers = {});

private:
    void serve(int connection);

    Answer m_Answer;
    int m_Socket;
    int m_Port;
    std::atomic<int> m_Requests = 0;
    std::mutex m_Mutex;
    std::vector<std::thread> m_Connections;
    std::thread m_Listener;
};
