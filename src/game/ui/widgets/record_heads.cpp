/*
 * Finds the picture of a resource by choosing the table that fits its kind and looking up the id
 * there. Shards share the case of what they belong to.
 */
#include "game/ui/widgets/record_heads.h"

#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// Info needs a headIconRef. The result points into the table's own record and is null for an
// unknown id.
template<class Info>
static const DynLoadedInlineTexture2D* headOf(int id)
{
    const Info* info = StaticResManager::GetInfoByID<Info>(id);
    return info ? &info->headIconRef : nullptr;
}

const DynLoadedInlineTexture2D* headOf(ResourceDataEnum kind, int id)
{
    switch (kind) {
    case ResourceDataEnum::CHAR:
    case ResourceDataEnum::CHAR_SHARD: return headOf<CharInfo>(id);
    case ResourceDataEnum::PILOT:
    case ResourceDataEnum::PILOT_SHARD: return headOf<PilotInfo>(id);
    case ResourceDataEnum::SHIP: return headOf<ShipInfo>(id);
    case ResourceDataEnum::SHIP_CAPTAIN:
    case ResourceDataEnum::CAP_SHARD: return headOf<ShipCaptainInfo>(id);
    // An item's picture is its iconTextureRef, so the template above, which reads headIconRef,
    // does not serve here.
    case ResourceDataEnum::ITEM: {
        const ItemInfo* item = StaticResManager::GetInfoByID<ItemInfo>(id);
        return item ? &item->iconTextureRef : nullptr;
    }
    default: return nullptr;
    }
}
