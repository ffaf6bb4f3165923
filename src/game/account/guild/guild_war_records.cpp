/*
 * Reads the records of the war between servers, prices a sign-up and works out the current phase
 * from four dates. The phase is computed anew from the given server time on each call, so nothing
 * has to be updated when a date passes.
 */
#include "game/account/guild/guild_war_records.h"

#include "engine/data/records.h"
#include "game/account/server_clock.h"

DESCRIBE(XServerGuildWarEventDetail)
{
    FIELDS(Id, PlanetGroupId, ApplyStartTime, ApplyEndTime, WarStartTime, WarEndTime);
}
DESCRIBE(XServerGuildWarPlanet) { FIELDS(Id, Rank, MinBattlePoint, MaxBattlePoint, RewardGroupId); }
DESCRIBE(XServerGuildWarRewardGroup) { FIELDS(RewardGroupId); }
DESCRIBE(XServerGuildWarGuildDetail)
{
    FIELDS(ApplyCount, PlanetId, ServerId, GuildId, Name, Level, IconId, GuildBattlePoint, GuildMemberCount,
           LastModifyTime, Rank, Score);
}
DESCRIBE(XServerGuildWarPlayerDetail)
{
    FIELDS(PlayerId, PlayerFriendCode, PlayerName, PlayerLevel, PlayerGuildId, PlayerServerId);
}
DESCRIBE(XServerGuildWarPlayerSimpleInfo) { FIELDS(PlayerId, GuildId, GuildName, PlanetId, ServerId, PlayerName); }
DESCRIBE(XServerGuildWarBattleLog)
{
    FIELDS(PlanetId, AttackerGuildName, AttackerPlayerName, DefenderGuildName, DefenderPlayerName, Result);
}

int warFee(int applyCount)
{
    constexpr int FEES[] = {0, 100, 1000, 5000, 10000};
    // Counts past the table pay its last fee: 2 gives 1000, while 4 and 7 both give 10000. A
    // negative count becomes huge as size_t and also ends there.
    return FEES[std::min(size_t(applyCount), std::size(FEES) - 1)];
}

void XServerGuildWarEventDetail::ReadJsonResult(const Json& json) { readRecord(json, *this); }

int XServerGuildWarEventDetail::GetEventState(Date serverDateTime) const
{
    // Relies on the order of GuildWarPhase: next names the phase that ends at the date being
    // looked at. The first date still ahead decides, so between ApplyEndTime and WarStartTime the
    // result is WAR_DRAWING_LOTS. If none is ahead, it stays WAR_OVER.
    int phase = WAR_OVER, next = WAR_ANNOUNCED;
    for (const std::string* end : {&ApplyStartTime, &ApplyEndTime, &WarStartTime, &WarEndTime}) {
        const std::optional<Date> date = readServerDate(*end);
        if (!date) return NO_WAR;
        // The loop goes on after a match, because an unreadable later date must still give NO_WAR.
        if (phase == WAR_OVER && serverDateTime < *date) phase = next;
        ++next;
    }
    return phase;
}

void XServerGuildWarPlayerDetail::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    // Without TeamDetail in the reply, the team read before stays.
    if (const Json team = json["TeamDetail"]) m_TeamList = readTable<PvpTeamUnitSlot>(team);
}
