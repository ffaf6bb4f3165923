/*
 * Decides what a fallen unit leaves behind and puts it on the ground. ExecuteChestInfo either
 * places a chest, which keeps this table and draws from it when opened, or draws at once and drops
 * the item where the unit fell. Both ways share the weighted draw in randomChestItem and the
 * placing in dropAt.
 */
#include "game/battle/stage/chest_info.h"

#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/stage/chest.h"
#include "game/battle/stage/item_on_floor.h"
#include "game/battle/units/unit.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(ChestItem)
{
    FIELDS(comment, probability, skilllevel);
    OPTIONAL_FIELDS(itemOnFloorPrefab, skillInfo);
}

DESCRIBE(ChestInfo) { FIELDS(chestItemList, failProbability); }

// It faces the camera's direction.
bool ChestItem::dropAt(const Vector3& position) const
{
    if (!itemOnFloorPrefab) return false;
    const Quaternion facing = Vector3B::EulerYQuaternion(BattleCameraController::heading());
    ItemOnFloor& dropped = SceneObject::copy(*itemOnFloorPrefab, position, facing);
    dropped.PrizeSkillInfo = skillInfo;
    dropped.PrizeSkilllevel = skilllevel;
    return true;
}

// Draws by weight, walking the list and subtracting until the number falls below zero. With
// weights 3 and 5 and a failProbability of 2, the total is 10: a draw of 4 becomes 1, then -4, and
// gives the second item, while 8 becomes 5, then 0, and gives none.
const ChestItem* ChestInfo::randomChestItem() const
{
    int total = failProbability;
    for (const ChestItem& item : chestItemList) total += item.probability;
    // An empty or weightless table has nothing to draw from.
    if (total <= 0) return nullptr;
    int drawn = chance().whole(0, total);
    for (const ChestItem& item : chestItemList)
        if ((drawn -= item.probability) < 0) return &item;
    return nullptr;
}

void ChestInfo::ExecuteChestInfo(Unit& fallen)
{
    const Vector3 place = fallen.object().position();
    if (fallen.chestPrefab) {
        constexpr float ABOVE_GROUND = 0.1f;
        const Quaternion facing = Vector3B::EulerYQuaternion(BattleCameraController::heading());
        SceneObject& chest = SceneObject::copy(*fallen.chestPrefab, place + UP * ABOVE_GROUND, facing);
        // The prefab needs its Chest on the root object. Nothing is drawn yet.
        return chest.get<Chest>()->init(*this);
    }
    const ChestItem* item = randomChestItem();
    // An item without a floor prefab can't be picked up, so its skill is played on the fallen unit
    // instead.
    if (item && !item->dropAt(place) && item->skillInfo)
        fallen.PlaySkillEventSequence(*item->skillInfo, item->skilllevel);
}
