/*
 * Fills one row of a ranking from any of five kinds of record. Every SetupSlot overload puts the
 * common parts through Fill, which sets the row up as a player's; the two for guilds then call
 * ShowGuild to swap the portrait for the emblem. The overloads differ in the second line and in
 * how they recognise the player's own row. Only a guild from the local record leaves an id behind
 * for the press on the emblem.
 */
#include "game/rivals/ui_ranking_slot.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_status_data.h"
#include "game/account/social/social_records.h"
#include "game/net/guild_manager.h"
#include "game/people/open_guild.h"
#include "game/people/ui_guild_icon.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/place_mark.h"
#include "texts/UIText.h"

DESCRIBE(UIRankingSlot)
{
    FIELDS(m_Place, m_SecondLine, m_Score, m_PlayerRankObj, m_Mine, m_Icon, m_GuildIcon);
    OPERATIONS(OnSlotBtnPress);
}

std::string serverName(int serverId)
{
    const auto& servers = state().ServerNameList;
    const auto server = std::ranges::find(servers, serverId, &ServerNameListData::Id);
    return server == servers.end() ? "" : server->Name;
}

static std::string levelLine(int level) { return format("<color=lime>{0}</color> {1}", say(UIText::LEVEL), level); }
static std::string serverLine(int serverId)
{
    return format("<color=cyan>{0}</color>", literalText(serverName(serverId)));
}
static std::string guildLine(const std::string& name) { return format("<color=red>{0}</color>", literalText(name)); }

// Resets the icons and the guild id as well as the texts, so that a row used for a guild before
// doesn't keep its emblem or open that guild. For this reason ShowGuild and the setting of
// m_GuildId must come after it.
void UIRankingSlot::Fill(int rank, const std::string& score, const std::string& secondLine, bool isMine, bool hasTitle)
{
    m_Place->Show(rank);
    write(m_Score, score);
    write(m_SecondLine, secondLine);
    show(m_PlayerRankObj, hasTitle);
    show(m_Mine, isMine);
    show(m_Icon, true);
    show(m_GuildIcon, false);
    m_GuildId = 0;
}

void UIRankingSlot::ShowGuild(const std::string& name, int iconId)
{
    Show({.Name = name});
    show(m_Icon, false);
    show(m_GuildIcon, true);
    m_GuildIcon->SetupBtn(iconId, false);
}

void UIRankingSlot::SetupSlot(const NetRankInfo& player, const std::string& formatStr)
{
    Show({.FriendCode = player.FriendCode,
          .Name = player.Nickname,
          .FaceIconId = player.FaceIconId,
          .VipLevel = player.VipLevel,
          .Level = player.Level,
          .RankTitle = player.RankTitle()});
    const std::string score = std::to_string(player.Score);
    // An empty format writes the bare number; "{0} s" turns a score of 42 into "42 s". The
    // parameter hides the global function of the same name, hence the `::` before player().
    Fill(player.Rank, formatStr.empty() ? score : format(formatStr, score), guildLine(player.GuildName),
         player.FriendCode == ::player().FriendCode, true);
}

void UIRankingSlot::SetupSlot(const std::shared_ptr<NetGuildRankInfo>& guild)
{
    const auto mine = GuildManager::I()->MyGuild();
    // The player may have no guild, or one whose overview is absent; both simply mean that the row
    // isn't theirs.
    Fill(guild->Rank, std::to_string(guild->Score), levelLine(guild->Level),
         mine && mine->m_GuildOverview && mine->m_GuildOverview->Id == guild->Id);
    ShowGuild(guild->Name, guild->IconId);
    // Set last, because Fill has just cleared it.
    m_GuildId = guild->Id;
}

void UIRankingSlot::SetupSlot(const XServerPlayerInternalRankingSlot& player)
{
    Show({.Name = player.Nickname, .FaceIconId = player.FaceIconId, .VipLevel = player.VipLevel});
    Fill(player.Rank, std::to_string(player.Score), levelLine(player.Level),
         player.FriendCode == ::player().FriendCode);
}

void UIRankingSlot::SetupSlot(const XServerPlayerRankingSlot& player)
{
    Show({.Name = player.Nickname, .FaceIconId = player.FaceIconId, .VipLevel = player.VipLevel});
    // Two lines of text, the server above the guild. The own row is found by player id here, not
    // by friend code as in the other player rows.
    Fill(player.Rank, std::to_string(player.Score), serverLine(player.ServerId) + "\n" + guildLine(player.GuildName),
         player.PlayerId == ::player().Id);
}

void UIRankingSlot::SetupSlot(const XServerGuildRankingSlot& guild)
{
    const auto mine = GuildManager::I()->MyGuild();
    // The guild id alone isn't enough in a list across servers, so the server has to match too.
    // The row gets no m_GuildId, which leaves the emblem without effect.
    Fill(guild.Rank, std::to_string(guild.Score), serverLine(guild.ServerId),
         mine && mine->m_GuildOverview && mine->m_GuildOverview->Id == guild.GuildId &&
             ::player().ServerId == guild.ServerId);
    ShowGuild(guild.Name, guild.IconId);
}

void UIRankingSlot::OnSlotBtnPress()
{
    if (m_GuildId) openGuild(m_GuildId); // guilds of other servers have no page
}
