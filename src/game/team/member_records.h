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

// What the account knows of somebody: nothing, his shards, or all of him.
NetUnit recordOf(const CharInfo& unit);
NetPilot recordOf(const PilotInfo& pilot);
NetShip recordOf(const ShipInfo& ship);
NetCaptain recordOf(const ShipCaptainInfo& captain);
template<class Record>
bool isOwned(const std::shared_ptr<Record>& record)
{
    return record && record->isUnlocked();
}
// Where one looks at somebody; who is not there yet has a screen that tells the way to him.
std::string screenOf(CharacterPanelType kind, int id);

// As they are when the player gets them.
NetUnitInfo fresh(const CharInfo& unit);
NetPilotInfo fresh(const PilotInfo& pilot);
NetShipInfo fresh(const ShipInfo& ship);
