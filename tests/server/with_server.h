#pragma once
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/every_command.h"
#include "game/net/online.h"
#include "game/tables/static_res_manager.h"
#include "server/game_server.h"
#include "server/world/contests.h"

// A player on the test server.
class WithServer : public Online {
protected:
    WithServer()
    {
        tables.useTables(*made.object("StaticTables"));
        phone.server.serve([this](const Request& request) { return server.play(request); });
        engine.run(0.1);
    }
    // "ok", or the code.
    std::string send(std::shared_ptr<IHttpCommandBase> cmd)
    {
        std::string outcome = "nothing";
        HttpCommandExecuter::ExcuteCmd(
            cmd, [&] { outcome = "ok"; }, [&](int code) { outcome = std::to_string(code); });
        while (HttpCommandExecuter::IsRunning(*cmd) && Dialog::text().empty()) engine.step(1.0 / 60);
        return Dialog::text().empty() ? outcome : Dialog::text();
    }
    void signIn(const std::string& who = "somebody")
    {
        auto login = std::make_shared<CmdX72GLogin>();
        login->Data().uId = who;
        login->Data().AutoCreatePlayer = 1;
        ASSERT_EQ(send(login), "ok");
    }
    // Moves the clock to a time when all bosses can be fought and the player's war is running.
    void waitForBosses()
    {
        const auto isOn = [this](const char* name) { return contestOf(name).isOn(server.realm); };
        while (!isOn("WorldBoss") || !isOn("XServerBoss") || !isOn("FactionWar")) phone.utc += std::chrono::minutes(1);
        server.realm.account(InventoryNet::I()->playerInfo.Id)
            ->notes.set("FactionWarJoined", contestOf("FactionWar").round(server.realm).number);
    }

    GameServer server;
    Content made{"build/made"};
    StaticResManager& tables = SceneObject::make("Tables").add<StaticResManager>();
};

// A command with what the player fills in.
template<class Cmd>
std::shared_ptr<Cmd> asked(auto... values)
{
    auto cmd = std::make_shared<Cmd>();
    (values(cmd->Data()), ...);
    return cmd;
}

// The same player in a well-stocked world, as the server knows him.
class Rules : public WithServer {
protected:
    Rules() { signIn(); }
    Account& mine() { return *server.realm.account(account().playerInfo.Id); }
};
