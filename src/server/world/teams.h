#pragma once
#include "server/world/json_parts.h"

class Account;
struct LineUp;
struct Neighbour;

// Machines that fight without their players, in the arena, over moons and on expeditions.
struct Fighter {
    int unit = 0, level = 0, star = 0, quality = 0, pilot = 0, pilotLevel = 0, pilotStar = 0, points = 0;
};
struct Team {
    int friendCode = 0;
    std::string name;
    int level = 0;
    int rank = 0; // in the arena
    std::vector<Fighter> fighters;

    int points() const;
    Json json() const;
};

Team teamOf(const Neighbour& neighbour, int size = 3);
// Those whom the player names; without any, the party that he fights with.
Team teamOf(const Account& account, const LineUp& lineUp);
// The same for the arena and the moons, where the leader brings his player's unions.
Team duelTeamOf(const Account& account, const LineUp& lineUp);

// How the fight goes, machine against machine, with both teams.
struct Fight {
    Json json;
    bool isWon = false;
};
Fight decide(const Team& attack, const Team& defend);
