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

    // False when nothing of it can lie on a floor.
    bool dropAt(const Vector3& position) const;

    DESCRIBED(ChestItem)
};

// What can be won, each by its weight.
class ChestInfo : public Component, public IDropList {
public:
    std::vector<ChestItem> chestItemList;
    int failProbability = 0; // the weight of nothing

    const ChestItem* randomChestItem() const;
    void ExecuteChestInfo(Unit& fallen) override;

    DESCRIBED(ChestInfo, Component)
};
