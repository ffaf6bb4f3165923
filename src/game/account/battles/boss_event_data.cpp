/*
 * Reads boss seasons, faction wars and coop stages from the server's JSON and answers questions
 * about their times. Single values go through readRecord, lists through readRows from tables that
 * have names of their own. Times stay text in the records and are turned into dates at each
 * question, with the server's time passed in by the caller.
 */
#include "game/account/battles/boss_event_data.h"

#include "engine/render/texture.h"
#include "game/account/packed_records.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"

DESCRIBE(BonusScoreUnitGroup) { FIELDS(CharInfoId, BonusScore); }
DESCRIBE(WorldBossTimeSlot) { FIELDS(StartTime, EndTime); }
DESCRIBE(WorldBossSeasonDetail) { FIELDS(Id, StartTime, EndTime); }
DESCRIBE(FactionWarDetailData)
{
    FIELDS(Id, PrepareTime, StartTime, EndTime, Joined, StageIdA, StageIdB, RewardSent, NextPrepareTime);
}
// The lists are not among these fields, since ReadJsonResult fills them from tables with other
// names: m_DropRewardList comes from "DropRewardDetail".
DESCRIBE(XServerBossEventData)
{
    FIELDS(Id, StartTime, DieTime, EndTime, Name, DescText, StageId, GuildRankOneModifier, GuildRankTwoModifier,
           GuildRankThreeModifier);
}
DESCRIBE(XServerGuildRankingSlot) { FIELDS(ServerId, GuildId, Name, Level, IconId, Rank, Score); }
DESCRIBE(GetXServerBossGuildRankResult) { FIELDS(GuildScore); }
DESCRIBE(XServerPlayerInternalRankingSlot) { FIELDS(Nickname, VipLevel, Level, FaceIconId, Score, Rank, FriendCode); }
DESCRIBE(XServerPlayerRankingSlot)
{
    FIELDS(ServerId, PlayerId, Nickname, VipLevel, Level, FaceIconId, GuildId, GuildName, Rank, Score);
}

void WorldBossSeasonDetail::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BonusScoreUnitGroup"], m_BonusScoreUnitList);
}

bool WorldBossSeasonDetail::IsOn(Date serverTime) const
{
    return dateOrPast(StartTime) <= serverTime && serverTime <= dateOrPast(EndTime);
}

std::optional<std::pair<Date, Date>> WorldBossSeasonDetail::NextHours(Date serverTime) const
{
    if (!IsOn(serverTime)) return {};
    // The slots give hours of one day, in any order; those that are over come again tomorrow.
    std::optional<std::pair<Date, Date>> next;
    for (const WorldBossTimeSlot& slot : m_TimeSlotList) {
        std::pair hours(dateOrPast(slot.StartTime), dateOrPast(slot.EndTime));
        // With slots 11:30 to 18:00 and 20:00 to 22:00, at 19:00 the first moves to tomorrow and
        // today's 20:00 wins. At 23:00 both move, and tomorrow's 11:30 comes first. A slot that
        // ends exactly now counts as over.
        if (hours.second <= serverTime) hours = {hours.first + Span::ofDays(1), hours.second + Span::ofDays(1)};
        // Pairs compare by start and then by end, so the earliest start wins in whatever order the
        // slots come. A slot whose end is not ahead even after the move by a day is left out.
        if (hours.second > serverTime && (!next || hours < *next)) next = hours;
    }
    return next;
}

void FactionWarDetailData::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BonusScoreUnitGroup"], m_BonusScoreUnitList);
}

WindowState XServerBossEventData::isEventOpen(Date serverTime) const
{
    return windowState(StartTime, EndTime, serverTime);
}

bool XServerBossEventData::isBossDead(Date serverTime) const
{
    // The boss counts as dead from the very moment of DieTime on, and also when the text cannot be
    // read as a date.
    const std::optional<Date> death = readServerDate(DieTime);
    return !death || *death <= serverTime;
}

void XServerBossEventData::ReadJsonResult(const Json& json)
{
    // The single values are split between two objects of the reply, so both are read into this one
    // record. A part that is missing is skipped.
    for (const char* part : {"EventInfo", "EventDetail"})
        if (const Json member = json[part]) readRecord(member, *this);
    readRows(json["DropRewardDetail"], m_DropRewardList);
    readRows(json["BonusUnitGroup"], m_BonusUnitList);
    readRows(json["AccDamageRewardGroup"], m_AccDamageRewardList);
    // Only an array replaces the bands; when the table is missing or is something else, the
    // earlier list stays.
    const auto readBands = [](const Json& table, std::vector<RankPrizeData>& bands) {
        if (table.isArray()) bands = RankPrizeRawDataToRankPrizeData(readTable<RankPrizeRawData>(table));
    };
    readBands(json["SoloRankRewardGroup"], m_SoloRankRewardList);
    readBands(json["GuildRankRewardGroup"], m_GuildRankRewardList);
}

DESCRIBE(CoopBattleEventData)
{
    FIELDS(Id, StageId, EventStartTime, EventEndTime, TodayStartTime, TodayEndTime, ImgUrl, ServerIP, TCPPort, UDPPort);
}

// The price grows by the same step each time: with 0 bought it is once the constant, with 2 bought
// three times.
int coopPlayPrice(int bought) { return (bought + 1) * GameConfig::PIBO_TO_COOPBATTLE_ENERGY_COST; }

WindowState CoopBattleEventData::isEventOpen(Date serverTime) const
{
    // Today's hours alone decide; EventStartTime and EventEndTime are not looked at.
    return windowState(TodayStartTime, TodayEndTime, serverTime);
}

void CoopBattleEventData::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BonusUnitGroup"], m_BonusUnitList);
    readRows(json["PrizeDisplay"], m_PrizeDisplayList);
}
