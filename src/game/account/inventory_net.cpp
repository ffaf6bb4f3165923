#include "game/account/inventory_net.h"

#include "engine/object/single.h"
#include "game/core/tables/ship_captain_info.h"
#include "game/core/tables/static_res_manager.h"

DESCRIBE(InventoryNet) {}

InventoryNet* InventoryNet::I()
{
    if (Single<InventoryNet>::everMade()) return Single<InventoryNet>::live();
    return Single<InventoryNet>::make("InventoryNet");
}

void InventoryNet::created() { Single<InventoryNet>::claim(this); }
void InventoryNet::destroyed() { Single<InventoryNet>::release(this); }

ShipCaptainInfo* NetShipCaptainInfo::shipCaptainInfo() const
{
    return StaticResManager::GetInfoByID<ShipCaptainInfo>(ShipCaptainInfoId);
}
