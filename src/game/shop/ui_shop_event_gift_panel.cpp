/*
 * Lists event packs and sells them for Pibo coins. The panel copies the shared pack list, drops
 * those whose sale is over and fills one slot for each of the rest, again whenever it is enabled
 * or follow reports on the player. A slot keeps its own copy of the pack, looks up the items by
 * group id, and checks sale time and balance on the server clock when the buy button is pressed.
 * The purchase itself runs on popups(), apart from the slot.
 */
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/prizes/price_tag.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A pack that is sold for some days. It holds some items for sure and others by chance.
class UIShopEventGiftSlot : public Component {
public:
    void SetupSlot(const EventGiftData& pack)
    {
        // Must come before ShowTime, which reads the dates from this copy; the buy button uses it
        // later as well.
        m_EventGiftData = pack;
        write(m_GiftTitle, pack.EventGiftName.empty() ? say(PanelTitleText::EVENT_GIFTS) : pack.EventGiftName);
        m_OriginPrice->Show(ResourceDataEnum::PIBOCOIN, pack.ShowPiboCost);
        m_NewPrice->Show(ResourceDataEnum::PIBOCOIN, pack.RealPiboCost);
        ShowTime();
        const std::vector<EventGiftItemData> may = ItemsOf(pack.MayGetItemGroupId);
        // If both groups are the same, its items are listed only as random ones. With group 7 in
        // both fields, may holds the items of group 7 and must stays empty, which hides the part
        // for sure items.
        const std::vector<EventGiftItemData> must = pack.MustGetItemGroupId == pack.MayGetItemGroupId
                                                        ? std::vector<EventGiftItemData>()
                                                        : ItemsOf(pack.MustGetItemGroupId);
        write(m_RandomItemTitle, say(UIText::RANDOM_PART, pack.MayGetItemCount));
        show(m_RandomObj, !may.empty());
        show(m_GiftItemObj, !must.empty());
        m_RandomItems->Fill<UIInvItemSlot>(may, ShowItem);
        m_GiftItems->Fill<UIInvItemSlot>(must, ShowItem);
        show(m_GiftImage, bool(pack.m_LogoImage));
        if (pack.m_LogoImage) m_GiftImage->setTexture(pack.m_LogoImage);
        ScrollRectExtensions::ScrollToTop(*m_ItemScrollRect);
    }
    void OnBuyBtnPress()
    {
        const EventGiftData& pack = m_EventGiftData;
        // A slot without a pack id and without an end time has nothing to sell.
        if (!pack.EventGiftId && pack.EndTime.empty()) return;
        // Without a start or an end the sale counts as open and the clock is not asked. The time
        // is tested before the balance, so a player short of Pibo coins still learns first that
        // the sale is over or yet to begin.
        const WindowState sale = pack.StartTime.empty() || pack.EndTime.empty()
                                     ? WINDOW_OPEN
                                     : windowState(pack.StartTime, pack.EndTime, serverTime());
        if (sale == WINDOW_AHEAD)
            popups().Confirm(say(PopupText::GIFT_NOT_ON_SALE_YET));
        else if (sale == WINDOW_OVER)
            popups().Confirm(say(PopupText::GIFT_SALE_OVER));
        else if (player().Pibocoin < pack.RealPiboCost)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else
            popups().start(Buy(pack.EventGiftId));
    }

private:
    // Filters a copy, so the shared list stays whole and the items keep their order. A group that
    // has no items gives an empty vector, and SetupSlot then hides that part.
    static std::vector<EventGiftItemData> ItemsOf(int group)
    {
        std::vector<EventGiftItemData> items = state().EventGiftItemDataList;
        std::erase_if(items, [&](const EventGiftItemData& item) { return item.ItemGroupId != group; });
        return items;
    }
    static void ShowItem(UIInvItemSlot& slot, const EventGiftItemData& item) { slot.SetItemInfo(&item, true); }

    // The label is hidden if there is no text for the dates; its style tells whether the sale is
    // running now.
    void ShowTime()
    {
        const std::string& start = m_EventGiftData.StartTime;
        const std::string& end = m_EventGiftData.EndTime;
        const std::string span = eventSpanText(start, end);
        show(m_TimeText, !span.empty());
        m_TimeText->setStyle(isInWindow(start, end) ? "good" : "bad");
        write(m_TimeText, span);
    }
    // Static and given only the id, so it does not depend on the slot, which can be refilled or
    // removed before the answer comes. A refused purchase shows no rewards.
    static Task Buy(int gift)
    {
        Sending<CmdActivityBuyEventGift> buy{{.EventGiftId = gift}};
        co_await buy.send();
        if (!buy.refused()) popups().ConfirmBuyResources(buy.result().Resources);
    }

    EventGiftData m_EventGiftData;
    Ref<UILabel> m_GiftTitle, m_TimeText, m_RandomItemTitle;
    Ref<PriceTag> m_OriginPrice, m_NewPrice;
    Ref<SceneObject> m_RandomObj, m_GiftItemObj;
    Ref<RowList> m_RandomItems, m_GiftItems;
    Ref<UIPicture> m_GiftImage;
    Ref<UIScrollView> m_ItemScrollRect;

    DESCRIBED(UIShopEventGiftSlot, Component)
};
DESCRIBE(UIShopEventGiftSlot)
{
    FIELDS(m_GiftTitle, m_TimeText, m_RandomItemTitle, m_OriginPrice, m_NewPrice, m_RandomObj, m_GiftItemObj,
           m_RandomItems, m_GiftItems, m_GiftImage, m_ItemScrollRect);
    OPERATIONS(OnBuyBtnPress);
}

// All packs whose sale has not ended, also those whose sale has not begun.
class UIShopEventGiftPanel : public Component {
protected:
    void created() override { follow(this, &UIShopEventGiftPanel::ReloadDisplay, player()); }
    void enabled() override { ReloadDisplay(); }

private:
    void ReloadDisplay()
    {
        std::vector<EventGiftData> packs = state().EventGiftDataList;
        // A pack whose end is missing or unreadable is dropped, and one that ends exactly now
        // counts as over. The start is not looked at, so coming packs are listed too and the buy
        // button turns the player away until they begin.
        std::erase_if(packs, [](const EventGiftData& pack) {
            const std::optional<Date> end = readServerDate(pack.EndTime);
            return !end || *end <= serverTime();
        });
        show(m_NotOpenText, packs.empty());
        m_Gifts->Fill(packs, &UIShopEventGiftSlot::SetupSlot);
    }

    Ref<SceneObject> m_NotOpenText;
    Ref<RowList> m_Gifts;

    DESCRIBED(UIShopEventGiftPanel, Component)
};
DESCRIBE(UIShopEventGiftPanel) { FIELDS(m_NotOpenText, m_Gifts); }
