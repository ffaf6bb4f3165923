#pragma once

// What eggs cost, and which of them are free.
namespace Eggs {
constexpr int priceOf(bool isPibo, int count) // one, or ten for the price of nine
{
    return (isPibo ? 300 : 50000) * (count == 10 ? 9 : 1);
}
inline constexpr int FREE_FOR_CASH = 5, FREE_FOR_PIBO = 1; // a day
inline constexpr int REST = 10; // minutes between two free ones for cash; the first of a day does not wait
// Each tenth for Pibo coins holds something rare. `opened` counts those that the player has had.
constexpr bool isLucky(int opened) { return opened % 10 == 9; }
}
