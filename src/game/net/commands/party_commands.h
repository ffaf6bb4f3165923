#pragma once
#include "game/net/http_command.h"

// The player's parties, and which of them goes into battle.

struct PartyGroupResult {
    std::string Result;
    WIRE(PartyGroupResult, void, Result)
};
REQUEST(PartyGroupData, PartyGroupId, LeaderCharInfoId, MemberOneCharInfoId, MemberTwoCharInfoId, LeaderPilotInfoId,
        MemberOnePilotInfoId, MemberTwoPilotInfoId);
struct CmdSetPartyGroup : HttpCommandBase<"PartyGroup", "setPartyGroup", PartyGroupData, PartyGroupResult> {};
REQUEST(SwitchPartyGroupData, PartyGroupId);
struct CmdSwitchPartyGroup : HttpCommandBase<"PartyGroup", "switchPartyGroup", SwitchPartyGroupData, PartyGroupResult> {
};

// The party that fights from now on; with a server, once that agrees.
void UpdateBattlePartyGroup(int partyGroupIndex);
