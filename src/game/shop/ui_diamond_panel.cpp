/*
 * Sells coins in heaps, one slot for each product in the mall's records. UIDiamondPanel takes its
 * products from the virtual Products(), so UIPiboCoinPanel only has to choose others and shares
 * the list and the notices. A slot keeps a copy of its product and on a press either changes the
 * player's coins itself, when there is no server, or starts a payment. Both panels follow the
 * player, so a change there draws the list again.
 */
#include "engine/ui/image.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/payment/store_payments.h"
#include "game/net/sending.h"
#include "game/prizes/price_tag.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A heap of coins that can be bought.
class UIShopBuyCoinSlot : public Component {
public:
    void SetupSlot(const ItemmallData& product)
    {
        constexpr int FAVOURITE = 9800; // what most people pay
        constexpr TextName<> NAMES[] = {UIText::HEAP_1, UIText::HEAP_2, UIText::HEAP_3, UIText::HEAP_4,
                                        UIText::HEAP_5, UIText::HEAP_6, UIText::HEAP_7, UIText::HEAP_8};
        m_itemData = product;
        m_Price->Show(product);
        write(m_Amount, product.Qty);
        // The bonus holds until there is a record of this product; another product's purchase does
        // not use it up.
        const bool countsTwice = product.EnableDoubleGain && !wasBought(product.Id);
        show(m_HotSaleIcon, product.Rmb == FAVOURITE);
        // The favourite shows only the hot sale icon, even while it counts twice. Its bonus text
        // still appears.
        show(m_DiscountIcon, countsTwice && product.Rmb != FAVOURITE);
        show(m_BonusText, countsTwice);
        write(m_BonusText, say(UIText::FIRST_PURCHASE, product.Name));
        // SortOrder counts from 1 and is kept within the pictures. With six pictures, 0 gives
        // index 0, 3 gives index 2 and 9 gives index 5. The list needs at least one picture, since
        // an empty one would make the subtraction wrap around.
        const size_t heap = std::min(size_t(std::max(product.SortOrder, 1)), m_ItemImageList.size()) - 1;
        m_Heap->setSprite(m_ItemImageList[heap]);
        // There may be more pictures than names; heaps past the eighth share the last name.
        write(m_ItemName, say(NAMES[std::min(heap, std::size(NAMES) - 1)]));
    }
    void OnBuyButtonClicked()
    {
        // After a payment the slot is set up again with the same product, so that the icons and
        // the text for the first purchase match the new records.
        if (!GameConfig::EnableOnlineMode)
            TakeAlone();
        else if (m_itemData.Type == "pay")
            BuyForMoney(m_itemData, {this, [this] { SetupSlot(m_itemData); }});
        else
            popups().PopupNotImplemented();
    }

private:
    static bool wasBought(int product)
    {
        return std::ranges::any_of(state().ItemmallRecordDataList,
                                   [&](const ItemmallRecordData& record) { return record.ItemmallId == product; });
    }
    // Books the purchase without a server. Pibo coins cost gold, and having exactly the price is
    // enough; gold coins are added without any charge, and other kinds leave the amounts as they
    // are.
    void TakeAlone()
    {
        const ResourceDataEnum kind = m_itemData.GetTypeEnum();
        if (kind == ResourceDataEnum::PIBOCOIN && player().Goldcoin < m_itemData.CostGoldcoin) {
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
            return;
        }
        if (kind == ResourceDataEnum::PIBOCOIN) {
            player().Pibocoin += m_itemData.Qty;
            player().Goldcoin -= m_itemData.CostGoldcoin;
        } else if (kind == ResourceDataEnum::GOLDCOIN)
            player().Goldcoin += m_itemData.Qty;
        // The amounts are plain fields, so the change has to be announced for the screens that
        // follow the player.
        player().infoUpdated();
    }

    ItemmallData m_itemData;
    Ref<PriceTag> m_Price;
    Ref<UIImage> m_Heap;
    std::vector<Ref<Sprite>> m_ItemImageList; // the smallest first
    Ref<UILabel> m_ItemName, m_Amount, m_BonusText;
    Ref<SceneObject> m_HotSaleIcon, m_DiscountIcon;

    DESCRIBED(UIShopBuyCoinSlot, Component)
};
DESCRIBE(UIShopBuyCoinSlot)
{
    FIELDS(m_Price, m_Heap, m_ItemImageList, m_ItemName, m_Amount, m_BonusText, m_HotSaleIcon, m_DiscountIcon);
    OPERATIONS(OnBuyButtonClicked);
}

// Gold coins for real money.
class UIDiamondPanel : public Component {
public:
    void UpdateDisplay()
    {
        // Only play without a server reports an empty list. The second notice needs products, so
        // the two are not shown together.
        show(m_Nothing, !GameConfig::EnableOnlineMode && Products().empty());
        show(m_NoStore, !Products().empty() && !HasStore(GameConfig::PayMethod));
        // The test looks at all mall records, not at this page's share. Without records the list
        // stays as it is; with records but no match it is filled with nothing.
        if (!state().ItemmallDataList.empty()) m_BuyCoinList->Fill(Products(), &UIShopBuyCoinSlot::SetupSlot);
    }
    // For stores that sometimes do not report a payment.
    void CheckPayment() { start(Check()); }

protected:
    void created() override { follow(this, &UIDiamondPanel::UpdateDisplay, player()); }
    void enabled() override { UpdateDisplay(); }

    virtual std::vector<ItemmallData> Products() const { return ProductsOf("pay", ResourceDataEnum::GOLDCOIN); }
    // Filters a copy, so the shared records stay whole and keep their order. A product must match
    // both the type and the kind.
    static std::vector<ItemmallData> ProductsOf(std::string_view type, ResourceDataEnum kind)
    {
        std::vector<ItemmallData> products = state().ItemmallDataList;
        std::erase_if(products, [&](const ItemmallData& one) { return one.Type != type || one.GetTypeEnum() != kind; });
        return products;
    }

private:
    // Asks the server for rewards of a payment that was not reported. A refusal or an empty answer
    // ends quietly, and the refusal is tested first because the result is read only after it. With
    // rewards, the pay manager stops waiting before they are shown.
    Task Check()
    {
        Sending<CmdCheckPayment> check;
        co_await check.send();
        if (check.refused() || check.result().Rewards.empty()) co_return;
        ItemmallPayManager::Instance()->StopWaiting();
        popups().ConfirmGotResources(check.result().Rewards);
    }

    Ref<RowList> m_BuyCoinList;
    Ref<SceneObject> m_Nothing, m_NoStore;

    DESCRIBED(UIDiamondPanel, Component)
};
DESCRIBE(UIDiamondPanel)
{
    FIELDS(m_BuyCoinList);
    OPTIONAL_FIELDS(m_Nothing, m_NoStore);
    OPERATIONS(CheckPayment);
}

// Pibo coins for gold, the dearest first.
class UIPiboCoinPanel : public UIDiamondPanel {
protected:
    // Turns the order of the records round without sorting, so the dearest comes first only as
    // long as the records run from cheap to dear.
    std::vector<ItemmallData> Products() const override
    {
        std::vector<ItemmallData> products = ProductsOf("exchange", ResourceDataEnum::PIBOCOIN);
        std::ranges::reverse(products);
        return products;
    }

private:
    DESCRIBED(UIPiboCoinPanel, UIDiamondPanel)
};
DESCRIBE(UIPiboCoinPanel) {}
