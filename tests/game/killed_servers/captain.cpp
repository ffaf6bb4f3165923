/*
 * Turns what a player can do, and what he has, into numbers by name, so that a test can foretell
 * the state of an account. goodsOf() counts an account of a realm, and each Deed pairs a request
 * with the change that it makes to these numbers. isPossible() holds a deed against what the
 * captain owns, and comeBackTo() replaces that by what a realm says. Only the names join DEEDS to
 * goodsOf(), so they must be spelled alike in both.
 */
#include "captain.h"

#include "game/account/pibo_exchange.h"

Goods operator+(Goods goods, const Goods& change)
{
    for (const auto& [name, count] : change) goods[name] += count;
    return goods;
}

// Takes a copy of found, because found[name] adds a missing name with 0. Each part begins with a
// comma, to follow a player's name: "Anna, order: 0, not 1".
std::string difference(Goods found, const Goods& expected)
{
    std::string text;
    for (const auto& [name, count] : expected)
        if (found[name] != count)
            text += ", " + name + ": " + std::to_string(found[name]) + ", not " + std::to_string(count);
    return text;
}

static constexpr char PARCEL[] = "A parcel";
static constexpr int STAGE = 10101, COINS = 100, PACK = 16, PRICE_OF_PARCEL = 7;

// ---- what they do

using Command = std::shared_ptr<IHttpCommandBase>;

static Command exchange(ExchangePiboData::ExchangeType type, int count)
{
    return asked<CmdExchangePibo>([=](auto& data) { data.RequestType = type, data.ExchangeCount = count; });
}

// Newcomers have -1 of them.
static constexpr char SETTLED[] = "a place among the others", FURTHER_PACKS[] = "further packs";

// A change is a condition as well, since no deed may leave a number below 0. A change of 0 just
// demands that the number isn't negative: SETTLED is -1 until the friend is known and 0 from then
// on. Of "order" and "no order" one is 1 and the other 0, so taking 1 from "no order" forbids a
// second order.
const std::vector<Deed> DEEDS{
    {"buys a loudspeaker",
     {{"pibo coins", -PiboExchange::SPEAKER_PRICE}, {"loudspeakers", 1}},
     [](Captain&) { return exchange(ExchangePiboData::ExchangeType::SPEAKER, 1); }},
    {"talks to everybody",
     {{"loudspeakers", -1}, {"words to everybody", 1}},
     [](Captain& who) -> Command {
         return asked<CmdSendWorldMessage>([&](auto& data) { data.Message = "Lamp " + std::to_string(who.number); });
     }},
    {"talks to a friend",
     {{SETTLED, 0}, {"words to a friend", 1}, {"words that the friend has read", 1}},
     [](Captain& who) -> Command {
         return asked<CmdSendFriendMessage>(
             [&](auto& data) { data.TargetFriendCode = who.friendsCode, data.Message = "See you"; });
     }},
    {"founds a guild",
     {{SETTLED, 0}, {"pibo coins", -GUILD_PRICE}, {"no guild", -1}, {"guild", 1}},
     [](Captain& who) -> Command { return asked<CmdGuildCreate>([&](auto& data) { data.GuildName = who.name; }); }},
    {"leaves his guild",
     {{"guild", -1}, {"no guild", 1}},
     [](Captain&) -> Command { return std::make_shared<CmdGuildLeave>(); }},
    {"begins a fight",
     {{SETTLED, 0}, {"no fight", -1}, {"fight", 1}, {"fights", 1}},
     [](Captain&) -> Command { return asked<CmdStartStage>([](auto& data) { data.StageId = STAGE; }); }},
    {"wins his fight",
     {{"fight", -1}, {"no fight", 1}, {"victories", 1}},
     [](Captain& who) -> Command {
         return asked<CmdWinStage>([&](auto& data) { data.StageId = STAGE, data.BattleRecordId = who.battle; });
     }},
    {"opens a parcel",
     {{"parcels", -1}, {"pibo coins", PRICE_OF_PARCEL}},
     [](Captain& who) -> Command {
         // The letter leaves the list while the request is built. Asking again sends the stored
         // request, so it names the same letter and takes no further one.
         return asked<CmdGetMailItem>(
             [&](auto& data) { data.MailIdList = {who.parcels.back()}, who.parcels.pop_back(); });
     }},
    {"orders gold coins",
     {{"no order", -1}, {"order", 1}},
     [](Captain&) -> Command {
         return asked<CmdOrderPayment>([](auto& data) { data.ItemmallId = PACK, data.ForcePurchased = 1; });
     }},
    {"gets his first pack, which counts twice",
     {{"first pack", -1}, {FURTHER_PACKS, 1}, {"order", -1}, {"no order", 1}, {"gold coins", 2 * 9980}},
     [](Captain&) -> Command { return std::make_shared<CmdCheckPayment>(); }},
    {"gets what he has paid for",
     {{FURTHER_PACKS, 0}, {"order", -1}, {"no order", 1}, {"gold coins", 9980}},
     [](Captain&) -> Command { return std::make_shared<CmdCheckPayment>(); }},
    {"changes gold coins",
     {{"gold coins", -COINS}, {"pibo coins", COINS}},
     [](Captain&) { return exchange(ExchangePiboData::ExchangeType::Goldcoin, COINS); }},
};

