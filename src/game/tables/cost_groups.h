#pragma once
#include "engine/object/component.h"

class ItemInfo;

// The entry at this position, or 0 if there is none.
int entryAt(const std::vector<int>& entries, int place);

// What each level costs in cash. Many units share one of these.
class LevelUpCostGroup : public Component {
public:
    std::vector<int> cashCostArray; // from level 1 to 2 first

    // 0 at the last level.
    int GetLevelUpCost(int currentLevel) const;

    DESCRIBED(LevelUpCostGroup, Component)
};

// The same for pilots.
class PilotLevelUpCostGroup : public LevelUpCostGroup {
    DESCRIBED(PilotLevelUpCostGroup, LevelUpCostGroup)
};

// One refit: up to four kinds of stock, and cash.
struct CharQualityMaterial {
    Ref<ItemInfo> materialInfo1;
    int reqQty1 = 0;
    Ref<ItemInfo> materialInfo2;
    int reqQty2 = 0;
    Ref<ItemInfo> materialInfo3;
    int reqQty3 = 0;
    Ref<ItemInfo> materialInfo4;
    int reqQty4 = 0;
    int reqCash = 0;

    DESCRIBED(CharQualityMaterial)
};

class CharQualityMaterialGroup : public Component {
public:
    std::vector<CharQualityMaterial> qualityMaterialCost; // for each refit: the first is from quality 0 to 1

    const CharQualityMaterial* GetQualityUpgradeMaterialCost(int currentQuality) const;

    DESCRIBED(CharQualityMaterialGroup, Component)
};
