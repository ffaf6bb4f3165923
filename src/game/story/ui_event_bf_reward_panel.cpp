/*
 * Fills a popup with the prizes for damage, page by page. SetupPanel picks the tiers for the best
 * battle or for the total, brings both into one common form and starts at the first page; Turn
 * moves the page index, and UpdatePage draws the rows from the tiers and that index.
 */
#include "game/story/ui_event_bf_reward_panel.h"

#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/UIText.h"

DESCRIBE(UIEventBFRewardPanel)
{
    FIELDS(m_BfRewardList, m_BfRewardScrollRect, m_RewardTitle, m_CurCountText, m_DescText, m_PageNum, m_PageObj);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress, Close);
}

void UIEventBFRewardPanel::SetupPanel(bool isMax)
{
    const auto event = state().SpecialEventStageData;
    m_IsHighDamage = isMax;
    // Emptied first, so that without an event no tiers of an earlier call remain and a single
    // empty page is shown.
    m_Tiers.clear();
    if (event)
        m_Tiers = isMax ? damageTiers(event->m_HighDamageRewardList, &HighDamageReward::HighDamage)
                        : damageTiers(event->m_AccDamageRewardList, &AccDamageReward::AccDamage);
    m_PageIndex = 0;
    // Rounds up: 23 tiers make (23 + 9) / 10 = 3 pages. No tiers would make 0, so one page is the
    // least.
    m_MaxPage = std::max(1, (int(m_Tiers.size()) + MAX_DISPLAY_SLOT_COUNT - 1) / MAX_DISPLAY_SLOT_COUNT);
    show(m_PageObj, m_MaxPage > 1);
    write(m_RewardTitle, say(isMax ? UIText::PRIZES_BEST_BATTLE : UIText::PRIZES_TOTAL_DAMAGE));
    write(m_DescText, say(isMax ? UIText::BEST_BATTLE_RULES : UIText::TOTAL_DAMAGE_RULES));
    UpdatePage();
}

void UIEventBFRewardPanel::UpdatePage()
{
    const auto first = m_Tiers.begin() + m_PageIndex * MAX_DISPLAY_SLOT_COUNT;
    // The last page may be short: with 23 tiers, page index 2 starts at 20 and takes min(10, 3) =
    // 3 rows.
    const auto end = first + std::min<ptrdiff_t>(MAX_DISPLAY_SLOT_COUNT, m_Tiers.end() - first);
    const auto goal = m_IsHighDamage ? UIText::GOAL_BATTLE_DAMAGE : UIText::GOAL_TOTAL_DAMAGE;
    m_BfRewardList->Fill<UIEventBFRewardSlot>(
        std::vector(first, end),
        [&](UIEventBFRewardSlot& row, const DamageTier& tier) { row.SetupSlot(say(goal, tier.damage), tier.prizes); });
    ScrollRectExtensions::ScrollToTop(*m_BfRewardScrollRect);
    write(m_CurCountText, m_IsHighDamage ? say(UIText::MY_BEST_DAMAGE, account().GetSpecialEventMaxDamage())
                                         : say(UIText::MY_TOTAL_DAMAGE, account().GetSpecialEventAccDamage()));
    write(m_PageNum, format("{0}/{1}", m_PageIndex + 1, m_MaxPage));
}

void UIEventBFRewardPanel::Turn(int way)
{
    // At either end the index stays, and the same page is drawn again.
    m_PageIndex = std::clamp(m_PageIndex + way, 0, m_MaxPage - 1);
    UpdatePage();
}

void UIEventBFRewardPanel::Close() { object().getAbove<UIPopupFadePanel>()->FadeOutPanel(); }
