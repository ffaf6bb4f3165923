/*
 * Describes the fields of the slim resource and reward records, and widens a slim resource to a
 * ResourceData whose Level, Star and Quality stay 0.
 */
#include "game/tables/resource_data_slim.h"

#include "game/account/resource_data.h"

DESCRIBE(ResourceDataSlim) { FIELDS(ResourceType, ResourceId, Qty); }

DESCRIBE(ResourceDataSlimReqVip) { FIELDS(ReqVipLevel); }

DESCRIBE(RewardItemData) { FIELDS(resourceType, resourceId, qty); }

DESCRIBE(RewardItemRec) { FIELDS(displayOnUI, isExtraDropItem); }

ResourceData ResourceDataSlim::ConvertToRD(const ResourceDataSlim& slimData)
{
    return ResourceData::of(slimData.ResourceType, slimData.ResourceId, slimData.Qty);
}
