/*
 * Shows guilds in pages of PER_PAGE, together with a moon's holder and rewards. SetupPopup stores
 * the list and returns to the first page, UpdatePage draws the part for m_PageIndex, and both
 * buttons go through Turn. m_MaxPage is worked out only in SetupPopup, so a new list has to come
 * in that way.
 */
#include "game/guild/ui_guild_war_guild_popup.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/core/text/say.h"
#include "game/people/ui_guild_icon.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildWarGuildSlot) { FIELDS(m_GuildIcon, m_GuildName, m_GuildInfo); }
DESCRIBE(UIGuildWarGuildPopup)
{
    FIELDS(m_GuildSlotList, m_ItemList, m_GuildWarWinnerText, m_PageCount, m_TitleText, m_PageCountObj, m_LeftBtn,
           m_RightBtn);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress);
}

void UIGuildWarGuildSlot::SetupGuild(const std::shared_ptr<XServerGuildWarGuildDetail>& guild)
{
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild->Level);
    m_GuildIcon->SetupBtn(guild->IconId, false);
    write(m_GuildName, literalText(guild->Name));
    // If the table has no entry for the guild's level, the member count also stands in for the
    // maximum: 12 members are passed as 12 and 12.
    write(m_GuildInfo, say(UIText::WAR_GUILD, guild->GuildBattlePoint, guild->GuildMemberCount,
                           rights ? rights->memberMaxCount : guild->GuildMemberCount));
}

void UIGuildWarGuildPopup::SetupPopup(Guilds guildList, const XServerGuildWarGuildDetail* occupationGuild,
                                      const std::vector<ResourceData>& resList, bool isDisplayOccupationGuild)
{
    object().setOn(true);
    m_GuildList = std::move(guildList);
    m_PageIndex = 0;
    // Index of the last page, counted from 0: 5 guilds give 4 / 5 = 0, and 6 give 5 / 5 = 1. An
    // empty list gives 0 as well, so the counter reads 1/1.
    m_MaxPage = std::max(int(m_GuildList.size()) - 1, 0) / PER_PAGE;
    write(m_GuildWarWinnerText, say(UIText::HELD_BY, occupationGuild ? literalText(occupationGuild->Name) : "---"));
    write(m_TitleText, say(isDisplayOccupationGuild ? PanelTitleText::MOON_HOLDER : PanelTitleText::GUILDS_SIGNED_UP));
    m_ItemList->Fill<UIInvItemSlot>(
        resList, [](UIInvItemSlot& slot, const ResourceData& reward) { slot.SetItemInfo(&reward, true); });
    show(m_PageCountObj, !isDisplayOccupationGuild);
    UpdatePage();
}

void UIGuildWarGuildPopup::UpdatePage()
{
    show(m_LeftBtn, m_PageIndex > 0);
    show(m_RightBtn, m_PageIndex < m_MaxPage);
    write(m_PageCount, format("{0}/{1}", m_PageIndex + 1, m_MaxPage + 1));
    // With 7 guilds, page 0 takes places 0 to 4 and page 1 takes 5 and 6. For an empty list both
    // ends are 0.
    const size_t first = size_t(m_PageIndex * PER_PAGE), last = std::min(first + PER_PAGE, m_GuildList.size());
    m_GuildSlotList->Fill(Guilds(m_GuildList.begin() + ptrdiff_t(first), m_GuildList.begin() + ptrdiff_t(last)),
                          &UIGuildWarGuildSlot::SetupGuild);
}

void UIGuildWarGuildPopup::Turn(int way)
{
    // A press beyond either end stays on the same page.
    m_PageIndex = std::clamp(m_PageIndex + way, 0, m_MaxPage);
    UpdatePage();
}
