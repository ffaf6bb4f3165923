/*
 * Fetches the texts of an item and searches the rules by which stock is worked up. Both searches
 * walk the list from the front and return a pointer into it, so the first match wins and the
 * pointer holds only until the list changes. upQualityRule is the stricter search, on which the
 * required count and canUpQuality rest.
 */
#include "game/tables/item_info.h"

#include "engine/render/texture.h"
#include "game/core/text/text_res_lang.h"

DESCRIBE(ItemInfo)
{
    FIELDS(itemInfoId, itemClass, itemSubClass, itemRare, effectPara, itemNameId, itemDescId, maxQty, iconTextureRef,
           showEggDraw, showShop, showPvpShop, showStarWarShop, showCoop);
}

DESCRIBE(ItemInfoRes) { FIELDS(itemInfoArray); }

DESCRIBE(SlotItemCompoundInfo) { FIELDS(_itemId, _compoundItemId, _reqCounter, _cashPercentage, _goldcoinPercentage); }

DESCRIBE(SlotItemCompoundInfoRes) { FIELDS(_slotItemCompoundInfoArray); }

std::string ItemInfo::DisplayName() const { return TextResLang::get(TextResGroupEnum::Item, itemNameId); }
std::string ItemInfo::DisplayDetail() const { return TextResLang::get(TextResGroupEnum::ItemDesc, itemDescId); }

const SlotItemCompoundInfo* SlotItemCompoundInfoRes::getSlotItemCompoundInfo(int itemInfoId) const
{
    // Accepts a rule with _compoundItemId 0 too, so a result does not mean that the item can be
    // improved.
    for (const SlotItemCompoundInfo& rule : _slotItemCompoundInfoArray)
        if (rule._itemId == itemInfoId) return &rule;
    return nullptr;
}

const SlotItemCompoundInfo* SlotItemCompoundInfoRes::upQualityRule(int itemInfoId) const
{
    // A rule that leads to nothing is passed over, and a later one for the same item can still
    // match.
    for (const SlotItemCompoundInfo& rule : _slotItemCompoundInfoArray)
        if (rule._itemId == itemInfoId && rule._compoundItemId > 0) return &rule;
    return nullptr;
}

int SlotItemCompoundInfoRes::upQualityReqJiSiCardCount(int itemInfoId) const
{
    const SlotItemCompoundInfo* rule = upQualityRule(itemInfoId);
    return rule ? rule->_reqCounter : 0;
}
