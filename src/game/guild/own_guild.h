#pragma once
#include "engine/event/event.h"

struct GuildMemberSlot;

// The player's own entry in the member list; null without a guild or before the list has arrived.
const GuildMemberSlot* ownMember();
// Sets `rank` to the player's rank in his guild, and leaves it as it is when that is not known.
void updateOwnRank(int& rank);
// Once the player has a guild: he could only decline them, one by one.
void dropInvitations();

// Guilds take players from a level on. Those they have invited may come earlier.
bool takesMyLevel(int guildId, int fromLevel);
// Joins a guild or asks to join it, and tells the player the result. Without a server it calls `alone` instead.
void joinGuild(int guildId, Callback<> alone = {});
