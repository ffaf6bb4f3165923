/*
 * Translates a purchase into the Java call that the chosen store expects. CALLS holds a row for
 * each supported payment method: the name of the call and a function that lays out its arguments
 * from a Payment. PayInStore finds the row, builds the arguments and makes the call. It returns no
 * result; the outcome reaches ItemmallPayManager later through the events of StoreReceiver.
 * Callers must ask HasStore first, since PayInStore counts on finding a row.
 */
#include "game/net/payment/store_payments.h"

#include "engine/crypto/bytes.h"
#include "engine/text/format.h"
#include "engine/text/unicode.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/server_state.h"
#include "game/channels/store.h"
#include "game/channels/store_picture.h"
#include "game/channels/store_receiver.h"
#include "game/net/guild_manager.h"
#include "game/net/payment/itemmall_pay_manager.h"
#include "game/net/stores/role_reports.h"
#include "texts/AttributeText.h"

#include <algorithm>

namespace {
// A purchase in the words that stores use.
struct Payment {
    // Has to stay the first member: PayInStore fills in only this one, and the references below
    // are then set from it in their order. The purchase must outlive the Payment.
    const ItemmallPurchaseDetail& detail;
    const ItemmallData& product = detail.m_ItemmallData;
    const NetPlayerInfo& role = player();
    const std::string& order = detail.m_OrderId;
    const std::string& extra = detail.m_OrderExtraData;
    const std::string& name = product.Name;

