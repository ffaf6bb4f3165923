/*
 * Draws a reward or item in a slot, with its amount, rarity, glow and, for whole units, level and
 * stars. Both SetItemInfo overloads clear the slot, keep the resource in m_ItemData and let Fill
 * switch on the parts for its kind. SetGetIcon, SetupCount and ShowVipOpen add to that and must
 * come after SetItemInfo, which clears their marks. A pointer press shows a bubble made from
 * m_ItemData.
 */
#include "game/ui/widgets/ui_inv_item_slot.h"

#include "engine/animation/clip_player.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "game/account/inventory_net.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/item_bubble.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"

DESCRIBE(UIInvItemSlot)
{
    FIELDS(m_UIType, m_CashIcon, m_DiamondIcon, m_PiboCoinIcon, m_ExpIcon, m_EnergyIcon, m_RankExpIcon, m_ItemIcon,
           m_ItemQty, m_GetIcon_New, m_GotIcon_Old, m_ItemRareBg, m_ItemRareBgBase, m_PilotRareBg, m_CharRare,
           m_UnitInfoObj, m_UnitStar, m_UnitLevel, m_ItemRectTran, m_GoodItemEffect, m_VGoodItemEffect, m_ItemRareIcon,
           m_VipTypeOpenIcon, m_VipTypeOepnText, m_BlackMask);
    OPTIONAL_FIELDS(m_TimedEventIcon, m_ItemBtn);
}

void UIInvItemSlot::created()
{
    for (const std::shared_ptr<ClipPlayer::State>& state : m_GoodItemEffect->states()) state->speed = 0.8f;
}

void UIInvItemSlot::Reset()
{
    // Fill doesn't hide the parts of other kinds, so a new part has to be added here or it stays
    // on from the item before.
    for (const Ref<SceneObject>& part : {m_CashIcon, m_DiamondIcon, m_PiboCoinIcon, m_ExpIcon, m_EnergyIcon,
                                         m_RankExpIcon, m_GetIcon_New, m_GotIcon_Old, m_UnitInfoObj, m_TimedEventIcon,
                                         m_VGoodItemEffect, m_ItemRareIcon, m_VipTypeOpenIcon, m_BlackMask})
        show(part, false);
    show(m_ItemIcon, false);
    show(m_GoodItemEffect, false);
    m_CharRare->SetInactive();
    m_PilotRareBg->SetInactive();
    m_ItemRareBg->SetByRare(0);
    m_ItemRareBgBase->SetByRare(0);
    m_ItemQty->setText("");
}

void UIInvItemSlot::SetItemInfo(const ResourceData* resourceData, bool isShowQty, bool ShowUnitInfo,
                                bool isShowRareEffect, int qtyBonusCount)
{
    Reset();
    if (!resourceData) return;
    m_ItemData = *resourceData;
    int qty = resourceData->Qty;
    // The bonus is a percentage of the whole, rounded down: 33 at 150 gives 49. Zero or less
    // leaves the amount alone. m_ItemData keeps the amount without the bonus.
    if (qtyBonusCount > 0) qty = int(std::floor(float(qty) * (float(qtyBonusCount) / 100)));
    Fill(*resourceData, qty, ShowUnitInfo, isShowRareEffect);
    show(m_ItemQty, isShowQty);
}

void UIInvItemSlot::SetItemInfo(const RewardItemRec* rewardItem, bool isShowRareEffect)
{
    Reset();
    if (!rewardItem) return;
    show(m_TimedEventIcon, rewardItem->isExtraDropItem);
    m_ItemData = ResourceData::of(rewardItem->resourceType, rewardItem->resourceId, rewardItem->qty);
    Fill(*m_ItemData, rewardItem->qty, false, isShowRareEffect);
}

