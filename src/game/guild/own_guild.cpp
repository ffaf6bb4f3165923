/*
 * Answers questions about the player's own guild and handles joining one. joinGuild checks what
 * can be known beforehand and sends the request; tellJoined then turns the returned code into a
 * notice. Once the player is in, the open invitations are dropped.
 */
#include "game/guild/own_guild.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal.h"
#include "game/net/refusal_code.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "texts/PopupText.h"

const GuildMemberSlot* ownMember()
{
    const auto guild = GuildManager::I()->MyGuild();
    if (!guild || !guild->m_GuildMemberList) return nullptr;
    const auto& members = *guild->m_GuildMemberList;
    const auto own = std::ranges::find(members, player().FriendCode, &GuildMemberSlot::FriendCode);
    // Points into the guild's member list, so use it at once and don't keep it: a new list would
    // leave it dangling.
    return own == members.end() ? nullptr : &*own;
}

void updateOwnRank(int& rank)
{
    if (const GuildMemberSlot* own = ownMember()) rank = own->GuildRank;
}

void dropInvitations()
{
    // The ids are gathered first, because removing entries inside the loop would change the list
    // it walks through.
    std::vector<int> guilds;
    for (const auto& invitation : account().guildInviteListGroup.GetNetObjectList()) guilds.push_back(invitation->Id);
    account().guildInviteListGroup.RemoveNetObject(guilds);
}

static void showOwnGuild()
{
    GuildManager::I()->GetMyGuildDetail(
        {UIMiddlePanel::Instance(), [](bool) { UIMiddlePanel::Instance()->GoTo("GuildPanel.OpenPanelStatus 0"); }});
}

static void tellJoined(int code)
{
    static constexpr std::pair<int, TextName<>> REFUSALS[] = {{571, PopupText::GUILD_FULL},
                                                              {574, PopupText::GUILD_FAILED}};
    if (code == RefusalCode::HAS_GUILD) { // one has let him in while he looked at others
        popups().Confirm(say(PopupText::IN_A_GUILD_ALREADY), {UIMiddlePanel::Instance(), showOwnGuild});
        return;
    }
    for (const auto& [refusal, text] : REFUSALS)
        if (code == refusal) {
            popups().Confirm(say(text));
            return;
        }
    // Refusals without a text of their own go to the general notice. Past this line the code is 0,
    // and whether there is a guild now tells a player let in at once from one whose request is
    // waiting.
    if (code) return tellRefusal(code);
    if (!GuildManager::I()->MyGuild()) {
        popups().Confirm(say(PopupText::GUILD_REQUEST_SENT));
        return;
    }
    popups().Confirm(say(PopupText::GUILD_JOINED), {UIMiddlePanel::Instance(), &UIMiddlePanel::BackToLastPanel});
    dropInvitations();
}

bool takesMyLevel(int guildId, int fromLevel)
{
    // An invitation from this guild outweighs the level.
    return player().Level >= fromLevel || account().guildInviteListGroup.GetNetObject(guildId);
}

void joinGuild(int guildId, Callback<> alone)
{
    constexpr int LEVEL = GameConfig::CREATE_GUILD_LEVEL_LIMIT;
    // The order decides which notice is shown, and the level counts without a server too. The
    // guild's own minimum is not tested here; takesMyLevel does that. Online, an id below 1 does
    // nothing.
    if (GuildManager::I()->MyGuild())
        popups().Confirm(say(PopupText::IN_A_GUILD_ALREADY));
    else if (player().Level < LEVEL)
        popups().Confirm(say(PopupText::GUILD_LEVEL, LEVEL));
    else if (!GameConfig::EnableOnlineMode)
        alone();
    else if (guildId >= 1)
        GuildManager::I()->RequestJoinGuild(guildId, {UIMiddlePanel::Instance(), tellJoined});
}
