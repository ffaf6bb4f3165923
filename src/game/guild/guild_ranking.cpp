/*
 * Shows what the members have done for their guild, best first. GuildMerits sorts its own copy of
 * the list and fills one row for each entry; the row looks up the name by friend code and marks
 * the player himself.
 */
#include "game/guild/guild_ranking.h"

#include "engine/render/text.h"
#include "game/account/inventory_net.h"
#include "game/net/guild_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildResourcesRankSlot) { FIELDS(m_PlayerNameText, m_PlayerResPoint, m_Self); }
DESCRIBE(GuildMerits) { FIELDS(m_List, m_Nobody); }

static std::string nameOf(int friendCode)
{
    const auto guild = GuildManager::I()->MyGuild();
    if (guild && guild->m_GuildMemberList)
        for (const GuildMemberSlot& member : *guild->m_GuildMemberList)
            if (member.FriendCode == friendCode) return literalText(member.Nickname);
    // Also the answer while the member list is not loaded.
    return say(UIText::FORMER_MEMBER);
}

void UIGuildResourcesRankSlot::Show(const GuildMerit& merit)
{
    write(m_PlayerNameText, nameOf(merit.FriendCode));
    write(m_PlayerResPoint, merit.Points);
    show(m_Self, merit.FriendCode == player().FriendCode);
}

void GuildMerits::Show(std::vector<GuildMerit> merits)
{
    // Equal points are ordered by friend code, the higher first, so ties don't change places
    // between two calls.
    std::ranges::sort(merits, std::greater(),
                      [](const GuildMerit& merit) { return std::pair(merit.Points, merit.FriendCode); });
    m_List->Fill(merits, &UIGuildResourcesRankSlot::Show);
    show(m_Nobody, merits.empty());
}
