#pragma once
#include "engine/data/json.h"
#include "engine/reflect/type.h"

#include <span>

// The quest and the battle front of a guild, and its log.

struct GuildQuestRewardSlot {
    int GroupId = 0;
    int ReqQuestPoint = 0; // points of the whole guild
    // Up to five prizes. An empty type means no prize.
    std::string ResourceType1, ResourceType2, ResourceType3, ResourceType4, ResourceType5;
    int ResourceId1 = 0, ResourceId2 = 0, ResourceId3 = 0, ResourceId4 = 0, ResourceId5 = 0;
    int Qty1 = 0, Qty2 = 0, Qty3 = 0, Qty4 = 0, Qty5 = 0;
    DESCRIBED(GuildQuestRewardSlot)
};
struct GuildQuestSetting {
    int Id = 0;
    std::string StartTime;
    std::string EndTime;
    int GuildQuestPoint = 0;
    std::vector<GuildQuestRewardSlot> m_RewardList; // sorted by ReqQuestPoint

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildQuestSetting)
};

inline constexpr int FRONT_BOSSES_OF_PATH = 3;
// Whether a boss can be fought: the first of each path always, others once the boss before them is beaten, on their own
// path or on the next harder one. `health` is in per cent: easy, normal, hard.
bool isFrontBossOpen(std::span<const int> health, int boss);
inline constexpr int FRONT_RESET_PRICE = 8000; // guild resources for raising all bosses again

struct GuildBattleFrontMemberRecord {
    int MemberFriendCode = 0;
    int DamageDeal = 0;
    DESCRIBED(GuildBattleFrontMemberRecord)
};
struct GuildBattleFrontUnitHistory {
    int CharInfoId = 0;
    int ResCount = 0; // how often it was revived
    int IsDead = 0;
    DESCRIBED(GuildBattleFrontUnitHistory)
};
struct GuildBattleFrontOverviewRecord {
    std::vector<int> BossHPDisplay = std::vector<int>(9); // per cent
    std::vector<GuildBattleFrontMemberRecord> m_GuildDamageRecord;

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildBattleFrontOverviewRecord)
};
struct GuildBattleFrontSingleBossRecord {
    int BossHPDisplay = 0;
    std::vector<GuildBattleFrontMemberRecord> m_BossDamageRecord;
    std::vector<GuildBattleFrontUnitHistory> m_PlayerUnitHistory;

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildBattleFrontSingleBossRecord)
};

struct GuildLogRawData {
    enum class LogType {
        NONE,
        MEMBER_RANK_UP,
        MEMBER_RANK_DOWN,
        MEMBER_JOIN,
        MEMBER_KICK,
        MASTER_CHANGE,
        MEMBER_LEAVE,
        MASTER_DEFER,
        LEVEL_UP,
        DETAIL_EDIT,
        QUEST_BONUS_START_RES,
        QUEST_BONUS_START_PIBO,
        GBF_BONUS_START_RES,
        GBF_BONUS_START_PIBO,
        XSERVER_RECOVER_RES, // TargetGuildRank is an amount here
        XSERVER_GUILD_WAR_APPLY,
    };
    int LogTypeIndex = 0; // a LogType; its text has the same number
    std::string Time;
    int GuildRank = 0;
    std::string PlayerName;
    int TargetGuildRank = 0;
    std::string TargetName;

    std::string LogMessage() const;
    static const std::string& GuildRankToText(int rank);
    bool operator<(const GuildLogRawData& other) const; // the earliest first
    DESCRIBED(GuildLogRawData)
};
