#include "game/net/payment/itemmall_pay_manager.h"

#include "engine/object/single.h"
#include "engine/time/clocks.h"
#include "game/channels/store_receiver.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/net_request_manager.h"
#include "game/net/payment/open_payment_orders.h"
#include "game/net/payment/store_payments.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_block_input_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "texts/PopupText.h"

#include <algorithm>

DESCRIBE(ItemmallPayManager) {}

struct ItemmallPayManager::Order {
    enum State { ORDERING, IN_STORE, PAID, UNCONFIRMED };

    ItemmallPurchaseDetail detail;
    ItemmallPayStateListener listener;
    State state = ORDERING;
    double sentAt = 0; // to the store
};

ItemmallPayManager* ItemmallPayManager::Instance()
{
    ItemmallPayManager* live = Single<ItemmallPayManager>::live();
    return live ? live : Single<ItemmallPayManager>::make("ItemmallPayManager");
}

void ItemmallPayManager::created()
{
    if (!Single<ItemmallPayManager>::claim(this)) return;
    object().setName("ItemmallPayManager");
    World::current().survive(object());
    StoreReceiver::OnPaySuccessEvent->add(this, &ItemmallPayManager::OnPaySuccess);
    StoreReceiver::OnPayFailEvent->add(this, &ItemmallPayManager::OnPayFail);
    StoreReceiver::OnPayGivenUpEvent->add(this, [this](const std::string&) { StopWaiting(); });
}

void ItemmallPayManager::destroyed() { Single<ItemmallPayManager>::release(this); }

// ---- ordering

// A store may close its window without telling the result. If the player can press the button again some seconds later,
// the window is closed.
bool ItemmallPayManager::IsBuying(int itemmallId) const
{
    constexpr double STORE_OPENS = 5;
    return std::ranges::any_of(m_Orders, [&](const auto& order) {
        const bool isGivenUp = order->state == Order::UNCONFIRMED ||
                               (order->state == Order::IN_STORE && clocks().unscaled() > order->sentAt + STORE_OPENS);
        return order->detail.m_ItemmallData.Id == itemmallId && !isGivenUp;
    });
}

bool ItemmallPayManager::IsWaitingPurchase() const
{
    return std::ranges::any_of(m_Orders, [](const auto& order) { return order->state == Order::IN_STORE; });
}

void ItemmallPayManager::MsgRequestPurchase(const ItemmallData& product, ItemmallPayStateListener listener)
{
    const auto order = std::make_shared<Order>(Order{{.m_ItemmallData = product}, std::move(listener)});
    if (GameConfig::PayMethod == ItemmallPayMethod::PURCHASE_FAILED) return order->listener.purchaseFailed("");
    m_Orders.push_back(order);
    start(Purchase(order));
}

// The store may end the program, so the order is saved before the store gets it.
Task ItemmallPayManager::Purchase(std::shared_ptr<Order> order)
{
    constexpr int GUEST_ACCOUNT = 1103;
    Sending<CmdOrderPayment> ask;
    ask->ItemmallId = order->detail.m_ItemmallData.Id;
    ask->ForcePurchased = !HasStore(GameConfig::PayMethod);
    co_await ask.send();
    if (ask.failed()) {
        std::erase(m_Orders, order);
        if (ask.code() == GUEST_ACCOUNT)
            order->listener.purchaseFailed(ItemmallPayStateListener::GUEST_LIMIT);
        else if (ask.code())
            order->listener.purchaseFailed(ItemmallPayStateListener::ORDER_FAILED);
        co_return; // without a code the player already knows why
    }
    order->detail.m_OrderId = ask.result().OrderId;
    order->detail.m_OrderExtraData = ask.result().OrderExtraData;
    OpenPaymentOrders::Add(order->detail.m_OrderId);
    if (ask.result().PurchasedNeedValidate < 1 && HasStore(GameConfig::PayMethod)) {
        order->state = Order::IN_STORE;
        order->sentAt = clocks().unscaled();
        PayInStore(GameConfig::PayMethod, order->detail);
        co_return;
    }
    if (ask.result().PurchasedNeedValidate < 1) co_await realSeconds(0.5); // no store: as if the player had paid
    order->state = Order::PAID;
    StartValidation();
}

// ---- what the store says. It names no order.

