/*
 * Lets four captains send requests to a real server process and compares its world file with what
 * they were told. ask() sends, listen() collects the replies, and confirm() adds the change of a
 * confirmed deed to what its captain owns. live() repeats the round: start, play, kill, gather the
 * last replies, check the file, and at times alter it by a night or a loss. The realm is read or
 * changed here only while no program runs. A second test is about several programs that want the
 * same port.
 */
#include "captain.h"
#include "server_program.h"

#include "engine/device/log.h"
#include "server/world/realm_file.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <random>
#include <thread>

namespace fs = std::filesystem;

DESCRIBE(Dialog) {}

static int fromOutside(const char* name, int usual)
{
    const char* value = std::getenv(name);
    return value ? readNumber<int>(value).value_or(usual) : usual;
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
        // A fresh account in the test's own realm shows what a newcomer owns. newbies must be set
        // before, as it is for the realms that are read from files.
        newcomer = goodsOf(server.realm, {.name = "", .id = server.realm.player("", "").id});
        ServerState::I()->HttpServerUrl = "http://127.0.0.1:" + std::to_string(port) + "/Tarvex.php?";
    }

    // ---- what the players do

    Captain::Asked signIn(Captain& who)
    {
        CmdX72GLogin login;
        login.Data().uId = who.name;
        login.Data().AutoCreatePlayer = 1;
        // Requests are numbered from 0 again after each sign-in. The change stays empty, so
        // confirming this adds nothing to his goods.
        who.number = 0;
        return {"signs in", login.Serialize(), {}};
    }
    // Draws until a deed is possible, which comes to an end: without an order he can place one,
    // and with an order one of the two payment deeds fits. Player id and token are shared by all
    // captains, so they are set before the command is built.
    Captain::Asked nextDeed(Captain& who)
    {
        const Deed* deed = nullptr;
        while (!deed || !deed->isPossible(who)) deed = &DEEDS[random() % DEEDS.size()];
        player().Id = who.id;
        ServerState::I()->loginToken = who.token;
        const auto command = deed->command(who);
        command->TransactionId = who.number++;
        // Noted before the request is sent, because the servers may carry it out and copy the
        // world although the reply is lost.
        who.past.insert(who.owned + deed->change);
        return {deed->name, command->Serialize(), deed->change};
    }
    void ask(Captain& who)
    {
        // A request without a reply is kept and sent again as it was, with the same transaction
        // number. A new one would hide whether the servers do the same thing twice.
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
                // Must come before confirm(), which clears asked. Transfers are counted from 1, so
                // 0 matches no news.
                who.asked->transfer = 0; // he will ask again if he has heard nothing
                if (news.error.empty()) confirm(who, news.body), ++confirmed;
            }
        commands += confirmed;
        return confirmed;
    }
    void confirm(Captain& who, const std::string& body)
    {
        // A reply that does not pass validation is read as an empty object. Its status then isn't
        // Ok, and the test fails with the story.
        const Json reply = Json::parse(NetRequestManager::ValidateData(body).value_or("{}"));
        tell(who, who.asked->what + ": " + reply["Status"].text());
        EXPECT_EQ(reply["Status"].text(), "Ok") << body.substr(0, 300) << story();
        who.owned = who.owned + who.asked->change;
        who.asked.reset();
        if (const Json all = reply["X72GLogin"]) {
            who.token = all["Token"].text();
            // Has to stand before the id is set, as a missing id marks the newcomer. Who comes
            // back keeps the goods that were counted or confirmed before.
            if (!who.id) who.owned = newcomer, who.past = {newcomer};
            who.id = all["PlayerInfo"]["Id"].as<int>().value_or(0);
        }
        if (const Json fight = reply["startStage"]) who.battle = fight["BattleRecordId"].as<uint32_t>().value_or(0);
    }
    // Asks before it looks at the count, so everybody has a request under way when it returns and
    // the kill follows. With 0 confirmations it returns before reading any reply.
    void play(ServerProgram& program, int confirmations)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (true) {
            for (Captain& who : captains)
                if (!who.asked || !who.asked->transfer) ask(who);
            if (confirmations <= 0) return; // while everybody waits for something
            std::this_thread::sleep_for(std::chrono::microseconds(100));
            confirmations -= listen();
            ASSERT_FALSE(program.hasEnded()) << "The servers ended by themselves" << story();
            ASSERT_LT(std::chrono::steady_clock::now(), end) << "The servers do not answer" << story();
        }
    }
    bool isWaiting() const
    {
        return std::ranges::any_of(captains, [](const Captain& who) { return who.asked && who.asked->transfer; });
    }

    // ---- what is left of the world

    void read(const std::string& file, const std::function<void(const Realm&)>& look)
    {
        // Works on a copy, since opening a database can change it. SQLite looks for the log beside
        // the file under the same name with -wal, so both are renamed together; without the log
        // the latest commits would be missing.
        const std::string folder = phone.userFolder + "/read";
        fs::remove_all(folder);
        fs::create_directory(folder);
        fs::copy(file, folder + "/world.db");
        if (fs::exists(file + "-wal")) fs::copy(file + "-wal", folder + "/world.db-wal");
        LogReader log;
        Realm realm("");
        realm.newbies = true;
        const RealmFile kept(realm, folder + "/world.db");
        EXPECT_TRUE(fs::file_size(file) > 0 && !log.saw("damaged")) << file << story();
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
                // If 100 of 9980 gold coins were being changed, both 9980 and 9880 are right here.
                // owned stays at 9980 until the repeated request is confirmed, so doing it twice
                // would leave 9780 and show at a later check. A sign-in changes nothing and isn't
                // counted as lost.
                const bool isDone = who.asked && found == who.owned + who.asked->change;
                lost += isDone && !who.asked->change.empty();
                EXPECT_TRUE(isDone || found == who.owned) << who.name << difference(found, who.owned) << story();
                // Who closes the game drops his open request and won't repeat it. So he has to
                // count anew from the file, whether the request was carried out or not.
                if (random() % 3 == 0) who.closeGame();
                if (!who.asked) who.comeBackTo(realm);
            }
        });
        if (!fs::exists(world + ".copy")) return;
        read(world + ".copy", [&](const Realm& realm) {
            for (const Captain& who : captains) {
                // Until the first night a captain may be younger than the copy and be missing
                // there. The copy may also be behind the world, so any state from his past will
                // do.
                const bool isNew = who.friendsCode == 0;
                if (isNew && !realm.account(who.id)) continue;
                ASSERT_TRUE(realm.account(who.id)) << "The copy: " << who.name << " is missing" << story();
                const Goods found = goodsOf(realm, who);
                EXPECT_TRUE(who.past.contains(found))
                    << "The copy: " << who.name << difference(found, who.owned) << story();
            }
        });
    }
    // Nobody plays, and then a day begins.
    void passNight()
    {
        Realm realm("");
        realm.newbies = true;
        RealmFile file(realm, world);
        realm.eventsDay -= 1;
        for (Captain& who : captains) {
            // Everybody befriends the next in the list, and the last one the first: index 3 gives
            // (3 + 1) % 4 = 0. This needs the ids of all, which live() makes sure of.
            who.friendsCode = captains[size_t(&who - captains.data() + 1) % captains.size()].friendCode();
            beginDay(realm, *realm.account(who.id), who.friendsCode);
        }
        ASSERT_TRUE(file.save());
        for (Captain& who : captains) {
            who.closeGame();
            who.comeBackTo(realm);
        }
    }
    void loseFile()
    {
        // The captains go back to what the copy holds, and who isn't in it signs in as a newcomer.
        // The next check therefore expects the copy's state from the emptied world.
        read(world + ".copy", [&](const Realm& realm) {
            for (Captain& who : captains) {
                who.closeGame();
                if (realm.account(who.id))
                    who.comeBackTo(realm);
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
                // Kills about one start in four midway, after a random part of the time that the
                // latest full start took. Whether it has opened by then doesn't matter, so the
                // answer is not used.
                program.opens(int(random() % unsigned(startTime)));
            } else {
                ASSERT_TRUE(program.opens()) << story();
                startTime = int((std::chrono::steady_clock::now() - began) / std::chrono::milliseconds(1)) + 1;
                constexpr int FIRST = 1; // while the copy is made
                play(program, random() % 3 ? int(random() % 25) : FIRST);
                std::this_thread::sleep_for(std::chrono::microseconds(random() % 3000));
            }
            // Replies that were sent before the kill can still arrive. They are gathered before
            // check(), because they count as confirmed.
            program.kill();
            ++kills;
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

    const int port = ServerProgram::freePort();
    const std::string world = phone.userFolder + "/tarvex/world/" + std::to_string(port) + ".db";
    std::unique_ptr<Transport> network = makeRealTransport();
    int transfers = 0, seed = fromOutside("SEED", 7), startTime = 1000; // in milliseconds
    std::mt19937 random;
    std::vector<Captain> captains;
    Goods newcomer;
    std::vector<std::string> last; // what was done
    int kills = 0, commands = 0, lost = 0;
};

// Plays at least two worlds, then more until the minutes are over. The seed grows with each, from
// 7 to 8 by default, and story() prints the one that failed, so a run can begin with it.
TEST_F(KilledServers, KeepWhatTheyHaveConfirmedAndDoNothingTwice)
{
    constexpr int WORLDS = 2;
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(fromOutside("MINUTES", 0));
    for (int worlds = 0; !HasFailure() && (worlds < WORLDS || std::chrono::steady_clock::now() < end); ++worlds, ++seed)
        live();
    std::printf("%d kills; of %d commands %d were done, and their replies lost\n", kills, commands, lost);
}

TEST_F(KilledServers, LeaveTheirPortToOthersAndAreFoundByTheNextGame)
{
    // The port is taken by a program with another data folder, so the first one must settle
    // elsewhere, though its world is still named after the port it wanted. The second shares the
    // folder of the first and reports its address. Once the first is killed, the second must print
    // that same address again.
    ServerProgram others(port, phone.userFolder + "/others"); // of another user of this machine
    ASSERT_TRUE(others.opens());
    ServerProgram first(port, phone.userFolder);
    ASSERT_TRUE(first.opens());
    EXPECT_TRUE(fs::exists(world));
    EXPECT_NE(first.address, others.address);
    ServerProgram second(port, phone.userFolder);
    ASSERT_TRUE(second.opens());
    EXPECT_EQ(second.address, first.address);
    first.kill();
    ASSERT_TRUE(second.opens()); // takes over
    EXPECT_EQ(second.address, first.address);
}
