/*
 * Sells two card offers and shows their state from the account's statusInfo. UpdateDisplay draws
 * both cards; it runs when the panel is enabled, after a purchase, when the countdown sees the
 * month card start or stop, and through follow on statusInfo. Both buttons look up their offer by
 * type in the shared ItemmallDataList and hand it to PurchaseItemmall, which checks the coins and
 * asks the player. Only a confirmed question starts Buy, which sends the command.
 */
#include "engine/ui/label.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/pibo_exchange.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/sending.h"
#include "game/prizes/price_tag.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <algorithm>

// Two cards for gold coins: one runs for a month, one for good.
class UIPeriodCardPanel : public Component {
public:
    void OnBtnBuyMonthCard() // also while a card runs: the new month is added to it
    {
        const ItemmallData* card = find("monthCard");
        if (GameConfig::EnableOnlineMode && card) PurchaseItemmall(*card);
    }
    // Offline mode and a card already owned are answered with a popup before a purchase can begin.
    // While online, an offer missing from the list makes the button do nothing.
    void OnBtnPermanentMonthCard()
    {
        const ItemmallData* card = find("permanentCard");
        if (!GameConfig::EnableOnlineMode)
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        else if (card && account().statusInfo.IsPermanentCardAvailable > 0)
            popups().Confirm(say(PopupText::CARD_OWNED, say(UIText::PERMANENT_CARD)));
        else if (card)
            PurchaseItemmall(*card);
    }

protected:
    void created() override { follow(this, &UIPeriodCardPanel::UpdateDisplay, account().statusInfo); }
    void enabled() override
    {
        // Draws first, because the countdown's first pass finds no change and so does not redraw.
        UpdateDisplay();
        start(MonthCardAvailableTimeCountDown());
    }

private:
    // Returns a pointer into the shared list, or null if no offer has this type; of several with
    // one type, the first wins. Use it at once and don't keep it across a wait, since a change to
    // the list can leave it dangling.
    static const ItemmallData* find(std::string_view type)
    {
        const auto card = std::ranges::find(state().ItemmallDataList, type, &ItemmallData::Type);
        return card == state().ItemmallDataList.end() ? nullptr : &*card;
    }

    void UpdateDisplay()
    {
        show(m_PermanentCardText, account().statusInfo.IsPermanentCardAvailable > 0);
        show(m_MonthCardText, account().statusInfo.IsMonthCardAvailable());
        ShowOffer("monthCard", MONTH_CARD_PAYS, m_MonthPrice, m_MonthBuy, m_MonthGives);
        ShowOffer("permanentCard", PERMANENT_CARD_PAYS, m_PermanentPrice, m_PermanentBuy, m_PermanentGives);
    }
    static void ShowOffer(std::string_view type, int coinsADay, const Ref<PriceTag>& price, const Ref<UILabel>& buy,
                          const Ref<UILabel>& gives)
    {
        const ItemmallData* card = find(type);
        // The pointer serves as a yes or no: either price and gives are shown, or buy alone.
        show(price, card);
        show(buy, !card);
        show(gives, card);
        if (!card) return;
        price->Show(*card);
        write(gives, say(UIText::CARD_GIVES, amountOf(*card), coinsADay));
    }

    void PurchaseItemmall(const ItemmallData& card)
    {
        if (player().Goldcoin < card.CostGoldcoin) {
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
            return;
        }
        const std::string price = amountOf(ResourceData::of(ResourceDataEnum::GOLDCOIN, 0, card.CostGoldcoin));
        // Captures the id and not the card, since the player answers after this method has
        // returned and the card lives in the shared list.
        popups().ConfirmChangeItem(say(PopupText::BUY, price), {this, [this, id = card.Id] { start(Buy(id)); }});
    }
    Task Buy(int id)
    {
        Sending<CmdExchangeItemmall> buy{{.ItemmallId = id}};
        co_await buy.send();
        if (buy.refused()) co_return;
        UpdateDisplay();
        popups().ConfirmGotResources(buy.result().Rewards);
    }

    Task MonthCardAvailableTimeCountDown()
    {
        for (bool wasOn = account().statusInfo.IsMonthCardAvailable();; co_await realSeconds(1)) {
            const bool isOn = account().statusInfo.IsMonthCardAvailable();
            // The exchange stores the new state and returns the old one. When the card runs out,
            // false meets true and the panel redraws once; a second later false meets false and
            // nothing happens.
            if (isOn != std::exchange(wasOn, isOn)) UpdateDisplay();
            // The one-second wait in the loop head still runs after this, so the loop goes on
            // watching for a card bought later.
            if (!isOn) continue;
            const Span left = *readServerDate(account().statusInfo.MonthCardAvailableTime) - serverTime();
            write(m_MonthCardText,
                  say(UIText::MONTH_CARD_LEFT, left.days(), left.hours(), left.minutes(), left.seconds()));
        }
    }

    Ref<UILabel> m_PermanentCardText, m_MonthCardText; // shown while the player has the card
    Ref<PriceTag> m_MonthPrice, m_PermanentPrice;
    Ref<UILabel> m_MonthBuy, m_PermanentBuy; // shown when the price is not known
    Ref<UILabel> m_MonthGives, m_PermanentGives;

    DESCRIBED(UIPeriodCardPanel, Component)
};
DESCRIBE(UIPeriodCardPanel)
{
    FIELDS(m_PermanentCardText, m_MonthCardText, m_MonthPrice, m_PermanentPrice, m_MonthBuy, m_PermanentBuy,
           m_MonthGives, m_PermanentGives);
    OPERATIONS(OnBtnBuyMonthCard, OnBtnPermanentMonthCard);
}
