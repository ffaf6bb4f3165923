#pragma once
#include "engine/data/date.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"

// ---- bosses whom everybody fights

struct BonusScoreUnitGroup {
    int CharInfoId = 0;
    int BonusScore = 0;
    DESCRIBED(BonusScoreUnitGroup)
};

// Hours of a day: "11:30" to "18:00".
struct WorldBossTimeSlot {
    std::string StartTime;
    std::string EndTime;
    DESCRIBED(WorldBossTimeSlot)
};

struct WorldBossSeasonDetail {
    int Id = 0;
    std::string StartTime;
    std::string EndTime;
    std::vector<BonusScoreUnitGroup> m_BonusScoreUnitList;
    std::vector<WorldBossTimeSlot> m_TimeSlotList;

    bool IsOn(Date serverTime) const; // both ends belong to it
    // Begin and end of the hours that run or come next, tomorrow's first ones at night; none outside the season.
    std::optional<std::pair<Date, Date>> NextHours(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(WorldBossSeasonDetail)
};

struct FactionWarDetailData {
    int Id = 0;
    std::string PrepareTime;
    std::string StartTime;
    std::string EndTime;
    int Joined = 0; // above 0 once the player has joined
    int StageIdA = 0;
    int StageIdB = 0;
    int RewardSent = 0;
    std::vector<BonusScoreUnitGroup> m_BonusScoreUnitList;
    std::string NextPrepareTime;

    void ReadJsonResult(const Json& json);
    // From the war as its screen has just heard of it; the machines with a bonus stay.
    template<class Detail>
    void UpdateData(const Detail& detail)
    {
        Id = detail.Id;
        PrepareTime = detail.PrepareTime, StartTime = detail.StartTime, EndTime = detail.EndTime;
        Joined = detail.Joined;
        StageIdA = detail.StageIdA, StageIdB = detail.StageIdB;
        RewardSent = detail.RewardSent;
        NextPrepareTime = detail.NextPrepareTime;
    }
    DESCRIBED(FactionWarDetailData)
};

// The boss of several servers together.
struct XServerBossEventData {
    int Id = 0;
    std::string StartTime;
    std::string DieTime; // until then it lives
    std::string EndTime;
    std::string Name;
    std::string DescText;
    int StageId = 0;
    std::vector<ResourceData> m_DropRewardList;
    std::vector<BonusUnitGroup> m_BonusUnitList;
    std::vector<AccDamageReward> m_AccDamageRewardList;
    std::vector<RankPrizeData> m_SoloRankRewardList;
    std::vector<RankPrizeData> m_GuildRankRewardList;
    int GuildRankOneModifier = 0;
    int GuildRankTwoModifier = 0;
    int GuildRankThreeModifier = 0;

    // 1: open; 0: over, or there is none; -1: still to come.
    int isEventOpen(Date serverTime) const;
    bool isBossDead(Date serverTime) const; // also without a time until which it lives
    void ReadJsonResult(const Json& json);
    DESCRIBED(XServerBossEventData)
};

// The stage that players fight together, the hours of the day for it, and the server of the rooms.
struct CoopBattleEventData {
    int Id = 0;
    int StageId = 0;
    std::string EventStartTime;
    std::string EventEndTime;
    std::string TodayStartTime;
    std::string TodayEndTime;
    std::string ImgUrl;
    Ref<Texture> Image;
    std::string ServerIP;
    int TCPPort = 0; // WebSocket
    int UDPPort = 0; // KCP
    std::vector<BonusUnitGroup> m_BonusUnitList;
    std::vector<PrizeDisplay> m_PrizeDisplayList;

    // 1: open today; 0: closed; -1: opens later.
    int isEventOpen(Date serverTime) const;
    void ReadJsonResult(const Json& json);
    DESCRIBED(CoopBattleEventData)
};

// ---- rankings of several servers; the first place is 0

struct XServerGuildRankingSlot {
    int ServerId = 0;
    int GuildId = 0;
    std::string Name;
    int Level = 0;
    int IconId = 0;
    int Rank = 0;
    int Score = 0;
    DESCRIBED(XServerGuildRankingSlot)
};

// The guilds, and what the player's own has done. Two pages show it.
struct GetXServerBossGuildRankResult {
    int GuildScore = 0;
    std::vector<XServerGuildRankingSlot> m_GuildRankList;
    DESCRIBED(GetXServerBossGuildRankResult)
};

struct XServerPlayerInternalRankingSlot {
    std::string Nickname;
    int VipLevel = 0;
    int Level = 0;
    int FaceIconId = 0;
    int Score = 0;
    int Rank = 0;
    int FriendCode = 0;
    DESCRIBED(XServerPlayerInternalRankingSlot)
};

struct XServerPlayerRankingSlot {
    int ServerId = 0;
    int PlayerId = 0;
    std::string Nickname;
    int VipLevel = 0;
    int Level = 0;
    int FaceIconId = 0;
    int GuildId = 0;
    std::string GuildName;
    int Rank = 0;
    int Score = 0;
    DESCRIBED(XServerPlayerRankingSlot)
};
