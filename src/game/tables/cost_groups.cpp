/*
 * Looks up what a level or a refit costs, with a fixed answer for positions outside the tables.
 */
#include "game/tables/cost_groups.h"

#include "game/tables/item_info.h"

DESCRIBE(LevelUpCostGroup) { FIELDS(cashCostArray); }
DESCRIBE(PilotLevelUpCostGroup) {}

DESCRIBE(CharQualityMaterial)
{
    // The items are optional, as a refit may need fewer than four kinds.
    OPTIONAL_FIELDS(materialInfo1);
    FIELDS(reqQty1);
    OPTIONAL_FIELDS(materialInfo2);
    FIELDS(reqQty2);
    OPTIONAL_FIELDS(materialInfo3);
    FIELDS(reqQty3);
    OPTIONAL_FIELDS(materialInfo4);
    FIELDS(reqQty4, reqCash);
}

DESCRIBE(CharQualityMaterialGroup) { FIELDS(qualityMaterialCost); }

int entryAt(const std::vector<int>& entries, int place)
{
    return place >= 0 && size_t(place) < entries.size() ? entries[size_t(place)] : 0;
}

// Level 1 reads entry 0; level 0 or the last level falls outside and costs 0.
int LevelUpCostGroup::GetLevelUpCost(int currentLevel) const { return entryAt(cashCostArray, currentLevel - 1); }

// Null when no refit is left. The pointer leads into the vector, so it must not outlive it.
const CharQualityMaterial* CharQualityMaterialGroup::GetQualityUpgradeMaterialCost(int currentQuality) const
{
    return currentQuality >= 0 && size_t(currentQuality) < qualityMaterialCost.size()
               ? &qualityMaterialCost[size_t(currentQuality)]
               : nullptr;
}
