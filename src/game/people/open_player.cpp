/*
 * Searches for a player by friend code and opens his card from the answer, which arrives in a task
 * run by the popups object.
 */
#include "game/people/open_player.h"

#include "game/account/inventory_net.h"
#include "game/account/social/invitations.h"
#include "game/net/commands/social_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

static Task lookUp(int friendCode)
{
    Sending<CmdFriendSystem> search{{.Type = FriendSysData::FriendRequestType::SearchFriend}};
    search->TargetFriendCode = friendCode;
    co_await search.send();
    // A failure with code 0 is not told here, and a success without a record shows nothing.
    if (search.failed() && search.code()) popups().Confirm(say(PopupText::NO_SUCH_PLAYER));
    if (!search.failed() && search.result().searchResult) popups().PopupFriendInfo(search.result().searchResult);
}

void openPlayer(int friendCode)
{
    if (friendCode < FIRST_FRIEND_CODE || friendCode == player().FriendCode) return;
    popups().start(lookUp(friendCode));
}
