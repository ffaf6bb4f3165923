/*
 * Sells treasures one after another: it offers the first that the account hasn't emptied, takes
 * the order and runs a light to the sum won. ReloadDisplay copies the offered treasure into
 * m_SelectPiboCoin and collects the slots of its prizes in m_Shown. OnBuyBtnPress checks that copy
 * and starts Lift through Play. Lift waits for the answer, then for the light, and hands
 * ReloadDisplay to the prize popup, which brings up the next treasure. The price also serves as
 * the key by which the account knows a treasure.
 */
#include "engine/math/random.h"
#include "engine/ui/button.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/center_entry.h"
#include "game/events/prize_game.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/input_block.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

// A possible prize. Its place chooses the picture: larger prizes have higher piles.
class UIPiboCoinTreasureSlot : public Component {
public:
    void SetupSlot(int coins, size_t index)
    {
        write(m_PiboCount, coins);
        // Exactly the picture with the number of the place is on; a place beyond the list shows
        // none.
        for (size_t i = 0; i < m_PiboCoinIconList.size(); ++i) m_PiboCoinIconList[i]->setOn(i == index);
        // A new set of prizes starts with no slot lit.
        ShowSelectIcon(false);
    }
    void ShowSelectIcon(bool isShow) { m_SelectIcon->setOn(isShow); }

private:
    Ref<UILabel> m_PiboCount;
    Ref<SceneObject> m_SelectIcon;
    std::vector<Ref<SceneObject>> m_PiboCoinIconList;

    DESCRIBED(UIPiboCoinTreasureSlot, Component)
};
DESCRIBE(UIPiboCoinTreasureSlot) { FIELDS(m_PiboCount, m_SelectIcon, m_PiboCoinIconList); }

// Treasures in a fixed order. Each can be lifted once, for its price, and holds one of several sums.
class UIPiboCoinTreasurePanel : public PrizeGame {
public:
    void OnBuyBtnPress()
    {
        if (!m_SelectPiboCoin || IsPlaying()) return;
        const int price = m_SelectPiboCoin->RequirePibocoin;
        // Looked up at the press, so that an event which ended while the panel was open is
        // noticed.
        const EventCenterData* event = centerEntry(EventCenterData::Type::EventPibocoinTreasure);
        if (!event || !event->IsRunning())
            popups().Confirm(say(PopupText::EVENT_OVER));
        else if (account().IsPibocoinTreasureRewarded(price))
            popups().Confirm(say(PopupText::TREASURE_EMPTIED));
        else if (player().Pibocoin < price)
            popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        else
            Play(Lift(event->Id));
    }

protected:
    void enabled() override { ReloadDisplay(); }
    void LightUp(int place) override
    {
        // Place -1 matches no slot and puts out every light.
        for (int i = 0; i < int(m_Shown.size()); ++i) m_Shown[size_t(i)]->ShowSelectIcon(i == place);
    }

private:
    void ReloadDisplay()
    {
        const auto& tiers = state().PibocoinTreasureDataList;
        auto tier = std::ranges::find_if(tiers, [](const PibocoinTreasureData& one) {
            return !account().IsPibocoinTreasureRewarded(one.RequirePibocoin);
        });
        // Must come before the step back in the next line: once all are emptied, the last treasure
        // is still shown but can't be bought.
        m_BuyBtn->setInteractable(tier != tiers.end());
        if (tier == tiers.end() && !tiers.empty()) --tier; // after the last treasure that one stays in view
        m_SelectPiboCoin.reset();
        if (tier != tiers.end()) m_SelectPiboCoin = *tier;
        if (!m_SelectPiboCoin || m_SelectPiboCoin->Rewards.empty()) {
            write(m_BuyCostText, say(UIText::TREASURE_PRICE, "---"));
            write(m_FloorTitleText, say(UIText::TREASURE_FLOOR, "---"));
            return ShowEvent(say(PopupText::EVENT_NOT_OPEN), {});
        }
        write(m_BuyCostText, say(UIText::TREASURE_PRICE, tier->RequirePibocoin));
        write(m_FloorTitleText, say(UIText::TREASURE_FLOOR, tier - tiers.begin() + 1));
        // Sorts the panel's own copy, smallest sum first, and leaves the account's list as it is.
        // The place in this order chooses the picture in each slot and is also what Lift aims the
        // light at.
        std::ranges::sort(m_SelectPiboCoin->Rewards, {}, &PibocoinTreasureDataRaw::RewardPibocoin);
        // Emptied before the filling, because its size serves as the place of the next prize: 0
        // for the first, 1 after that one has been added.
        m_Shown.clear();
        m_PiboCoinSlotList->Fill<UIPiboCoinTreasureSlot>(
            m_SelectPiboCoin->Rewards, [this](UIPiboCoinTreasureSlot& slot, const PibocoinTreasureDataRaw& prize) {
                slot.SetupSlot(prize.RewardPibocoin, m_Shown.size());
                m_Shown.push_back(&slot);
            });
        if (const EventCenterData* event = centerEntry(EventCenterData::Type::EventPibocoinTreasure))
            ShowEvent(eventTimeText(event->StartTime, event->EndTime), event->Image);
    }

    Task Lift(int eventId)
    {
        // A copy, since ReloadDisplay may replace m_SelectPiboCoin during the wait. It has the
        // sorted order of m_Shown.
        const std::vector<PibocoinTreasureDataRaw> prizes = m_SelectPiboCoin->Rewards;
        Sending<CmdActivityPickPibocoinTreasure> lift{
            {.EventId = eventId, .RequirePibocoin = m_SelectPiboCoin->RequirePibocoin}};
        // The function given to send makes up a result by itself: one of the treasure's sums,
        // picked at random.
        co_await lift.send([&] {
            const int coins = prizes[size_t(chance().whole(0, int(prizes.size())))].RewardPibocoin;
            lift.result().Resources = {ResourceData::of(ResourceDataEnum::PIBOCOIN, 0, coins)};
        });
        if (lift.refused()) co_return;
        // The answer names no place, so the prize is found by its sum. With sums of 10, 50 and
        // 100, a win of 50 gives place 1. A sum that isn't among them gives -1.
        const auto won = std::ranges::find_if(prizes, [&](const PibocoinTreasureDataRaw& prize) {
            return std::ranges::count(lift.result().Resources, prize.RewardPibocoin, &ResourceData::Qty) > 0;
        });
        {
            // The inner braces end the block before the popup opens.
            const InputBlock blocked;
            co_await RunLight(int(m_Shown.size()), won == prizes.end() ? -1 : int(won - prizes.begin()));
            co_await seconds(1);
        }
        // Reloading is left to the popup; done here, it would replace the treasure and its lit
        // prize at once.
        popups().ConfirmBuyResources(lift.result().Resources, {this, &UIPiboCoinTreasurePanel::ReloadDisplay});
    }

    // Empty when there are no treasures at all.
    std::optional<PibocoinTreasureData> m_SelectPiboCoin; // the one that is offered
    std::vector<Ref<UIPiboCoinTreasureSlot>> m_Shown;     // its prizes

    Ref<RowList> m_PiboCoinSlotList;
    Ref<UIButton> m_BuyBtn;
    Ref<UILabel> m_BuyCostText, m_FloorTitleText;

    DESCRIBED(UIPiboCoinTreasurePanel, PrizeGame)
};
DESCRIBE(UIPiboCoinTreasurePanel)
{
    FIELDS(m_PiboCoinSlotList, m_BuyBtn, m_BuyCostText, m_FloorTitleText);
    OPERATIONS(OnBuyBtnPress);
}
