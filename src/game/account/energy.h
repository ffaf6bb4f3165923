#pragma once

inline constexpr int FIRST_MAX_ENERGY = 60;                         // what newcomers begin with
inline constexpr int ENERGY_OF_LEVEL = 12, MAX_ENERGY_OF_LEVEL = 2; // what each new level brings
