/*
 * Looks up a unit, pilot or ship record by id through one shared template and gives its display
 * name, so a description can be written even when no record matches.
 */
#include "game/tables/units/passive_effect.h"

#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

template<class T>
static std::string nameOfRecord(int id)
{
    const T* info = StaticResManager::GetInfoByID<T>(id);
    return info ? info->DisplayName() : "???";
}

std::string nameOfUnit(int charInfoId) { return nameOfRecord<CharInfo>(charInfoId); }
std::string nameOfPilot(int pilotInfoId) { return nameOfRecord<PilotInfo>(pilotInfoId); }
std::string nameOfShip(int shipInfoId) { return nameOfRecord<ShipInfo>(shipInfoId); }
