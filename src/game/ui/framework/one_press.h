#pragma once
#include "engine/time/clocks.h"

// Ignores the second press of a double click. With a server the waiting layer blocks it; without one the action is done
// at once, and the second press would repeat it:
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
