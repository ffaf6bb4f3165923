/*
 * Lists packs to buy and lets the player look inside them before paying. ReloadDisplay gathers two
 * kinds of pack into one list of variants, and each slot keeps its own copy, from which it chooses
 * how to draw the pack and how to buy it. A slot is closed or open, and both views are filled in
 * advance, so opening one only shows and hides objects. Purchases check the player's coins first;
 * packs of the day also ask for a confirmation, while those of the mall go straight to
 * BuyForMoney.
 */
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/payment/store_payments.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/prizes/price_tag.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_char_rare_image.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_resource_item_slot.h"
#include "texts/AttributeText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>
#include <variant>

using enum ResourceDataEnum;
using Combo = std::shared_ptr<ComboGiftData>;
using Pack = std::variant<Combo, ItemmallData>;

// A pack of several things at once, for coins or for real money. The first press opens it, the next one buys.
class UIPackageGiftSlot : public Component {
public:
    void SetupSlotData(const Pack& pack)
    {
        m_Pack = pack;
        if (const Combo* combo = std::get_if<Combo>(&pack))
            ShowCombo(**combo);
        else
            ShowItemmall(std::get<ItemmallData>(pack));
        // The state belongs to the slot and not to the pack, so filling the slot again leaves it
        // open or closed as it was.
        SetOpenItem(m_IsOpen);
    }
    void OnLeftBtnPress() { SetOpenItem(false); }
    void OnRigthBtnPress() { SetOpenItem(true); }
    void OnBuyBtnPress()
    {
        if (!m_IsOpen)
            SetOpenItem(true);
        else if (const Combo* combo = std::get_if<Combo>(&m_Pack))
            BuyCombo(*combo);
        else
            BuyItemmall(std::get<ItemmallData>(m_Pack));
    }

private:
    // The only place that changes m_IsOpen. The objects of the two states are switched together
    // here, so what is on screen agrees with what the buy button will do next.
    void SetOpenItem(bool isOpen)
    {
        m_IsOpen = isOpen;
        show(m_OpenObj, isOpen);
        show(m_LeftBtn, isOpen);
        show(m_RightBtn, !isOpen);
        show(m_CostObj, !isOpen);
        show(m_CostOpen, isOpen);
        show(m_LookInside, !isOpen);
    }
    // Fills the closed and the open view from the same items, whichever is visible. It is a
    // template so that it takes any list whose elements can be read as ResourceData.
    template<class Items>
    void SetItemList(const Items& items)
    {
        m_Contents->Fill<UIInvItemSlot>(
            items, [](UIInvItemSlot& slot, const ResourceData& item) { slot.SetItemInfo(&item, true); });
        m_Items->Fill<UIResourceItemSlot>(items, [](UIResourceItemSlot& cell, const ResourceData& item) {
            cell.SetInfoByResource(item, false, false, false, false);
        });
    }

    // ---- packs of the mall