void ItemmallPayManager::OnPaySuccess(const std::string&)
{
    if (m_Orders.empty())
        start(ValidateStored()); // paid before the program was restarted
    else
        StartValidation();
}

// The store names no order. The last one that it got has probably failed; if it has several, that one stays saved.
void ItemmallPayManager::OnPayFail(const std::string& error)
{
    const auto inStore = [](const auto& order) { return order->state == Order::IN_STORE; };
    const auto last = std::find_if(m_Orders.rbegin(), m_Orders.rend(), inStore);
    if (last == m_Orders.rend()) return;
    const std::shared_ptr<Order> refused = *last;
    if (std::ranges::count_if(m_Orders, inStore) == 1) OpenPaymentOrders::Remove(refused->detail.m_OrderId);
    std::erase(m_Orders, refused);
    refused->listener.purchaseFailed(error);
}

// Lets the player buy the same products again. The orders stay open, since they may have been paid.
void ItemmallPayManager::StopWaiting()
{
    for (const std::shared_ptr<Order>& order : m_Orders)
        if (order->state == Order::IN_STORE) order->state = Order::UNCONFIRMED;
}

// ---- asking the server, one payment after the other

void ItemmallPayManager::StartValidation()
{
    ++m_Payments;
    if (!m_IsValidating) start(Validate());
}

static void block(const std::string& text)
{
    PopupPanel* popups = PopupPanel::Instance();
    PopupBase* panel = popups ? popups->GetPopup("BlockInputPanel") : nullptr;
    if (!panel) return;
    if (panel->IsDisplay())
        static_cast<PopupBlockInputPanel*>(panel)->ChangeText(text);
    else
        popups->PopupBlockInput(false, true, text);
}

Task ItemmallPayManager::Validate()
{
    m_IsValidating = true;
    for (; m_Payments > 0; --m_Payments) {
        m_HoldsPlayer = true;
        block(say(PopupText::PAYMENT_CHECKING));
        const TaskHandle patience = start(LetGo());
        co_await ValidateNext();
        stop(patience);
        Unblock();
    }
    m_IsValidating = false;
}

void ItemmallPayManager::Unblock()
{
    PopupPanel* popups = PopupPanel::Instance();
    if (m_HoldsPlayer && popups) popups->HideBlockInput();
}

// Four refusals take half a minute. If the server doesn't answer at all, the player may go on playing, and is told when
// his goods arrive.
Task ItemmallPayManager::LetGo()
{
    constexpr double PATIENCE = 40;
    co_await realSeconds(PATIENCE);
    TellUnconfirmed();
    Unblock(); // also if there was nothing to tell
    m_HoldsPlayer = false;
}

// The server refuses a request with a lower number than the last one. Validation goes past the queue, so it has to wait
// until no earlier request can be repeated.
static Task QueueIsEmpty()
{
    while (NetRequestManager::I() && NetRequestManager::I()->isWaitingRequest()) co_await nextFrame();
}

// What the player has got and spent while a reply was on its way is missing in it. When he asks again for what was
// credited, the server sends the whole account as it is now.
Task ItemmallPayManager::AskAgain(std::string orderId)
{
    co_await QueueIsEmpty();
    Sending<CmdValidatePayment> ask;
    ask->OrderId = orderId;
    co_await ask.send();
}

// The store may notify the game earlier than the server. It names no order; the latest one is the most likely.
Task ItemmallPayManager::ValidateNext()
{
    constexpr int TRIES = 4;
    bool isTold = false;
    for (int attempt = 0; attempt < TRIES && !isTold; ++attempt) {
        co_await realSeconds(attempt * 5);
        Orders candidates(m_Orders.rbegin(), m_Orders.rend());
        std::erase_if(candidates, [](const auto& order) { return order->state == Order::ORDERING; });
        if (candidates.empty()) break; // paid in another run of the game
        for (const std::shared_ptr<Order>& order : candidates) {
            co_await QueueIsEmpty();
            Sending<CmdValidatePayment> ask;
            ask->OrderId = order->detail.m_OrderId;
            co_await ask.send();
            if (!ask.failed()) {
                order->detail.m_Rewards = ask.result().Rewards;
                OpenPaymentOrders::Remove(order->detail.m_OrderId);
                std::erase(m_Orders, order);
                Unblock();
                if (!m_HoldsPlayer) start(AskAgain(order->detail.m_OrderId));
                order->listener.purchaseSuccessful(order->detail);
                if (!order->detail.m_Rewards.empty() || candidates.size() == 1) co_return;
                continue; // credited earlier, but the reply was lost: this payment was for another order
            }
            isTold = !ask.code(); // the server has given its reason
            if (isTold) break;
        }
    }
    if (m_HoldsPlayer && !TellUnconfirmed()) start(ValidateStored());
}

