/*
 * Rewards the first player's unit that touches the item: runs the prize skill on it, leaves a copy
 * of unlockPrefab and removes the item.
 */
#include "game/battle/stage/item_on_floor.h"

#include "engine/animation/clip_player.h"
#include "game/battle/units/unit.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(ItemOnFloor) { OPTIONAL_FIELDS(unlockPrefab, PrizeSkillInfo, PrizeSkilllevel); }

void ItemOnFloor::contactBegan(const Contact& contact)
{
    constexpr float WHOLE_SKILL = 5;
    constexpr double GONE_AFTER = 0.1;
    Unit* taker = claimed ? nullptr : Unit::getUnit(contact.other);
    if (!taker || !taker->isPlayer()) return;
    // Set before the skill runs, since the item stays for another 0.1 and further contacts must
    // not pay again.
    claimed = true;
    if (PrizeSkillInfo)
        taker->executeSkillEvent(PrizeSkillInfo.get(), PrizeSkilllevel, PrizeSkillInfo->getEventInfo(), false, 0,
                                 WHOLE_SKILL);
    if (unlockPrefab) SceneObject::copy(*unlockPrefab, object().position(), object().rotation());
    if (auto* player = get<ClipPlayer>()) player->play();
    object().destroy(GONE_AFTER);
}
