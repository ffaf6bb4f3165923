#pragma once
#include <string>

class StageInfo;

// What it takes to play a stage, once and again, to sweep it, and to open the chests that its stars are for.

// ---- locked stages
bool waitsForDay(const StageInfo& night);   // its chapter is not finished by day
std::string lockOf(const StageInfo& stage); // tells the player what opens it

// ---- again
// Whether a run has no plays left. Night stages are counted by NightStage; the page of challenges sells one more.
bool isSpentToday(const StageInfo& stage);
int nightResetPrice(int resets); // Pibo coins, after so many resets of this stage today
// In challenges each machine and pilot fights once a day, and once more for each paid reset.
constexpr bool isTired(int plays, int resets) { return plays > resets; }

// ---- cash runs
// A run brings as much as so many of the drops that its card counts: its pay is one of them.
inline constexpr int CASH_RUN_DROPS = 4;

// ---- sweeps: runs without a fight
inline constexpr int SWEEPS_AT_ONCE = 10;
constexpr bool canBeSwept(int wins, int stars) { return wins > 0 && stars > 0; }
// Pibo coins for one run. Three stars take tickets, and coins only when there are too few of them.
int sweepPrice(const StageInfo& stage, int stars, bool hasTickets);

// ---- chests, counted from 0. A chapter's first one takes a star for each of its stages.
inline constexpr int CHALLENGE_CHESTS = 3, STARS_PER_CHALLENGE_CHEST = 10;
constexpr int starsForChest(int chest, int starsForFirst) { return starsForFirst * (chest + 1); }
