/*
 * Shows what a unit's stars give as collection bonuses, and how many universal shards the player
 * owns. The bonus slots are filled on request by a static method, while the shard display
 * refreshes itself, both when enabled and when the item group it follows reports a change.
 */
#include "game/roster/collection_bonus.h"

#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_inv_item_slot.h"

#include <span>

DESCRIBE(UICollectionBonusSlot) { FIELDS(m_CollectBonusStars, m_CollectBonusText); }
DESCRIBE(UIUniversalShardDisplay) { FIELDS(m_ItemList); }

void UICollectionBonusSlot::SetCollectBonus(const CharStarCollectBonus& bonus, int curStar)
{
    m_CollectBonusStars->Show(bonus.starRank, bonus.starRank);
    // The text's number lies 11 above that of the attribute: 2 reads text 13.
    const std::string& attribute = TextResLang::get(TextResGroupEnum::Attribute, int(bonus.attribType) + 11);
    m_CollectBonusText->setText(
        format("<color={0}>+{1} {2}</color>", curStar < bonus.starRank ? "grey" : "green", bonus.value, attribute));
}

void UICollectionBonusSlot::Fill(RowList& slots, const CharInfo& unit, int curStar)
{
    std::vector<const CharStarCollectBonus*> bonuses;
    // Stars without a bonus get no slot. With 3 stars reached, the bonus for 3 is green and the
    // one for 4 grey.
    for (int star = 1; star <= unit.maxStar; ++star)
        if (const CharStarCollectBonus* bonus = unit.GetCollectBonusByStar(star)) bonuses.push_back(bonus);
    slots.Fill<UICollectionBonusSlot>(bonuses, [&](UICollectionBonusSlot& slot, const CharStarCollectBonus* bonus) {
        slot.SetCollectBonus(*bonus, curStar);
    });
}

void UIUniversalShardDisplay::created() { follow(this, &UIUniversalShardDisplay::Show, account().itemGroup); }

void UIUniversalShardDisplay::enabled() { Show(); }

void UIUniversalShardDisplay::Show()
{
    // The first entry of the id list is left out, so the list must not be empty.
    m_ItemList->Fill<UIInvItemSlot>(
        std::span(NetUnitInfo::UniversalShardItemId).subspan(1), [](UIInvItemSlot& slot, int item) {
            const ResourceData shards = ResourceData::of(ResourceDataEnum::ITEM, item, account().GetItemQty(item));
            slot.m_UIType = ItemSlotUIType::Main;
            slot.SetItemInfo(&shards, true);
        });
}
