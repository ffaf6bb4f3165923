#pragma once
#include "engine/time/clocks.h"

// Whoever presses twice in one go means it once. With a server the waiting layer sees to that; alone everything is done
// in the same moment, and the second half of a double click would do it again:
//
//     if (m_Press.isSame()) return;
class OnePress {
public:
    bool isSame()
    {
        constexpr double DOUBLE_CLICK = 0.35;
        const double now = clocks().unscaled();
        if (now - m_Last < DOUBLE_CLICK) return true;
        m_Last = now;
        return false;
    }

private:
    double m_Last = -1;
};
