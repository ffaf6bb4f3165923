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
