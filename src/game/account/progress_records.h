#pragma once
#include "game/account/net_object.h"
#include "game/tables/resource_data_slim.h"

class ChapterInfo;
class CharInfo;
class CharUnionInfo;
class DailyMissionInfo;
class ExpeditionInfo;
class ItemInfo;
class MainMissionInfo;
class NewbieDailyMissionInfo;
class PilotInfo;
class StageInfo;

// The player's progress. The key of a record is the id of its static record, which stageInfo() and the like return.

struct NetItemInfo : NetObject {
    int ItemInfoId = 0;
    int Qty = 0;

    int ObjectId() const override { return ItemInfoId; }
    ItemInfo* itemInfo() const;

    DESCRIBED(NetItemInfo)
};

struct NetChapterInfo : NetObject {
    int ChapterId = 0;
    int NormalRewardFlag = 0; // a bit for each of the three boxes, set when claimed
    int HardRewardFlag = 0;

    int ObjectId() const override { return ChapterId; }
    ChapterInfo* chapterInfo() const;
    // Whether the box is not claimed yet. Does not check whether there are enough stars.
    bool CanGetReward(int hardMode, int rewardIndex) const;

    DESCRIBED(NetChapterInfo)
};

struct NetStageInfo : NetObject {
    int StageId = 0;
    int StarOne = 0; // above 0: earned
    int StarTwo = 0;
    int StarThree = 0;
    int PlayCount = 0;
    int WinCount = 0;
    int HardModeDayPlayCount = 0;
    int HardModeDayResetCount = 0;
    int ActHardModeDayWinCount = 0;
    int ActNormalModeDayWinCount = 0;

    int ObjectId() const override { return StageId; }
    StageInfo* stageInfo() const;
    std::array<bool, 3> Stars() const { return {StarOne > 0, StarTwo > 0, StarThree > 0}; }
    int StarCount() const { return int(std::ranges::count(Stars(), true)); }

    DESCRIBED(NetStageInfo)
};

// ---- challenges, which limit how often a stage, a unit or a pilot may fight in a day

struct NetChallengeMissionInfo : NetObject {
    int StageId = 0;
    int PlayCount = 0;
    int WinCount = 0;
    int StarOne = 0;
    int StarTwo = 0;
    int StarThree = 0;
    int DayPlayCount = 0;
    int DayResetCount = 0;
    int DayWinCount = 0;
    int DayPlayRemainCount = 0;

    int ObjectId() const override { return StageId; }
    StageInfo* stageInfo() const;
    std::array<bool, 3> Stars() const { return {StarOne > 0, StarTwo > 0, StarThree > 0}; }
    int StarCount() const { return int(std::ranges::count(Stars(), true)); }

    DESCRIBED(NetChallengeMissionInfo)
};

struct NetChallengeUnitInfo : NetObject {
    int CharInfoId = 0;
    int DayPlayCount = 0;
    int DayResetCount = 0;

    int ObjectId() const override { return CharInfoId; }
    CharInfo* charInfo() const;

    DESCRIBED(NetChallengeUnitInfo)
};

struct NetChallengePilotInfo : NetObject {
    int PilotInfoId = 0;
    int DayPlayCount = 0;
    int DayResetCount = 0;

    int ObjectId() const override { return PilotInfoId; }
    PilotInfo* pilotInfo() const;

    DESCRIBED(NetChallengePilotInfo)
};

struct NetChallengeChestInfo : NetObject {
    int chestIndex = 0;
    std::string ResourceType;
    int ResourceId = 0;
    int Qty = 0;

    int ObjectId() const override { return chestIndex; }
    ResourceDataEnum GetTypeEnum() const;

    DESCRIBED(NetChallengeChestInfo)
};

struct NetChallengeDropInfo : NetObject {
    int Id = 0;
    int EventStageId = 0;
    std::string ResourceType;
    int ResourceId = 0;
    int Qty = 0;

    int ObjectId() const override { return Id; }
    ResourceDataEnum GetTypeEnum() const;

    DESCRIBED(NetChallengeDropInfo)
};

// ---- missions

struct NetMainMissionInfo : NetObject {
    int MissionGroupId = 0;
    int Progress = 0;

    int ObjectId() const override { return MissionGroupId; }
    MainMissionInfo* mainMissionInfo() const;

    DESCRIBED(NetMainMissionInfo)
};

struct NetDailyMissionInfo : NetObject {
    int MissionId = 0;
    int CurCount = 0;
    int Rewarded = 0; // above 0: claimed

    int ObjectId() const override { return MissionId; }
    DailyMissionInfo* dailyMissionInfo() const;

    DESCRIBED(NetDailyMissionInfo)
};

struct NetNewbieDailyMissionInfo : NetObject {
    int MissionId = 0;
    int CurCount = 0;
    int Rewarded = 0;

    int ObjectId() const override { return MissionId; }
    NewbieDailyMissionInfo* newbieDailyMissionInfo() const;

    DESCRIBED(NetNewbieDailyMissionInfo)
};

struct NetOldHandReturnMissionInfo : NetObject {
    int MissionId = 0;
    int CurCount = 0;
    int Rewarded = 0;

    int ObjectId() const override { return MissionId; }

    DESCRIBED(NetOldHandReturnMissionInfo)
};

// One line of the list of main missions.
struct MissionSlotData {
    Ref<MainMissionInfo> m_MainInfo;
    int m_SubInfoIndex = 0; // index of the step
    int m_FinishCount = 0;

    bool isClear() const;
};

struct NetExpeditionInfo : NetObject {
    int ExpeditionId = 0;
    int CharInfoIdA = 0;
    int CharInfoIdB = 0;
    int CharInfoIdC = 0;
    int PilotInfoIdA = 0;
    int PilotInfoIdB = 0;
    int PilotInfoIdC = 0;
    std::string ArriveTime; // when the units are back
    int BattlePoint = 0;
    int HelperFriendCode = 0;
    enum Stage { READY, OUT, DONE }; // out until the player takes what the team brings, done until the next day
    int Progress = READY;
    int Robbed = 0;

    int ObjectId() const override { return ExpeditionId; }
    ExpeditionInfo* expeditionInfo() const;

    DESCRIBED(NetExpeditionInfo)
};

// A union of units and pilots, and the star that all its members have reached.
struct UnlockFriendPowerData {
    Ref<CharUnionInfo> charUnionInfo;
    int unlockLevel = 0;
};
