#include "server_program.h"

#include "engine/device/log.h"
#include "game/account/pibo_exchange.h"
#include "server/with_server.h"
#include "server/world/realm_file.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <netinet/in.h>
#include <random>
#include <sys/socket.h>
#include <thread>

namespace fs = std::filesystem;

DESCRIBE(Dialog) {}

namespace {
// What a player has and has done, by name. Each of his commands changes it by a fixed amount.
using Goods = std::map<std::string, int>;

Goods operator+(Goods goods, const Goods& change)
{
    for (const auto& [name, count] : change) goods[name] += count;
    return goods;
}

std::string difference(Goods found, const Goods& expected)
{
    std::string text;
    for (const auto& [name, count] : expected)
        if (found[name] != count)
            text += ", " + name + ": " + std::to_string(found[name]) + ", not " + std::to_string(count);
    return text;
}

using Command = std::shared_ptr<IHttpCommandBase>;

constexpr char PARCEL[] = "A parcel";

struct Captain {
    std::string name;
    int id = 0;               // 0: he has never signed in
    int friendsCode = 0;      // of another one
    std::string token;        // none: he has to sign in
    int number = 0;           // of his latest request
    std::vector<int> parcels; // letters that he can open
    uint32_t battle = 0;
    int friendCode() const { return FIRST_FRIEND_CODE + id; }

    Goods owned;          // as his confirmed commands say
    std::set<Goods> past; // all that he can have had at some time
    struct Asked {
        std::string what, url;
        Goods change;
        int transfer = 0; // 0: not under way, since its reply was lost
    };
    std::optional<Asked> asked;

    void closeGame() { asked.reset(), token.clear(); }
    void comeBackTo(const Goods& found, const Account& me)
    {
        owned = found;
        past.insert(found);
        battle = me.battle;
        parcels.clear();
        for (const auto& [id, letter] : me.rows("PlayerMailInfo"))
            if (letter.text("DescContent") == PARCEL) parcels.push_back(id);
    }
};

struct Deed {
    const char* name;
    Goods change;
    Command (*command)(Captain& who);
};

constexpr int STAGE = 10101, COINS = 100, PRICE_OF_PARCEL = 7;

Command exchange(ExchangePiboData::ExchangeType type, int count)
{
    return asked<CmdExchangePibo>([=](auto& data) { data.RequestType = type, data.ExchangeCount = count; });
}

// Nobody does what would leave him with less than nothing. Newcomers have -1 of SETTLED: neither friends, nor energy
// for many fights, nor the level for a guild.
constexpr char SETTLED[] = "a place among the others";
const Deed DEEDS[] = {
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
         return asked<CmdGetMailItem>(
             [&](auto& data) { data.MailIdList = {who.parcels.back()}, who.parcels.pop_back(); });
     }},
    {"orders gold coins",
     {{"no order", -1}, {"order", 1}},
     [](Captain&) -> Command {
         return asked<CmdOrderPayment>([](auto& data) { data.ItemmallId = 16, data.ForcePurchased = 1; });
     }},
    {"gets what he has paid for",
     {{"order", -1}, {"no order", 1}, {"gold coins", 9980}},
     [](Captain&) -> Command { return std::make_shared<CmdCheckPayment>(); }},
    {"changes gold coins",
     {{"gold coins", -COINS}, {"pibo coins", COINS}},
     [](Captain&) { return exchange(ExchangePiboData::ExchangeType::Goldcoin, COINS); }},
};

void either(Goods& goods, const std::string& name, bool isSo) { goods[name] = isSo, goods["no " + name] = !isSo; }

int wordsOf(const Account& keeper, int from, int other)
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
    for (const auto& [id, letter] : me.rows("PlayerMailInfo")) {
        goods["parcels"] += letter.text("DescContent") == PARCEL;
        unpaid -= letter.text("DescContent").find("month card") != std::string::npos;
    }
    return goods;
}

int fromOutside(const char* name, int usual)
{
    const char* value = std::getenv(name);
    return value ? readNumber<int>(value).value_or(usual) : usual;
}

