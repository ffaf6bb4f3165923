#pragma once
#include <functional>

// Static values outlive scenes and restarts of the game. Each needs one of these beside it that restores its first
// value, so that tests don't influence each other:
//
//     static const OnReset forgetCounts([] { counts.clear(); });
class OnReset {
public:
    explicit OnReset(std::function<void()> startAnew);

    // Calls all of them; runs after every test.
    static void runAll();
};
