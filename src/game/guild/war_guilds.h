#pragma once
#include "game/account/guild/guild_war_records.h"

#include <memory>

// Facts about the guild war, from the server's last replies.

int warPhase(); // a GuildWarPhase

// The guild that won the moon in the last war, or null.
const XServerGuildWarGuildDetail* holderOf(int planetId);
std::vector<ResourceData> moonRewards(const XServerGuildWarPlanet& planet);
// Guilds of different servers may have the same id.
template<class One, class Other>
bool isSameGuild(const One& one, const Other& other)
{
    return one.GuildId == other.GuildId && one.ServerId == other.ServerId;
}
size_t moonPlace(const XServerGuildWarPlanet& planet); // its index among the moons of its grade
std::string moonName(int planetId);
