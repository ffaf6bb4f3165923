/*
 * Shows guilds to join, a search by number, and the invitations the player has received. Replies
 * from the server land in m_GuildDataList through TakeGuilds, and updateDisplay makes a filtered
 * and sorted copy of it for the rows. The filter and order live in GameConfigManager, so a change
 * there needs only another updateDisplay and no new request. Guilds and invitations share one row
 * type, whose buttons work with the guild id stored at the last fill.
 */
#include "game/guild/ui_guild_list_panel.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "engine/text/number.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config_manager.h"
#include "game/guild/own_guild.h"
#include "game/net/commands/guild_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/sending.h"
#include "game/people/open_guild.h"
#include "game/people/ui_guild_icon.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_guild_sort_popup.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildSlot)
{
    FIELDS(m_GuildIcon, m_GuildName, m_GuildLevel, m_GuildMember, m_GuildLimitedLevel, m_GuildInfo, m_LimitedObj,
           m_InvitedBtn, m_FreeJoinBtnText, m_NeedAccpetBtnText, m_RejectBtn);
    OPERATIONS(OnSendInviteBtnPress, OnRejectBtnPress, OnSlotBtnPress);
}
DESCRIBE(UIGuildListPanel)
{
    FIELDS(m_GuildList, m_Nothing, m_InputField, m_GuildSortPopup);
    OPERATIONS(OnLoadMoreGuidBtn, OnSearchGuildBtnPress, OnSortInfoBtnPress);
}
DESCRIBE(UIGuildInviteMsgListPanel) { FIELDS(m_GuildList, m_Nothing); }

// ---- a guild

void UIGuildSlot::Show(const auto& guild, bool isInvitation)
{
    // Works for both kinds of record as a template, so GuildOverview and NetGuildInviteInfo must
    // keep the same names for the fields used here.
    m_GuildId = guild.Id;
    m_GuildIcon->SetupBtn(guild.IconId, false);
    write(m_GuildName, literalText(guild.Name));
    write(m_GuildLevel, format("{0} {1}", say(UIText::LEVEL), guild.Level));
    write(m_GuildMember, say(UIText::GUILD_MEMBERS, guild.MemberCount, guild.MemberMaxCount));
    write(m_GuildLimitedLevel, guild.RecruitLimitLevel);
    write(m_GuildInfo, literalText(guild.Desc));
    // A limit of 1 shows no mark, a limit of 20 does; an invitation hides it either way.
    show(m_LimitedObj, !isInvitation && guild.RecruitLimitLevel > 1);
    show(m_RejectBtn, isInvitation);
    // The button is missing for a player who has a guild and for a guild that takes nobody. If
    // only the level doesn't fit, it stays visible but can't be pressed.
    show(m_InvitedBtn, !GuildManager::I()->MyGuild() && guild.RecruitSetting != GuildOverview::TAKES_NOBODY);
    m_InvitedBtn->get<UIButton>()->setInteractable(takesMyLevel(guild.Id, guild.RecruitLimitLevel));
    show(m_FreeJoinBtnText, guild.RecruitSetting == GuildOverview::TAKES_ALL);
    show(m_NeedAccpetBtnText, guild.RecruitSetting == GuildOverview::ASKS);
}

void UIGuildSlot::SetupSlot(const GuildOverview& guild) { Show(guild, false); }
void UIGuildSlot::SetupSlot(const std::shared_ptr<NetGuildInviteInfo>& invitation) { Show(*invitation, true); }

void UIGuildSlot::OnSendInviteBtnPress() { joinGuild(m_GuildId); }
void UIGuildSlot::OnSlotBtnPress() { openGuild(m_GuildId); }
void UIGuildSlot::OnRejectBtnPress() { popups().start(Refuse()); }

// Keeps the id: the list may have been refilled when the reply comes, and this row may show another guild.
Task UIGuildSlot::Refuse()
{
    const int guild = m_GuildId;
    Sending<CmdGuildRefuseInvite> refuse{{.GuildId = guild}};
    co_await refuse.send([] {});
    // After the wait only the local id and the account are used, never the row. If the server
    // refuses the command, the invitation stays in the account.
    if (!refuse.refused()) account().guildInviteListGroup.RemoveNetObject(guild);
}

// ---- all guilds

void UIGuildListPanel::enabled()
{
    m_InputField->setPlaceholder(say(UIText::GUILD_NUMBER_FIELD));
    updateDisplay();
    // Guilds from an earlier visit, even those of a search, are shown again without a new request.
    if (m_GuildDataList.empty()) OnLoadMoreGuidBtn();
}

