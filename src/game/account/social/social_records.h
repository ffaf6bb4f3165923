#pragma once
#include "engine/data/date.h"
#include "game/account/net_object.h"

class GuildSupplyInfo;
struct NetPilotInfo;
struct NetUnitInfo;

// Another player, with the party that he fights with.
struct NetFriendInfo : NetObject {
    int FriendCode = 0;
    std::string Nickname;
    int VipLevel = 0;
    int Level = 0;
    int FaceIconId = 0;
    int RankExp = 0;
    int GuildId = 0;
    std::string GuildName;
    Date LastUpdateTime;
    // Null for an empty seat.
    std::shared_ptr<NetUnitInfo> LeaderUnit;
    std::shared_ptr<NetPilotInfo> LeaderPilot;
    std::shared_ptr<NetUnitInfo> MemberOneUnit;
    std::shared_ptr<NetPilotInfo> MemberOnePilot;
    std::shared_ptr<NetUnitInfo> MemberTwoUnit;
    std::shared_ptr<NetPilotInfo> MemberTwoPilot;

    int ObjectId() const override { return FriendCode; }
    void ReadFromJson(const Json& jsonObj) override;

    int RankTitle() const;
    int GetLeaderBattlePoint() const;
    int GetMemberOneBattlePoint() const;
    int GetMemberTwoBattlePoint() const;
    // The strongest party first, then by friend code. Below 0: this one comes before `y`.
    int CompareTo(const NetFriendInfo& y) const;

    DESCRIBED(NetFriendInfo)
};

// A place in a ranking of players; -1: not ranked.
struct NetRankInfo : NetFriendInfo {
    int Rank = -1;
    int Score = 0;

    int ObjectId() const override { return Rank; }
    void ReadFromJson(const Json& jsonObj) override;
    int CompareTo(const NetRankInfo& y) const { return Rank - y.Rank; }
    void Reset() { Rank = -1, Score = 0; }

    DESCRIBED(NetRankInfo, NetFriendInfo)
};

// A guild that invites the player.
struct NetGuildInviteInfo : NetObject {
    int Id = 0;
    std::string Name;
    int Level = 0;
    int IconId = 0;
    int MemberCount = 0;
    int MemberMaxCount = 0;
    std::string Desc;
    int RecruitSetting = 0;
    int RecruitLimitLevel = 0;
    int RecruitLimitBattlePoint = 0;

    int ObjectId() const override { return Id; }
    // Like ReadFromJson, but does not raise infoUpdated.
    void ReadJsonResult(const Json& json);

    DESCRIBED(NetGuildInviteInfo)
};

// A place in a ranking of guilds; -1: not ranked.
struct NetGuildRankInfo : NetGuildInviteInfo {
    int Rank = -1;
    int Score = 0;

    int ObjectId() const override { return Rank; }
    void ReadFromJson(const Json& jsonObj) override;
    int CompareTo(const NetGuildRankInfo& y) const { return Rank - y.Rank; }
    void Reset() { Rank = -1, Score = 0; }

    DESCRIBED(NetGuildRankInfo, NetGuildInviteInfo)
};

// Units on the way to fetch something for the guild.
struct NetGuildSupplyInfo : NetObject {
    int SupplyTypeId = 0;
    int SupplyResource = 0;
    int CharInfoIdA = 0;
    int CharInfoIdB = 0;
    int CharInfoIdC = 0;
    std::string ArriveTime;
    int Received = 0;

    int ObjectId() const override { return SupplyTypeId; }
    GuildSupplyInfo* guildSupplyInfo() const;

    DESCRIBED(NetGuildSupplyInfo)
};

struct NetMailInfo : NetObject {
    int Id = 0;
    int DescNameId = 0;      // number of the text; 0: DescContent is the text
    std::string DescContent; // values for the text, separated by ";", or the text itself
    std::string ResourceType;
    int ResourceId = 0;
    int Qty = 0;
    int Level = 0;
    int Star = 0;
    int Quality = 0;
    std::string CreateOn;

    int ObjectId() const override { return Id; }

    DESCRIBED(NetMailInfo)
};
