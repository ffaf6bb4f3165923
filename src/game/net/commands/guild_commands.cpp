/*
 * Fills each command's Result() from the reply's member. The returned bool says whether the reply
 * can be used, and what a missing guild means differs by command.
 */
#include "game/net/commands/guild_commands.h"

bool CmdGuildCreate::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    if (ReadFullGuild::read(member, *this)) return true;
    if (member["Result"].text() != "Ok") return false;
    // ReadFullGuild leaves a partly read guild behind when it fails; dropping it means a plain Ok
    // yields no guild.
    Result().m_GuildDetail.reset();
    return true;
}

bool CmdGuildLevelUp::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    return ReadGuild::read(member, *this);
}

bool CmdGuildGetDetail::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    Result().m_BattlePoint = neededNumber(member, "BattlePoint");
    return ReadFullGuild::read(member, *this);
}

bool CmdGuildSearch::ReadJsonResult(const Json& member)
{
    const Json found = member["GuildResultList"];
    if (!found) return false;
    Result().m_GuildSearchResultList.clear();
    for (const Json& guild : found) Result().m_GuildSearchResultList.emplace_back().ReadJsonResult(guild);
    return true;
}

bool CmdGuildRequestJoin::ReadJsonResult(const Json& member)
{
    if (ReadFullGuild::read(member, *this)) return true;
    Result().m_GuildDetail.reset();
    // The text of Result is not compared here, unlike the Ok that CmdGuildCreate asks for.
    return bool(member["Result"]);
}
