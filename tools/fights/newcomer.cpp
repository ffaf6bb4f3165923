/*
 * Gathers teams by stage: one function lets a Courier play on a LanternReach and returns the teams
 * found there, the other gives one default team to three stages.
 */
#include "newcomer.h"

#include "../week/courier.h"

std::map<int, Fighters> newcomersTeams()
{
    LanternReach reach;
    Courier newcomer(reach, false);
    newcomer.isQuiet = true;
    newcomer.visit(1, 60);
    return reach.teams;
}

std::map<int, Fighters> hastyTeams()
{
    LanternReach reach;
    reach.signIn();
    NextBattle& first = *NextBattle::I();
    if (!first.SetDefaultBattleInfo()) throw std::runtime_error("He has nobody to fight with");
    std::map<int, Fighters> teams;
    for (const int stage : {10101, 10102, 10103}) teams[stage] = first.battleUnitArray;
    return teams;
}
