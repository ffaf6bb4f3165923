/*
 * Shows one place of a ranking: both SetupSlot overloads hand name, score and rank to Fill, so
 * players and guilds look alike.
 */
#include "game/people/ui_world_boss_rank_slot.h"

#include "engine/render/text.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/social/social_records.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/place_mark.h"

DESCRIBE(UIWorldBossRankSlot) { FIELDS(m_PlayerRank, m_PlayerNameText, m_PlayerPoint); }

void UIWorldBossRankSlot::SetupSlot(const NetRankInfo& player) { Fill(player.Nickname, player.Score, player.Rank); }
void UIWorldBossRankSlot::SetupSlot(const XServerGuildRankingSlot& guild) { Fill(guild.Name, guild.Score, guild.Rank); }

// Takes plain values rather than a record, so another kind of ranking only needs one more
// SetupSlot overload.
void UIWorldBossRankSlot::Fill(const std::string& name, int points, int rank)
{
    write(m_PlayerNameText, literalText(name));
    write(m_PlayerPoint, points);
    m_PlayerRank->Show(rank);
}
