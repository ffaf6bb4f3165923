/*
 * Declares the requests and results for friends, chat and mail. Friend matters share one command,
 * whose type is also the name of the operation; chat and mail have a command for each operation.
 * Replies about friends and mail change the account, while friend messages stay in the result of
 * their command for the caller to pick up.
 */
#pragma once
#include "game/net/commands/guild_commands.h"

// Friends, chat and mail.

// ---- friends. One command for everything; the lists come into the account.
struct FriendSysData : LogonCommandData {
    // These names are sent: MethodName makes the operation out of the enumerator. Renaming one
    // here changes what the server is asked for, and a new one has to be added to ENUM_NAMES below
    // as well.
    enum class FriendRequestType {
        GetFriendList,
        GetRecommandList,
        SendFriendRequest,
        AcceptFriendRequest,
        RemoveFriendRequest,
        RemoveFriendRequestAll,
        RemoveFriend,
        SearchFriend,
    };
    // Must not change before the reply has been read, since both ReadJsonResult and
    // ErrorCodeToString go by it.
    FriendRequestType Type = FriendRequestType::GetFriendList;
    int TargetFriendCode = 0; // 0 where nobody is meant
    DESCRIBED(FriendSysData, LogonCommandData)
};
ENUM_NAMES(FriendSysData::FriendRequestType, GetFriendList, GetRecommandList, SendFriendRequest, AcceptFriendRequest,
           RemoveFriendRequest, RemoveFriendRequestAll, RemoveFriend, SearchFriend)
struct FriendSysResult {
    // Null after any other reply too, because each one empties the result first.
    std::shared_ptr<NetFriendInfo> searchResult; // of a search that found somebody
};
struct CmdFriendSystem : HttpCommandBase<"Friend", "", FriendSysData, FriendSysResult> {
    std::string MethodName() const override { return nameOf(Data().Type); }
    bool ReadJsonResult(const Json& member) override;
    // What the player is told when it went wrong.
    std::string ErrorCodeToString(int errCode) const;
};

// ---- chat
struct FriendMsgResult {
    std::vector<FriendMsgRawData> FriendMsgRawList;
};
void readFriendMessages(const Json& table, std::vector<FriendMsgRawData>& list);
// One reader for getting and for sending, as both replies carry the table "PlayerFriendMessage".
// It works with any command whose result has a FriendMsgRawList, and succeeds even when the table
// is missing.
struct ReadFriendMessages {
    static bool read(const Json& member, auto& cmd)
    {
        readFriendMessages(member["PlayerFriendMessage"], cmd.Result().FriendMsgRawList);
        return true;
    }
};

struct CmdGetFriendMessage
    : HttpCommandBase<"Community", "GetFriendMessage", LogonCommandData, FriendMsgResult, ReadFriendMessages> {};
struct FriendMsgData : LogonCommandData {
    int TargetFriendCode = 0;
    std::string Message;
    WIRE(FriendMsgData, LogonCommandData, TargetFriendCode, Message)
};
struct CmdSendFriendMessage
    : HttpCommandBase<"Community", "SendFriendMessage", FriendMsgData, FriendMsgResult, ReadFriendMessages> {};
struct CmdSendWorldMessage : HttpCommandBase<"Community", "SendWorldMessage", WorldMsgData, WorldMsgResult, ReadAccount,
                                             ReadNewRows<"WorldMessage", &WorldMsgResult::WorldMsgRawList>> {};

// ---- mail
REQUEST(GetMailDetailData, LastMailId); // one more than the oldest mail that is shown
struct CmdGetMailDetail : HttpCommandBase<"Mail", "GetMailBoxDetail", GetMailDetailData> {
    bool ReadJsonResult(const Json& member) override;
};
// Takes what is attached.
struct GetMailItemData : LogonCommandData {
    std::vector<int> MailIdList;
    WIRE(GetMailItemData, LogonCommandData, MailIdList)
};
RESULT(MailIdHelper, MailId);
// What the server really took and gave. The mails in ConsumeMail leave the account; ConsumeItem is
// kept here for the caller.
struct GetMailItemResult {
    std::vector<MailIdHelper> ConsumeMail;
    std::vector<ResourceData> ConsumeItem;
};
struct CmdGetMailItem : HttpCommandBase<"Mail", "ConsumeMail", GetMailItemData, GetMailItemResult> {
    bool ReadJsonResult(const Json& member) override;
};
