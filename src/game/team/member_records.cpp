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

NetUnitInfo fresh(const CharInfo& unit)
{
    NetUnitInfo record;
    record.CharInfoId = unit.charInfoId;
    record.Level = 1;
    record.Star = unit.initStar;
    record.Quality = unit.initQuality;
    return record;
}

NetPilotInfo fresh(const PilotInfo& pilot)
{
    NetPilotInfo record;
    record.PilotInfoId = pilot.pilotInfoId;
    record.Level = 1;
    record.Star = pilot.initStar;
    return record;
}

NetShipInfo fresh(const ShipInfo& ship)
{
    NetShipInfo record;
    record.ShipInfoId = ship.shipInfoId;
    record.Level = 1;
    record.Quality = ship.initQuality;
    return record;
}
