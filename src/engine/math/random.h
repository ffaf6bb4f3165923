#pragma once
#include "engine/math/vector.h"
#include <cstdint>

// Chance from a seed: the same seed gives the same numbers in the same order, on every machine. Each call draws a
// fixed number of times, so a test can tell what comes next.
class Random {
public:
    explicit Random(uint64_t seed = 0) : m_State(seed) {}

    uint32_t next();                  // one draw
    int whole(int from, int end);     // one draw: from `from` up to `end` - 1, or `from` when that leaves nothing
    float real(float from, float to); // one draw: both ends can come
    Vector2 inCircle();               // two draws: evenly over the circle with radius 1

private:
    uint64_t m_State;
};

// The one that the game draws from. Each engine begins with the same numbers, so a test can repeat itself; the program
// seeds it by the clock. Effects have their own.
Random& chance();
