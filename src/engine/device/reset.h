#pragma once
#include <functional>

// Class-wide values outlive scenes and the clean restart. Whoever keeps one says beside it how it starts anew, so that
// no test sees what another one left:
//
//     static const OnReset forgetCounts([] { counts.clear(); });
class OnReset {
public:
    explicit OnReset(std::function<void()> startAnew);

    // Starts all of them anew; runs after every test.
    static void runAll();
};
