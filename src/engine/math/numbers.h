#pragma once
#include <limits>

// "Never" for times and "any distance" for lengths. Its square is infinite, which still compares as it should.
inline constexpr float NEVER = std::numeric_limits<float>::max();

inline constexpr float DEGREES_TO_RADIANS = 0.017453292519943295f;
inline constexpr float RADIANS_TO_DEGREES = 57.29577951308232f;

// A factor outside 0..1 counts as the nearer end in everything here that blends, and what is no number as 0.
float clamp01(float factor);
float blend(float from, float to, float factor);
// Where `value` lies between the two, as a factor; 0 when they are the same.
float inverseBlend(float from, float to, float value);
// Lands exactly on the goal and never passes it.
float moveTowards(float value, float goal, float atMost);
// Into [0, length), also from below 0. A length of 0 gives 0.
float wrap(float value, float length);
// Up and down again between 0 and length.
float toAndFro(float value, float length);
// 1 for 0.
float sign(float value);
bool nearlyEqual(float a, float b);

// Angles are in degrees. The way goes around whichever side is shorter.
float signedAngle(float angle); // 350 becomes -10
float angleDifference(float from, float to);
float moveTowardsAngle(float angle, float goal, float atMost);

// Both stop at the ends of the range; not-a-number gives 0.
int toInt(double value);      // drops the fraction
int roundToInt(double value); // to the nearest, halves to the even one
