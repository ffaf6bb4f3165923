// Lets the game's own mind fight stages, many times faster than a player could, with the team that a newcomer has in
// the first two chapters and that the tables recommend afterwards:
//
//     fights                    all eighty of the story
//     fights 10101 10110        from one to the other
//     fights 10101 10110 5      each five times
//     fights 10101 10110 5 80   with four fifths of that strength
//     fights 10101 10110 5 100 mashing   by hand, holding attack; or `still`, `skilled`, see hand.h
//     fights 10101 10110 5 100 mashing 1001   with the Postbag in front, the first machine of all
//     fights 10101 10103 8 100 skilled hasty  with the team of somebody who skips the lessons and fights at once; or
//                                             `itself hasty`, by automatic play
//     fights 10101 90302 giants   every enemy falls at the first blow; checks that each stage still ends
//
// It prints for each what it took on average, how long a boss lived, after how many seconds the player saw him and how
// many skills he showed, and after a defeat who was left. Stages of rooms tell how far the team came.
#include "hand.h"
#include "newcomer.h"

#include "engine/app/engine.h"
#include "engine/device/log.h"
#include "engine/device/memory_device.h"
#include "engine/math/random.h"
#include "engine/render/camera.h"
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
#include "game/battle/hud/battle_freeze.h"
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

static constexpr int LAST_OF_NEWCOMERS = 10210; // later ones come with what the tables recommend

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
        Bosses bosses;
        std::string inTheWay;
        for (int i = 0; i < times; ++i) {
            chance() = Random(uint64_t(i) + 1);
            const Outcome outcome = fight(stage, percent);
            won += outcome.isWon;
            left += outcome.left;
            stars += outcome.stars;
            seconds += outcome.seconds;
            quiet += outcome.quiet;
            bosses.add(outcome.bosses);
            if (!outcome.inTheWay.empty()) inTheWay = outcome.inTheWay;
        }
        const float came = float(std::max(bosses.came, 1));
        std::printf("%d  level %2d  won %d/%d  %4.0f s, %2.0f without an enemy  %3d%% left  %.1f stars  "
                    "boss %2.0f s, seen after %.0f, %.1f skills%s\n",
                    stage.stageId, m_Level, won, times, seconds / float(times), quiet / float(times), left / times,
                    float(stars) / float(times), bosses.seconds / came, bosses.unseen / came,
                    float(bosses.skills) / came, inTheWay.c_str());
        std::fflush(stdout);
        return won == times;
    }

    std::map<int, Fighters> newcomers; // by stage
    bool bringsGiants = false;
    std::string player; // one of those in hand.h; empty: automatic play
    int leader = 1096;  // for those who only hold attack; the lessons bring this one before the first stage

private:
    bool onlyHoldsAttack() const { return player == "still" || player == "mashing"; }

    struct Bosses {
        int came = 0, skills = 0;
        float seconds = 0, unseen = 0; // of all together; unseen until they were seen first

        void add(const Bosses& more)
        {
            came += more.came, skills += more.skills, seconds += more.seconds, unseen += more.unseen;
        }
    };

    struct Boss {
        ActionEnum does = ActionEnum::IDLE;
        bool wasSeen = false;
    };

    struct Outcome {
        bool isWon;
        float seconds;
        float quiet; // seconds in which nobody was there to fight
        int left;    // of the team's hit points, in per cent
        int stars;
        Bosses bosses;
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
        Hand hand(player);
        Outcome outcome{};
        std::map<const Unit*, Boss> bosses;
        m_Engine.runUntil(
            [&] {
                if (!player.empty()) hand.play();
                if (battle->m_GameState == BattleState::RUNNING && !Hand::seesEnemy()) outcome.quiet += 1.0f / 60;
                if (battle->m_GameState == BattleState::RUNNING && !BattleFreeze::isHeld())
                    watchBosses(outcome.bosses, bosses);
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

    static void watchBosses(Bosses& all, std::map<const Unit*, Boss>& known)
    {
        for (const Ref<Unit>& unit : Unit::livingUnits()) {
            const auto* attrib = dynamic_cast<const NPCAttribCPN*>(&unit->attrib());
            if (!attrib || attrib->npcType() != NPCType::Boss || attrib->IsDead()) continue;
            const auto [one, isNew] = known.try_emplace(unit.get());
            Boss& boss = one->second;
            const ActionEnum now = unit->LatestActionEnum();
            all.came += isNew;
            all.skills += std::exchange(boss.does, now) != now && now == ActionEnum::SKILL_ATTACK;
            all.seconds += 1.0f / 60;
            boss.wasSeen |= isInSight(*unit);
            all.unseen += boss.wasSeen ? 0 : 1.0f / 60;
        }
    }

    static bool isInSight(const Unit& unit)
    {
        const Camera* camera = Camera::main();
        if (!camera) return false;
        const Rectangle picture = camera->pixelRectangle();
        const Vector3 at = camera->toScreen(unit.object().position());
        return at.z > 0 && picture.contains({at.x, at.y});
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

    // With less than all of their strength they have lower levels.
    int bringNewcomer(const Fighters& own, int percent) const
    {
        Fighters team;
        int strength = 0, highest = 0;
        const auto count = [&] {
            strength = highest = 0;
            for (const auto& [name, unit, pilot] : team)
                strength += unit->GetBattlePoint(pilot.get()), highest = std::max(highest, unit->Level);
        };
        for (const auto& [name, unit, pilot] : own)
            if (unit) team.push_back({name, std::make_shared<NetUnitInfo>(*unit), pilot});
        if (onlyHoldsAttack())
            std::ranges::stable_partition(team, [&](const auto& one) { return one.m_UnitInfo->CharInfoId == leader; });
        count();
        for (const int wanted = strength * percent / 100; strength > wanted && highest > 1; count())
            for (const auto& one : team) one.m_UnitInfo->Level = std::max(one.m_UnitInfo->Level - 1, 1);
        RuntimeDataManager::I()->battleUnitArray = team;
        return highest;
    }

    // Brings a team as strong as the stage recommends, and answers its level. The machine with the best element leads,
    // except for those who only hold attack.
    int bringTeam(const StageInfo& stage, int percent) const
    {
        if (const auto own = newcomers.find(stage.stageId);
            own != newcomers.end() && stage.stageId <= LAST_OF_NEWCOMERS)
            return bringNewcomer(own->second, percent);
        const int number = stage.chapterNameId ? 10 * (stage.chapterNameId - 1) + stage.chapterStageNumber : 80;
        const bool isBeginner = number <= 15;
        std::vector<int> ids =
            isBeginner ? std::vector{1001, 1002, 1005} : std::vector{1003, 1004, 1009}; // paper, shear, rock
        if (number > 2 && !onlyHoldsAttack()) {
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
        const bool isHasty = argc > 6 && !std::strcmp(argv[6], "hasty");
        std::map<int, Fighters> newcomers;
        if (first <= LAST_OF_NEWCOMERS && !giants) newcomers = isHasty ? hastyTeams() : newcomersTeams();
        Ring ring;
        ring.newcomers = newcomers;
        ring.bringsGiants = giants;
        if (argc > 5 && std::strcmp(argv[5], "itself")) ring.player = argv[5];
        if (argc > 6) ring.leader = readNumber<int>(argv[6]).value_or(0);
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
