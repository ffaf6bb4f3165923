#include "game/account/guild/guild_activity_records.h"

#include "game/account/packed_records.h"

DESCRIBE(GuildQuestRewardSlot)
{
    FIELDS(GroupId, ReqQuestPoint, ResourceType1, ResourceId1, Qty1, ResourceType2, ResourceId2, Qty2, ResourceType3,
           ResourceId3, Qty3, ResourceType4, ResourceId4, Qty4, ResourceType5, ResourceId5, Qty5);
}
DESCRIBE(GuildQuestSetting) { FIELDS(Id, StartTime, EndTime, GuildQuestPoint); }
DESCRIBE(GuildBattleFrontMemberRecord) { FIELDS(MemberFriendCode, DamageDeal); }
DESCRIBE(GuildBattleFrontUnitHistory) { FIELDS(CharInfoId, ResCount, IsDead); }
DESCRIBE(GuildBattleFrontOverviewRecord) { FIELDS(BossHPDisplay); }
DESCRIBE(GuildBattleFrontSingleBossRecord) { FIELDS(BossHPDisplay); }
DESCRIBE(GuildLogRawData) { FIELDS(LogTypeIndex, Time, GuildRank, PlayerName, TargetGuildRank, TargetName); }

void GuildQuestSetting::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["GuildQuestRewardList"], m_RewardList);
    std::stable_sort(
        m_RewardList.begin(), m_RewardList.end(),
        [](const GuildQuestRewardSlot& a, const GuildQuestRewardSlot& b) { return a.ReqQuestPoint < b.ReqQuestPoint; });
}

void GuildBattleFrontOverviewRecord::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["GuildDamageRecord"], m_GuildDamageRecord);
}

void GuildBattleFrontSingleBossRecord::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BossDamageRecord"], m_BossDamageRecord);
    readRows(json["PlayerUnitHistory"], m_PlayerUnitHistory);
}
