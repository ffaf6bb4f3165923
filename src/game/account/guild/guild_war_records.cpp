#include "game/account/guild/guild_war_records.h"

#include "engine/data/records.h"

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

void XServerGuildWarEventDetail::ReadJsonResult(const Json& json) { readRecord(json, *this); }

void XServerGuildWarPlayerDetail::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    if (const Json team = json["TeamDetail"]) m_TeamList = readTable<PvpTeamUnitSlot>(team);
}
