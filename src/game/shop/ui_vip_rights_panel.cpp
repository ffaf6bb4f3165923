/*
 * Sells the VIP offers for Pibo coins. The panel filters and sorts a copy of the shared offer list
 * when it is enabled, and fills one slot for each offer. A slot keeps its own copy, adds the gifts
 * that carry the offer's id, and runs its checks on the buy button before it asks the player.
 * After a yes, Buy runs on popups() with its own copy of the offer, so it can finish without the
 * slot.
 */
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/sending.h"
#include "game/prizes/price_tag.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>

// Compares the player's purchase records with the offer's limit. With a limit of 3, a record of 2
// leaves the offer open and one of 3 closes it. An offer with no record or with NO_LIMIT is not
// sold out.
static bool isSoldOut(const ItemmallData& offer)
{
    return offer.LimitExchangeCount != ItemmallData::NO_LIMIT &&
           std::ranges::any_of(state().ItemmallRecordDataList, [&](const ItemmallRecordData& record) {
               return record.ItemmallId == offer.Id && record.PurchasedCount >= offer.LimitExchangeCount;
           });
}

// An offer for VIP players: shards of a machine or pilot, with gifts.
class UIVipRightsSlot : public Component {
public:
    void SetupSlot(const ItemmallData& offer)
    {
        // Must come before ShowCard, which takes the unit or pilot from this copy.
        m_itemData = offer;
        m_Price->Show(offer);
        write(m_OriginalPrice, offer.OriginalCost);
        show(m_Title, offer.ReqVipLevel > 0);
        write(m_Title, say(UIText::VIP) + " " + std::to_string(offer.ReqVipLevel));
        ShowCard();
        write(m_MainProductText, amountOf(offer));
        std::vector<ItemmallGiftData> gifts = state().ItemmallGiftDataList;
        // Works on a copy of the shared list, so the gifts of other offers are lost only here.
        std::erase_if(gifts, [&](const ItemmallGiftData& gift) { return gift.ItemmallId != offer.Id; });
        m_Gifts->Fill<UIInvItemSlot>(
            gifts, [](UIInvItemSlot& slot, const ItemmallGiftData& gift) { slot.SetItemInfo(&gift, true); });
    }
    void OnBuyButtonClicked()
    {
        // An offer without an id cannot be bought, so the button does nothing.
        if (!m_itemData.Id) return;
        // The first check that fails decides the message: sold out, then VIP level, then Pibo
        // coins. Offline mode comes after them, so it keeps to the same limits.
        if (m_itemData.LimitExchangeCount > 0 && isSoldOut(m_itemData))
            popups().Confirm(say(PopupText::BOUGHT_ALL));
        else if (player().VipLevel < m_itemData.ReqVipLevel)
            popups().Confirm(say(PopupText::VIP_NEEDED, m_itemData.ReqVipLevel));
        else if (player().Pibocoin < m_itemData.CostPibocoin)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else if (!GameConfig::EnableOnlineMode)
            popups().ConfirmGotResources({m_itemData}, {}, true); // shows it, but adds nothing to the account
        else {
            // Only turns the cost into a text for the question; no coins are taken here.
            const ResourceData price = ResourceData::of(ResourceDataEnum::PIBOCOIN, 0, m_itemData.CostPibocoin);
            popups().ConfirmChangeItem(say(PopupText::BUY, amountOf(price)),
                                       {this, [this, offer = m_itemData] { popups().start(Buy(offer, this)); }});
        }
    }

private:
    // A unit goes first; the pilot is used only if the offer has no unit.
    void ShowCard()
    {
        if (const CharInfo* unit = m_itemData.GetCharInfo())
            m_MainProductImage->SetCardGraphic(unit);
        else
            m_MainProductImage->SetCardGraphic(m_itemData.GetPilotInfo());
    }
    // The row may show another offer when the answer comes, or be gone.
    static Task Buy(ItemmallData offer, Ref<UIVipRightsSlot> row)
    {
        Sending<CmdExchangeItemmall> buy{{.ItemmallId = offer.Id}};
        co_await buy.send();
        if (buy.refused()) co_return;
        // Redraws only a row that still exists and still shows this offer. If offer 9 was bought
        // and the row has since turned to offer 12, the row is left alone, but the rewards are
        // shown all the same.
        if (row && row->m_itemData.Id == offer.Id) row->SetupSlot(offer);
        popups().ConfirmGotResources(buy.result().Rewards, {}, true);
    }

    ItemmallData m_itemData;
    Ref<PriceTag> m_Price;
    Ref<UILabel> m_OriginalPrice, m_Title, m_MainProductText;
    Ref<UICardGraphicImage> m_MainProductImage;
    Ref<RowList> m_Gifts;

    DESCRIBED(UIVipRightsSlot, Component)
};
DESCRIBE(UIVipRightsSlot)
{
    FIELDS(m_Price, m_OriginalPrice, m_Title, m_MainProductText, m_MainProductImage, m_Gifts);
    OPERATIONS(OnBuyButtonClicked);
}

// The offers for VIP levels. Sold-out ones disappear the next time the page is shown.
class UIVipRightsPanel : public Component {
protected:
    void enabled() override
    {
        std::vector<ItemmallData> offers = state().ItemmallDataList;
        // Offline, the whole list is shown as it stands, whatever the type, order or purchases.
        if (GameConfig::EnableOnlineMode) {
            // The type is tested first, so the purchase records are searched only for VIP offers.
            std::erase_if(offers, [](const ItemmallData& one) { return one.Type != "vipRights" || isSoldOut(one); });
            // Stable, so offers with the same SortOrder keep their order from the shared list.
            std::ranges::stable_sort(offers, {}, &ItemmallData::SortOrder);
        }
        m_VipRights->Fill(offers, &UIVipRightsSlot::SetupSlot);
        show(m_AllTaken, offers.empty());
    }

private:
    Ref<RowList> m_VipRights;
    Ref<SceneObject> m_AllTaken; // the text for "nothing left to buy"

    DESCRIBED(UIVipRightsPanel, Component)
};
DESCRIBE(UIVipRightsPanel) { FIELDS(m_VipRights, m_AllTaken); }
