#pragma once
#include "game/net/reply_reading.h"

// The item mall, real money, and what one currency gives in another.

struct CmdGetItemmall : HttpCommandBase<"Itemmall", "getItemmallData", LogonCommandData> {
    bool ReadJsonResult(const Json& member) override;
};

// ---- real money: an order, the store's own payment, and the check by the server
REQUEST(OrderPaymentData, ItemmallId, ForcePurchased, IsGuestAccount); // ForcePurchased 1: there is no store to pay in
struct OrderPaymentResult {
    std::string OrderId;
    int PurchasedNeedValidate = 0; // 0: the player still has to pay in the store
    std::string OrderExtraData;    // for the store
    WIRE(OrderPaymentResult, void, OrderId, PurchasedNeedValidate, OrderExtraData)
};
struct CmdOrderPayment : HttpCommandBase<"Itemmall", "orderPayment", OrderPaymentData, OrderPaymentResult> {};

struct PaymentResult {
    std::vector<ResourceData> Rewards;
};
using ReadPayment = ReadAll<ReadAccount, ReadRows<"Rewards", &PaymentResult::Rewards>>;
struct ValidatePaymentData : LogonCommandData {
    std::string OrderId;
    WIRE(ValidatePaymentData, LogonCommandData, OrderId)
};
struct CmdValidatePayment
    : HttpCommandBase<"Itemmall", "validatePayment", ValidatePaymentData, PaymentResult, ReadPayment> {
    bool IsAside() const override { return true; } // the server may have to ask a slow store
};
// Fetches what was paid for outside the game.
struct CmdCheckPayment : HttpCommandBase<"Itemmall", "checkPayment", LogonCommandData, PaymentResult, ReadPayment> {};

struct ApplePayValidateData : LogonCommandData {
    std::string Receipt;
    WIRE(ApplePayValidateData, LogonCommandData, Receipt)
};
struct ApplePayValidateResult : PaymentResult {
    std::vector<std::string> FinishedTransactionIds;
    WIRE(ApplePayValidateResult, void, FinishedTransactionIds)
};
struct CmdApplePayValidate : HttpCommandBase<"Itemmall", "applePayValidate", ApplePayValidateData,
                                             ApplePayValidateResult, ReadFields, ReadPayment> {
    bool IsPostRequest() const override { return true; } // receipts are long
};

// ---- currencies of the game
REQUEST(ExchangeItemmallData, ItemmallId);
struct CmdExchangeItemmall
    : HttpCommandBase<"Itemmall", "exchangeItemmall", ExchangeItemmallData, PaymentResult, ReadPayment> {};

struct ExchangePiboData : LogonCommandData {
    enum class ExchangeType {
        CASH,
        ENERGY,
        SPEAKER,
        Goldcoin,
        EVENT_ENERGY,
        WORLDBOSS_ENERGY,
        FACTIONWAR_ENERGY,
        COOP_PLAY_COUNT
    };
    ExchangeType RequestType = ExchangeType::CASH; // what one gets; but Goldcoin is given for Pibo coins
    int ExchangeCount = 0;
    WIRE(ExchangePiboData, LogonCommandData, RequestType, ExchangeCount)
};
struct CmdExchangePibo : HttpCommandBase<"PiboExchange", "", ExchangePiboData, ResourcesResult, ReadAccount,
                                         ReadRows<"Resources", &ResourcesResult::Resources>> {
    std::string MethodName() const override;
};
