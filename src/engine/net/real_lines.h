#pragma once
#include "engine/net/line.h"

#include <thread>

// Connections through real sockets, carried by a thread of their own.
class RealLines {
public:
    RealLines();
    ~RealLines(); // after all lines

    std::unique_ptr<Line> connect(const std::string& address);

private:
    struct Loop;
    std::unique_ptr<Loop> m_Loop;
    std::thread m_Thread;
};
