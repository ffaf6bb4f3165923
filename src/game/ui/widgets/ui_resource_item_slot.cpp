/*
 * Fills a reward cell that can be filled again and again. SetInfoByResource hands the same data to
 * the long press, the description, the box and an inner slot, which is copied from its prefab on
 * the first call and reused later. With a delay above 0 the slot and its words are hidden behind a
 * box, and the task Reveal, run by BoxOpener, swaps them back. EndReveal stops that task before a
 * new filling and when the cell is destroyed.
 */
#include "game/ui/widgets/ui_resource_item_slot.h"

#include "game/account/resource_data.h"
#include "game/ui/widgets/long_press_btn_function.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(UIResourceItemSlot)
{
    FIELDS(m_IconGroup, m_IsNew, m_CritX2Icon, m_CritX3Icon, m_DoubleRewardIcon, m_ItemDesc, m_ItemSlotPrefab,
           m_LongPressFunc, m_CopperBox, m_SilverBox, m_GoldBox, m_GotEffect, m_SunshineEffect);
}

Static<Ref<Component>> UIResourceItemSlot::BoxOpener;

// These come one at a time, so they are named without a count; shards, items and money get name
// and quantity.
static bool isWholeThing(ResourceDataEnum kind)
{
    using enum ResourceDataEnum;
    return kind == CHAR || kind == PILOT || kind == SHIP || kind == SHIP_CAPTAIN;
}

void UIResourceItemSlot::SetInfoByResource(const ResourceData& targetData, bool isNewGain, bool isCritX2, bool isCritX3,
                                           bool isShowRareEffect, bool isDoubleReward, float showBoxEffectDelay)
{
    // This must come first: a Reveal still waiting from the last filling would open the new box
    // too early.
    EndReveal();
    m_LongPressFunc->m_ItemData = targetData;
    m_IsNew->setOn(isNewGain);
    m_CritX2Icon->setOn(isCritX2);
    m_CritX3Icon->setOn(isCritX3);
    m_DoubleRewardIcon->setOn(isDoubleReward);

    const bool isWhole = isWholeThing(targetData.GetTypeEnum()), isBoxed = showBoxEffectDelay > 0;
    const std::string name = targetData.GetDisplayName();
    m_ItemDesc->setText(isWhole ? name : say(UIText::SO_MANY, name, targetData.Qty));
    show(m_ItemDesc, !isBoxed);
    ShowBox(targetData, isBoxed);
    m_GotEffect->setOn(false);

    if (!m_ItemSlotRef) {
        m_ItemSlotRef = &SceneObject::copy(*m_ItemSlotPrefab, *m_IconGroup);
        m_ItemSlotRef->m_UIType = ItemSlotUIType::Main;
    }
    show(m_ItemSlotRef, true);
    m_ItemSlotRef->SetItemInfo(&targetData, false, isWhole, isShowRareEffect);
    show(m_ItemSlotRef, !isBoxed);
    if (isBoxed && *BoxOpener) m_Reveal = (*BoxOpener)->start(Reveal(this, showBoxEffectDelay));
}

void UIResourceItemSlot::ShowBox(const ResourceData& data, bool isShown)
{
    using enum ResourceDataEnum;
    const ResourceDataEnum kind = data.GetTypeEnum();
    // Just one box is on while boxed. Units, pilots and their shards come in gold, item 3118 in
    // silver, and item 3122, a ship or money in copper.
    const bool isGold = kind == CHAR || kind == CHAR_SHARD || kind == PILOT || kind == PILOT_SHARD;
    const bool isSilver = kind == ITEM && data.ResourceId >= EX_ITEM_START_ID && data.ResourceId <= EX_ITEM_END_ID;
    m_GoldBox->setOn(isShown && isGold);
    m_SilverBox->setOn(isShown && isSilver);
    m_CopperBox->setOn(isShown && !isGold && !isSilver);
    m_SunshineEffect->setOn(isShown);
}

Task UIResourceItemSlot::Reveal(Ref<UIResourceItemSlot> cell, float delay)
{
    constexpr double FLASH = 0.7;
    // The cell may be destroyed during either wait, so its Ref is asked again after both. With a
    // delay of 1.5 the flash comes at 1.5 seconds and the content at 2.2.
    co_await seconds(delay);
    if (!cell) co_return;
    cell->m_GotEffect->setOn(true);
    co_await seconds(FLASH);
    if (!cell) co_return;
    for (const Ref<SceneObject>& closed :
         {cell->m_GotEffect, cell->m_SunshineEffect, cell->m_CopperBox, cell->m_SilverBox, cell->m_GoldBox})
        closed->setOn(false);
    show(cell->m_ItemSlotRef, true);
    show(cell->m_ItemDesc, true);
}

void UIResourceItemSlot::EndReveal()
{
    if (*BoxOpener) (*BoxOpener)->stop(m_Reveal);
}
