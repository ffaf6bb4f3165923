/*
 * Builds the starting record of a unit, pilot or ship from its table entry, at level 1. Units take
 * star and quality from the entry, pilots only the star, ships only the quality; other fields keep
 * their defaults.
 */
#include "game/roster/member_records.h"

#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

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
