/*
 * Sets up the rows of the friend pages and passes their buttons on. Each button acts on the row's
 * own FriendCode(), so a row must have been set up with a player before it is pressed.
 */
#include "game/social/friend_rows.h"

#include "game/account/inventory_net.h"
#include "game/net/guild_manager.h"
#include "game/people/friend_wishes.h"

DESCRIBE(UIFriendSlot)
{
    FIELDS(m_InviteGuild);
    OPERATIONS(OnInviteGuildBtnPress);
}
DESCRIBE(UIFriendRequestSelectBox)
{
    FIELDS(m_BeFriendBtn, m_RejectInviteBtn, m_SendRequestBtn, m_InviteGuild);
    OPERATIONS(OnBeFriendBtnPress, OnRejectInviteBtnPress, OnSendRequestBtnPress, OnInviteGuildBtnPress);
}

static bool hasGuild() { return GuildManager::I()->MyGuild() != nullptr; }

void UIFriendSlot::SetupSlot(const std::shared_ptr<NetFriendInfo>& friendData)
{
    Show(friendData);
    m_InviteGuild->setOn(hasGuild());
}

void UIFriendSlot::OnInviteGuildBtnPress() { inviteIntoGuild(FriendCode()); }

// A request from a stranger can be accepted or rejected; a recommended stranger can be sent a
// request, or invited if the player has a guild. Of these buttons a friend's row keeps at most the
// one for rejecting, while his request is still listed.
void UIFriendRequestSelectBox::SetupSlot(const std::shared_ptr<NetFriendInfo>& friendInfo, FriendPageType type)
{
    Show(friendInfo);
    const bool isRequest = type == FriendPageType::FriendRequestList;
    const bool isFriend = account().friendInfoGroup.GetNetObject(FriendCode()) != nullptr;
    m_BeFriendBtn->setOn(!isFriend && isRequest);
    m_SendRequestBtn->setOn(!isFriend && !isRequest);
    m_InviteGuild->setOn(!isFriend && !isRequest && hasGuild());
    m_RejectInviteBtn->setOn(isRequest && account().friendRequestInfoGroup.GetNetObject(FriendCode()));
}

void UIFriendRequestSelectBox::OnBeFriendBtnPress() { acceptFriendRequest(FriendCode()); }
void UIFriendRequestSelectBox::OnRejectInviteBtnPress() { rejectFriendRequest(FriendCode()); }
void UIFriendRequestSelectBox::OnSendRequestBtnPress() { sendFriendRequest(FriendCode()); }
void UIFriendRequestSelectBox::OnInviteGuildBtnPress() { inviteIntoGuild(FriendCode()); }
