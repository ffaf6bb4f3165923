#pragma once
#include "engine/object/component.h"

class ItemInfo;

// What a list of costs or levels says about one step; 0 when it has no such step.
int entryAt(const std::vector<int>& entries, int place);

// Cash from level to level; many units point at one of these.
class LevelUpCostGroup : public Component {
public:
    std::vector<int> cashCostArray; // from level 1 to 2 first

    // 0 when there is no such step.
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
    std::vector<CharQualityMaterial> qualityMaterialCost; // by the quality that the unit has

    const CharQualityMaterial* GetQualityUpgradeMaterialCost(int currentQuality) const;

    DESCRIBED(CharQualityMaterialGroup, Component)
};
