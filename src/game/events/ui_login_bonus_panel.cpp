/*
 * Shows the month's sign-in gifts and sends the two requests that take them: today's gift from a
 * day's slot, a missed one for Pibo coins from the panel. Progress is one number,
 * DayGiftPickCount, so gifts go in order and a slot knows its state by comparing its day with that
 * count. SetDayBonus fills the slots when the panel is enabled and again when statusInfo changes.
 * Both requests end in tell, which reports the outcome.
 */
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/events/ui_login_bonus_slot.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UILoginBonusSlot)
{
    FIELDS(m_DayText, m_VipText, m_Item, m_ItemSlotBtn, m_VipLevelDoubleTag);
    OPERATIONS(OnGetBonusPress);
}

static int picked() { return account().statusInfo.DayGiftPickCount; }

// Shows the gift, or asks the player to try again.
template<class Command>
static void tell(Sending<Command>& pick)
{
    // There are three outcomes: the rewards on success, a message on a failure with a code, and
    // nothing on a failure without one.
    if (!pick.failed())
        popups().ConfirmBuyResources(pick.result().m_Rewards);
    else if (pick.code())
        popups().Confirm(say(PopupText::SIGN_IN_GIFT_FAILED));
}

// ---- a day

bool UILoginBonusSlot::picked() const { return ::picked() >= m_dayIndex; }

void UILoginBonusSlot::SetupItem(const DayGiftData& gift, int dayIndex)
{
    m_resourceData = gift;
    m_dayIndex = dayIndex;
    // Only the day right after the count is open: with 4 gifts taken, day 5 can be picked, while
    // day 4 is done and day 6 has to wait.
    m_canPickDayGift = account().statusInfo.CanPickDayGift() && dayIndex == ::picked() + 1;
    write(m_DayText, dayIndex);
    m_Item->SetItemInfo(&gift, true);
    // Here picked() is the member, which needs m_dayIndex to be set already; ::picked() is the
    // plain count.
    m_Item->SetGetIcon(picked(), m_canPickDayGift);
    m_ItemSlotBtn->setOn(m_canPickDayGift);
    m_VipLevelDoubleTag->setOn(gift.VipLevelDouble > 0);
    write(m_VipText, format("VIP{0} ×2", gift.VipLevelDouble));
}

void UILoginBonusSlot::OnGetBonusPress()
{
    if (account().statusInfo.CanPickDayGift()) popups().start(Pick(m_dayIndex, m_resourceData));
}

// Static and with arguments by value, so that nothing of the slot is read after the wait, when it
// may show another gift.
Task UILoginBonusSlot::Pick(int day, ResourceData gift)
{
    Sending<CmdActivityPickDayGift> pick{{.Day = day}};
    co_await pick.send([&] {
        NetStatusInfo& status = account().statusInfo;
        status.DayGiftPickCount = day;
        status.DayGiftPickDate = serverTime().text();
        // Comes after both fields are set, so that whoever reacts finds the new count together
        // with the new date.
        status.infoUpdated();
        account().UpdateInventoryByResourceData(gift);
        pick.result().m_Rewards = {gift};
    });
    tell(pick);
}

// ---- the month

// The calendar of a month: each day on which the player signs in brings the next gift. Once he has today's, he can buy
// those of missed days for Pibo coins.
class UILoginBonusPanel : public Component {
public:
    void payPickDayGift();

protected:
    void created() override { follow(this, &UILoginBonusPanel::SetDayBonus, account().statusInfo); }
    void enabled() override
    {
        write(m_MonthText, say(UIText::MONTH_SIGN_IN, serverTime().month()));
        SetDayBonus();
        ScrollRectExtensions::ScrollToTop(*m_SlotGrid);
    }

private:
    void SetDayBonus()
    {
        // Counts along with the list, so the first gift becomes day 1.
        int day = 0;
        m_Days->Fill<UILoginBonusSlot>(state().DayGiftDataList, [&](UILoginBonusSlot& slot, const DayGiftData& gift) {
            slot.SetupItem(gift, ++day);
        });
    }
    static Task CatchUp()
    {
        Sending<CmdActivityPayPickDayGift> pick;
        co_await pick.send();
        tell(pick);
    }

    Ref<UILabel> m_MonthText;
    Ref<RowList> m_Days;
    Ref<UIScrollView> m_SlotGrid;

    DESCRIBED(UILoginBonusPanel, Component)
};
DESCRIBE(UILoginBonusPanel)
{
    FIELDS(m_MonthText, m_Days, m_SlotGrid);
    OPERATIONS(payPickDayGift);
}

void UILoginBonusPanel::payPickDayGift()
{
    const NetStatusInfo& status = account().statusInfo;
    const int today = serverTime().day(), price = missedDayPrice(status.PayDayGiftPickCount);
    // A date that can't be read counts like one from another day: the player is sent to today's
    // gift first.
    const std::optional<Date> last = readServerDate(status.DayGiftPickDate);
    // The count can't pass the list or the day of the month. On the 10th with 7 gifts taken, 10 -
    // 7 = 3 can still be bought; with 10 taken, none.
    if (picked() >= int(state().DayGiftDataList.size()) || picked() >= today)
        popups().Confirm(say(PopupText::MONTH_COMPLETE));
    else if (!last || last->midnight() != serverTime().midnight())
        popups().Confirm(say(PopupText::TODAY_FIRST));
    else if (player().Pibocoin < price)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else
        popups().ConfirmOk(say(PopupText::CATCH_UP_DAY, price, status.PayDayGiftPickCount, today - picked()),
                           {this, [] { popups().start(CatchUp()); }});
}
