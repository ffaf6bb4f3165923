#pragma once
#include "engine/net/line.h"
#include <functional>
#include <memory>

// Lets visitors in from the network, over a WebSocket each. Without a port it takes a free one. It never waits: what
// goes back and forth moves on when it is polled.
class WebDoor {
public:
    // Called for each new visitor with his line and the path of his request, such as "/ws".
    using Welcome = std::function<void(std::unique_ptr<Line> line, const std::string& path)>;
    WebDoor(int port, Welcome welcome);
    ~WebDoor();

    int port() const;
    void poll();

private:
    struct State;
    std::unique_ptr<State> m_State;
};
