/*
 * Sells the growth fund and lists what it pays back by level. The panel filters and sorts the
 * table of gifts and fills one slot for each, and the slot sends its own claim, keyed by the
 * required level. Both take the purchase and the claims from the account, so a reload after an
 * account change brings the button, the order and the rows up to date together.
 */
#include "engine/data/stable_sort.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/prizes/claim_row.h"
#include "game/prizes/price_tag.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

using Gift = Ref<DepositGiftInfo>;

// What the growth fund gives back at a level.
class UIDepositGiftSlot : public ClaimRow {
public:
    void SetupSlot(const Gift& gift)
    {
        m_CurGiftData = gift;
        // Only the first reward is shown. front() needs a non-empty array, which the filter in
        // ReloadDisplay ensures.
        const ResourceData prize = ResourceData::ConvertToRD(gift->rewardItemArray.front());
        ShowTitle(say(UIText::DEPOSIT_REWARD, amountOf(prize), gift->reqLevel));
        ShowPrizes({prize});
        const bool hasJoined = account().IsDepositGiftUnlock(), isHighEnough = player().Level >= gift->reqLevel;
        // The extra text appears only if the level suffices, because then the fund is the one
        // thing that can be lacking. Below the level it stays blank.
        ShowState(hasJoined && isHighEnough, account().IsDepositGiftRewarded(gift->reqLevel),
                  isHighEnough ? say(UILabelText::FUND_FIRST) : "");
    }
    void OnGetBtnPress() override
    {
        if (!account().IsDepositGiftUnlock() || account().IsDepositGiftRewarded(m_CurGiftData->reqLevel))
            popups().Confirm(say(PopupText::CANT_CLAIM_NOW));
        else
            Claim(Sending<CmdActivityPickDepositGift>{{.ReqLevel = m_CurGiftData->reqLevel}});
    }

private:
    Gift m_CurGiftData;

    DESCRIBED(UIDepositGiftSlot, ClaimRow)
};
DESCRIBE(UIDepositGiftSlot) {}

// The growth fund: bought once for gold coins, it gives Pibo coins at level after level.
class UIDepositGiftPanel : public Component {
public:
    void OnBuyBtnPress()
    {
        // Ownership is tested before the price, so an owner with little gold is told that the fund
        // is theirs and not sent to the shop.
        if (account().IsDepositGiftUnlock())
            popups().Confirm(say(UIText::DONE_YOURS));
        else if (player().Goldcoin < GameConfig::DEPOSIT_GIFT_COST)
            popups().ConfirmShop(say(PopupText::GOLD_SHORT));
        else
            popups().start(Buy());
    }

protected:
    void created() override { follow(this, &UIDepositGiftPanel::ReloadDisplay, account().recordSimpleGroup, player()); }
    void enabled() override
    {
        ReloadDisplay();
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

private:
    void ReloadDisplay()
    {
        write(m_PriceText, GameConfig::DEPOSIT_GIFT_COST);
        m_BuyBtn->setOn(!account().IsDepositGiftUnlock());
        std::vector<Gift> gifts;
        for (const Gift& gift : StaticResManager::GetInfoList<DepositGiftInfo>())
            if (!gift->rewardItemArray.empty()) gifts.push_back(gift);
        const auto order = [](const Gift& gift) {
            // False sorts before true, so unclaimed gifts come first and each group rises by
            // level: with level 10 claimed, 10, 20, 30 become 20, 30, 10.
            return std::pair(account().IsDepositGiftRewarded(gift->reqLevel), gift->reqLevel);
        };
        stableSort(gifts, [&](const Gift& a, const Gift& b) { return order(a) < order(b); });
        m_SlotObjList->Fill(gifts, &UIDepositGiftSlot::SetupSlot);
    }
    // Static and started through popups(), so the purchase uses no member of the panel while it
    // waits for the answer.
    static Task Buy()
    {
        Sending<CmdActivityUnlockDepositGift> buy;
        co_await buy.send();
        // The success message waits for the answer and is left out when the server refuses.
        if (!buy.refused()) popups().Confirm(say(UIText::DONE_YOURS));
    }

    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;
    Ref<SceneObject> m_BuyBtn;
    Ref<UILabel> m_PriceText;

    DESCRIBED(UIDepositGiftPanel, Component)
};
DESCRIBE(UIDepositGiftPanel)
{
    FIELDS(m_SlotObjList, m_ScrollGrid, m_BuyBtn, m_PriceText);
    OPERATIONS(OnBuyBtnPress);
}