void UIGuildListPanel::TakeGuilds(const std::vector<GuildOverview>* found)
{
    // A failed or empty reply leaves the old list on screen. Any other reply replaces it and isn't
    // added to it.
    if (!found || found->empty()) return;
    m_GuildDataList = *found;
    updateDisplay();
}

void UIGuildListPanel::OnLoadMoreGuidBtn()
{
    if (GameConfig::EnableOnlineMode)
        return GuildManager::I()->SearchGuild(0, 0, "", 0, {this, &UIGuildListPanel::TakeGuilds});
    // Offline, each press appends three sample guilds; the first has level 1, 5 of 10 members and
    // a limit of 20.
    for (int i = 0; i < 3; ++i) {
        GuildOverview guild;
        guild.Name = "new Guild " + std::to_string(i);
        guild.Level = i + 1;
        guild.IconId = 1001 + i;
        guild.MemberCount = 5 + i;
        guild.MemberMaxCount = 10 + i;
        guild.RecruitLimitLevel = 20 + i;
        guild.Desc = "Test Desc";
        m_GuildDataList.push_back(guild);
    }
    updateDisplay();
}

void UIGuildListPanel::OnSearchGuildBtnPress()
{
    const std::optional<int> number = readNumber<int>(m_InputField->value());
    // Input that isn't a number sends nothing.
    if (!number) return;
    // TakeGuilds ignores an empty result, so the message appears over the list that was there
    // before.
    GuildManager::I()->SearchGuild(1, *number, "", 0, {this, [this](const std::vector<GuildOverview>* found) {
                                                           TakeGuilds(found);
                                                           if (!found || found->empty())
                                                               popups().Confirm(say(PopupText::NO_SUCH_GUILD));
                                                       }});
}

void UIGuildListPanel::OnSortInfoBtnPress()
{
    // The callback carries no choices; updateDisplay and isWanted read them from
    // GameConfigManager.
    m_GuildSortPopup->SetupSortPanel(UIGuildSortPopup::GuildSortPopupType::GuildList,
                                     {this, &UIGuildListPanel::updateDisplay});
}

// Both choices must fit. For a player of level 15, a guild with limit 20 passes under CANT_JOIN
// but not under CAN_JOIN. A guild that takes nobody passes only under ANY_WAY, and a value outside
// the known choices matches no guild.
static bool isWanted(const GuildOverview& guild)
{
    using Popup = UIGuildSortPopup;
    const GameConfigManager& choices = *GameConfigManager::I();
    const bool isHigher = guild.RecruitLimitLevel > player().Level;
    const int join = choices.GuildListShowJoinType, limit = choices.GuildListShowLimitType;
    const bool isJoin = join == Popup::ANY_WAY ||
                        (join == Popup::NEED_ACCEPT && guild.RecruitSetting == GuildOverview::ASKS) ||
                        (join == Popup::QUICK_JOIN && guild.RecruitSetting == GuildOverview::TAKES_ALL);
    return isJoin && (limit == Popup::ANY_LEVEL || (limit == Popup::CAN_JOIN && !isHigher) ||
                      (limit == Popup::CANT_JOIN && isHigher));
}

void UIGuildListPanel::updateDisplay()
{
    using Popup = UIGuildSortPopup;
    // Filtering a copy keeps the full list, so a wider filter can bring guilds back.
    std::vector<GuildOverview> guilds;
    std::ranges::copy_if(m_GuildDataList, std::back_inserter(guilds), isWanted);
    const int order = GameConfigManager::I()->GuildListSortType;
    // The id breaks ties and, like the value, sorts from high to low: of two level 5 guilds with
    // ids 12 and 40, 40 comes first.
    const auto valueOf = [order](const GuildOverview& guild) {
        return std::pair(order == Popup::BY_CREATE_DATE   ? guild.CreateDateTime.toUnix()
                         : order == Popup::BY_GUILD_LEVEL ? guild.Level
                                                          : guild.MemberCount,
                         guild.Id);
    };
    // Any other order value leaves the guilds as they were received.
    if (order >= Popup::BY_CREATE_DATE && order <= Popup::BY_MEMBER_COUNT)
        std::ranges::stable_sort(guilds, std::greater(), valueOf);
    m_GuildList->Fill<UIGuildSlot>(guilds, [](UIGuildSlot& row, const GuildOverview& guild) { row.SetupSlot(guild); });
    show(m_Nothing, guilds.empty());
}

// ---- invitations

void UIGuildInviteMsgListPanel::SetupList()
{
    // Invitations skip the filter and the order that apply to the guild list.
    const auto& invitations = account().guildInviteListGroup.GetNetObjectList();
    m_GuildList->Fill<UIGuildSlot>(invitations,
                                   [](UIGuildSlot& row, const auto& invitation) { row.SetupSlot(invitation); });
    show(m_Nothing, invitations.empty());
}
