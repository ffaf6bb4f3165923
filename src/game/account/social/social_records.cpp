/*
 * Describes the fields of the social records and fills them from JSON. For a player the plain
 * fields come first; then the party's ids are matched with the units and pilots sent beside them.
 * Battle points and the order of players are computed from these seats on each call, so nothing
 * has to be refreshed. The ReadFromJson methods here raise infoUpdated last, so that its handlers
 * see the finished record.
 */
#include "game/account/social/social_records.h"

#include "game/account/packed_records.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/roster/party_records.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"

#include <algorithm>

DESCRIBE(NetFriendInfo) { FIELDS(FriendCode, Nickname, VipLevel, Level, FaceIconId, RankExp, GuildId, GuildName); }
DESCRIBE(NetRankInfo) { FIELDS(Rank, Score); }
DESCRIBE(NetGuildInviteInfo)
{
    FIELDS(Id, Name, Level, IconId, MemberCount, MemberMaxCount, Desc, RecruitSetting, RecruitLimitLevel,
           RecruitLimitBattlePoint);
}
DESCRIBE(NetGuildRankInfo) { FIELDS(Rank, Score); }
DESCRIBE(NetGuildSupplyInfo)
{
    FIELDS(SupplyTypeId, SupplyResource, CharInfoIdA, CharInfoIdB, CharInfoIdC, ArriveTime, Received);
}
DESCRIBE(NetMailInfo)
{
    FIELDS(Id, DescNameId, DescContent, ResourceType, ResourceId, Qty, Level, Star, Quality, CreateOn);
}

// ---- friends

template<class T>
static std::shared_ptr<T> findById(const std::vector<std::shared_ptr<T>>& records, int id)
{
    // A linear search where the first match wins. The list must hold no null entries, as the
    // records are dereferenced.
    const auto found =
        std::ranges::find_if(records, [&](const std::shared_ptr<T>& record) { return record->ObjectId() == id; });
    return found == records.end() ? nullptr : *found;
}

void NetFriendInfo::ReadFromJson(const Json& jsonObj)
{
    // The fields may lie at the top level or under PlayerInfo. PlayerInfo is read second, so it
    // wins where both give a value.
    for (const Json& part : {jsonObj, jsonObj["PlayerInfo"]})
        if (part) readRecord(part, recordType(), this);

    // Without PlayerPartyInfo the party of an earlier read stays as it was.
    if (const Json seats = jsonObj["PlayerPartyInfo"]) {
        const auto units = readShared<NetUnitInfo>(jsonObj["PlayerUnitInfo"]);
        const auto pilots = readShared<NetPilotInfo>(jsonObj["PlayerPilotInfo"]);
        NetPartyInfo party;
        readRecord(seats, party);
        // An empty seat does not clear the earlier unit or pilot.
        const auto seat = [&](int unitId, std::shared_ptr<NetUnitInfo>& unit, int pilotId,
                              std::shared_ptr<NetPilotInfo>& pilot) {
            // A positive id that is not in the list does clear the seat, because findById then
            // returns null.
            if (unitId > 0) unit = findById(units, unitId);
            if (pilotId > 0) pilot = findById(pilots, pilotId);
        };
        seat(party.LeaderCharInfoId, LeaderUnit, party.LeaderPilotInfoId, LeaderPilot);
        seat(party.MemberOneCharInfoId, MemberOneUnit, party.MemberOnePilotInfoId, MemberOnePilot);
        seat(party.MemberTwoCharInfoId, MemberTwoUnit, party.MemberTwoPilotInfoId, MemberTwoPilot);
    }
    // Without a time in the JSON the earlier one is kept.
    if (const Json time = jsonObj["LastUpdateTime"]) LastUpdateTime = dateOrPast(time.text());
    infoUpdated.raiseGuarded();
}

int NetFriendInfo::RankTitle() const { return GameConfig::GetPlayerTitleRank(RankExp); }

static int strength(const std::shared_ptr<NetUnitInfo>& unit, const std::shared_ptr<NetPilotInfo>& pilot)
{
    // A seat without a unit counts 0, even if it has a pilot; a unit without a pilot is asked with
    // null.
    return unit ? unit->GetBattlePoint(pilot.get()) : 0;
}

int NetFriendInfo::GetLeaderBattlePoint() const { return strength(LeaderUnit, LeaderPilot); }
int NetFriendInfo::GetMemberOneBattlePoint() const { return strength(MemberOneUnit, MemberOnePilot); }
int NetFriendInfo::GetMemberTwoBattlePoint() const { return strength(MemberTwoUnit, MemberTwoPilot); }

int NetFriendInfo::CompareTo(const NetFriendInfo& y) const
{
    const auto sum = [](const NetFriendInfo& player) {
        return player.GetLeaderBattlePoint() + player.GetMemberOneBattlePoint() + player.GetMemberTwoBattlePoint();
    };
    const int mine = sum(*this), other = sum(y);
    // The greater sum comes first: 500 + 300 + 200 = 1000 against 900 gives -1.
    if (mine != other) return mine > other ? -1 : 1;
    // Equal sums fall back to the smaller friend code; the last comparison yields 1 or 0, and 0 is
    // left for equal codes.
    return FriendCode < y.FriendCode ? -1 : FriendCode > y.FriendCode;
}

// ---- rankings and guilds

void NetRankInfo::ReadFromJson(const Json& jsonObj)
{
    // Does not go through NetFriendInfo::ReadFromJson, so the party seats and LastUpdateTime are
    // not touched here.
    for (const Json& part : {jsonObj, jsonObj["PlayerInfo"], jsonObj["RankInfo"]})
        if (part) readRecord(part, *this);
    infoUpdated.raiseGuarded();
}

void NetGuildRankInfo::ReadFromJson(const Json& jsonObj)
{
    for (const Json& part : {jsonObj, jsonObj["RankInfo"]})
        if (part) readRecord(part, *this);
    infoUpdated.raiseGuarded();
}

void NetGuildInviteInfo::ReadJsonResult(const Json& json) { readRecord(json, recordType(), this); }

GuildSupplyInfo* NetGuildSupplyInfo::guildSupplyInfo() const
{
    return StaticResManager::GetInfoByID<GuildSupplyInfo>(SupplyTypeId);
}
