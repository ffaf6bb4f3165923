/*
 * Looks up guild war facts in the records of state(), searching them afresh on each call and
 * keeping no copy. A lookup without a match gives NO_WAR, null or an empty list.
 */
#include "game/guild/war_guilds.h"

#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/text/roman.h"
#include "texts/UIText.h"

#include <algorithm>

int warPhase()
{
    const auto event = state().XServerGuildWarEventDetail;
    return event ? event->GetEventState(serverTime()) : NO_WAR;
}

const XServerGuildWarGuildDetail* holderOf(int planetId)
{
    // The pointer is borrowed from the list, so it lasts only as long as the record there.
    for (const auto& guild : state().m_OccupationGuildList)
        if (guild->PlanetId == planetId) return guild.get();
    return nullptr;
}

std::vector<ResourceData> moonRewards(const XServerGuildWarPlanet& planet)
{
    const auto& groups = state().XServerGuildWarRewardGroupList;
    const auto group = std::ranges::find(groups, planet.RewardGroupId, &XServerGuildWarRewardGroup::RewardGroupId);
    return group == groups.end() ? std::vector<ResourceData>() : group->RewardList;
}

size_t moonPlace(const XServerGuildWarPlanet& planet)
{
    // Counts the equal ranks ahead of the moon: with ranks 2, 1, 2 the last one gets 1.
    size_t place = 0;
    for (const XServerGuildWarPlanet& other : state().XServerGuildWarPlanetList) {
        if (other.Id == planet.Id) break;
        place += other.Rank == planet.Rank;
    }
    return place;
}

std::string moonName(int planetId) { return say(UIText::MOON, ToRoman(planetId)); }
