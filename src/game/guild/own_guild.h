#pragma once
#include "engine/event/event.h"

struct GuildMemberSlot;

// The player's own row in his guild; none without a guild, or when the server has not told of its members.
const GuildMemberSlot* ownMember();
// A rank as it was known before, unless the guild tells of another one.
void updateOwnRank(int& rank);

// Into a guild, or to its door: it says what came of it. `alone` happens instead in a game without a server.
void joinGuild(int guildId, Callback<> alone = {});
