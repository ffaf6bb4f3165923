#pragma once
#include <array>

class ShipInfo;

// Seconds until the ship skill is ready again. A captain's habits take some off; 0 is no captain.
float CalcCoolDown(const ShipInfo& ship, int shipQuality, int shipCaptainInfoID);
// What the captain adds to the ship skill: seconds, then damage.
std::array<int, 2> GetSKillModifier(const ShipInfo& ship, int shipCaptainInfoID);
