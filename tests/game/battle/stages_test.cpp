/*
 * Opens the real maps and stages and checks that what their tables ask for can happen there. The
 * fixture loads the tables once and sorts the stages by map; the tests then open map after map and
 * look at ways, names, waves, bosses and light. The names that a stage's script uses are followed
 * through its actions: groups and features are looked up in the open map at once, signals are
 * gathered in told and compared with what the waves wait for. So the right map has to be open
 * before a script is followed.
 */
#include "game_test.h"

#include "engine/navigation/ground.h"
#include "engine/physics/physics_world.h"
#include "engine/render/light.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/stage_programme.h"
#include "game/battle/stage/trap_area.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

#include <set>

// Walks through everything that designers wrote for fights: the stages of the tables, their waves and their maps.
class Stages : public GameTest {
protected:
    Stages()
    {
        openScene("Tarvex_LoginScene"); // it brings the tables
        // The tables aren't ready as soon as the scene is open, and the lookup below needs them.
        waitFor([] { return StaticResManager::I()->loadFinished; });
        // Stage 10101 is just a way in: from its parent all the stages beside it are collected.
        for (StageInfo* stage :
             StaticResManager::GetInfoByID<StageInfo>(10101)->object().parent()->getBelow<StageInfo>())
            byMap[stage->levelName].push_back(stage);
    }

    // Looked up anew at each call, because openScene() replaces the world and a kept reference
    // would go stale.
    SceneObject& spawner() { return *World::current().find("EnemySpawnRoot"); }
    void expectGroup(const std::string& name)
    {
        // A group that exists but holds no spawn point is as useless as a missing one, so both
        // fail.
        const SceneObject* group = spawner().findChild(name);
        EXPECT_TRUE(group && !group->getBelow<EnemySpawnPoint>().empty()) << "nobody can come from " << name;
    }
    void expectFeature(const std::string& name)
    {
        EXPECT_TRUE(spawner().get<EnemySpawner>()->FindFirstMapFeatures(name)) << name;
    }

    // Whether the stage begins with a trap of this name.
    bool opens(const EnemySpawnProgramme& programme, std::string_view trap)
    {
        for (const std::string& feature : programme.initActiveMapFeatureNames)
            for (const TrapArea* area :
                 spawner().get<EnemySpawner>()->FindFirstMapFeatures(feature)->getBelow<TrapArea>())
                if (area->object().name() == trap) return true;
        return false;
    }

    // Collects the features of the map and the signals that a script uses.
    void follow(const StageCommonActions& actions)
    {
        for (const MapEventAction& action : actions.mapActions) {
            if (action.actionType == MapActionEnum::PROGRAMME_CONDITION) told.insert(action.paraString);
            if (action.actionType == MapActionEnum::SPAWN_POINT_GROUP) expectGroup(action.paraString);
            if (action.actionType == MapActionEnum::MAP_FEATURE_ACTIVE ||
                action.actionType == MapActionEnum::MAP_FEATURE_INACTIVE)
                expectFeature(action.paraString);
        }
    }
    // Goes through all branches of the script, whether or not a fight would reach them: a signal
    // counts as told if it is sent anywhere.
    void follow(const StageProgramme& script)
    {
        for (const WaveActionGroup& wave : script.waveEvents) {
            for (const WaveTimeAction& event : wave.timeEvents) follow(event);
            if (wave.clearAction) follow(*wave.clearAction);
        }
        for (const UnitActionGroup& group : script.unitEvents) {
            for (const UnitTimeAction& event : group.timeEvents) follow(event);
            for (const UnitTimeAction& event : group.lifeEvents) follow(event);
            if (group.dieActions) follow(*group.dieActions);
        }
        for (const auto& signal : script.stageSignalActions) follow(*signal);
    }

    // Grouped by map, so that a map is opened once for all its stages.
    std::map<std::string, std::vector<StageInfo*>> byMap;
    // The signals of the scripts followed since it was last cleared.
    std::set<std::string> told;
};

TEST_F(Stages, EnemiesReachThePlayerFromWhereverTheyCome)
{
    for (const auto& [map, stages] : byMap) {
        SCOPED_TRACE(map);
        openScene(map);
        for (const EnemySpawnPoint* point : spawner().getBelow<EnemySpawnPoint>())
            for (int i = 0; i < 20; ++i) {
                const Vector3 from = point->RandomPos();
                // Enemies that land on a pile of things can't get down again.
                const auto landing = physics().sweepSphere(from + Vector3(0, 6, 0), 0.5f, Vector3(0, -12, 0));
                // The last point of the way is measured as well, so that a way that stops short of
                // the middle of the map doesn't pass.
                std::vector<Vector3> way;
                EXPECT_TRUE(landing && landing->point.y < from.y + 1 && Ground::path(from, Vector3(0), way) &&
                            glm::length(way.back()) < 1)
                    << point->object().path() << " at " << from.x << " " << from.z;
            }
        for (const StageInfo* stage : stages) {
            const Vector3 start = stage->object().position();
            // Falls from a height of 20 down to -10 to find what really lies under the start.
            const auto landing = physics().sweepSphere({start.x, 20, start.z}, 0.5f, Vector3(0, -30, 0));
            Vector3 ground;
            std::vector<Vector3> way;
            // If the fall ends on top of a thing, there is no walkable ground within 0.6 metres of
            // that point.
            EXPECT_TRUE(landing && Ground::nearest(landing->point, 0.6f, ground) &&
                        Ground::path(ground, Vector3(0), way) && glm::length(way.back()) < 1)
                << "stage " << stage->stageId << " begins on a thing or locked in";
        }
        for (const Ref<SceneObject>& feature : spawner().get<EnemySpawner>()->mapFeatures)
            for (const TrapArea* trap : feature->getBelow<TrapArea>(false)) {
                Vector3 ground;
                EXPECT_FALSE(trap->trapType == TrapTypeEnum::TELEPORT_ALL &&
                             Ground::nearest(trap->object().position(), 1.5f, ground))
                    << "A way leads into " << trap->object().path();
            }
    }
}

