#pragma once
#include "server/replies/replies.h"
#include "server/world/guild_life.h"

// Shared by the replies about guilds.

class GuildLevelInfo;
using LogType = GuildLogRawData::LogType;

// The player's guild; refuses players without one or below this rank.
Guild& own(Turn& turn, int rank = MEMBER);
Json detailOf(Turn& turn, const Guild& guild);
void spend(Guild& guild, int resource);
const GuildLevelInfo& rightsOf(const Guild& guild);
void note(Turn& turn, Guild& guild, LogType type, int target = 0);
