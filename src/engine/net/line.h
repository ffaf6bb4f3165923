#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

// A connection that stays, as the network carries it: a WebSocket ("ws:") or datagrams to one place ("udp:"). Messages
// arrive whole; those of a WebSocket all and in order. Dropping it closes the connection.
class Line {
public:
    struct News {
        bool isOpen = false;
        std::string error; // why it ended, if it did
        std::vector<std::string> messages;
    };

    virtual ~Line() = default;
    virtual void send(std::string message) = 0; // returns at once
    virtual News poll() = 0;                    // what has arrived since the last call
};

// A line inside the program, for whoever plays the server: what one end sends, the other one receives.
struct LinePair {
    LinePair();
    std::unique_ptr<Line> game, server;
};

// What the game sees of a line. It changes between frames only.
struct LineState {
    std::unique_ptr<Line> line; // none once it is closed
    bool isOpen = false;
    std::string error;
    std::deque<std::string> arrived;

    void poll();
    void close();
};