bool Deed::isPossible(const Captain& who) const
{
    // A name that he lacks altogether forbids the deed, whatever the change. With 60 gold coins an
    // exchange of 100 would leave -40 and is refused; with 100 it leaves 0 and is allowed.
    return std::ranges::all_of(change, [&](const auto& one) {
        const auto owned = who.owned.find(one.first);
        return owned != who.owned.end() && owned->second + one.second >= 0;
    });
}

// ---- what they have

static void either(Goods& goods, const std::string& name, bool isSo)
{
    goods[name] = isSo, goods["no " + name] = !isSo;
}

// Counts the lines that one player wrote in keeper's talk with another; no talk yet means 0.
// goodsOf() asks both sides, so a message that reached just one of them shows.
static int wordsOf(const Account& keeper, int from, int other)
{
    const auto talk = keeper.histories.find("Talk " + std::to_string(other));
    if (talk == keeper.histories.end()) return 0;
    return int(std::ranges::count_if(talk->second, [=](const Json& line) { return line[0].as<int>() == from; }));
}

Goods goodsOf(const Realm& realm, const Captain& who)
{
    const Account& me = *realm.account(who.id);
    Goods goods{{"pibo coins", me.own("Pibocoin")},
                {"gold coins", me.own("Goldcoin")},
                {"loudspeakers", me.holds("ITEM", GameConfig::WORLD_SPEAKER_ITEMID)},
                {SETTLED, me.others.contains(who.friendsCode) - 1}};
    goods["words to everybody"] = int(std::ranges::count_if(
        realm.chat, [&](const auto& line) { return line[0] == std::to_string(who.friendCode()); }));
    goods["words to a friend"] = wordsOf(me, who.friendCode(), who.friendsCode);
    const Account* other = realm.playerWith(who.friendsCode);
    goods["words that the friend has read"] = other ? wordsOf(*other, who.friendCode(), who.friendCode()) : 0;
    // This is 1 before the first pack and 0 after it, and further packs are then -1 and 0. So the
    // two deeds that check a payment exclude each other: before the first pack the ordinary one
    // would leave -1 + 0, while the doubled one reaches -1 + 1 = 0.
    goods["first pack"] = !me.find("ItemmallRecord", PACK);
    goods[FURTHER_PACKS] = -goods["first pack"];
    either(goods, "guild", realm.guildOf(who.friendCode()));
    either(goods, "fight", me.battle);
    const Row* stage = me.find("PlayerStageInfo", STAGE);
    goods["fights"] = stage ? stage->number("PlayCount") : 0;
    goods["victories"] = stage ? stage->number("WinCount") : 0;
    either(goods, "order",
           std::ranges::any_of(me.payments, [](const auto& order) { return !order.second.isCredited; }));
    // His month card pays by mail, once for each day that has begun.
    int& unpaid = goods["days without the coins of his card"] = me.about("PlayerDailyInfo").number("ResetCount");
    goods["parcels"] = 0;
    // No deed names the unpaid days, so their number must stay the same through every comparison.
    // After 2 resets with 2 letters it is 0; a letter too few makes it 1, and one too many -1. The
    // reference to it outlives the adding of parcels, as a std::map leaves its elements in place.
    for (const auto& [id, letter] : me.rows("PlayerMailInfo")) {
        goods["parcels"] += letter.text("DescContent") == PARCEL;
        unpaid -= letter.text("DescContent").find("month card") != std::string::npos;
    }
    return goods;
}

// Takes this realm's word for what he has, whatever he was told before. friendsCode must be set by
// then, since goodsOf() counts the words to that friend. The list of parcels uses the same test as
// their number, so the two agree.
void Captain::comeBackTo(const Realm& realm)
{
    const Account& me = *realm.account(id);
    owned = goodsOf(realm, *this);
    past.insert(owned);
    battle = me.battle;
    parcels.clear();
    for (const auto& [number, letter] : me.rows("PlayerMailInfo"))
        if (letter.text("DescContent") == PARCEL) parcels.push_back(number);
}

// Changes the account but not what its captain believes, so he has to count again afterwards. The
// friend entered here raises SETTLED from -1 to 0, which opens the way to guilds, fights and words
// to a friend.
void beginDay(const Realm& realm, Account& account, int friendCode)
{
    account.others[friendCode] = Account::Bond::FRIEND;
    account.give({{"EXP", 0, 100'000}, {"ENERGY", 0, 1000}});
    account.row("PlayerStageInfo", STAGE).add("WinCount", 1); // the first victory would bring more
    for (int parcel = 0; parcel < 5; ++parcel) account.post(PARCEL, {"PIBOCOIN", 0, PRICE_OF_PARCEL}, realm.date());
    account.record("PlayerStatusInfo").set("MonthCardAvailableTime", realm.date(24 * 30));
    account.record("PlayerDailyInfo").set("NextResetTime", realm.date(-1));
    account.notes.set("CardsPaid", (Date::parse(account.notes.text("CardsPaid")) - Span::ofDays(1)).text());
}
