#pragma once
#include "engine/app/engine.h"
#include "engine/data/date.h"
#include "engine/device/memory_device.h"
#include "game/account/battles/next_battle.h"
#include "game/net/sending.h"
#include "server/game_server.h"

#include <map>

class StageInfo;

// The game beside its server, without a picture, and with a clock that can be put forward.
//
//     LanternReach reach;
//     reach.signIn();
//     const LanternReach::Fight fight = reach.fight(stage);
//     reach.pass(8 * 3600); // a night's sleep
class LanternReach {
public:
    struct Fight {
        bool began = false;
        bool isWon = false;
        double seconds = 0;
        int stars = 0;
    };

    LanternReach();
    void signIn(); // makes the player when he comes for the first time
    // The player's party against the stage, by the game's own mind, begun and reported as the screens do it.
    Fight fight(StageInfo& stage);
    // The battle alone, once the server has agreed.
    Fight play(StageInfo& stage);

    // The server agreed.
    template<class Command>
    bool ask(Sending<Command>& command)
    {
        command.send();
        if (!m_Engine.runUntil([&] { return putAwayMessage(), command.done(); }, 10))
            throw std::runtime_error("The game waits for the answer to " + Command().Serialize());
        return !command.failed();
    }
    template<class Command>
    bool ask(auto fill)
    {
        Sending<Command> command;
        fill(*command);
        return ask(command);
    }

    // With whom the player first came to each stage, as they were then.
    std::map<int, std::vector<NextBattle::BattleUnitInfo>> teams;

    void pass(double seconds) { m_Device.pass(seconds); }
    Date now() const; // as clocks of the server show it
    Account& account() { return *m_Server.realm.account(1); }

private:
    bool begin(const StageInfo& stage);
    static void putAwayMessage(); // why the server refused

    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    GameServer m_Server;
};
