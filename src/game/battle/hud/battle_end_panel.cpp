/*
 * Shows a mode's end panel once the battle event fires. created subscribes and hides the panel;
 * the event runs fill, and a true result switches the object on before play. Reward cells are
 * copies of one prefab placed in the reward group.
 */
#include "game/battle/hud/battle_end_panel.h"

#include "engine/object/scene_object.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config.h"
#include "game/ui/widgets/long_press_btn_function.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

DESCRIBE(BattleEndPanel) { OPTIONAL_FIELDS(m_ItemPrefab, m_RewardItemGroup); }

void BattleEndPanel::created()
{
    if (BattleManager* battle = BattleManager::I()) {
        battle->battleWinEvent.add(this, &BattleEndPanel::StartWinningAnimation);
        // Defeat leads to the same handler as victory, so fill and play must cope with both
        // outcomes where comesAfterDefeat is true.
        if (comesAfterDefeat()) battle->battleLoseEvent.add(this, &BattleEndPanel::StartWinningAnimation);
    }
    object().setOn(false);
}

void BattleEndPanel::StartWinningAnimation()
{
    if (!fill()) return;
    object().setOn(true);
    play();
}

void BattleEndPanel::addRewards(const ClientBattleResult& record)
{
    for (const ResourceData& reward : record.rewardData) addRewardCell(*m_ItemPrefab, *m_RewardItemGroup, reward);
}

void BattleEndPanel::addSample()
{
    constexpr int ITEM = 3001;
    if (!GameConfig::EnableOnlineMode)
        addRewardCell(*m_ItemPrefab, *m_RewardItemGroup, ResourceData::of(ResourceDataEnum::ITEM, ITEM, 1));
}

void addRewardCell(const UIResourceItemSlot& prefab, SceneObject& group, const ResourceData& reward,
                   bool isDoubleReward, float boxDelay)
{
    UIResourceItemSlot& cell = SceneObject::copy(prefab, group);
    // The copy is switched on explicitly, so the prefab itself may stay off in the layout.
    cell.object().setOn(true);
    if (auto* press = cell.object().getFirstBelow<LongPressBtnFunction>()) press->m_UIType = ItemSlotUIType::Battle;
    cell.SetInfoByResource(reward, false, false, false, false, isDoubleReward, boxDelay);
}