// Below those that the system gives to others by itself.
int freePort()
{
    for (int port = 12000 + getpid() % 10000;; ++port) {
        const int door = socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in place{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
        const bool isFree = ::bind(door, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
        close(door);
        if (isFree) return port;
    }
}
}

// The servers' program is killed while players buy, claim, fight and talk, and is started again. Whatever was confirmed
// is there afterwards. What was under way is there whole or not at all, and not twice when the game asks again. For
// longer, and with another seed:
//
//     SEED=17 MINUTES=60 ./test KilledServers
class KilledServers : public WithServer {
protected:
    KilledServers()
    {
        phone.utc = std::chrono::system_clock::now();
        server.realm.newbies = true;
        newcomer = goodsOf(server.realm, {.name = "", .id = server.realm.player("", "").id});
        ServerState::I()->HttpServerUrl = "http://127.0.0.1:" + std::to_string(port) + "/Tarvex.php?";
    }

    // ---- what the players do

    Captain::Asked signIn(Captain& who)
    {
        CmdX72GLogin login;
        login.Data().uId = who.name;
        login.Data().AutoCreatePlayer = 1;
        who.number = 0;
        return {"signs in", login.Serialize(), {}};
    }
    Captain::Asked nextDeed(Captain& who)
    {
        const auto isPossible = [&](const Deed& deed) {
            return std::ranges::all_of(deed.change,
                                       [&](const auto& one) { return who.owned[one.first] + one.second >= 0; });
        };
        const Deed* deed = nullptr;
        while (!deed || !isPossible(*deed)) deed = &DEEDS[random() % std::size(DEEDS)];
        player().Id = who.id;
        ServerState::I()->loginToken = who.token;
        const Command command = deed->command(who);
        command->TransactionId = who.number++;
        who.past.insert(who.owned + deed->change);
        return {deed->name, command->Serialize(), deed->change};
    }
    void ask(Captain& who)
    {
        if (!who.asked) who.asked = who.token.empty() ? signIn(who) : nextDeed(who);
        tell(who, who.asked->what);
        who.asked->transfer = ++transfers;
        network->start(transfers, {.address = who.asked->url, .urgent = true});
    }
    // Answers how many commands were confirmed.
    int listen()
    {
        int confirmed = 0;
        for (const Transport::News& news : network->poll())
            for (Captain& who : captains) {
                if (!news.done || !who.asked || who.asked->transfer != news.number) continue;
                who.asked->transfer = 0; // he will ask again if he has heard nothing
                if (news.error.empty()) confirm(who, news.body), ++confirmed;
            }
        return confirmed;
    }
    void confirm(Captain& who, const std::string& body)
    {
        const Json reply = Json::parse(NetRequestManager::ValidateData(body).value_or("{}"));
        tell(who, who.asked->what + ": " + reply["Status"].text());
        EXPECT_EQ(reply["Status"].text(), "Ok") << body.substr(0, 300) << story();
        who.owned = who.owned + who.asked->change;
        who.asked.reset();
        if (const Json all = reply["X72GLogin"]) {
            who.token = all["Token"].text();
            if (!who.id) who.owned = newcomer, who.past = {newcomer};
            who.id = all["PlayerInfo"]["Id"].as<int>().value_or(0);
        }
        if (const Json fight = reply["startStage"]) who.battle = fight["BattleRecordId"].as<uint32_t>().value_or(0);
    }
    void play(ServerProgram& program, int confirmations)
    {
        while (true) {
            for (Captain& who : captains)
                if (!who.asked || !who.asked->transfer) ask(who);
            if (confirmations <= 0) return; // while everybody waits for something
            std::this_thread::sleep_for(std::chrono::microseconds(100));
            confirmations -= listen();
            ASSERT_FALSE(program.hasEnded()) << "The servers ended by themselves" << story();
        }
    }
    bool isWaiting() const
    {
        return std::ranges::any_of(captains, [](const Captain& who) { return who.asked && who.asked->transfer; });
    }

    // ---- what is left of the world

    void read(const std::string& file, const std::function<void(const Realm&)>& look)
    {
        const std::string folder = phone.userFolder + "/read";
        fs::remove_all(folder);
        fs::create_directory(folder);
        fs::copy(file, folder + "/world.db");
        if (fs::exists(file + "-wal")) fs::copy(file + "-wal", folder + "/world.db-wal");
        LogReader log;
        Realm realm("");
        realm.newbies = true;
        const RealmFile kept(realm, folder + "/world.db");
        EXPECT_FALSE(log.saw("damaged")) << file << story();
        look(realm);
    }
    // After a kill: everybody has what his confirmed commands say and, if he was waiting for another, with or without
    // that.
    void check()
    {
        read(world, [&](const Realm& realm) {
            for (Captain& who : captains) {
                if (!who.id) continue;
                ASSERT_TRUE(realm.account(who.id)) << who.name << " is not known any more" << story();
                const Goods found = goodsOf(realm, who);
                const bool isDone = who.asked && found == who.owned + who.asked->change;
                EXPECT_TRUE(isDone || found == who.owned) << who.name << difference(found, who.owned) << story();
                if (random() % 3 == 0) who.closeGame();
                if (!who.asked) who.comeBackTo(found, *realm.account(who.id));
            }
        });
        if (!fs::exists(world + ".copy")) return;
        read(world + ".copy", [&](const Realm& realm) {
            for (const Captain& who : captains) {
                if (!realm.account(who.id)) continue;
                const Goods found = goodsOf(realm, who);
                EXPECT_TRUE(who.past.contains(found))
                    << "The copy: " << who.name << difference(found, who.owned) << story();
            }
        });
    }
    // The next day begins with letters, and with an hour in which nobody plays.
    void passNight()
    {
        Realm realm("");
        realm.newbies = true;
        RealmFile file(realm, world);
        realm.eventsDay -= 1;
        for (Captain& who : captains) {
            Account& me = *realm.account(who.id);
            who.friendsCode = captains[size_t(&who - captains.data() + 1) % captains.size()].friendCode();
            me.others[who.friendsCode] = Account::Bond::FRIEND;
            me.give({{"EXP", 0, 100'000}, {"ENERGY", 0, 1000}});
            me.row("PlayerStageInfo", STAGE).add("WinCount", 1); // the first victory brings more
            for (int parcel = 0; parcel < 5; ++parcel) me.post(PARCEL, {"PIBOCOIN", 0, PRICE_OF_PARCEL}, realm.date());
            me.record("PlayerStatusInfo").set("MonthCardAvailableTime", realm.date(24 * 30));
            me.record("PlayerDailyInfo").set("NextResetTime", realm.date(-1));
            me.notes.set("CardsPaid", (Date::parse(me.notes.text("CardsPaid")) - Span::ofDays(1)).text());
        }
        ASSERT_TRUE(file.save());
        for (Captain& who : captains) {
            who.closeGame();
            who.comeBackTo(goodsOf(realm, who), *realm.account(who.id));
        }
    }
    void loseFile()
    {
        read(world + ".copy", [&](const Realm& realm) {
            for (Captain& who : captains) {
                who.closeGame();
                if (const Account* me = realm.account(who.id))
                    who.comeBackTo(goodsOf(realm, who), *me);
                else
                    who.id = 0;
            }
        });
        fs::resize_file(world, 0);
    }

    void live()
    {
        constexpr int DEATHS = 15;
        random.seed(unsigned(seed));
        fs::remove_all(fs::path(world).parent_path());
        captains = {{"Anna"}, {"Ben"}, {"Cleo"}, {"Dora"}};
        last.clear();
        for (int death = 0; death < DEATHS && !HasFailure(); ++death) {
            const auto began = std::chrono::steady_clock::now();
            ServerProgram program(port, phone.userFolder);
            if (random() % 4 == 0) {
                program.opens(int(random() % unsigned(startTime)));
            } else {
                ASSERT_TRUE(program.opens()) << story();
                startTime = int((std::chrono::steady_clock::now() - began) / std::chrono::milliseconds(1)) + 1;
                play(program, int(random() % 25));
                std::this_thread::sleep_for(std::chrono::microseconds(random() % 3000));
            }
            program.kill();
            last.push_back("the servers are killed");
            while (isWaiting()) listen();                                  // what had reached them already
            if (!fs::exists(world) || fs::file_size(world) == 0) continue; // not opened yet
            check();
            if (HasFailure() || !std::ranges::all_of(captains, &Captain::id)) continue;
            if (random() % 4 == 0)
                passNight();
            else if (random() % 6 == 0 && fs::exists(world + ".copy"))
                loseFile();
        }
    }

    void tell(const Captain& who, const std::string& what)
    {
        last.push_back(who.name + " " + what);
        if (last.size() > 30) last.erase(last.begin());
    }
    std::string story() const
    {
        std::string told = "\nSEED=" + std::to_string(seed) + ", after";
        for (const std::string& line : last) told += "\n  " + line;
        return told;
    }

    const int port = freePort();
    const std::string world = phone.userFolder + "/tarvex/world/" + std::to_string(port) + ".db";
    std::unique_ptr<Transport> network = makeRealTransport();
    int transfers = 0, seed = fromOutside("SEED", 7), startTime = 1000; // in milliseconds
    std::mt19937 random;
    std::vector<Captain> captains;
    Goods newcomer;
    std::vector<std::string> last; // what was done
};

TEST_F(KilledServers, KeepWhatTheyHaveConfirmedAndDoNothingTwice)
{
    constexpr int WORLDS = 2;
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(fromOutside("MINUTES", 0));
    for (int worlds = 0; !HasFailure() && (worlds < WORLDS || std::chrono::steady_clock::now() < end); ++worlds, ++seed)
        live();
}
