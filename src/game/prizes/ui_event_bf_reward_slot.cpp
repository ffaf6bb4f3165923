/*
 * Fills the row of one damage tier: the goal as text, and one item slot for each prize, made by
 * the row list.
 */
#include "game/prizes/ui_event_bf_reward_slot.h"

#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(UIEventBFRewardSlot) { FIELDS(m_RewardText, m_ItemIconList); }

void UIEventBFRewardSlot::SetupSlot(const std::string& goal, const std::vector<ResourceData>& prizes)
{
    write(m_RewardText, goal);
    m_ItemIconList->Fill<UIInvItemSlot>(
        prizes, [](UIInvItemSlot& slot, const ResourceData& prize) { slot.SetItemInfo(&prize, true); });
}
