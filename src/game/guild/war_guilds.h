#pragma once
#include "game/account/guild/guild_war_records.h"

#include <memory>

// Facts about the guild war, from the server's last replies.

int warPhase(); // a GuildWarPhase

// The guild that won the moon in the last war, or null.
const XServerGuildWarGuildDetail* holderOf(int planetId);
std::vector<ResourceData> moonRewards(const XServerGuildWarPlanet& planet);
bool isSameGuild(const XServerGuildWarGuildDetail& one, const XServerGuildWarGuildDetail& other);
size_t moonPlace(const XServerGuildWarPlanet& planet); // its index among the moons of its grade
std::string moonName(int planetId);
