/*
 * Sends friend requests, answers to them and guild invitations, and tells the player the outcome.
 * The three friend functions differ only in the type they pass through begin to wish, which also
 * keeps the account's lists in step; invitations have a task of their own. The tasks run on the
 * popups object, not on the caller.
 */
#include "game/people/friend_wishes.h"

#include "game/account/inventory_net.h"
#include "game/net/commands/social_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

using enum FriendSysData::FriendRequestType;
using Wish = FriendSysData::FriendRequestType;

// Does to the local lists what an answer would: accepting moves the record from requests to
// friends, rejecting only removes it, and sending changes nothing. The record is fetched first
// because accepting needs it.
static void withoutServer(Wish type, int friendCode)
{
    auto& requests = account().friendRequestInfoGroup;
    const std::shared_ptr<NetFriendInfo> player = requests.GetNetObject(friendCode);
    if (type == SendFriendRequest || !player) return;
    if (type == AcceptFriendRequest) account().friendInfoGroup.UpdateNetObject(player);
    requests.RemoveNetObject(friendCode);
}

static Task wish(Wish type, int friendCode)
{
    Sending<CmdFriendSystem> ask;
    ask->Type = type;
    ask->TargetFriendCode = friendCode;
    co_await ask.send([&] { withoutServer(type, friendCode); });
    // The request then disappears from the list without a notice, as if the rejection had
    // succeeded.
    if (type == RemoveFriendRequest && ask.failed() && ask.code() >= RefusalCode::RULES) // there is no such request
        account().friendRequestInfoGroup.RemoveNetObject(friendCode);
    else if (ask.failed() && ask.code())
        popups().Confirm(ask.command().ErrorCodeToString(ask.code()));
    // A successful rejection is silent.
    if (!ask.failed() && type != RemoveFriendRequest)
        popups().Confirm(say(type == AcceptFriendRequest ? PopupText::FRIEND_ADDED : PopupText::FRIEND_REQUEST_SENT));
}

static void begin(Wish type, int friendCode)
{
    if (friendCode >= 1) popups().start(wish(type, friendCode)); // the row may be gone when the answer comes
}

void sendFriendRequest(int friendCode) { begin(SendFriendRequest, friendCode); }
void acceptFriendRequest(int friendCode) { begin(AcceptFriendRequest, friendCode); }
void rejectFriendRequest(int friendCode) { begin(RemoveFriendRequest, friendCode); }

static Task invite(int friendCode)
{
    Sending<CmdGuildSendInvite> invite{{.TargetFriendCode = friendCode}};
    co_await invite.send([] {});
    // A failure with code 0 gets no notice here.
    if (!invite.failed() || invite.code())
        popups().Confirm(say(invite.failed() ? PopupText::GUILD_INVITE_FAILED : PopupText::GUILD_INVITED));
}

void inviteIntoGuild(int friendCode) { popups().start(invite(friendCode)); }
