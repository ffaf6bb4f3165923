#pragma once
#include "server/replies/replies.h"
#include "server/world/teams.h"

// The fights that a player reads of in the arena and on expeditions.

Json leaderOf(const Team& team); // whose face stands for the team
// `kind` is "Arena" or "Strikes".
void remember(Turn& turn, Account& whose, const char* kind, const Team& other, bool isWon, int rankDifference);
// The player's fights, `others`, and some made-up attacks by neighbours since his first day, which he beat off, the
// latest first.
Json historyOf(Turn& turn, const char* kind, std::vector<Json> others = {});
