/*
 * Seats units and pilots in a party, ranks them by strength and sends the result to the server.
 * Seats are reached through the table of member pointers, so the leader and both members share the
 * same code, and an id of 0 means an empty place. Rankings are built anew from the account on each
 * call. An edited party is marked dirty when it replaces the old one or is sent, and the mark is
 * removed once the upload succeeds.
 */
#include "game/team/party.h"

#include "game/account/inventory_net.h"
#include "game/net/commands/party_commands.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/team/unlocked_by.h"

// ---- seats

static int seatWith(const NetPartyInfo& party, int NetPartyInfo::*PartySeat::*field, int id)
{
    // An id of 0 is never searched for; otherwise it would match the first empty seat instead of
    // giving -1.
    for (size_t seat = 0; id && seat < PARTY_SEATS.size(); ++seat)
        if (party.*(PARTY_SEATS[seat].*field) == id) return int(seat);
    return -1;
}

int seatOfUnit(const NetPartyInfo& party, int unitId) { return seatWith(party, &PartySeat::unit, unitId); }
int seatOfPilot(const NetPartyInfo& party, int pilotId) { return seatWith(party, &PartySeat::pilot, pilotId); }

void clearSeat(NetPartyInfo& party, int seat)
{
    party.*PARTY_SEATS[size_t(seat)].unit = 0;
    party.*PARTY_SEATS[size_t(seat)].pilot = 0;
}

bool fillLeader(NetPartyInfo& party)
{
    if (party.LeaderCharInfoId) return false;
    // The first member goes before the second. Units 0, 1007 and 1003 become 1007, 0 and 1003, and
    // the pilot of 1007 moves along.
    for (int seat : {1, 2}) {
        const auto& [unit, pilot] = PARTY_SEATS[size_t(seat)];
        if (!(party.*unit)) continue;
        party.LeaderCharInfoId = party.*unit;
        party.LeaderPilotInfoId = party.*pilot;
        // Must come after both copies, because it sets the very fields they read to 0.
        clearSeat(party, seat);
        return true;
    }
    // Reached when all three seats lack a unit. Only the unit is set here, and the pilot's field
    // stays as it was. If nothing is unlocked the seat remains empty although the result is true,
    // so true doesn't promise a leader.
    const auto& units = account().unitGroup.GetNetObjectList();
    const auto first = std::find_if(units.begin(), units.end(), [](const auto& unit) { return unit->isUnlocked(); });
    if (first != units.end()) party.LeaderCharInfoId = (*first)->CharInfoId;
    return true;
}

// ---- who is best

std::vector<std::shared_ptr<NetUnitInfo>> unitsByStrength()
{
    // Earlier values decide first, and later ones only between equals. The id is negated so that
    // the lower one wins a full tie: 1003 comes before 1007. This keeps the order the same from
    // call to call.
    return unlockedBy(account().unitGroup, [](const NetUnitInfo& unit) {
        return std::array{unit.GetBattlePoint(), unit.Quality, unit.Star, -unit.CharInfoId};
    });
}

std::vector<std::shared_ptr<NetUnitInfo>> unitsForDuels()
{
    return unlockedBy(account().unitGroup, [](const NetUnitInfo& unit) {
        // A unit without a table entry counts as rarity 0 instead of being left out.
        const int rare = unit.charInfo() ? int(unit.charInfo()->rare) : 0;
        return std::array{unit.GetBattlePoint(), rare, unit.Quality, unit.Star, unit.Level, -unit.CharInfoId};
    });
}

std::vector<std::shared_ptr<NetPilotInfo>> pilotsByStrength()
{
    return unlockedBy(account().pilotGroup, [](const NetPilotInfo& pilot) {
        const PilotInfo* info = pilot.pilotInfo();
        return std::array{pilot.GetBattlePoint(), info ? info->rareForDrawEgg : 0, pilot.Star, pilot.Level,
                          -pilot.PilotInfoId};
    });
}

bool isTrainedWith(const NetPilotInfo& pilot, int unitId)
{
    const PilotInfo* info = pilot.pilotInfo();
    // A pilot without a table entry counts as untrained, and skills without a target unit are
    // passed over.
    return info &&
           std::any_of(info->skilledInfo.begin(), info->skilledInfo.end(), [unitId](const PilotSkilledInfo& skilled) {
               return skilled.targetChar && skilled.targetChar->charInfoId == unitId;
           });
}

int bestPilotFor(const NetPartyInfo& party, int unitId)
{
    const auto pilots = pilotsByStrength();
    // The first pass accepts only trained pilots, the second anyone. A free trained pilot with 700
    // battle points is therefore chosen before an untrained one with 900.
    for (const bool onlyTrained : {true, false})
        for (const auto& pilot : pilots) {
            if (onlyTrained && !isTrainedWith(*pilot, unitId)) continue;
            if (seatOfPilot(party, pilot->PilotInfoId) < 0) return pilot->PilotInfoId;
        }
    return 0;
}

void seatTheBest(NetPartyInfo& party)
{
    const auto units = unitsByStrength();
    // All seats are emptied before any is filled, because bestPilotFor passes over pilots who
    // still have a seat, and the old ones would be missing from the choice.
    for (size_t seat = 0; seat < PARTY_SEATS.size(); ++seat) clearSeat(party, int(seat));
    // With fewer than three units the remaining seats stay empty.
    for (size_t seat = 0; seat < std::min(units.size(), PARTY_SEATS.size()); ++seat) {
        party.*PARTY_SEATS[seat].unit = units[seat]->CharInfoId;
        // Written at once, so that the search for the next seat sees this pilot as taken.
        party.*PARTY_SEATS[seat].pilot = bestPilotFor(party, units[seat]->CharInfoId);
    }
}

// ---- keeping

void replaceParty(const std::shared_ptr<NetPartyInfo>& edited)
{
    edited->IsDirty = true;
    account().partyGroup.UpdateNetObject(edited);
}

void uploadParty(const std::shared_ptr<NetPartyInfo>& party, Callback<> accepted)
{
    party->IsDirty = true;
    // `before` is the account's record at the time of sending. replaceParty puts another object in
    // its place, so a different pointer on arrival shows that a newer edit exists, which this
    // older one must not overwrite. `accepted` is called in either case.
    const auto store = [party, accepted, before = account().GetPartyInfo(party->PartyGroupId)] {
        party->IsDirty = false;
        // If the party was changed again meanwhile, that change is sent by itself.
        if (account().GetPartyInfo(party->PartyGroupId) == before) account().partyGroup.UpdateNetObject(party);
        accepted();
    };
    const auto set = std::make_shared<CmdSetPartyGroup>();
    // The ids are copied into the command now, so later changes to `party` don't alter what this
    // request holds.
    PartyGroupData& data = set->Data();
    data.PartyGroupId = party->PartyGroupId;
    data.LeaderCharInfoId = party->LeaderCharInfoId;
    data.MemberOneCharInfoId = party->MemberOneCharInfoId;
    data.MemberTwoCharInfoId = party->MemberTwoCharInfoId;
    data.LeaderPilotInfoId = party->LeaderPilotInfoId;
    data.MemberOnePilotInfoId = party->MemberOnePilotInfoId;
    data.MemberTwoPilotInfoId = party->MemberTwoPilotInfoId;
    HttpCommandExecuter::ExcuteCmd(set, store, tellRefusal, store);
}
