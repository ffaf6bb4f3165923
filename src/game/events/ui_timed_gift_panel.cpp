/*
 * Offers one gift pack with a countdown and sells it for Pibo coins. SetupPanel stores the pack,
 * fills the picture, price and item slots and starts the countdown, which hides the panel at the
 * end. OnBuyGift relies on the stored pack, checks whether it can be bought, and leaves the
 * request and the notice to Buy.
 */
#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/tables/gift_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"

// A cheap pack that is offered for an hour after the player has reached a level. Whoever shows the panel calls
// SetupPanel with the pack.
class UITimedGiftPanel : public Component {
public:
    void SetupPanel(Ref<TimedGiftInfo> gift)
    {
        m_TimedGiftInfo = gift;
        if (!gift) return object().setOn(false);
        // The cast turns a negative index into a huge number, so one test covers both ends. An
        // index out of range leaves the picture as it was.
        if (size_t(gift->giftImageIndex) < m_TimedGiftSprite.size())
            m_TimedGift->setSprite(m_TimedGiftSprite[size_t(gift->giftImageIndex)]);
        write(m_PriceText, gift->piboCost);
        const std::vector<ResourceData> pack = Pack();
        // Goes through the slots, not the prizes: with 2 prizes and 4 slots the last two are
        // hidden.
        for (size_t i = 0; i < m_Items.size(); ++i) {
            show(m_Items[i], i < pack.size());
            if (i < pack.size()) m_Items[i]->SetItemInfo(&pack[i], true);
        }
        // Ends the countdown of an earlier call; otherwise two loops would write the same label,
        // and the older could hide the new offer.
        stopAllTasks();
        start(UpdateTime(state().timedGiftCountTime));
    }
    void OnBuyGift()
    {
        if (!m_TimedGiftInfo) return;
        const int level = m_TimedGiftInfo->reqLevel;
        if (account().IsTimedGiftBought(level))
            popups().Confirm(say(PopupText::LIMITED_GIFT_GONE));
        else if (player().Level < level)
            popups().Confirm(say(PopupText::OPENS_AT_LEVEL, level));
        else if (player().Pibocoin < m_TimedGiftInfo->piboCost)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else
            popups().start(Buy(Sending<CmdActivityBuyTimedGift>{{.ReqLevel = level}}, Pack()));
    }
    void Hide() { object().setOn(false); }

private:
    std::vector<ResourceData> Pack() const
    {
        std::vector<ResourceData> pack;
        // Reads m_TimedGiftInfo unchecked, so callers test it for null first.
        for (const ResourceDataSlim& one : m_TimedGiftInfo->rewardItemArray)
            pack.push_back(ResourceData::ConvertToRD(one));
        return pack;
    }
    // Hides the offer before it shows the notice.
    Task Buy(Sending<CmdActivityBuyTimedGift> buy, std::vector<ResourceData> pack)
    {
        co_await buy.send([&] { buy.result().Resources = pack; });
        if (buy.refused()) co_return;
        Hide();
        popups().ConfirmBuyResources(buy.result().Resources);
    }
    Task UpdateTime(Date endTime)
    {
        // The rest is worked out from the server's clock in each round, so late ticks don't add
        // up. With 125 seconds left the label reads 02:05, and an end already past hides the panel
        // at once.
        for (; endTime > serverTime(); co_await realSeconds(1)) {
            const Span left = endTime - serverTime();
            write(m_TimedText, format("{0:D2}:{1:D2}", left.minutes(), left.seconds()));
        }
        Hide();
    }

    Ref<TimedGiftInfo> m_TimedGiftInfo;

    Ref<UIImage> m_TimedGift;
    Ref<UILabel> m_TimedText, m_PriceText;
    std::vector<Ref<Sprite>> m_TimedGiftSprite;
    std::vector<Ref<UIInvItemSlot>> m_Items;

    DESCRIBED(UITimedGiftPanel, Component)
};
DESCRIBE(UITimedGiftPanel)
{
    FIELDS(m_TimedGift, m_TimedText, m_PriceText, m_TimedGiftSprite, m_Items);
    OPERATIONS(SetupPanel, OnBuyGift, Hide);
}