    static int frameOf(const ItemmallData& pack)
    {
        // The table starts at Id 41: Id 43 is at place 2 and gets frame 2, Id 48 is at place 7 and
        // gets frame 4. Ids outside 41 to 48, and packs of another type, get frame 1. The type is
        // part of the test because oldHandReturn packs are listed on this page too.
        constexpr int FIRST = 41, FRAMES[] = {3, 3, 2, 2, 1, 1, 4, 4};
        const int place = pack.Id - FIRST;
        const bool isListed = pack.Type == "combogift" && place >= 0 && place < int(std::size(FRAMES));
        return isListed ? FRAMES[place] : 1;
    }
    void ShowItemmall(const ItemmallData& pack)
    {
        write(m_GiftTitle, pack.Name);
        m_PackageGiftImage->object().setOn(true);
        m_PackageGiftImage->SetByRare(frameOf(pack));
        // May find nothing for this kind of resource; the label is then hidden.
        const auto* best = headOf(pack.GetTypeEnum(), pack.ResourceId);
        showPicture(*m_Best, best);
        show(m_Label, best);
        show(m_GiftImage, false);
        write(m_GiftDate, "");
        m_Cost->Show(pack);
        m_CostOpen->Show(pack);
        show(m_OldCost, pack.OriginalCost > 0);
        m_OldCost->ShowOld(pack);
        // The pack's own resource comes first, followed by the gifts that name its Id. Only the
        // ResourceData part of each is copied, so prices do not get into the list.
        std::vector<ResourceData> items{pack};
        for (const ItemmallGiftData& gift : state().ItemmallGiftDataList)
            if (gift.ItemmallId == pack.Id) items.push_back(gift);
        SetItemList(items);
        // Concerns only packs priced in real money, and only when the payment method has no store.
        // Writing the empty text otherwise clears what an earlier pack left in this slot.
        write(m_GiftDetailInfo,
              pack.Rmb > 0 && !HasStore(GameConfig::PayMethod) ? say(UIText::NOTHING_IS_CHARGED) : "");
    }
    // Compares each currency in turn and reports only the first that falls short. A price of 0
    // passes with an empty purse, so a pack needs no mark for the currencies it does not cost.
    // Without a server the press does nothing.
    static void BuyItemmall(const ItemmallData& pack)
    {
        if (!GameConfig::EnableOnlineMode) return;
        if (player().Goldcoin < pack.CostGoldcoin)
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        else if (player().Pibocoin < pack.CostPibocoin)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else if (player().Cash < pack.CostCash)
            popups().ConfirmNotEnoughCash(say(PopupText::CASH_SHORT));
        else
            BuyForMoney(pack);
    }

    // ---- packs of the day

    void ShowCombo(const ComboGiftData& combo)
    {
        write(m_GiftTitle, "");
        m_PackageGiftImage->object().setOn(false);
        show(m_GiftImage, bool(combo.Image));
        if (combo.Image) m_GiftImage->setTexture(combo.Image);
        write(m_GiftDate, eventTimeText(combo.StartTime, combo.EndTime));
        // Gold goes before Pibo coins when a pack has both prices. The old price chooses its
        // currency by itself, so it may differ from that of the real one.
        const bool isGold = combo.RealGoldcoinCost > 0, wasGold = combo.ShowGoldcoinCost > 0;
        // The closed and the open view have a tag each, and both must show the same price.
        for (const Ref<PriceTag>& tag : {m_Cost, m_CostOpen})
            tag->Show(isGold ? GOLDCOIN : PIBOCOIN, isGold ? combo.RealGoldcoinCost : combo.RealPibocoinCost);
        show(m_OldCost, wasGold || combo.ShowPibocoinCost > 0);
        m_OldCost->Show(wasGold ? GOLDCOIN : PIBOCOIN, wasGold ? combo.ShowGoldcoinCost : combo.ShowPibocoinCost);
        SetItemList(combo.PrizeDatas);
        write(m_GiftDetailInfo, LimitsOf(combo));
    }
    // Shows two limits at most: the first and the last.
    static std::string LimitsOf(const ComboGiftData& combo)
    {
        // The order of the tests decides what is dropped when all three limits are set. With 5 per
        // player, 1 per day and 200 on the server, of which 50 are bought, the text shows the 5
        // and the 150 left, but not the daily limit.
        std::vector<std::string> limits;
        if (combo.PlayerLimitBuyQty > 0) limits.push_back(say(UIText::LIMIT_PER_PLAYER, combo.PlayerLimitBuyQty));
        if (combo.PlayerLimitBuyQtyDaily > 0)
            limits.push_back(say(UIText::LIMIT_PER_DAY, combo.PlayerLimitBuyQtyDaily));
        if (combo.ServerMaxQty > 0) {
            const auto& records = state().ComboGiftRecordList;
            const auto record = std::ranges::find(records, combo.ComboGiftId, &ComboGiftRecord::ComboGiftId);
            // A pack without a record counts as not yet bought by anyone, so its full quantity is
            // shown.
            const int bought = record == records.end() ? 0 : record->ServerBuyQty;
            limits.push_back(say(UIText::LEFT_ON_SERVER, combo.ServerMaxQty - bought));
        }
        if (limits.empty()) return "";
        return limits.size() == 1 ? limits[0] : limits.front() + "\n" + limits.back();
    }
    // Tests the time of sale again, since a pack may have ended after the list was drawn. The
    // reasons come in a fixed order and only the first is told. Both currencies are compared, and
    // an unused one with price 0 passes.
    void BuyCombo(const Combo& combo)
    {
        if (!combo->IsRunning())
            popups().Confirm(say(PopupText::PACK_NOT_ON_SALE));
        else if (!combo->CanBuy())
            popups().Confirm(say(PopupText::PACK_SOLD_OUT));
        else if (player().Pibocoin < combo->RealPibocoinCost)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else if (player().Goldcoin < combo->RealGoldcoinCost)
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        else {
            // Names one price, in gold if there is any, which matches the choice in ShowCombo.
            const std::string price = combo->RealGoldcoinCost >= 1
                                          ? say(UIText::PRICE, combo->RealGoldcoinCost, say(AttributeText::GOLD_COINS))
                                          : say(UIText::PRICE, combo->RealPibocoinCost, say(AttributeText::PIBO_COINS));
            // The answer comes later, when this slot may already show another pack. So only the Id
            // is kept, by value, and the static Buy runs on the popups and not on the slot.
            popups().Confirm(say(PopupText::BUY_PACK, price),
                             {&popups(), [id = combo->ComboGiftId] { popups().start(Buy(id)); }});
        }
    }
    // Shows the resources from the server's reply, not those listed in the slot. After a refusal
    // it shows nothing itself.
    static Task Buy(int combo)
    {
        Sending<CmdActivityBuyComboGift> buy{{.ComboGiftId = combo}};
        co_await buy.send();
        if (!buy.refused()) popups().ConfirmBuyResources(buy.result().Resources);
    }

