#include "game/battle/hud/battle_end_panel.h"

#include "engine/object/scene_object.h"
#include "game/battle/hud/reward_cells.h"
#include "game/battle/modes/battle_manager.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

DESCRIBE(BattleEndPanel) { OPTIONAL_FIELDS(m_ItemPrefab, m_RewardItemGroup); }

void BattleEndPanel::created()
{
    if (BattleManager* battle = BattleManager::I()) {
        battle->battleWinEvent.add(this, &BattleEndPanel::StartWinningAnimation);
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

void BattleEndPanel::addListed()
{
    const StageInfo* stage = state().battleStageInfo.get();
    if (GameConfig::EnableOnlineMode || !stage) return;
    for (const RewardItemRec& reward : stage->rewardRandomItems)
        if (reward.displayOnUI)
            addRewardCell(*m_ItemPrefab, *m_RewardItemGroup,
                          ResourceData::of(reward.resourceType, reward.resourceId, reward.qty));
}
