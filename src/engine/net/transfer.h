#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// What a server is asked for: a GET, or a POST of form fields.
struct Request {
    std::string address;
    std::vector<std::pair<std::string, std::string>> form = {};
    bool post = false;
    bool urgent = false;     // never queues behind other transfers; for what the player waits for
    bool localFile = false;  // also takes a "file:" address: only for those that the game made itself
    double timeLimit = 0;    // seconds from the moment when it is sent; 0 = none
    double silenceLimit = 0; // seconds without a single byte; 0 = none
    size_t sizeLimit = 64 << 20;
};

// One request under way, and what came of it. Its state changes between frames only, so that everybody who asks within
// one frame gets the same answer. Dropping it ends the transfer.
//
//     m_Picture = Transfer({.address = url, .timeLimit = 30, .sizeLimit = 8 << 20});
class Transfer {
public:
    Transfer() = default;
    explicit Transfer(Request request);
    Transfer(Transfer&&) = default;
    Transfer& operator=(Transfer&& other);
    ~Transfer() { abort(); }

    // Answered, failed or aborted. So is one that was never started.
    bool done() const;
    // No connection, bad certificate, a limit, a forbidden address, an abort, or a status of 400 and above.
    bool failed() const { return !error().empty(); }
    const std::string& error() const;

    int status() const;
    size_t received() const;
    // 0 while the size is unknown, 1 only after success.
    float progress() const;
    // The bytes exactly as they were sent, also those of an error page.
    const std::string& body() const;

    void abort();

private:
    friend class Network;
    struct State;
    std::shared_ptr<State> m_State;
};
