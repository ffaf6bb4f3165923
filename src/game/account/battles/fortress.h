#pragma once

inline constexpr int FIRST_FORTRESS_WAVE = 60101; // a stage; those of the other waves follow it
inline constexpr int FORTRESS_RESET_PRICE = 50;   // Pibo coins, once the free reset of the day is used
