/*
 * Fills a row either from a guild member's record or from a player's request to join, and sends
 * the answer to such a request. The two SetupSlot overloads set or clear m_Member, and
 * OnFaceBtnPress reads it to choose between m_SlotBtnFunc and the behaviour of PlayerRow. A row
 * can change from one kind to the other, so both overloads set the objects of both kinds.
 */
#include "game/guild/ui_guild_member_slot.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"

DESCRIBE(UIGuildMemberSlot)
{
    FIELDS(m_PlayerRankIcons);
    OPTIONAL_FIELDS(m_InGuildObj, m_InviteMsgObj, m_PlayerResPoint, m_Online, m_Away);
    OPERATIONS(OnAccpetBtnPress, OnRejectBtnPress);
}

void UIGuildMemberSlot::SetupSlot(const GuildMemberSlot& member)
{
    constexpr double HERE = 5; // minutes since the last sign of life that count as online
    const bool isSelf = member.FriendCode == player().FriendCode;
    // The own row counts as online without a look at LastUpdateTime, so an old record can't show
    // the player as away. Others are online up to HERE: 4 minutes ago is online, 6 minutes ago is
    // away.
    const Date lastSeen = isSelf ? Date() : dateOrPast(member.LastUpdateTime);
    const bool isOnline = isSelf || (serverTime() - lastSeen).totalMinutes() <= HERE;
    Show({.FriendCode = member.FriendCode,
          .Name = member.Nickname,
          .FaceIconId = member.FaceIconId,
          .VipLevel = member.VipLevel,
          .Level = member.Level,
          .LastSeen = lastSeen});
    m_Member = member;
    show(m_InGuildObj, true);
    show(m_InviteMsgObj, false);
    // Lights at most one icon: GuildRank 2 lights the third, and a rank outside the list lights
    // none.
    for (int rank = 0; rank < int(m_PlayerRankIcons.size()); ++rank)
        show(m_PlayerRankIcons[size_t(rank)], rank == member.GuildRank);
    write(m_PlayerResPoint, member.GuildPoint);
    show(m_Online, isOnline);
    show(m_Away, !isOnline);
}

void UIGuildMemberSlot::SetupSlot(const std::shared_ptr<NetFriendInfo>& asker)
{
    Show(asker);
    m_Member.reset();
    show(m_InGuildObj, false);
    show(m_InviteMsgObj, true);
    show(m_Online, false);
    show(m_Away, false);
}

void UIGuildMemberSlot::OnFaceBtnPress()
{
    if (m_Member)
        m_SlotBtnFunc(this);
    else
        PlayerRow::OnFaceBtnPress();
}

static void tellAccepted(int code)
{
    static constexpr std::pair<int, TextName<>> TEXTS[] = {{0, PopupText::MEMBER_JOINED},
                                                           {570, PopupText::MEMBER_IN_OTHER_GUILD},
                                                           {571, PopupText::OWN_GUILD_FULL},
                                                           {574, PopupText::GUILD_FAILED}};
    // Code 0 is the success message. A code that isn't in the table goes to tellRefusal.
    for (const auto& [answer, text] : TEXTS)
        if (code == answer) {
            popups().Confirm(say(text));
            return;
        }
    tellRefusal(code);
}

void UIGuildMemberSlot::OnAccpetBtnPress()
{
    // Nothing is sent while the row has no friend code.
    if (FriendCode()) GuildManager::I()->AcceptJoinGuild(FriendCode(), {PopupPanel::Instance(), tellAccepted});
}

void UIGuildMemberSlot::OnRejectBtnPress()
{
    if (FriendCode())
        GuildManager::I()->RejectJoinGuild(FriendCode(), {PopupPanel::Instance(), [](bool isDone) {
                                                              if (!isDone)
                                                                  popups().Confirm(say(PopupText::GUILD_FAILED));
                                                          }});
}
