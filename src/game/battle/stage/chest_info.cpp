#include "game/battle/stage/chest_info.h"

#include "engine/math/random.h"
#include "game/battle/stage/item_on_floor.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(ChestItem)
{
    FIELDS(comment, probability, skilllevel);
    OPTIONAL_FIELDS(itemOnFloorPrefab, skillInfo);
}

DESCRIBE(ChestInfo)
{
    FIELDS(chestItemList, failProbability);
}

const ChestItem* ChestInfo::randomChestItem() const
{
    int total = failProbability;
    for (const ChestItem& item : chestItemList) total += item.probability;
    if (total <= 0) return nullptr;
    int drawn = chance().whole(0, total);
    for (const ChestItem& item : chestItemList)
        if ((drawn -= item.probability) < 0) return &item;
    return nullptr;
}
