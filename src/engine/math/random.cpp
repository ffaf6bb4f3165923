/*
 * Draws repeatable numbers from one 64-bit counter, with next() beneath the other draws, and holds
 * the generator that chance() hands out.
 */
#include "engine/math/random.h"

#include "engine/device/reset.h"

#include <cmath>

// A counter that strides through all 64-bit values, mixed well: any seed is a good seed.
uint32_t Random::next()
{
    m_State += 0x9E3779B97F4A7C15u;
    uint64_t mixed = m_State;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
    return static_cast<uint32_t>((mixed ^ (mixed >> 31)) >> 32);
}

int Random::whole(int from, int end)
{
    // Drawn before the check, so an empty range uses up its draw too.
    uint64_t draw = next();
    if (end <= from) return from;
    uint64_t count = static_cast<uint64_t>(static_cast<int64_t>(end) - from);
    // With a count of 6, a draw of 2147483648 gives 3; the result stays below the count.
    return static_cast<int>(from + static_cast<int64_t>(draw * count >> 32));
}

float Random::real(float from, float to)
{
    double factor = next() / 4294967295.0;
    return static_cast<float>(from * (1 - factor) + to * factor);
}

Vector2 Random::inCircle()
{
    float angle = real(0, 6.2831853f);
    // Without the root, points would crowd around the middle.
    float distance = std::sqrt(real(0, 1));
    return {distance * std::cos(angle), distance * std::sin(angle)};
}

static Random s_Chance;
static const OnReset s_SameAgain([] { s_Chance = Random(); });

Random& chance() { return s_Chance; }
