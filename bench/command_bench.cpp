/*
 * Times a command on its way out and a sign-in reply on its way in: writing a stage command,
 * checking the reply, and reading it into the account. SignIn obtains the reply from a GameServer
 * in the same process, so the text is what that server writes. The limits are the bare digest or
 * the bare parsing of the text.
 */
#include "engine/app/engine.h"
#include "engine/crypto/digest.h"
#include "engine/device/memory_device.h"
#include "engine/object/single.h"
#include "engine/scene/content.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/login_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/net_request_manager.h"
#include "game/tables/static_res_manager.h"
#include "server/game_server.h"

#include <benchmark/benchmark.h>

// A command on its way out; the limit is its signature alone.
static void CommandEncoded(benchmark::State& state)
{
    Engine engine;
    CmdStartStage start;
    start.Data().CharInfoIds = {1001, 1002, 1003};
    start.Data().PilotInfoIds = {2001, 2002, 2003};
    for (auto _ : state) benchmark::DoNotOptimize(start.Serialize());
}
BENCHMARK(CommandEncoded);

static void CommandEncoded_Limit(benchmark::State& state)
{
    // Joined ahead of the loop with the salt at its end, so that a pass is the digest and its text
    // form alone.
    const std::string text =
        "StagestartStage17" + std::string(R"({"PlayerId":1,"Token":"12345678901234567890","StageId":10101,)") +
        R"("CharInfoIds":[1001,1002,1003],"PilotInfoIds":[2001,2002,2003],"ShipInfoId":1})" + *GameConfig::MD5_SALT;
    for (auto _ : state) benchmark::DoNotOptimize(md5(text).text());
}
BENCHMARK(CommandEncoded_Limit);

namespace {
// The reply to a sign-in, for a player with 500 KB to tell: stages and mails, as they gather over the years.
class SignIn {
public:
    SignIn()
    {
        // The static tables are in use and the engine has run before the server is made and asked.
        SceneObject::make("Tables").add<StaticResManager>().useTables(*m_Content.object("StaticTables"));
        m_Engine.run(0.1);
        GameServer server;
        Account& account = server.realm.player("X72GLoginLin", "Lin");
        // Writing out the whole account to learn its size is slow, so it is done once for each
        // hundred mails. The text may therefore end somewhat above 470,000 bytes. Ids run on from
        // 10 to 109, then from 110 to 209.
        for (int id = 10; account.everything().write().size() < 470'000; id += 100)
            for (int mail = id; mail < id + 100; ++mail) {
                Row& row = account.row("PlayerMailInfo", mail);
                row.set("DescContent", "晚上一起飞？ Meet me at the Oru docks.");
                row.set("ResourceType", "CASH");
                row.set("Qty", 100);
                row.set("CreateOn", "2026-03-01 12:00:00");
                // Each mail brings two stages: mail 10 gives 20010 and 30010. The two ranges stay
                // apart as long as mail ids are below 10,000.
                account.row("PlayerStageInfo", 20000 + mail).set("WinCount", mail);
                account.row("PlayerStageInfo", 30000 + mail).set("WinCount", mail);
            }
        CmdX72GLogin login;
        login.Data().uId = "Lin";
        login.Data().ServerId = 1;
        const std::string url = login.Serialize();
        reply = server.answer(url.substr(url.find('/', 8))).body;
    }
    // The game starts anew, as it does before every sign-in: the last player's account goes, and what it still fetches.
    void restart()
    {
        // The element type is written out because the four pointers have different types, from
        // which a list could not deduce one.
        for (Component* manager : std::initializer_list<Component*>{InventoryNet::I(), RuntimeDataManager::I(),
                                                                    GuildManager::I(), NetRequestManager::I()})
            manager->object().destroy();
        // The step comes after destroying and before forgetting, so the engine has its turn before
        // new managers are asked for.
        m_Engine.step(0);
        Single<InventoryNet>::forget();
        Single<RuntimeDataManager>::forget();
        Single<GuildManager>::forget();
    }

private:
    // The engine holds on to the phone, so the phone is declared first: made before it and
    // destroyed after it.
    MemoryDevice m_Phone;
    Engine m_Engine{m_Phone};
    Content m_Content{"build/made"};

public:
    std::string reply;
};
}

static void SignInChecked(benchmark::State& state)
{
    SignIn signIn;
    for (auto _ : state) benchmark::DoNotOptimize(NetRequestManager::ValidateData(signIn.reply));
}
BENCHMARK(SignInChecked)->Unit(benchmark::kMillisecond);

static void SignInChecked_Limit(benchmark::State& state)
{
    SignIn signIn;
    for (auto _ : state) benchmark::DoNotOptimize(md5(signIn.reply));
}
BENCHMARK(SignInChecked_Limit)->Unit(benchmark::kMillisecond);

// From the text to the account that is up to date; three times the parsing are allowed.
static void SignInRead(benchmark::State& state)
{
    SignIn signIn;
    // The JSON begins behind the first 34 characters of the reply. The limit cuts at the same
    // place, so both parse the same text.
    const std::string json = signIn.reply.substr(34);
    CmdX72GLogin login;
    for (auto _ : state) {
        // A refused reply ends the benchmark with an error, as its time would say nothing about
        // reading.
        if (!login.HandleCommandResult(Json::parse(json))) return state.SkipWithError("refused");
        state.PauseTiming();
        // The first pass meets the new account of SignIn; from then on this clears away what the
        // pass has read.
        signIn.restart();
        state.ResumeTiming();
    }
}
BENCHMARK(SignInRead)->Unit(benchmark::kMillisecond);

static void SignInRead_Limit(benchmark::State& state)
{
    SignIn signIn;
    const std::string json = signIn.reply.substr(34);
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(json).size());
}
BENCHMARK(SignInRead_Limit)->Unit(benchmark::kMillisecond);
