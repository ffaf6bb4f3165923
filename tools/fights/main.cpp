// Lets the game's own mind fight stages, many times faster than a player could, with the team that the tables
// recommend:
//
//     fights                    all eighty of the story
//     fights 10101 10110        from one to the other
//     fights 10101 10110 5      each five times
//     fights 10101 10110 5 80   with four fifths of the strength that the tables recommend
//     fights 10101 10110 5 100 mashing   by hand, holding attack; or `skilled`, see hand.h
//     fights 10101 90302 giants   every enemy falls at the first blow; checks that each stage still ends
//
// It prints for each what it took on average, and after a defeat who was left. Stages of rooms tell how far the team
// came.
#include "hand.h"

#include "engine/app/engine.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/math/random.h"
#include "engine/render/drawing.h"
#include "engine/scene/resources.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/text/number.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_coop_manager.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config_manager.h"
#include "game/tables/stages/battle_kind.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

#include <bit>
#include <cstdio>
#include <cstring>

class Ring {
public:
    Ring()
    {
        if (!Resources::open("build/packs/alone/Resources.pack"))
            throw std::runtime_error("The content is not packed: run ninja packs");
        Drawing::setSwitchedOn(false);
        m_Engine.scenes().open("Tarvex_LoginScene"); // loads the tables and the account
        m_Engine.run(0.1);
        if (!m_Engine.runUntil(
                [] {
                    return StaticResManager::I()->loadFinished && InventoryNet::I() && InventoryNet::I()->loadFinished;
                },
                30))
            throw std::runtime_error("The tables don't load");
    }

    // The same fight several times, each with another random seed. Answers whether all were won.
    bool fight(StageInfo& stage, int times, int percent)
    {
        int won = 0, left = 0, stars = 0;
        float seconds = 0, quiet = 0;
        std::string inTheWay;
        for (int i = 0; i < times; ++i) {
            chance() = Random(uint64_t(i) + 1);
            const Outcome outcome = fight(stage, percent);
            won += outcome.isWon;
            left += outcome.left;
            stars += outcome.stars;
            seconds += outcome.seconds;
            quiet += outcome.quiet;
            if (!outcome.inTheWay.empty()) inTheWay = outcome.inTheWay;
        }
        std::printf("%d  level %2d  won %d/%d  %4.0f s, %2.0f without an enemy  %3d%% left  %.1f stars%s\n",
                    stage.stageId, m_Level, won, times, seconds / float(times), quiet / float(times), left / times,
                    float(stars) / float(times), inTheWay.c_str());
        std::fflush(stdout);
        return won == times;
    }

    bool bringsGiants = false;
    std::string player; // "mashing" or "skilled", see hand.h; empty: automatic play

private:
    struct Outcome {
        bool isWon;
        float seconds;
        float quiet; // seconds in which nobody was there to fight
        int left;    // of the team's hit points, in per cent
        int stars;
        std::string inTheWay;
    };

    Outcome fight(StageInfo& stage, int percent)
    {
        GameConfigManager::I()->EnableAIPlay = player.empty() ? 1 : 0;
        RuntimeDataManager& state = *RuntimeDataManager::I();
        state.SetDefaultBattleInfo();
        state.battleStageInfo = &stage;
        m_Level = bringTeam(stage, percent);
        if (bringsGiants) {
            constexpr int GIANT = 50'000'000;
            state.battleUnitAttribBonus = std::make_shared<UnitAttrib>(UnitAttrib{
                .hpMax = GIANT, .luck = GIANT, .phyAtk = GIANT, .phyDef = GIANT, .spAtk = GIANT, .spDef = GIANT});
        }
        if (kindOf(stage.stageType).isFoughtInRoom) {
            m_Engine.scenes().open("Tarvex_LoginScene"); // else the room of the last battle would still be open
            m_Engine.run(0.1);
            BattleCoopManager::EnterAlone();
        }
        m_Engine.scenes().open(stage.levelName);
        m_Engine.scenes().open(kindOf(stage.stageType).scene, Scenes::Mode::ADD);
        m_Engine.run(0.1);
        const Ref<BattleManager> battle = BattleManager::I();
        if (!battle) throw std::runtime_error("No battle begins");
        Hand hand(player == "skilled");
        Outcome outcome{};
        m_Engine.runUntil(
            [&] {
                if (!player.empty()) hand.play();
                if (battle->m_GameState == BattleState::RUNNING && !Hand::seesEnemy()) outcome.quiet += 1.0f / 60;
                return battle->m_GameState > BattleState::PAUSED;
            },
            600);
        outcome.isWon = battle->m_GameState == BattleState::PRE_WINNING || battle->m_GameState == BattleState::WINNING;
        outcome.seconds = battle->m_BattleDuration();
        if (!outcome.isWon) outcome.inTheWay = whoIsLeft();
        int left = 0, all = 0;
        for (const Ref<Unit>& unit : battle->PlayerTeamList()) {
            left += unit ? unit->attrib().CurHp() : 0;
            all += unit ? unit->attrib().CurAttrib().hpMax : 1;
        }
        outcome.left = int(100LL * left / std::max(all, 1));
        m_Engine.runUntil(
            [&] { return battle->m_GameState == BattleState::WINNING || battle->m_GameState == BattleState::LOSING; },
            20);
        if (outcome.isWon && state.battleRecord) outcome.stars = std::popcount(unsigned(state.battleRecord->starFlag));
        if (const auto together = std::dynamic_pointer_cast<NetBattleResult>(state.battleRecord))
            outcome.inTheWay += format("  {0} waves, {1} turrets", together->waveClear, together->OccupyCount);
        return outcome;
    }

