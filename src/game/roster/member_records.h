/*
 * Gives short names to shared pointers to the four kinds of records, and declares how a starting
 * record is made from a table entry.
 */
#pragma once
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"

// Who stands in the four collections.
using NetUnit = std::shared_ptr<NetUnitInfo>;
using NetPilot = std::shared_ptr<NetPilotInfo>;
using NetShip = std::shared_ptr<NetShipInfo>;
using NetCaptain = std::shared_ptr<NetShipCaptainInfo>;

// As they come.
NetUnitInfo fresh(const CharInfo& unit);
NetPilotInfo fresh(const PilotInfo& pilot);
NetShipInfo fresh(const ShipInfo& ship);