TEST_F(Stages, EveryWaveComesAndNamesOnlyWhatIsThere)
{
    for (const auto& [map, stages] : byMap) {
        openScene(map);
        for (const StageInfo* stage : stages) {
            SCOPED_TRACE(stage->stageId);
            const Ref<EnemySpawnProgramme>& programme = stage->spawnProgrammeRef.resRef;
            // Asserts, because everything below reads the programme.
            ASSERT_TRUE(programme);
            // Without this a signal from an earlier stage could hide that this one lacks it.
            told.clear();
            // A programme without a script tells nothing, so a wave that waits for a signal fails
            // there.
            if (const StageProgramme* script = programme->get<StageProgramme>()) follow(*script);
            for (const EnemySpawnProgramme::WaveInfo& wave : programme->waveActions) {
                if (const std::string& wait = wave.waitProgrammeConditionName; !wait.empty()) {
                    EXPECT_TRUE(told.contains(wait)) << "wave " << wave.waveNumber << " never comes";
                }
                if (!wave.enemySpawnPointGroup.empty()) expectGroup(wave.enemySpawnPointGroup);
            }
            for (const auto& kind : programme->spawnNPCInfoTable)
                EXPECT_TRUE(kind->npcInfo && kind->unitAttrib.hpMax > 0) << kind->npcSubIndex;
            // This star is for taking no damage from the fence, so it means something just if the
            // fence is there from the beginning.
            for (const StageStarInfo& star : stage->stageStarArray)
                if (star.starType == StarTypeEnum::TRAP_ELEC_FENCE_NO_DAMAGE) {
                    EXPECT_TRUE(opens(*programme, star.TRAP_ELEC_FENCE_NAME)) << "nobody can miss its star";
                }
        }
    }
}

TEST_F(Stages, TheLampGoesOnWhenBothBossesAreDown)
{
    // Four stages, each with the bosses falling in either order, since the lamp must not depend on
    // who dies last.
    for (const int id : {10108, 20108, 10209, 20209})
        for (const bool isFirstFirst : {true, false}) {
            SCOPED_TRACE(id);
            // Has to be set before the scene opens, as the scene is to start with this stage.
            state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(id);
            openScene(state().battleStageInfo->levelName);
            EnemySpawner& enemies = *spawner().get<EnemySpawner>();
            std::vector<Unit*> bosses;
            enemies.bossSpawnEvent.add([&](UnitSpawned* boss) { bosses.push_back(boss->get<Unit>()); });
            // The condition also drives the fight each time it is asked: it kills whoever isn't a
            // boss, so that the waves move on, and gives the signal for the second boss.
            ASSERT_TRUE(waitFor(
                [&] {
                    // Walks over a copy, because a death may change the list of the living during
                    // the loop.
                    for (const Ref<Unit>& unit : std::vector(Unit::livingUnits()))
                        if (std::ranges::find(bosses, unit.get()) == bosses.end()) unit->attrib().setDead(nullptr);
                    if (!bosses.empty()) enemies.SetProgrammeConditionName("wave 3"); // he is hurt enough
                    return bosses.size() == 2 && bosses[1]->OnStartDone();
                },
                30));
            const SceneObject& flame = *enemies.FindFirstMapFeatures("Flame");
            bosses[isFirstFirst ? 0 : 1]->attrib().setDead(nullptr);
            EXPECT_FALSE(flame.isActive()) << "one still stands";
            bosses[isFirstFirst ? 1 : 0]->attrib().setDead(nullptr);
            EXPECT_TRUE(flame.isActive());
        }
}

TEST_F(Stages, TheDayGoesOnAlongTheRoad)
{
    // Opens the same map for another stage and returns the colours by value, so they survive the
    // next scene.
    const auto lightOf = [this](int id) {
        state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(id);
        openScene("Map_Canyon");
        const std::vector<LightSource> lights = Light::shining();
        return std::pair(lights.front().color, fog().color);
    };
    // The first stage serves as the measure: at noon the map must look exactly the same.
    const auto built = lightOf(80104), morning = lightOf(10101), noon = lightOf(10105), evening = lightOf(10110);
    EXPECT_EQ(noon, built);
    EXPECT_NE(morning, noon);
    EXPECT_LT(evening.first.b, morning.first.b) << "the sun is redder in the evening";
    // Noon comes once more after the evening; if the changes added up, the colours would differ
    // now.
    EXPECT_EQ(lightOf(10105), noon) << "an hour leaves nothing behind";
}
