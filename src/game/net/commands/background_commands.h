#pragma once
#include "game/account/social/message_data.h"
#include "game/net/reply_reading.h"

// What the game asks for again and again, without the player noticing.

// What runs over the top of the screen comes into RuntimeDataManager.
struct CmdAnnouncement : HttpBackgroundCommandBase<"GetAnnouncement", NoData> {
    bool ReadJsonResult(const Json& member) override;
};
RESULT(GetMailOverviewResult, LastMailId, MailCount);
struct CmdGetMailOverview : HttpBackgroundCommandBase<"GetMailOverview", GetMailOverviewResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct GetWorldMsgResult {
    std::vector<WorldMsgRawData> WorldMsgRawList;
};
struct CmdGetWorldMessage
    : HttpBackgroundCommandBase<"GetWorldMessage", GetWorldMsgResult,
                                ReadNewRows<"WorldMessage", &GetWorldMsgResult::WorldMsgRawList>> {};
struct CmdGuildGetMessage
    : HttpBackgroundCommandBase<"GetGuildMessage", GetWorldMsgResult,
                                ReadNewRows<"GuildMessage", &GetWorldMsgResult::WorldMsgRawList>> {};
