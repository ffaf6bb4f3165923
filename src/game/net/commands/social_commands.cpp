/*
 * Brings the replies about friends, chat and mail into the account, and finds the words for a
 * refused friend request. The type and the friend code in the request decide what a friend reply
 * changes, so both are read again when it arrives. Mail and friends are kept in groups of the
 * account, suggested strangers in NewsState, and a found player in the result of the command.
 */
#include "game/net/commands/social_commands.h"

#include "game/account/inventory_net.h"
#include "game/account/social/news_state.h"
#include "game/core/config/game_config.h"
#include "game/net/refusal_code.h"
#include "texts/PopupText.h"

using enum FriendSysData::FriendRequestType;

DESCRIBE(FriendSysData) { FIELDS(Type, TargetFriendCode); }

// ---- friends

static void readRecommended(const Json& players)
{
    // Filled apart and then put in place of the old suggestions as a whole, so none of an earlier
    // reply stays.
    NetObjectGroup<NetFriendInfo> group;
    for (const Json& player : players) {
        if (!player.isObject()) continue;
        auto stranger = std::make_shared<NetFriendInfo>();
        stranger->ReadFromJson(player);
        const int code = stranger->FriendCode;
        // The player, friends and those with an open request are no strangers and are left out.
        if (code == account().playerInfo.FriendCode || account().friendInfoGroup.GetNetObject(code) ||
            account().friendRequestInfoGroup.GetNetObject(code))
            continue;
        group.UpdateNetObject(stranger);
    }
    NewsState::I()->FriendRecommandInfoGroup = group;
}

bool CmdFriendSystem::ReadJsonResult(const Json& member)
{
    const auto [type, target] = std::pair(Data().Type, Data().TargetFriendCode);
    Result() = {}; // whom the last search found
    auto& friends = account().friendInfoGroup;
    auto& requests = account().friendRequestInfoGroup;
    // Has to come before the account is read: cleared afterwards, the lists would lose what this
    // very reply brought.
    if (type == GetFriendList) { // all of them come
        friends.InitList();
        requests.InitList();
    }
    ReadAccount::read(member, *this);
    // The request names the player who is to go, so the entry is dropped here by that code, after
    // the account has been read.
    if (type == AcceptFriendRequest || type == RemoveFriendRequest) requests.RemoveNetObject(target);
    if (type == RemoveFriendRequestAll) {
        requests.InitList();
        requests.TriggerInfoUpdated();
    }
    if (type == RemoveFriend) friends.RemoveNetObject(target);

    if (const Json players = member["PlayerFriendRecommandInfo"]) readRecommended(players);
    if (const Json found = member["PlayerFriendSearchInfo"]; found[0].isObject()) {
        Result().searchResult = std::make_shared<NetFriendInfo>();
        Result().searchResult->ReadFromJson(found[0]);
    }
    return true;
}

std::string CmdFriendSystem::ErrorCodeToString(int errCode) const
{
    const FriendSysData::FriendRequestType type = Data().Type;
    if (type == SearchFriend) return say(PopupText::NO_SUCH_PLAYER);
    if (type == RemoveFriend) return say(PopupText::FRIEND_NOT_REMOVED);
    if (type == SendFriendRequest || type == AcceptFriendRequest) {
        // The same code can mean either side's list. When accepting with room left in the own
        // list, it must be the other player's that is full; with FRIEND_MAX friends, or when
        // sending a request, the own list is blamed.
        const bool isOtherFull =
            type == AcceptFriendRequest && account().friendInfoGroup.GetNetObjectCount() < GameConfig::FRIEND_MAX;
        switch (errCode) {
        case RefusalCode::FRIENDS_FULL:
            return say(isOtherFull ? PopupText::THEIR_FRIENDS_FULL : PopupText::FRIENDS_FULL);
        case RefusalCode::FRIENDS_ALREADY: return say(PopupText::FRIENDS_ALREADY);
        case RefusalCode::NO_SUCH_PLAYER: return say(PopupText::NO_SUCH_PLAYER);
        case RefusalCode::ASKED_ALREADY: return say(PopupText::FRIEND_ASKED_ALREADY);
        case RefusalCode::ASKED_NOW: return say(PopupText::FRIEND_REQUEST_SENT);
        }
    }
    return say(PopupText::FRIEND_FAILED, int(type), errCode);
}

// ---- chat

void readFriendMessages(const Json& table, std::vector<FriendMsgRawData>& list)
{
    // Without a table the list stays as it was.
    if (!table.isArray()) return;
    list = readTable<FriendMsgRawData>(table);
    // The messages of a history come as a string that holds JSON itself, so it is parsed a second
    // time. An empty string is no JSON and leaves MessageArrayList alone.
    for (FriendMsgRawData& history : list)
        if (!history.MessageArray.empty())
            history.MessageArrayList = readTable<FriendMsgSingleRowData>(Json::parse(history.MessageArray));
}

// ---- mail

bool CmdGetMailDetail::ReadJsonResult(const Json& member)
{
    // Mails are added to those already in the group, which is not cleared first, so older pages
    // can follow newer ones.
    for (const std::shared_ptr<NetMailInfo>& mail : readShared<NetMailInfo>(member["PlayerMailInfo"]))
        account().mailGroup.UpdateNetObject(mail);
    return true;
}

bool CmdGetMailItem::ReadJsonResult(const Json& member)
{
    ReadAccount::read(member, *this);
    ReadRows<"ConsumeMail", &GetMailItemResult::ConsumeMail>::read(member, *this);
    ReadRows<"ConsumeItem", &GetMailItemResult::ConsumeItem>::read(member, *this);
    // Goes by the mails the reply names as consumed, not by those asked for. The count stops at
    // zero: with a count of 2 and three mails it goes 1, 0, 0.
    for (const MailIdHelper& mail : Result().ConsumeMail) {
        account().mailGroup.RemoveNetObject(mail.MailId);
        account().mailCountHist = std::max(0, account().mailCountHist - 1);
    }
    return true;
}
