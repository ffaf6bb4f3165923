/*
 * Looks a record up by its number in the static tables and gives its display name, or three
 * question marks if the lookup returns null; one template serves all three kinds of record.
 */
#include "game/core/tables/passive_effect.h"

#include "game/core/tables/pilot_info.h"
#include "game/core/tables/ship_info.h"
#include "game/core/tables/static_res_manager.h"
#include "game/core/tables/unit_info.h"

template<class T>
static std::string nameOfRecord(int id)
{
    const T* info = StaticResManager::GetInfoByID<T>(id);
    return info ? info->DisplayName() : "???";
}

std::string nameOfUnit(int charInfoId) { return nameOfRecord<CharInfo>(charInfoId); }
std::string nameOfPilot(int pilotInfoId) { return nameOfRecord<PilotInfo>(pilotInfoId); }
std::string nameOfShip(int shipInfoId) { return nameOfRecord<ShipInfo>(shipInfoId); }
