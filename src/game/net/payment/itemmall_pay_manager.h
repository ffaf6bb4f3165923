#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"
#include "game/account/shop_records.h"

// One purchase in progress. Each step fills in more fields.
struct ItemmallPurchaseDetail {
    ItemmallData m_ItemmallData;
    std::string m_OrderId;               // of the game server
    std::string m_OrderExtraData;        // for the store, in a form of its own
    std::vector<ResourceData> m_Rewards; // what was credited
};

// Gets the result of a purchase, maybe much later. A failure is one of these texts, or what the store said.
struct ItemmallPayStateListener {
    static constexpr const char *ORDER_FAILED = "OrderFailed", *GUEST_LIMIT = "GuestAccountPayLimit",
                                *VALIDATE_FAILED = "ValidateFailed";

    Callback<const ItemmallPurchaseDetail&> purchaseSuccessful;
    Callback<const std::string&> purchaseFailed;
};

// Buys for real money: the game server writes an order, the store takes the money, and the server credits the order
// when the store has confirmed it. Screens call BuyForMoney(), below.
//
// No order that may have been paid is forgotten. It stays open until the server has credited it or the store has
// refused it, also through the end of the program, and is asked for again after the next sign-in.
class ItemmallPayManager : public Component {
public:
    static ItemmallPayManager* Instance(); // made on first use

    void MsgRequestPurchase(const ItemmallData& product, ItemmallPayStateListener listener);
    // Whether an order for this product is being created or checked, or was just given to the store.
    bool IsBuying(int itemmallId) const;
    bool IsWaitingPurchase() const; // in the store
    void StopWaiting();             // for a store that has finished without telling the result

    // Asks the server once after each sign-in about orders that were paid before, and shows their rewards as soon as no
    // other popup is shown.
    void ValidateOpenOrders();
    // Shows rewards in the same way, when the player has left the screen on which he bought them.
    void ShowLater(std::vector<ResourceData> rewards);

protected:
    void created() override;
    void destroyed() override;

private:
    struct Order;
    using Orders = std::vector<std::shared_ptr<Order>>;

    Task Purchase(std::shared_ptr<Order> order);
    void OnPaySuccess(const std::string& param);
    void OnPayFail(const std::string& error);

    void StartValidation();
    Task Validate();
    Task ValidateNext();
    Task AskAgain(std::string orderId);
    Task LetGo();
    bool TellUnconfirmed();
    void Unblock();
    Task ValidateStored();
    Task ShowRewards();

    Orders m_Orders;    // open ones, the latest last
    int m_Payments = 0; // payments that the store has reported and the server was not asked about yet
    bool m_IsValidating = false, m_HasAsked = false, m_IsShowing = false;
    bool m_HoldsPlayer = false; // he waits for the outcome
    std::vector<ResourceData> m_ToShow;

    DESCRIBED(ItemmallPayManager, Component)
};

// Buys a product of the mall for real money and tells the player how it went: what he has got, or why not. He may be
// elsewhere by then. `bought` runs when the account has it. While the same product is being paid, nothing happens.
void BuyForMoney(const ItemmallData& product, Callback<> bought = {});
