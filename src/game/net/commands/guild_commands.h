#pragma once
#include "game/account/guild/guild_activity_records.h"
#include "game/account/guild/guild_records.h"
#include "game/account/social/message_data.h"
#include "game/net/reply_reading.h"

// Guilds: making and finding them, coming and going, ranks, the log and the chat.

template<FixedText METHOD, class D, class R = NoData, class... READING>
using GuildCommand = HttpCommandBase<"Guild", METHOD, D, R, READING...>;

// The guild as the member of the reply tells it.
struct GuildDetailResult {
    std::optional<GuildSlot> m_GuildDetail;
    bool isFull() const { return m_GuildDetail && m_GuildDetail->m_GuildOverview && m_GuildDetail->m_GuildMemberList; }
};
struct ReadGuild {
    static bool read(const Json& member, auto& cmd)
    {
        cmd.Result().m_GuildDetail.emplace().ReadJsonResult(member);
        return true;
    }
};
// Fails when the guild or its members are missing.
struct ReadFullGuild {
    static bool read(const Json& member, auto& cmd) { return ReadGuild::read(member, cmd) && cmd.Result().isFull(); }
};

// ---- the guild itself
struct GuildCreateData : LogonCommandData {
    int IconId = 0;
    std::string GuildName;
    std::string GuildDesc;
    int RecruitSetting = 0;
    int RecruitLimitLevel = 0;
    int RecruitLimitBattlePoint = 0;
    WIRE(GuildCreateData, LogonCommandData, IconId, GuildName, GuildDesc, RecruitSetting, RecruitLimitLevel,
         RecruitLimitBattlePoint)
};
struct GuildGetDetailResult : GuildDetailResult {
    int m_BattlePoint = 0; // of the player's own guild
};
// The server may send the guild, or only say that it is done.
struct CmdGuildCreate : GuildCommand<"CreateGuild", GuildCreateData, GuildGetDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct CmdGuildEditDetail : Renamed<CmdGuildCreate, "EditDetail"> {};
// Needs none of the fields.
struct CmdGuildLevelUp : Renamed<CmdGuildCreate, "GuildLevelUp"> {
    bool ReadJsonResult(const Json& member) override;
};
struct CmdGuildGetDetail : GuildCommand<"GetGuildDetail", LogonCommandData, GuildGetDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
REQUEST(GuildIdData, GuildId);
struct CmdGuildGetDetailById : GuildCommand<"GetGuildDetailById", GuildIdData, GuildGetDetailResult, ReadFullGuild> {};

struct GuildSearchData : LogonCommandData {
    int SearchType = 0; // 0: the next page of all; 1: the one of GuildId
    int GuildId = 0;
    std::string GuildName;
    int RecruitSetting = 0;
    WIRE(GuildSearchData, LogonCommandData, SearchType, GuildId, GuildName, RecruitSetting)
};
struct GuildSearchResult {
    std::vector<GuildOverview> m_GuildSearchResultList;
};
struct CmdGuildSearch : GuildCommand<"SearchGuild", GuildSearchData, GuildSearchResult> {
    bool ReadJsonResult(const Json& member) override;
};

// ---- coming and going
// Without a guild in the result the wish waits for an answer.
struct CmdGuildRequestJoin : GuildCommand<"RequestJoin", GuildIdData, GuildGetDetailResult> {
    bool ReadJsonResult(const Json& member) override;
};
struct CmdGuildRefuseInvite : GuildCommand<"RefuseInvite", GuildIdData, NoData, ReadAccount> {};
struct CmdGuildLeave : GuildCommand<"Leave", LogonCommandData, NoData, ReadNothing> {};

// ---- members
REQUEST(GuildMemberData, TargetFriendCode);
struct CmdGuildSendInvite : GuildCommand<"SendInvite", GuildMemberData, NoData, ReadAccount> {};
REQUEST(GuildResponseRequestData, TargetFriendCode, IsAccept); // 1 takes him in
struct CmdGuildResponseRequest
    : GuildCommand<"ResponseRequest", GuildResponseRequestData, GuildDetailResult, ReadGuild> {};
struct CmdGuildKickMember : GuildCommand<"KickMember", GuildMemberData, GuildDetailResult, ReadGuild> {};
struct CmdGuildSwitchLeader : GuildCommand<"SwitchLeader", GuildMemberData, GuildDetailResult, ReadGuild> {};
REQUEST(GuildEditMemberRankData, TargetFriendCode, RankDiff); // 1 up or -1 down
struct CmdGuildEditMemberRank : GuildCommand<"EditMemberRank", GuildEditMemberRankData, GuildDetailResult, ReadGuild> {
};

// ---- log and chat
struct GuildGetLogResult {
    std::vector<GuildLogRawData> GuildLogRawList;
};
struct CmdGuildGetLog : GuildCommand<"GetGuildLog", LogonCommandData, GuildGetLogResult,
                                     ReadRows<"GuildLog", &GuildGetLogResult::GuildLogRawList>> {};
struct WorldMsgData : LogonCommandData {
    std::string Message;
    int CoopRoomId = 0; // invites to this room; 0: only a message
    WIRE(WorldMsgData, LogonCommandData, Message, CoopRoomId)
};
struct WorldMsgResult {
    std::vector<WorldMsgRawData> WorldMsgRawList;
};
struct CmdGuildSendMessage : GuildCommand<"SendGuildMessage", WorldMsgData, WorldMsgResult,
                                          ReadRows<"GuildMessage", &WorldMsgResult::WorldMsgRawList>> {};
