/*
 * Times the reply to a ranking request in a realm of 10,000 players. Crowd loads the static
 * tables, runs the engine briefly and then fills the realm with accounts. After that, ask() calls
 * the reply handler directly, so no connection is part of the time.
 */
#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/scene/content.h"
#include "game/tables/static_res_manager.h"
#include "server/game_server.h"
#include "server/world/rankings.h"

#include <benchmark/benchmark.h>

namespace {
// A server that many play on.
class Crowd {
public:
    explicit Crowd(int players)
    {
        SceneObject::make("Tables").add<StaticResManager>().useTables(*m_Content.object("StaticTables"));
        m_Engine.run(0.1);
        server.realm.newbies = true;
        for (int player = 0; player < players; ++player) {
            Account& account = server.realm.player("player " + std::to_string(player), "");
            // Levels go from 0 to 89 and start again, so about 111 players share each one and the
            // ranking has many ties to deal with.
            account.record("PlayerInfo").set("Level", player % 90);
            server.realm.ladder.push_back(account.friendCode());
        }
        server.realm.takeVisitors(); // as when they are saved
    }
    Json ask(const char* ranking)
    {
        // Account 1 does the asking. One handler serves all four rankings, and the name in the
        // turn tells it which is wanted.
        Turn turn{server.realm, *server.realm.account(1), ranking, {}};
        return RANKING_REPLIES.at("Ranking *Rank")(turn);
    }
    GameServer server;

private:
    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    Content m_Content{"build/made"};
};
}

static void RankingOfTenThousand(benchmark::State& state, const char* name)
{
    Crowd crowd(10'000);
    crowd.ask(name); // the first time everybody's strength is worked out
    for (auto _ : state) benchmark::DoNotOptimize(crowd.ask(name));
}
BENCHMARK_CAPTURE(RankingOfTenThousand, level, "getLevelRank")->Iterations(20);
BENCHMARK_CAPTURE(RankingOfTenThousand, stars, "getStageStarRank")->Iterations(20);
BENCHMARK_CAPTURE(RankingOfTenThousand, strength, "getBattlePointRank")->Iterations(20);
BENCHMARK_CAPTURE(RankingOfTenThousand, arena, "getPvpRank")->Iterations(20);
