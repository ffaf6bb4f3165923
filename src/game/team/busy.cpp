/*
 * Works out which members are taken, by the purpose of the team. Each function picks a record
 * group of the account, a test for the records that count and the id fields to read; one shared
 * scan then collects the ids. Nothing is kept between calls, so the result is as current as the
 * account's records.
 */
#include "game/team/busy.h"

#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/ui/widgets/ui_face_icon.h"

// The fields are pointers to members, so the same scan serves records with one id and with three.
// Ids of 0 or less are left out, and an id found twice is listed twice. A trip with units 1005, 0
// and 1012 adds 1005 and 1012.
template<class Record, class IsAway>
static std::vector<int> namedBy(const NetObjectGroup<Record>& group, IsAway isAway,
                                std::initializer_list<int Record::*> fields)
{
    std::vector<int> ids;
    for (const auto& record : group.GetNetObjectList())
        for (const auto field : fields)
            if (isAway(*record) && (*record).*field > 0) ids.push_back((*record).*field);
    return ids;
}

static std::vector<int> onTrips(std::initializer_list<int NetExpeditionInfo::*> fields)
{
    return namedBy(
        account().expeditionHistoryGroup, [](const auto& trip) { return trip.Progress == NetExpeditionInfo::OUT; },
        fields);
}

static constexpr auto IS_TIRED = [](const auto& day) { return isTired(day.DayPlayCount, day.DayResetCount); };

std::vector<int> busyUnits(SelectGridPanelType kind)
{
    switch (kind) {
    case SelectGridPanelType::Resources:
        // Received alone decides: a run holds its units for as long as it is 0.
        return namedBy(
            account().guildSupplyInfoGroup, [](const auto& run) { return run.Received == 0; },
            {&NetGuildSupplyInfo::CharInfoIdA, &NetGuildSupplyInfo::CharInfoIdB, &NetGuildSupplyInfo::CharInfoIdC});
    case SelectGridPanelType::Expedition:
    case SelectGridPanelType::ExpeditionAttack:
        return onTrips(
            {&NetExpeditionInfo::CharInfoIdA, &NetExpeditionInfo::CharInfoIdB, &NetExpeditionInfo::CharInfoIdC});
    case SelectGridPanelType::Challenge:
        return namedBy(account().challengeUnitGroup, IS_TIRED, {&NetChallengeUnitInfo::CharInfoId});
    default: return {};
    }
}

std::vector<int> busyPilots(SelectGridPanelType kind)
{
    switch (kind) {
    case SelectGridPanelType::Expedition:
    case SelectGridPanelType::ExpeditionAttack:
        return onTrips(
            {&NetExpeditionInfo::PilotInfoIdA, &NetExpeditionInfo::PilotInfoIdB, &NetExpeditionInfo::PilotInfoIdC});
    case SelectGridPanelType::Challenge:
        return namedBy(account().challengePilotGroup, IS_TIRED, {&NetChallengePilotInfo::PilotInfoId});
    // Resources ends up here too, so a supply run blocks units but no pilots.
    default: return {};
    }
}

std::vector<int> busyHelpers() { return onTrips({&NetExpeditionInfo::HelperFriendCode}); }
