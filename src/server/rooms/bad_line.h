#pragma once
#include "engine/math/random.h"
#include "engine/net/line.h"

#include <map>

// What goes wrong between players and the rooms, each way. It may change at any time.
struct LineTroubles {
    double delay = 0;   // seconds that everything is under way
    double jitter = 0;  // up to so many more, by chance: datagrams overtake each other
    double loss = 0;    // share of datagrams that never arrive; a WebSocket sends them again, a little later
    double doubled = 0; // share of datagrams that arrive twice
};

// The network that all lines of a server share.
struct BadNetwork {
    LineTroubles troubles;
    double now = 0;
    Random random{1};
};

// A line through a bad network.
class BadLine : public Line {
public:
    enum class Kind { STREAM, DATAGRAMS };
    BadLine(std::unique_ptr<Line> line, Kind kind, BadNetwork& network)
        : m_Line(std::move(line)), m_Kind(kind), m_Network(network)
    {
    }
    ~BadLine() override;

    void send(std::string message) override;
    News poll() override;

private:
    using Flying = std::multimap<double, std::string>; // by the moment of arrival
    void fly(Flying& way, std::string message);
    std::vector<std::string> arrived(Flying& way) const;

    std::unique_ptr<Line> m_Line;
    const Kind m_Kind;
    BadNetwork& m_Network;
    Flying m_Out, m_In;
};
