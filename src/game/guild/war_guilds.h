#pragma once
#include "game/account/guild/guild_war_records.h"

#include <memory>

// What the war over moons is about, as the server has told last.

int warPhase(); // a GuildWarPhase

// Who holds a moon since the last war; none: nobody.
const XServerGuildWarGuildDetail* holderOf(int planetId);
std::vector<ResourceData> moonRewards(const XServerGuildWarPlanet& planet);
bool isSameGuild(const XServerGuildWarGuildDetail& one, const XServerGuildWarGuildDetail& other);
size_t moonPlace(const XServerGuildWarPlanet& planet); // on the map of its grade
std::string moonName(int planetId);
