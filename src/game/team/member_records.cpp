/*
 * Links the table entries of members with the account's records. It looks up the record of an
 * entry, chooses a screen by whether the member is unlocked, and builds starting records. The
 * latter are separate values: making one adds nothing to the account, so they can stand in for a
 * member that the player doesn't have yet.
 */
#include "game/team/member_records.h"

#include "game/account/inventory_net.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

NetUnit recordOf(const CharInfo& unit) { return account().GetUnitInfo(unit.charInfoId); }
NetPilot recordOf(const PilotInfo& pilot) { return account().GetPilotInfo(pilot.pilotInfoId); }
NetShip recordOf(const ShipInfo& ship) { return account().GetShipInfo(ship.shipInfoId); }
NetCaptain recordOf(const ShipCaptainInfo& captain) { return account().GetShipCaptainInfo(captain.shipCaptainInfoId); }

static bool isThere(CharacterPanelType kind, int id)
{
    switch (kind) {
    case CharacterPanelType::Pilot: return isOwned(account().GetPilotInfo(id));
    case CharacterPanelType::Ship: return isOwned(account().GetShipInfo(id));
    case CharacterPanelType::ShipCaptain: return isOwned(account().GetShipCaptainInfo(id));
    // Every kind not named above is looked up as a unit, so a new kind with its own collection
    // needs a case here.
    default: return isOwned(account().GetUnitInfo(id));
    }
}

std::string screenOf(CharacterPanelType kind, int id)
{
    // Both endings follow the same base name, so a kind needs screens under both names.
    return nameOf(kind) + (isThere(kind, id) ? "Panel" : "UnlockPanel");
}

// Stars and quality come from the table, not from zero: a unit with an initStar of 3 begins with
// 3. Fields that aren't set here keep the defaults of the record.
NetUnitInfo fresh(const CharInfo& unit)
{
    NetUnitInfo record;
    record.CharInfoId = unit.charInfoId;
    record.Level = 1;
    record.Star = unit.initStar;
    record.Quality = unit.initQuality;
    return record;
}

// Pilots start with stars but no quality is set.
NetPilotInfo fresh(const PilotInfo& pilot)
{
    NetPilotInfo record;
    record.PilotInfoId = pilot.pilotInfoId;
    record.Level = 1;
    record.Star = pilot.initStar;
    return record;
}

// Ships are the reverse: a starting quality, but no stars.
NetShipInfo fresh(const ShipInfo& ship)
{
    NetShipInfo record;
    record.ShipInfoId = ship.shipInfoId;
    record.Level = 1;
    record.Quality = ship.initQuality;
    return record;
}
