/*
 * Fills two popups of the world boss screen from data that the caller hands in: the best players
 * of the season, and the rewards. Neither popup keeps the data or asks the server for it; a new
 * call simply fills the lists again.
 */
#include "game/rivals/ui_world_boss_popups.h"

#include "game/net/commands/ranking_commands.h"
#include "game/people/ui_world_boss_rank_slot.h"
#include "game/prizes/ui_ranking_reward_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

DESCRIBE(UIWorldBossSeasonHeroPanel) { FIELDS(m_DisplayRankingSlot, m_Nobody); }
DESCRIBE(UIWorldBossRankRewardPanel)
{
    FIELDS(m_RankingRewardList, m_LuckDropItemIconList, m_LastHitItemIconList, m_SeasonRewardItemIconList);
}

void UIWorldBossSeasonHeroPanel::ReloadDisplay(const NetObjectGroup<NetRankInfo>& heroes)
{
    const auto places = inOrder(heroes);
    m_DisplayRankingSlot->Fill<UIWorldBossRankSlot>(
        places, [](UIWorldBossRankSlot& row, const auto& place) { row.SetupSlot(*place); });
    show(m_Nobody, places.empty());
}

void UIWorldBossRankRewardPanel::SetupRewardPanel(const std::vector<RankPrizeData>& prizes, const Rewards& luckDrops,
                                                  const Rewards& lastHit, const Rewards& seasonRewards)
{
    m_RankingRewardList->Fill<UIRankingRewardSlot>(
        prizes, [](UIRankingRewardSlot& row, const RankPrizeData& prize) { row.SetupSlot(prize, 0); });
    // Pairs the address of each list with that of its rewards, so that no vector is copied and one
    // loop body serves all three.
    for (const auto& [list, rewards] : {std::pair(&m_LuckDropItemIconList, &luckDrops),
                                        {&m_LastHitItemIconList, &lastHit},
                                        {&m_SeasonRewardItemIconList, &seasonRewards}})
        (*list)->Fill<UIInvItemSlot>(
            *rewards, [](UIInvItemSlot& slot, const ResourceData& reward) { slot.SetItemInfo(&reward, true); });
}