// False when nobody here has bought anything.
bool ItemmallPayManager::TellUnconfirmed()
{
    const auto asked = std::find_if(m_Orders.rbegin(), m_Orders.rend(), [](const auto& order) {
        return order->state == Order::PAID || order->state == Order::IN_STORE;
    });
    if (asked == m_Orders.rend()) return false;
    const std::shared_ptr<Order> unconfirmed = *asked;
    unconfirmed->state = Order::UNCONFIRMED; // and asked for again with the next payment, and the next sign-in
    Unblock();
    unconfirmed->listener.purchaseFailed(ItemmallPayStateListener::VALIDATE_FAILED);
    return true;
}

// ---- what was paid before

void ItemmallPayManager::ValidateOpenOrders()
{
    if (!GameConfig::EnableOnlineMode || std::exchange(m_HasAsked, true)) return;
    start(ValidateStored());
}

Task ItemmallPayManager::ValidateStored()
{
    const std::vector<std::string> stored = OpenPaymentOrders::OfThisPlayer();
    std::vector<ResourceData> credited;
    for (const std::string& id : stored) {
        const auto isOurs = [&](const auto& order) { return order->detail.m_OrderId == id; };
        if (std::ranges::any_of(m_Orders, isOurs)) continue; // on its way
        co_await QueueIsEmpty();
        Sending<CmdValidatePayment> ask;
        ask->OrderId = id;
        co_await ask.send();
        if (ask.failed()) continue;
        OpenPaymentOrders::Remove(id);
        start(AskAgain(id));
        credited.insert(credited.end(), ask.result().Rewards.begin(), ask.result().Rewards.end());
    }
    ShowLater(std::move(credited));
}

void ItemmallPayManager::ShowLater(std::vector<ResourceData> rewards)
{
    m_ToShow.insert(m_ToShow.end(), rewards.begin(), rewards.end());
    if (!m_ToShow.empty() && !m_IsShowing) start(ShowRewards());
}

// Waits for the hub without other popups, so that it doesn't disturb a fight.
Task ItemmallPayManager::ShowRewards()
{
    m_IsShowing = true;
    while (!UIMiddlePanel::Instance() || !PopupPanel::Instance() || popups().IsAnyPopupDispay()) co_await nextFrame();
    m_IsShowing = false;
    popups().ConfirmBuyResources(std::exchange(m_ToShow, {}));
}

static TextName<> reasonFor(const std::string& error)
{
    using Told = ItemmallPayStateListener;
    if (error == Told::ORDER_FAILED) return PopupText::ORDER_FAILED;
    if (error == Told::GUEST_LIMIT) return PopupText::GUEST_PAYMENT_LIMIT;
    if (error != Told::VALIDATE_FAILED) return PopupText::PAYMENT_FAILED; // the store's own words are not for players
    if (GameConfig::EnableAmigo) return PopupText::PAYMENT_UNCONFIRMED_CHANNEL;
    return GameConfig::EnableUC ? PopupText::PAYMENT_UNCONFIRMED_OTHER : PopupText::PAYMENT_UNCONFIRMED;
}

void BuyForMoney(const ItemmallData& product, Callback<> bought)
{
    ItemmallPayManager* payments = ItemmallPayManager::Instance();
    if (!payments || payments->IsBuying(product.Id)) return;
    const auto show = [payments, bought = std::move(bought)](const ItemmallPurchaseDetail& detail) {
        bought();
        payments->ShowLater(detail.m_Rewards);
    };
    const auto explain = [](const std::string& error) {
        if (PopupPanel* popups = PopupPanel::Instance()) popups->Confirm(say(reasonFor(error)));
    };
    payments->MsgRequestPurchase(product, {{payments, show}, explain});
}
