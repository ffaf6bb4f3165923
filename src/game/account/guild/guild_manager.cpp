/*
 * Keeps a single live guild manager and announces each change of the player's guild.
 */
#include "game/account/guild/guild_manager.h"

#include "engine/object/single.h"

DESCRIBE(GuildManager) {}

GuildManager* GuildManager::I() { return Single<GuildManager>::once("GuildManager"); }

bool GuildManager::IsDestroy() { return Single<GuildManager>::isGone(); }

void GuildManager::created()
{
    // An instance that cannot claim the place is neither named nor kept by the world.
    if (!Single<GuildManager>::claim(this)) return;
    object().setName("GuildManager");
    World::current().survive(object());
}

void GuildManager::destroyed() { Single<GuildManager>::release(this); }

void GuildManager::setMyGuild(std::shared_ptr<GuildSlot> guild)
{
    // Stored before the event is raised, so listeners calling MyGuild() see the new guild.
    m_MyGuild = std::move(guild);
    onGuildUpdate.raiseGuarded();
}
