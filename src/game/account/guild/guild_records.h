#pragma once
#include "engine/data/date.h"
#include "engine/data/json.h"
#include "game/account/resource_data.h"

#include <memory>
#include <optional>

class GuildBattleFrontInfo;
struct NetFriendInfo;

inline constexpr int GUILD_PRICE = 500; // Pibo coins for founding one

struct GuildOverview {
    enum { ASKS, TAKES_ALL, TAKES_NOBODY }; // what a guild does with players who want to join

    int Id = 0;
    std::string Name;
    int Level = 0;
    int IconId = 0; // id of a unit, whose head is the emblem
    int MemberCount = 0;
    int MemberMaxCount = 0;
    std::string Desc;
    int GuildResource = 0;
    int RecruitSetting = 0; // one of these
    int RecruitLimitLevel = 0;
    int RecruitLimitBattlePoint = 0;
    std::string Createon;
    Date CreateDateTime;

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildOverview)
};

inline constexpr int GUILD_OFFICER = 2; // from this rank on members decide for their guild
struct GuildMemberSlot {
    int FriendCode = 0;
    std::string Nickname;
    int Level = 0;
    int VipLevel = 0;
    int FaceIconId = 0;
    int GuildRank = 0; // 3 is the master
    int GuildPoint = 0;
    int GuildQuestId = 0; // the quest in which GuildQuestPoint was earned
    int GuildQuestPoint = 0;
    std::string LastUpdateTime;
    Date LastUpdateDateTime;
    DESCRIBED(GuildMemberSlot)
};

// Data of a guild. Each part is set only when the reply has it.
struct GuildSlot {
    std::optional<GuildOverview> m_GuildOverview;
    std::optional<std::vector<GuildMemberSlot>> m_GuildMemberList;
    std::optional<std::vector<std::shared_ptr<NetFriendInfo>>> m_GuildRequestList; // players who ask to join

    void ReadJsonResult(const Json& json);
};

struct GuildActivityStatus {
    std::string GuildQuestBonusEndTime;
    int GuildBattleFrontBonusCount = 0;
    std::string GuildBattleFrontBonusEndTime;

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildActivityStatus)
};

struct GuildBattleFrontSetting {
    int BattleFrontId = 0;
    std::string StartTime;
    std::string EndTime;
    std::vector<ResourceData> m_StageRewardEasy;
    std::vector<ResourceData> m_StageRewardNormal;
    std::vector<ResourceData> m_StageRewardHard;
    std::vector<ResourceData> m_DamageRankRewardOne;
    std::vector<ResourceData> m_DamageRankRewardTwo;
    std::vector<ResourceData> m_DamageRankRewardThree;

    GuildBattleFrontInfo* battleFrontInfo() const;
    // 1: open; 0: over; -1: not started. A missing start counts as long ago, a missing end as over.
    int IsEventOpen(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildBattleFrontSetting)
};
