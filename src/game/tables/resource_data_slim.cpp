/*
 * Names the fields of the resource amounts; the derived records list only what they add to their
 * base.
 */
#include "game/tables/resource_data_slim.h"

DESCRIBE(ResourceDataSlim) { FIELDS(ResourceType, ResourceId, Qty); }

DESCRIBE(ResourceDataSlimReqVip) { FIELDS(ReqVipLevel); }

DESCRIBE(RewardItemData) { FIELDS(resourceType, resourceId, qty); }

DESCRIBE(RewardItemRec) { FIELDS(displayOnUI, isExtraDropItem); }