    // After a defeat: where the player's machine and the remaining enemies are.
    static std::string whoIsLeft()
    {
        std::string all;
        if (const BattleManager* battle = BattleManager::I(); battle && battle->m_ControlUnit) {
            const Vector3 at = battle->m_ControlUnit->object().position();
            all = format("  at {0:F0} {1:F0}:", at.x, at.z);
        }
        for (const Ref<Unit>& unit : Unit::livingUnits())
            if (const auto* attrib = dynamic_cast<const NPCAttribCPN*>(&unit->attrib());
                attrib && attrib->npcSpawnInfo && unit->SideId() == Unit::HOSTILE_SIDEID) {
                const Vector3 at = unit->object().position();
                all +=
                    format("  {0} {1}% at {2:F0} {3:F0}", attrib->npcSpawnInfo->npcSubIndex,
                           100LL * unit->attrib().CurHp() / std::max(unit->attrib().CurAttrib().hpMax, 1), at.x, at.z);
            }
        return all;
    }

    // Brings a team as strong as the stage recommends, and answers its level. The machine with the best element leads,
    // except for "mashing".
    int bringTeam(const StageInfo& stage, int percent) const
    {
        const int number = stage.chapterNameId ? 10 * (stage.chapterNameId - 1) + stage.chapterStageNumber : 80;
        const bool isBeginner = number <= 15;
        std::vector<int> ids =
            isBeginner ? std::vector{1001, 1002, 1005} : std::vector{1003, 1004, 1009}; // paper, shear, rock
        if (number > 2 && player != "mashing") {
            // Paper wraps rock, blades cut paper, rock blunts blades.
            const size_t best = stage.bossElement == DamageElementType::ROCK    ? 0
                                : stage.bossElement == DamageElementType::PAPER ? 1
                                                                                : 2;
            std::rotate(ids.begin(), ids.begin() + long(best), ids.end());
        }
        ids.resize(number < 4 && !stage.hardMode ? 2 : 3);
        for (int level = 1;; ++level) {
            std::vector<RuntimeDataManager::BattleUnitInfo> team;
            int strength = 0;
            for (const int id : ids) {
                const auto unit = std::make_shared<NetUnitInfo>();
                unit->CharInfoId = id;
                unit->Level = level;
                unit->Quality = level / 4;
                unit->Star = 1 + level / 15;
                const auto pilot = std::make_shared<NetPilotInfo>();
                pilot->PilotInfoId = 2001 + int(team.size());
                pilot->Level = level;
                pilot->Star = unit->Star;
                strength += unit->GetBattlePoint(pilot.get());
                team.push_back({"", unit, pilot});
            }
            if (strength < stage.recommandBattlePoint * percent / 100 && level < 150) continue;
            RuntimeDataManager::I()->battleUnitArray = team;
            return level;
        }
    }

    MemoryDevice m_Device;
    Engine m_Engine{m_Device};
    int m_Level = 0;
};

int main(int argc, char** argv)
{
    try {
        const int first = argc > 1 ? readNumber<int>(argv[1]).value_or(0) : 10101,
                  last = argc > 2   ? readNumber<int>(argv[2]).value_or(0)
                         : argc > 1 ? first
                                    : 10810;
        const bool giants = argc > 3 && !std::strcmp(argv[3], "giants");
        const int times = argc > 3 ? std::max(readNumber<int>(argv[3]).value_or(1), 1) : 1,
                  percent = argc > 4 ? readNumber<int>(argv[4]).value_or(100) : 100;
        Ring ring;
        ring.bringsGiants = giants;
        if (argc > 5) ring.player = argv[5];
        bool allWon = true;
        for (StageInfo* stage :
             StaticResManager::GetInfoByID<StageInfo>(10101)->object().parent()->getBelow<StageInfo>())
            if (stage->stageId >= first && stage->stageId <= last) allWon &= ring.fight(*stage, times, percent);
        return giants && !allWon;
    } catch (const std::exception& error) {
        Log::error(error.what());
        return 1;
    }
}
