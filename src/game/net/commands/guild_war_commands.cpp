/*
 * Reads the list of guilds and, where the reply has one, the player's own guild.
 */
#include "game/net/commands/guild_war_commands.h"

bool CmdGuildXServerWarGuildDetail::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    ReadRows<"PlanetGuild", &GuildXServerWarGuildDetailResult::m_guildList>::read(member, *this);
    const Json myGuild = member["MyGuild"];
    // A missing MyGuild is no failure: the pointer stays as it was, null in a fresh command.
    if (!myGuild.isObject()) return true;
    if (!Result().MyGuild) Result().MyGuild = std::make_shared<XServerGuildWarGuildDetail>();
    Result().MyGuild->ReadFromJson(myGuild);
    return true;
}
