/*
 * Reads a guild, its members, its join requests and its battle front from server replies, and
 * tells whether a guild event is ahead, open or over. Dates arrive as strings and are kept that
 * way, except the founding date, which is also parsed once on reading. The front passes its own
 * start and end to the shared window check, so front and quest follow the same rule.
 */
#include "game/account/guild/guild_records.h"

#include "game/account/packed_records.h"
#include "game/account/server_clock.h"
#include "game/account/social/social_records.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"

DESCRIBE(GuildOverview)
{
    FIELDS(Id, Name, Level, IconId, MemberCount, MemberMaxCount, Desc, GuildResource, RecruitSetting, RecruitLimitLevel,
           RecruitLimitBattlePoint, Createon);
}
DESCRIBE(GuildMemberSlot)
{
    FIELDS(FriendCode, Nickname, Level, VipLevel, FaceIconId, GuildRank, GuildPoint, GuildQuestId, GuildQuestPoint,
           LastUpdateTime);
}
DESCRIBE(GuildActivityStatus)
{
    FIELDS(GuildQuestBonusEndTime, GuildBattleFrontBonusCount, GuildBattleFrontBonusEndTime);
}
DESCRIBE(GuildBattleFrontSetting) { FIELDS(BattleFrontId, StartTime, EndTime); }

void GuildOverview::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    // Derived from Createon, so it has to follow readRecord.
    CreateDateTime = dateOrPast(Createon);
}

// Starts from an empty slot, so a part that this reply lacks ends up unset instead of keeping the
// value of an earlier reply.
void GuildSlot::ReadJsonResult(const Json& json)
{
    *this = {};
    if (const Json overview = json["GuildOverview"]) m_GuildOverview.emplace().ReadJsonResult(overview);
    if (const Json members = json["GuildMemberList"]) m_GuildMemberList = readTable<GuildMemberSlot>(members);
    if (const Json requests = json["GuildRequestList"]) {
        // The optional must hold a list before the loop can append to it through the arrow
        // operator.
        m_GuildRequestList.emplace();
        for (const Json& request : requests)
            m_GuildRequestList->emplace_back(std::make_shared<NetFriendInfo>())->ReadFromJson(request);
    }
}

void GuildActivityStatus::ReadJsonResult(const Json& json) { readRecord(json, *this); }

void GuildBattleFrontSetting::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    // Pairs each key with a reference to its member, so that assigning to list in the loop fills
    // the member itself.
    const std::pair<const char*, std::vector<ResourceData>&> lists[] = {
        {"StageRewardEasy", m_StageRewardEasy},         {"StageRewardNormal", m_StageRewardNormal},
        {"StageRewardHard", m_StageRewardHard},         {"DamageRankRewardOne", m_DamageRankRewardOne},
        {"DamageRankRewardTwo", m_DamageRankRewardTwo}, {"DamageRankRewardThree", m_DamageRankRewardThree},
    };
    // Unlike in GuildSlot, a list missing from the reply keeps the rows it had.
    for (const auto& [name, list] : lists)
        if (const Json rows = json[name]) list = readTable<ResourceData>(rows);
}

GuildBattleFrontInfo* GuildBattleFrontSetting::battleFrontInfo() const
{
    return StaticResManager::GetInfoByID<GuildBattleFrontInfo>(BattleFrontId);
}

WindowState guildEventState(const std::string& startTime, const std::string& endTime, Date serverTime)
{
    // The start is inclusive and the end exclusive. With a window from 10:00 to 12:00, 9:59 is
    // ahead, 10:00 is open and 12:00 is over.
    if (dateOrPast(startTime) > serverTime) return WINDOW_AHEAD;
    return dateOrPast(endTime) > serverTime ? WINDOW_OPEN : WINDOW_OVER;
}

WindowState GuildBattleFrontSetting::IsEventOpen(Date serverTime) const
{
    return guildEventState(StartTime, EndTime, serverTime);
}
