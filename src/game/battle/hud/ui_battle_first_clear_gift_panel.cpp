/*
 * Shows the gift in one or two steps and then hands over to the victory. ShowPanel stores the
 * rewards and either goes straight to ShowGroup1 or first fills the bar in Group2Animation. From
 * the bar, OnGroup2CloseBtnPressed leads to the gift, and OnCloseBtnPressed raises battleWinEvent
 * and switches the panel off.
 */
#include "game/battle/hud/ui_battle_first_clear_gift_panel.h"

#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_manager.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_shard_bar.h"

DESCRIBE(UIBattleFirstClearGiftPanel)
{
    FIELDS(m_Group1, m_ItemSlotPrefab, m_ItemPos, m_Group2, m_ShardBar);
    OPERATIONS(OnCloseBtnPressed, OnGroup2CloseBtnPressed);
}

void UIBattleFirstClearGiftPanel::created()
{
    // A lesson takes the same way out as the button, so battleWinEvent is raised here too.
    if (state().battleKind().isLesson) OnCloseBtnPressed();
}

void UIBattleFirstClearGiftPanel::ShowPanel(std::vector<ResourceData> dataList)
{
    object().setOn(true);
    m_DataList = std::move(dataList);
    const StageInfo* stage = state().battleStageInfo.get();
    // The third stage of chapter 2 gives (2 - 1) * 6 + 3 = 9 of 24 steps. Without a stage it is 0,
    // which never counts.
    const int progress = stage ? (stage->chapterNameId - 1) * STAGES_EACH + stage->chapterStageNumber : 0;
    const bool isCounted = stage && stage->stageType == StageType::Normal && stage->hardMode == 0 &&
                           stage->chapterStageNumber <= STAGES_EACH && progress >= 1 && progress <= PROGRESS_STEPS;
    if (!isCounted) return ShowGroup1();
    show(m_Group1, false);
    show(m_Group2, true);
    m_ShardBar->SetShardBar(0, PROGRESS_STEPS, false, true);
    start(Group2Animation(progress));
}

Task UIBattleFirstClearGiftPanel::Group2Animation(int progress)
{
    AnimationFinish = false;
    for (int count = 1; count <= progress; ++count) {
        // The pauses add up to about a second however long the way is: 9 steps wait a ninth of a
        // second each.
        co_await seconds(1.0 / progress);
        m_ShardBar->SetShardBar(count, PROGRESS_STEPS, false, true);
    }
    AnimationFinish = true;
}

void UIBattleFirstClearGiftPanel::OnGroup2CloseBtnPressed()
{
    // A touch is ignored until the bar has reached the player's progress.
    if (!AnimationFinish) return;
    ShowGroup1();
    if (BattleManager* battle = BattleManager::I()) battle->PlayFirstClearGiftSound();
}

void UIBattleFirstClearGiftPanel::ShowGroup1()
{
    if (m_DataList.empty()) return;
    show(m_Group1, true);
    show(m_Group2, false);
    m_ItemSlot.resize(m_ItemPos.size());
    for (size_t i = 0; i < m_ItemPos.size(); ++i) {
        // Slots are made once per place and reused when the gift is shown again. Rewards beyond
        // the number of places don't appear.
        if (!m_ItemSlot[i]) m_ItemSlot[i] = &SceneObject::copy(*m_ItemSlotPrefab, *m_ItemPos[i]);
        show(m_ItemPos[i], i < m_DataList.size());
        if (i < m_DataList.size()) m_ItemSlot[i]->SetItemInfo(&m_DataList[i], true);
    }
}

void UIBattleFirstClearGiftPanel::OnCloseBtnPressed()
{
    if (BattleManager* battle = BattleManager::I()) battle->battleWinEvent();
    object().setOn(false);
}
