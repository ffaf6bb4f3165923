#pragma once
#include "engine/event/event.h"
#include "game/account/roster/party_records.h"

#include <memory>

struct NetPilotInfo;
struct NetUnitInfo;

// What all screens do with a party: seat machines and pilots, and tell the server.

// The leader's, then those of both members.
struct PartySeat {
    int NetPartyInfo::*unit;
    int NetPartyInfo::*pilot;
};
inline constexpr std::array<PartySeat, 3> PARTY_SEATS{{
    {&NetPartyInfo::LeaderCharInfoId, &NetPartyInfo::LeaderPilotInfoId},
    {&NetPartyInfo::MemberOneCharInfoId, &NetPartyInfo::MemberOnePilotInfoId},
    {&NetPartyInfo::MemberTwoCharInfoId, &NetPartyInfo::MemberTwoPilotInfoId},
}};

// -1 if it has no seat.
int seatOfUnit(const NetPartyInfo& party, int unitId);
int seatOfPilot(const NetPartyInfo& party, int pilotId);
void clearSeat(NetPartyInfo& party, int seat);
// Fills an empty leader's seat with the next member, or else the player's first machine. True when it was empty.
bool fillLeader(NetPartyInfo& party);

// The player's machines, the strongest first.
std::vector<std::shared_ptr<NetUnitInfo>> unitsByStrength();
std::vector<std::shared_ptr<NetUnitInfo>> unitsForDuels(); // rarity decides between equals
std::vector<std::shared_ptr<NetPilotInfo>> pilotsByStrength();
bool isTrainedWith(const NetPilotInfo& pilot, int unitId);
// The strongest pilot without a seat, if possible one who has trained with the machine; 0 when all are taken.
int bestPilotFor(const NetPartyInfo& party, int unitId);
// The three strongest machines, with their best pilots.
void seatTheBest(NetPartyInfo& party);

// Edits a copy and puts it in the place of the party; it goes to the server with `uploadParty`.
void replaceParty(const std::shared_ptr<NetPartyInfo>& edited);
// Sends the party to the server. It may be an edited copy, which the account gets when the server accepts it. If the
// server refuses, the player is told, and the party stays dirty so that it is sent again.
void uploadParty(const std::shared_ptr<NetPartyInfo>& party, Callback<> accepted = {});
