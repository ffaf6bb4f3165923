#pragma once
#include "engine/data/json.h"
#include "engine/reflect/type.h"

// What the members of a guild do together: the quest, the battle front, and the log of it all.

struct GuildQuestRewardSlot {
    int GroupId = 0;
    int ReqQuestPoint = 0; // of the whole guild
    // Up to five things; one without a type is none.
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
    std::vector<GuildQuestRewardSlot> m_RewardList; // the easiest first

    void ReadJsonResult(const Json& json);
    DESCRIBED(GuildQuestSetting)
};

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
    int LogTypeIndex = 0; // its text
    std::string Time;
    int GuildRank = 0;
    std::string PlayerName;
    int TargetGuildRank = 0;
    std::string TargetName;
    DESCRIBED(GuildLogRawData)
};
