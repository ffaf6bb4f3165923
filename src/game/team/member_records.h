#pragma once
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/core/config/character_kinds.h"

// Records of the four collections.
using NetUnit = std::shared_ptr<NetUnitInfo>;
using NetPilot = std::shared_ptr<NetPilotInfo>;
using NetShip = std::shared_ptr<NetShipInfo>;
using NetCaptain = std::shared_ptr<NetShipCaptainInfo>;

// The account's record of a member: null, or one that only counts shards, or the complete one.
NetUnit recordOf(const CharInfo& unit);
NetPilot recordOf(const PilotInfo& pilot);
NetShip recordOf(const ShipInfo& ship);
NetCaptain recordOf(const ShipCaptainInfo& captain);
template<class Record>
bool isOwned(const std::shared_ptr<Record>& record)
{
    return record && record->isUnlocked();
}
// The name of the screen for a member: there are different ones for those that the player has and those he doesn't.
std::string screenOf(CharacterPanelType kind, int id);

// Records as they are when the player gets the member.
NetUnitInfo fresh(const CharInfo& unit);
NetPilotInfo fresh(const PilotInfo& pilot);
NetShipInfo fresh(const ShipInfo& ship);
