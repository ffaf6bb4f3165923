#pragma once
#include "engine/net/transfer.h"

#include <deque>
#include <unordered_map>

class Transport;
struct LineState;

// Every transfer of the game runs through here. A server gets six at a time; the others wait in order, urgent ones
// never.
class Network {
public:
    explicit Network(std::unique_ptr<Transport> transport);
    ~Network();

    // The newest one; null if none exists.
    static Network* current();

    // For WebSocket and Kcp: a connection that stays, "ws:" or "udp:". Whoever drops the state closes it.
    static std::shared_ptr<LineState> connect(const std::string& address);

    // Once per frame, with the seconds since the program began: hands over what has arrived and keeps the time limits.
    void poll(double realSeconds);

private:
    friend class Transfer;
    using State = std::shared_ptr<Transfer::State>;

    struct Server {
        int running = 0; // urgent ones not counted
        std::deque<State> waiting;
    };

    void add(State transfer);
    void send(State transfer);
    void cancel(Transfer::State& transfer);
    void end(Transfer::State& transfer, std::string error);

    std::unique_ptr<Transport> m_Transport;
    std::unordered_map<std::string, Server> m_Servers;
    std::unordered_map<int, State> m_Running;
    std::vector<State> m_Refused;
    std::vector<std::weak_ptr<LineState>> m_Lines;
    int m_LastNumber = 0;
    Network* m_Former;
};
