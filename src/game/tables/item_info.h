/*
 * Holds the records of items and the rules for working them up. An ItemInfo carries the ids of its
 * texts and a reference to its icon: the texts are looked up at each call, while loadResMembers
 * names the icon for loading and iconTexture reads what has been loaded. ItemInfoRes gathers the
 * members of its records in the same way. The compound rules are plain values in a list, joined to
 * items only by id.
 */
#pragma once
#include "engine/object/component.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/assets/references/dyn_loaded_inline_texture.h"
#include "game/tables/indexed_info.h"

enum class ItemClass { NONE, TOKEN, MATERIAL, CONSUMABLE, UNLOCK, MISC };
ENUM_NAMES(ItemClass, NONE, TOKEN, MATERIAL, CONSUMABLE, UNLOCK, MISC)

enum class ItemSubClass { NONE, CONSUMABLE_ENERGY, STAGE_AUTO_TICKET, FACEICON_UNLOCK, SHIP_EXP };
ENUM_NAMES(ItemSubClass, NONE, CONSUMABLE_ENERGY, STAGE_AUTO_TICKET, FACEICON_UNLOCK, SHIP_EXP)

enum class ItemRare { NONE, GREEN, BLUE, PURPLE, ORANGE, RED, GOLD };
ENUM_NAMES(ItemRare, NONE, GREEN, BLUE, PURPLE, ORANGE, RED, GOLD)

class ItemInfo : public Component, public IIndexedInfo, public MultiStoreAssetPath {
public:
    int itemInfoId = 0;
    ItemClass itemClass = ItemClass::NONE;
    ItemSubClass itemSubClass = ItemSubClass::NONE;
    ItemRare itemRare = ItemRare::NONE;
    int effectPara = 0;
    int itemNameId = 0;
    int itemDescId = 0;
    int maxQty = 1;
    DynLoadedInlineTexture2D iconTextureRef;
    // Where to find more of it.
    bool showEggDraw = false;
    bool showShop = false;
    bool showPvpShop = false;
    bool showStarWarShop = false;
    bool showCoop = false;

    int InfoId() const override { return itemInfoId; }
    std::string DisplayName() const;
    std::string DisplayDetail() const;
    Texture* iconTexture() const { return iconTextureRef.getResLoaded(); }
    // Hands out the address of the member itself, so the record must outlive the loading.
    Members loadResMembers() override { return {&iconTextureRef}; }

    DESCRIBED(ItemInfo, Component)
};

class ItemInfoRes : public Component, public MultiStoreAssetPath {
public:
    std::vector<Ref<ItemInfo>> itemInfoArray;

    Members loadResMembers() override { return membersOf(itemInfoArray); }

    DESCRIBED(ItemInfoRes, Component)
};

// Stock that can be worked up into better stock.
struct SlotItemCompoundInfo {
    int _itemId = 0;
    int _compoundItemId = 0; // 0: nothing better
    int _reqCounter = 0;
    int _cashPercentage = 0;
    int _goldcoinPercentage = 0;

    DESCRIBED(SlotItemCompoundInfo)
};

class SlotItemCompoundInfoRes : public Component {
public:
    std::vector<SlotItemCompoundInfo> _slotItemCompoundInfoArray;

    // The first rule for the item, even one that leads to nothing better; null if there is none.
    const SlotItemCompoundInfo* getSlotItemCompoundInfo(int itemInfoId) const;
    int upQualityReqJiSiCardCount(int itemInfoId) const;
    bool canUpQuality(int itemInfoId) const { return upQualityRule(itemInfoId) != nullptr; }

    DESCRIBED(SlotItemCompoundInfoRes, Component)

private:
    // Shared by canUpQuality and upQualityReqJiSiCardCount, so that both go by the same rule when
    // an item has several.
    const SlotItemCompoundInfo* upQualityRule(int itemInfoId) const;
};
