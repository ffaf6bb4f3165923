#pragma once
#include "game/account/battles/next_battle.h"

#include <map>

using Fighters = std::vector<NextBattle::BattleUnitInfo>;

// Whom a newcomer has when he first comes to each stage of his first hour. He plays it, in seconds; see tools/week.
std::map<int, Fighters> newcomersTeams();

// Whom somebody has who skips the lessons and fights the first three stages before he looks at anything else.
std::map<int, Fighters> hastyTeams();
