#pragma once
#include "engine/data/date.h"
#include "game/account/battles/ranking_records.h"
#include "game/account/events/activity_records.h"
#include "game/account/server_clock.h"

// ---- bosses and stages that many players fight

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

    bool IsOn(Date serverTime) const; // start and end included
    // Start and end of the time slot that runs or comes next, which may be tomorrow's first. Nothing outside the
    // season.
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
    // Takes over newer values from the reply of a command, which has no list of bonus units.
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

// A boss that players of several servers fight.
struct XServerBossEventData {
    int Id = 0;
    std::string StartTime;
    std::string DieTime; // the boss is alive until then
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

    WindowState isEventOpen(Date serverTime) const;
    bool isBossDead(Date serverTime) const; // also true without a DieTime
    void ReadJsonResult(const Json& json);
    DESCRIBED(XServerBossEventData)
};

inline constexpr int COOP_PLAYS_A_DAY = 3;
int coopPlayPrice(int bought); // Pibo coins; each play that is bought on a day costs more than the one before

// A stage that players fight together in a room: when it is open, and the address of the server for rooms.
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

    WindowState isEventOpen(Date serverTime) const; // today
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

// The ranking of the guilds, and the score of the player's own.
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
