#pragma once

// What Pibo coins are changed into, and for how many of them.
namespace PiboExchange {
inline constexpr int CASH = 20000, CASH_PRICE = 20, MOST_CASH = 10; // times at once
// Some bring double or triple. `luck` is below 100.
constexpr int cashOf(int luck) { return CASH * (luck > 90 ? 3 : luck > 60 ? 2 : 1); }
inline constexpr int ENERGY = 120;
// It rises after three and after six refills a day.
constexpr int energyPrice(int refills) { return refills < 3 ? 100 : refills < 6 ? 200 : 400; }
inline constexpr int SPEAKER_PRICE = 50; // for one word to all players
}

// Pibo coins that the cards of the shop send each day.
inline constexpr int MONTH_CARD_PAYS = 100, PERMANENT_CARD_PAYS = 50;