    Pack m_Pack;
    bool m_IsOpen = false;
    Ref<UICharRareImage> m_PackageGiftImage;
    Ref<UIPicture> m_GiftImage;
    Ref<UILabel> m_GiftTitle, m_GiftDate, m_GiftDetailInfo;
    Ref<RecordPicture> m_Best; // the first thing in a pack of the mall
    Ref<SceneObject> m_LeftBtn, m_RightBtn, m_OpenObj, m_CostObj, m_LookInside, m_Label;
    Ref<PriceTag> m_Cost, m_CostOpen, m_OldCost;
    Ref<RowList> m_Contents, m_Items; // from outside, and when it is open

    DESCRIBED(UIPackageGiftSlot, Component)
};
DESCRIBE(UIPackageGiftSlot)
{
    FIELDS(m_PackageGiftImage, m_GiftImage, m_GiftTitle, m_GiftDate, m_GiftDetailInfo, m_Best, m_LeftBtn, m_RightBtn,
           m_OpenObj, m_CostObj, m_LookInside, m_Label, m_Cost, m_CostOpen, m_OldCost, m_Contents, m_Items);
    OPERATIONS(OnLeftBtnPress, OnRigthBtnPress, OnBuyBtnPress);
}

// A page of the event centre: packs of the day, then those of the mall.
class UIPackageGiftPanel : public Component {
public:
    void ReloadDisplay()
    {
        std::vector<Pack> packs;
        // Packs outside their time are left out here. Those of the mall are chosen by type alone.
        for (const Combo& combo : state().ComboGiftDataList)
            if (combo->IsRunning()) packs.push_back(combo);
        for (const ItemmallData& pack : state().ItemmallDataList)
            if (pack.Type == "combogift" || pack.Type == "oldHandReturn") packs.push_back(pack);
        m_PackageGiftList->Fill(packs, &UIPackageGiftSlot::SetupSlotData);
    }

protected:
    void created() override
    {
        // Besides the player and the items it follows today(), as the limits in the slots depend
        // on counts of purchases.
        follow(this, &UIPackageGiftPanel::ReloadDisplay, player(), account().itemGroup, today());
    }
    // Fills the list on every showing, without waiting for a change in the followed records.
    void enabled() override { ReloadDisplay(); }

private:
    Ref<RowList> m_PackageGiftList;

    DESCRIBED(UIPackageGiftPanel, Component)
};
DESCRIBE(UIPackageGiftPanel) { FIELDS(m_PackageGiftList); }
