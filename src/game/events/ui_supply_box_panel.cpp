/*
 * Runs a game in which a key opens one of several boxes. A press closes the boxes and starts
 * Open(), which gets the prize from the command, runs the light to the winning box and ends in
 * TellPrizes(). The result is stored before the light starts, so the player can skip the show or
 * leave the page and still be told what was won. m_IsShowing marks that span and keeps leaving the
 * page from announcing the same prize again.
 */
#include "engine/math/random.h"
#include "engine/object/scene_object.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/prize_game.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"

// A box that opens at the end of a try. One without a prize never opens.
class UISupplyBoxSlot : public Component {
public:
    // Keeps a copy of the prize, so the box doesn't depend on the event data staying in place
    // during a try. A null prize empties the box.
    void SetupSlot(const SupplyBoxPrizeData* prize)
    {
        m_CurData = prize ? std::optional(*prize) : std::nullopt;
        ShowSelectIcon(false);
        Open(false);
    }
    // Can be called twice for the same box: the winning one opens first, and TellPrizes() then
    // opens them all.
    void SetupItem()
    {
        if (!m_CurData) return;
        m_ItemObj->SetItemInfo(&*m_CurData, true);
        Open(true);
    }
    void ShowSelectIcon(bool isShow) { m_SelectIcon->setOn(isShow); }
    const std::optional<SupplyBoxPrizeData>& prize() const { return m_CurData; }

private:
    void Open(bool isOpen)
    {
        m_SupplyBoxIcon->setOn(!isOpen);
        m_GotEffect->setOn(isOpen);
        show(m_ItemObj, isOpen);
    }

    std::optional<SupplyBoxPrizeData> m_CurData;
    Ref<SceneObject> m_SelectIcon, m_SupplyBoxIcon, m_GotEffect;
    Ref<UIInvItemSlot> m_ItemObj;

    DESCRIBED(UISupplyBoxSlot, Component)
};
DESCRIBE(UISupplyBoxSlot) { FIELDS(m_SelectIcon, m_SupplyBoxIcon, m_GotEffect, m_ItemObj); }

// A key opens one of the boxes, on which a running light stops. Then all boxes show what they held.
class UISupplyBoxPanel : public PrizeGame {
public:
    void OnOpenOneBtnPress()
    {
        if (IsPlaying()) return;
        const auto& event = state().SupplyBoxData;
        if (!event || !event->IsRunning()) {
            popups().Confirm(say(PopupText::EVENT_OVER));
        } else if (account().GetItemQty(event->ReqTicketItemId) < 1) {
            popups().Confirm(say(PopupText::KEYS_SHORT));
        } else {
            // The boxes still stand open after the last try. Closing them also loads their prizes,
            // which WonBox() and AnyPrize() search.
            ShutBoxes();
            Play(Open(event->SupplyBoxId));
        }
    }
    void OnSkipBtnPress()
    {
        // The running task must stop first, or it would reach TellPrizes() a second time. The
        // light then jumps to where it would have ended.
        StopPlaying();
        LightUp(WonBox());
        TellPrizes();
    }

protected:
    void enabled() override
    {
        ShutBoxes();
        ReloadDisplay();
    }
    // Leaving the page skips the show. When the whole hub is destroyed, nothing more is shown.
    void disabled() override
    {
        // The flag is cleared as it is read, so the prizes are told once. No reload is attached to
        // the popup, since enabled() does that when the page opens again.
        if (std::exchange(m_IsShowing, false) && !isMarked() && PopupPanel::Instance())
            popups().ConfirmBuyResources(m_ResultList);
    }
    void LightUp(int place) override
    {
        // A place of -1, which WonBox() gives when no box matches, turns every light off.
        for (int i = 0; i < int(m_SupplyBoxSlots.size()); ++i) m_SupplyBoxSlots[size_t(i)]->ShowSelectIcon(i == place);
    }

private:
    void ShutBoxes()
    {
        const auto& event = state().SupplyBoxData;
        // Prize i goes into box i. Boxes beyond the prizes become empty, and prizes beyond the
        // boxes aren't shown.
        for (size_t i = 0; i < m_SupplyBoxSlots.size(); ++i)
            m_SupplyBoxSlots[i]->SetupSlot(event && i < event->PrizeDatas.size() ? &event->PrizeDatas[i] : nullptr);
    }
    void ReloadDisplay()
    {
        // Comes before the test for an event, so the skip button is hidden even when there is
        // none.
        m_SupplyBoxSkipBtn->setOn(false);
        const auto& event = state().SupplyBoxData;
        if (!event) return;
        ShowEvent(eventTimeText(event->StartTime, event->EndTime), event->Image);
        ShowTicket(event->ReqTicketItemId, bool(account().itemGroup.GetNetObject(event->ReqTicketItemId)));
        m_OpenOneRedPoint->setOn(account().GetItemQty(event->ReqTicketItemId) > 0);
    }

