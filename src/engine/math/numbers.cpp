/*
 * Clamps, blends, wraps and rounds numbers. The blends rest on clamp01() and the angles on wrap(),
 * so what these two do with odd input carries over to them. Angles are compared by their signed
 * difference, which picks the shorter side.
 */
#include "engine/math/numbers.h"

#include <algorithm>
#include <cmath>

// NaN fails the comparison and so gives 0.
float clamp01(float factor) { return factor > 0 ? std::min(factor, 1.0f) : 0; }

float blend(float from, float to, float factor)
{
    factor = clamp01(factor);
    // Rounding could make the sum miss `to`, so a factor of 1 returns it directly.
    return factor == 1 ? to : from + (to - from) * factor;
}

float inverseBlend(float from, float to, float value) { return from == to ? 0 : clamp01((value - from) / (to - from)); }

float moveTowards(float value, float goal, float atMost)
{
    if (std::abs(goal - value) <= atMost) return goal;
    return value + sign(goal - value) * atMost;
}

float wrap(float value, float length)
{
    if (length <= 0) return 0;
    float rest = std::fmod(value, length);
    if (rest < 0) rest += length;
    return rest < length ? rest : 0; // a tiny negative rest rounds up to the length itself
}

float toAndFro(float value, float length)
{
    // With a length of 10, 13 comes back as 20 - 13 = 7, and -3 wraps to 17 and gives 3.
    float there = wrap(value, 2 * length);
    return there <= length ? there : 2 * length - there;
}

float sign(float value) { return value < 0 ? -1 : 1; }

bool nearlyEqual(float a, float b)
{
    // Equal infinities need the first test, as their difference is NaN.
    return a == b || std::abs(a - b) <= 1e-6f * std::max({1.0f, std::abs(a), std::abs(b)});
}

float signedAngle(float angle)
{
    float turn = wrap(angle, 360);
    return turn > 180 ? turn - 360 : turn;
}

float angleDifference(float from, float to) { return signedAngle(to - from); }

float moveTowardsAngle(float angle, float goal, float atMost)
{
    float difference = angleDifference(angle, goal);
    if (std::abs(difference) <= atMost) return goal;
    return wrap(angle + sign(difference) * atMost, 360);
}

int toInt(double value)
{
    if (std::isnan(value)) return 0;
    constexpr double lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    // Clamped before the cast, which is undefined for a value outside the range of int.
    return static_cast<int>(std::clamp(value, lowest, highest));
}

int roundToInt(double value) { return toInt(std::nearbyint(value)); }
