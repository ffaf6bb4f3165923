#pragma once
#include "engine/data/date.h"
#include "engine/data/json.h"
#include "game/account/net_object.h"
#include "game/account/resource_data.h"
#include "game/account/roster/party_records.h"

// The war in which guilds of several servers fight for moons, which the server calls planets.

// The phase of the war. NO_WAR also when one of its dates is unreadable.
enum GuildWarPhase { NO_WAR = -1, WAR_OVER, WAR_ANNOUNCED, WAR_SIGN_UP, WAR_DRAWING_LOTS, WAR_ON };

inline constexpr int WAR_MEMBERS = 9;  // that a guild needs to sign up
inline constexpr int WAR_ATTACKS = 10; // in one war, for each player
// Pibo coins for signing up when the guild has done so `applyCount` times: each change to another moon costs more.
int warFee(int applyCount);

struct XServerGuildWarEventDetail {
    int Id = 0;
    int PlanetGroupId = 0;
    std::string ApplyStartTime;
    std::string ApplyEndTime;
    std::string WarStartTime;
    std::string WarEndTime;

    void ReadJsonResult(const Json& json);
    // A GuildWarPhase.
    int GetEventState(Date serverDateTime) const;
    DESCRIBED(XServerGuildWarEventDetail)
};

struct XServerGuildWarPlanet {
    int Id = 0;
    int Rank = 1;
    int MinBattlePoint = 0;
    int MaxBattlePoint = 0;
    int RewardGroupId = 0;
    DESCRIBED(XServerGuildWarPlanet)
};

struct XServerGuildWarRewardGroup {
    int RewardGroupId = 0;
    std::vector<ResourceData> RewardList;
    DESCRIBED(XServerGuildWarRewardGroup)
};

struct XServerGuildWarGuildDetail : NetObject {
    int ApplyCount = 0;
    int PlanetId = 0;
    int ServerId = 0;
    int GuildId = 0;
    std::string Name;
    int Level = 0;
    int IconId = 0;
    int GuildBattlePoint = 0;
    int GuildMemberCount = 0;
    int LastModifyTime = 0;
    int Rank = 0;
    int Score = 0;

    int ObjectId() const override { return GuildId; }
    DESCRIBED(XServerGuildWarGuildDetail)
};

struct XServerGuildWarPlayerDetail {
    int PlayerId = 0;
    int PlayerFriendCode = 0;
    std::string PlayerName;
    int PlayerLevel = 0;
    int PlayerGuildId = 0;
    int PlayerServerId = 0;
    std::vector<PvpTeamUnitSlot> m_TeamList;

    void ReadJsonResult(const Json& json);
    DESCRIBED(XServerGuildWarPlayerDetail)
};

struct XServerGuildWarPlayerSimpleInfo {
    int PlayerId = 0;
    int GuildId = 0;
    std::string GuildName;
    int PlanetId = 0;
    int ServerId = 0;
    std::string PlayerName;
    DESCRIBED(XServerGuildWarPlayerSimpleInfo)
};

struct XServerGuildWarBattleLog {
    int PlanetId = 0;
    std::string AttackerGuildName;
    std::string AttackerPlayerName;
    std::string DefenderGuildName;
    std::string DefenderPlayerName;
    int Result = 0;
    DESCRIBED(XServerGuildWarBattleLog)
};