    // Rmb counts in fen, a hundredth of a yuan: a price of 600 is "600" here and "6.00" in
    // yuanText().
    std::string fen() const { return std::to_string(product.Rmb); }
    // The division drops the rest, so 650 fen would become 6.
    int yuan() const { return product.Rmb / 100; } // stores that use it only sell for whole yuan
    std::string yuanText() const { return format("{0:F2}", double(float(product.Rmb) / 100)); }
    std::string roleId() const { return std::to_string(role.Id); }
    std::string serverId() const { return std::to_string(role.ServerId); }
    // What the server has put in for this store, parted by ";"; `missing` unless there are at least so many parts.
    std::string part(size_t number, size_t least, const char* missing = "") const
    {
        // `number` counts from 1 and must not exceed `least`, which keeps the index in range. With
        // "a;b", part(2, 2) gives "b", but part(1, 3, "0") gives "0".
        const std::vector<std::string> parts = split(extra, ";");
        return parts.size() < least ? missing : parts[number - 1];
    }
};

// A coin, for the store's own window.
std::string coinPicture() { return StorePicture("Store_Coin"); }

std::string decoded(const std::string& extra)
{
    // Text that is not Base64 gives an empty result, and the payment goes on.
    const std::optional<Bytes> bytes = fromBase64(extra);
    return bytes ? textOf(*bytes) : std::string();
}

std::string guildId()
{
    // A guild whose overview is absent counts as "NONE" too.
    const auto& guild = GuildManager::I()->MyGuild();
    return guild && guild->m_GuildOverview ? std::to_string(guild->m_GuildOverview->Id) : "NONE";
}

struct Row {
    ItemmallPayMethod method;
    const char* call;
    // A plain function pointer, so the functions in the table can't capture anything; what they
    // need comes through `pay` or from global state.
    JavaValues (*arguments)(const Payment& pay);
};

using enum ItemmallPayMethod;
// Position and type of a value both belong to the call: XIAOMI gets the yuan as an int, MUZHIWAN
// as text. rowOf() takes the first match, so a second row for the same method would have no
// effect.
const Row CALLS[] = {
    {VESKAL, "pay",
     [](const Payment& pay) -> JavaValues {
         return {pay.serverId(), pay.name, pay.order, pay.fen()};
     }},
    {XIAOMI, "miUniPayOnline",
     [](const Payment& pay) -> JavaValues {
         return {pay.order,
                 pay.roleId(),
                 pay.yuan(),
                 std::to_string(pay.role.Goldcoin),
                 std::to_string(pay.role.VipLevel),
                 std::to_string(pay.role.Level),
                 "",
                 pay.role.Nickname,
                 pay.roleId(),
                 pay.serverId()};
     }},
    {QIHU, "purchase",
     [](const Payment& pay) -> JavaValues {
         const ServerState& state = *ServerState::I();
         // Without an AccessToken from the sign-in, the call still goes out with an empty text in
         // its place.
         const auto token = StoreReceiver::SignIn().find("AccessToken");
         return {say(AttributeText::GAME_NAME),
                 token == StoreReceiver::SignIn().end() ? "" : token->second,
                 state.QiHuUserId,
                 pay.order,
                 pay.fen(),
                 pay.name,
                 pay.product.ProductIdentifier,
                 state.QiHuNotifyUrl,
                 state.QiHuUserId,
                 state.QiHuUsername,
                 "",
                 ""};
     }},
    {UC, "purchase",
     [](const Payment& pay) -> JavaValues {
         // All three parts ask for at least three, so server values and defaults are never mixed:
         // an extra text of only two parts gives "0", "MD5" and an empty text.
         return {pay.order, pay.yuanText(), pay.part(1, 3, "0"), pay.part(2, 3, "MD5"), pay.part(3, 3)};
     }},
    {HUAWEI, "purchase",
     [](const Payment& pay) -> JavaValues {
         return {pay.order, pay.extra, pay.yuanText(), pay.name, pay.name};
     }},
    {TENCENT, "purchase",
     [](const Payment& pay) -> JavaValues {
         // The server's parts go out in reverse: "a;b" is sent as "b", "a". With a single part,
         // "1" and an empty text are sent.
         return {pay.order, pay.part(2, 2, "1"), pay.part(1, 2), coinPicture()};
     }},
    {VIVO, "purchase",
     [](const Payment& pay) -> JavaValues {
         return {pay.order, pay.fen(), pay.name, pay.name, pay.part(1, 2), pay.part(2, 2)};
     }},
    {OPPO, "purchase",
     [](const Payment& pay) -> JavaValues {
         return {pay.order, pay.product.Rmb, pay.name, pay.name, pay.extra};
     }},
    {IQIYI, "purchase",
     [](const Payment& pay) -> JavaValues {
         return {pay.order, pay.serverId(), pay.roleId(), pay.yuan()};
     }},
    {KAOPU, "purchase",
     [](const Payment& pay) -> JavaValues {
         return {pay.order,
                 pay.yuan(),
                 say(AttributeText::GAME_NAME),
                 RoleReports::ServerName(),
                 pay.role.Nickname,
                 say(AttributeText::GOLD_COINS),
                 10};
     }},
    {MUZHIWAN, "pay",
     [](const Payment& pay) -> JavaValues {
         return {std::to_string(pay.yuan()), pay.name, pay.name, pay.order};
     }},
    {M4399, "recharge",
     [](const Payment& pay) -> JavaValues {
         return {pay.yuan(), pay.order, pay.name};
     }},
    {YOUXIDUO, "recharge",
     [](const Payment& pay) -> JavaValues {
         return {pay.product.ProductIdentifier, pay.name, pay.yuanText(), pay.order};
     }},
    {PENGYOUWAN, "openCharge",
     [](const Payment& pay) -> JavaValues {
         return {pay.name, pay.yuan(), pay.product.ProductIdentifier, pay.order, pay.name};
     }},
    {JIANGUO, "pay",
     [](const Payment& pay) -> JavaValues {
         return {pay.roleId(), std::to_string(pay.yuan()),    RoleReports::ServerName(),
                 pay.name,     pay.product.ProductIdentifier, "",
                 pay.order};
     }},
    {GUOPAN, "recharge",
     [](const Payment& pay) -> JavaValues {
         // These prices are floats in yuan that keep the fen: 650 gives 6.5.
         return {pay.name,
                 pay.name,
                 float(pay.product.Rmb) * 0.01f,
                 float(pay.product.OriginalCost) * 0.01f,
                 1,
                 pay.order,
                 pay.product.ProductIdentifier,
                 pay.order,
                 pay.roleId(),
                 pay.role.Nickname,
                 pay.serverId(),
                 pay.serverId(),
                 10.0f};
     }},
    {AMIGO, "recharge",
     [](const Payment& pay) -> JavaValues {
         return {pay.order, decoded(pay.extra)};
     }},
    {PPTV, "recharge",
     [](const Payment& pay) -> JavaValues {
         // The price is a float here too, but made from yuan(), so 650 fen would be sent as 6.0.
         return {pay.serverId(),
                 pay.role.Nickname,
                 pay.roleId(),
                 std::to_string(pay.role.Level),
                 std::to_string(pay.role.VipLevel),
                 std::to_string(pay.role.Pibocoin),
                 guildId(),
                 pay.order,
                 pay.name,
                 1,
                 float(pay.yuan()),
                 pay.product.ProductIdentifier,
                 pay.product.GetDisplayDetail(),
                 pay.extra};
     }},
    {X72G, "pay",
     [](const Payment& pay) -> JavaValues {
         return {pay.name, "1", std::to_string(pay.yuan()), pay.order};
     }},
    {DIYIYOU, "pay",
     [](const Payment& pay) -> JavaValues {
         return {pay.product.Id, pay.name,          pay.order,         pay.yuanText(),
                 pay.roleId(),   pay.role.Nickname, pay.role.ServerId, RoleReports::ServerName(),
                 pay.role.Level, pay.role.VipLevel};
     }},
};
}

static const Row* rowOf(ItemmallPayMethod method)
{
    const auto row = std::ranges::find(CALLS, method, &Row::method);
    return row == std::end(CALLS) ? nullptr : row;
}

// ItemmallPayManager::Purchase() sets ForcePurchased for a method without a row and never opens a
// store for it. Adding a row to CALLS therefore also changes how the order is placed.
bool HasStore(ItemmallPayMethod method) { return rowOf(method); }

void PayInStore(ItemmallPayMethod method, const ItemmallPurchaseDetail& purchase)
{
    // The Payment made below lives only for this statement, so an arguments function must not keep
    // references to it.
    const Row& row = *rowOf(method);
    Store::Call(row.call, row.arguments({purchase}));
}
