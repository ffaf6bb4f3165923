#pragma once
#include "engine/data/date.h"
#include "engine/data/json.h"
#include "game/account/resource_data.h"
#include "game/account/server_clock.h"

#include <memory>
#include <optional>

class GuildBattleFrontInfo;
struct NetFriendInfo;

inline constexpr int GUILD_PRICE = 500; // Pibo coins for founding one

struct GuildOverview {
    int Id = 0;
    std::string Name;
    int Level = 0;
    int IconId = 0; // id of a unit, whose head is the emblem
    int MemberCount = 0;
    int MemberMaxCount = 0;
    std::string Desc;
    int GuildResource = 0;
    enum Recruiting { ASKS, TAKES_ALL, TAKES_NOBODY }; // when somebody wants to join
    int RecruitSetting = ASKS;
    int RecruitLimitLevel = 0;
    int RecruitLimitBattlePoint = 0;
    std::string Createon;
    Date CreateDateTime;

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildOverview)
};

struct GuildMemberSlot {
    int FriendCode = 0;
    std::string Nickname;
    int Level = 0;
    int VipLevel = 0;
    int FaceIconId = 0;
    int GuildRank = 0; // see GameConfig::GUILD_MASTER_RANK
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

// Of the front and the quest. A missing start counts as long ago, a missing end as over.
WindowState guildEventState(const std::string& startTime, const std::string& endTime, Date serverTime);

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
    WindowState IsEventOpen(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildBattleFrontSetting)
};
