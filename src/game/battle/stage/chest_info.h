#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/battle/units/hits/unit_hits.h"

class ItemOnFloor;
class SkillInfo;

struct ChestItem {
    std::string comment; // for the authors
    int probability = 0; // weight among all
    Ref<ItemOnFloor> itemOnFloorPrefab;
    Ref<SkillInfo> skillInfo;
    int skilllevel = 1;

    // False if none of it can be placed on the ground.
    bool dropAt(const Vector3& position) const;

    DESCRIBED(ChestItem)
};

// Possible contents with their weights.
class ChestInfo : public Component, public IDropList {
public:
    std::vector<ChestItem> chestItemList;
    int failProbability = 0; // weight of an empty chest

    const ChestItem* randomChestItem() const;
    void ExecuteChestInfo(Unit& fallen) override;

    DESCRIBED(ChestInfo, Component)
};
