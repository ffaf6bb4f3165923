/*
 * Two helpers for panels with rewards: one copies and fills a cell, the other runs a number up in
 * a label frame by frame.
 */
#include "game/battle/hud/reward_cells.h"

#include "engine/math/numbers.h"
#include "engine/time/clocks.h"
#include "engine/ui/label.h"
#include "game/ui/widgets/long_press_btn_function.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_resource_item_slot.h"

void addRewardCell(const UIResourceItemSlot& prefab, SceneObject& group, const ResourceData& reward,
                   bool isDoubleReward, float boxDelay)
{
    UIResourceItemSlot& cell = SceneObject::copy(prefab, group);
    cell.object().setOn(true);
    if (auto* press = cell.object().getFirstBelow<LongPressBtnFunction>()) press->m_UIType = ItemSlotUIType::Battle;
    cell.SetInfoByResource(reward, false, false, false, false, isDoubleReward, boxDelay);
}

Task countUp(Ref<UILabel> label, int value)
{
    constexpr double SECONDS = 0.8;
    const double begin = clocks().unscaled();
    // Fast at first, then slower: after half the time rest is 0.5, so a value of 100 already shows
    // 75.
    for (double part = 0; part < 1; part = (clocks().unscaled() - begin) / SECONDS) {
        const double rest = 1 - part;
        write(label, int(double(value) * (1 - rest * rest)));
        co_await nextFrame();
    }
    // The loop ends as soon as part reaches 1, without writing that step, so the exact value is
    // set here.
    write(label, value);
}