void UIInvItemSlot::Fill(const ResourceData& data, int qty, bool showUnitInfo, bool showRareEffect)
{
    m_ItemQty->setText(std::to_string(qty));
    const ResourceDataEnum kind = data.GetTypeEnum();
    const DynLoadedInlineTexture2D* head = headOf(kind, data.ResourceId);
    if (head) {
        m_ItemIcon->object().setOn(true);
        showPicture(*m_ItemIcon, head);
    }
    // The line below a whole unit, pilot, ship or captain.
    const auto showUnit = [&](UICharRareImage* frame, int quality, int stars, bool hasLevel = true) {
        // Without the unit line the frame too stays as Reset left it; kinds with a rarity badge
        // set it outside, so that shows either way.
        if (!showUnitInfo) return;
        m_UnitInfoObj->setOn(true);
        if (frame) frame->SetByRare(quality);
        m_UnitLevel->setText(hasLevel && data.Level > 0 ? std::to_string(data.Level) : "");
        // Equal values mean that no empty stars are drawn: 3 gives three full ones.
        m_UnitStar->Show(stars, stars);
    };

    switch (kind) {
    case ResourceDataEnum::CASH: return m_CashIcon->setOn(true);
    case ResourceDataEnum::GOLDCOIN: return m_DiamondIcon->setOn(true);
    case ResourceDataEnum::PIBOCOIN: return m_PiboCoinIcon->setOn(true);
    case ResourceDataEnum::EXP: return m_ExpIcon->setOn(true);
    case ResourceDataEnum::ENERGY: return m_EnergyIcon->setOn(true);
    case ResourceDataEnum::RANK_EXP: return m_RankExpIcon->setOn(true);
    case ResourceDataEnum::CHAR:
        if (const CharInfo* unit = data.GetCharInfo()) {
            showUnit(m_ItemRareBg.get(), CharInfo::GetDisplayQualityIndex(unit->initQuality) + 1, data.Star);
            m_CharRare->SetByRare(unit->rare + 1);
        }
        return;
    case ResourceDataEnum::CHAR_SHARD:
        if (const CharInfo* unit = data.GetCharInfo()) {
            m_CharRare->SetByRare(unit->rare + 1);
            // The amount already includes the bonus, so a bonus can lift the shards over the
            // unlock cost and to the stronger glow.
            if (showRareEffect) ShowRareEffect(unit->rare, qty, unit->GetShardUnlockCost());
        }
        return;
    case ResourceDataEnum::PILOT:
        if (const PilotInfo* pilot = data.GetPilotInfo()) {
            // Pilots have their own frame, which takes rare unshifted, and a badge that follows
            // rareForDrawEgg.
            showUnit(m_PilotRareBg.get(), pilot->rare, data.Star);
            m_CharRare->SetByRare(pilot->rareForDrawEgg + 1);
        }
        return;
    case ResourceDataEnum::PILOT_SHARD:
        if (const PilotInfo* pilot = data.GetPilotInfo()) {
            m_CharRare->SetByRare(pilot->rareForDrawEgg + 1);
            if (showRareEffect) ShowRareEffect(pilot->rareForDrawEgg, qty, pilot->GetShardUnlockCost());
        }
        return;
    case ResourceDataEnum::ITEM:
        if (const ItemInfo* item = data.GetItemInfo()) {
            m_ItemRareBg->SetByRare(int(item->itemRare) + 1);
            m_ItemRareBgBase->SetByRare(int(item->itemRare) + 1);
            // Both ends of the id range count.
            m_ItemRareIcon->setOn(data.ResourceId >= ITEM_RARE_START_ID && data.ResourceId <= ITEM_RARE_END_ID);
        }
        return;
    case ResourceDataEnum::SHIP:
        if (const ShipInfo* ship = data.GetShipInfo()) {
            // A ship's quality comes from the resource, not from the table as a unit's does, and
            // zero stars leave the row hidden.
            showUnit(m_ItemRareBg.get(), data.Quality + 1, 0);
            m_CharRare->SetByRare(ship->rare + 1);
        }
        return;
    case ResourceDataEnum::SHIP_CAPTAIN:
    case ResourceDataEnum::CAP_SHARD:
        // Captains and their shards get no frame, level or badge here; without a head picture the
        // line stays hidden as well.
        if (head) showUnit(nullptr, 0, data.Star, false);
        return;
    default: return;
    }
}

// Rare shards glow, and more so when they are enough to wake their owner.
void UIInvItemSlot::ShowRareEffect(int rare, int qty, int unlockCost)
{
    // Below the cost the weaker glow needs rarity 5; from the cost on the stronger one needs 4.
    // With a cost of 30, rarity 4 has no glow at 29 and the strong one at 30.
    if (qty < unlockCost)
        show(m_GoodItemEffect, rare >= 5);
    else
        show(m_VGoodItemEffect, rare >= 4);
}

void UIInvItemSlot::SetGetIcon(bool isGot, bool isNew)
{
    m_GotIcon_Old->setOn(isGot);
    m_GetIcon_New->setOn(isNew);
}

void UIInvItemSlot::SetupCount(int curCount, int collectCount)
{
    // Reaching the count exactly is enough for lime: 5 of 5 is lime, 4 of 5 red.
    const char* color = curCount < collectCount ? "red" : "lime";
    m_ItemQty->setText(format("<color={0}>{1}</color>/{2}", color, curCount, collectCount));
}

void UIInvItemSlot::ShowVipOpen(int reqVipLevel)
{
    m_VipTypeOpenIcon->setOn(reqVipLevel > 0);
    if (reqVipLevel <= 0) return;
    m_VipTypeOepnText->setText(format(":{0}", reqVipLevel));
    // A requirement of 5 covers the slot at VIP level 4 and leaves it open at 5.
    m_BlackMask->setOn(player().VipLevel < reqVipLevel);
}

// ---- the bubble

void UIInvItemSlot::OnPointerDown(PointerEvent& event)
{
    if (m_UIType != ItemSlotUIType::Null && m_ItemData)
        start(showItemBubble(*m_ItemData, m_ItemRectTran, m_UIType, event.position));
}

void UIInvItemSlot::OnPointerUp(PointerEvent&)
{
    // Stopped before hiding, so that a bubble task still under way can't bring the bubble back.
    stopAllTasks();
    hideItemBubble();
}