    int WonBox() const // -1: none of them
    {
        const auto won = std::ranges::find_if(m_SupplyBoxSlots, [this](const Ref<UISupplyBoxSlot>& box) {
            // Despite its name m_TargetIndex is compared with prize ids, not with places, so the
            // order of the boxes doesn't matter.
            return box->prize() && box->prize()->Id == m_TargetIndex;
        });
        return won == m_SupplyBoxSlots.end() ? -1 : int(won - m_SupplyBoxSlots.begin());
    }
    SupplyBoxPrizeData AnyPrize() const
    {
        std::vector<SupplyBoxPrizeData> prizes;
        for (const Ref<UISupplyBoxSlot>& box : m_SupplyBoxSlots)
            if (box->prize()) prizes.push_back(*box->prize());
        // Each filled box has the same chance. With no filled box a default prize is returned,
        // which avoids indexing an empty list.
        return prizes.empty() ? SupplyBoxPrizeData() : prizes[size_t(chance().whole(0, int(prizes.size())))];
    }

    Task Open(int eventId)
    {
        Sending<CmdActivityStartSupplyBox> open{{.SupplyBoxId = eventId}};
        co_await open.send([&] {
            // The answer made up here must take its id and its resources from one prize, as the
            // light follows the id and the popup shows the resources.
            const SupplyBoxPrizeData prize = AnyPrize();
            open.result().PrizeId = prize.Id;
            open.result().Resources = {prize};
        });
        // Leaves before anything is stored, so m_IsShowing stays false and no prize is told.
        if (open.refused()) co_return;
        m_ResultList = open.result().Resources;
        m_TargetIndex = open.result().PrizeId;
        m_IsShowing = true;
        m_SupplyBoxSkipBtn->setOn(true);
        const int won = WonBox();
        // The light needs a box to stop on, so without a match it stops on box 0. That box isn't
        // opened as the winner, and the popup still tells the result.
        co_await RunLight(int(m_SupplyBoxSlots.size()), std::max(won, 0));
        if (won >= 0) m_SupplyBoxSlots[size_t(won)]->SetupItem();
        {
            // The block lasts until the closing brace, so it is gone before the popup needs a
            // press.
            const InputBlock blocked;
            co_await seconds(2);
        }
        TellPrizes();
    }
    void TellPrizes()
    {
        // Cleared before the popup, so leaving the page from here on doesn't tell the prizes
        // again.
        m_IsShowing = false;
        for (const Ref<UISupplyBoxSlot>& box : m_SupplyBoxSlots) box->SetupItem();
        m_SupplyBoxSkipBtn->setOn(false);
        popups().ConfirmBuyResources(m_ResultList, {this, &UISupplyBoxPanel::ReloadDisplay});
    }

    std::vector<ResourceData> m_ResultList; // won by the last try
    int m_TargetIndex = 0;                  // that prize's id
    bool m_IsShowing = false;               // the light runs, and the player has not seen his prize yet

    // Their order decides which prize each box gets and the path of the light.
    std::vector<Ref<UISupplyBoxSlot>> m_SupplyBoxSlots;
    Ref<SceneObject> m_SupplyBoxSkipBtn, m_OpenOneRedPoint;

    DESCRIBED(UISupplyBoxPanel, PrizeGame)
};
DESCRIBE(UISupplyBoxPanel)
{
    FIELDS(m_SupplyBoxSlots, m_SupplyBoxSkipBtn, m_OpenOneRedPoint);
    OPERATIONS(OnOpenOneBtnPress, OnSkipBtnPress);
}
