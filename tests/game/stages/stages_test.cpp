/*
 * Checks the designers' data without playing a fight. For each stage in the tables it takes the
 * waves and the map, follows the actions of the stage's script, and then looks at the waves and
 * the enemies they call. The script has to be followed first, because it fills told, the names of
 * conditions that a waiting wave may depend on. Maps are read once and kept for later stages.
 */
#include "game_test.h"

#include "game/battle/stage/enemy_spawn_point.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/stage_programme.h"
#include "game/tables/stages/stage_info.h"

#include <set>

// Walks through everything that designers wrote for fights: the stages of the tables, their waves and their maps.
class Stages : public GameTest {
protected:
    struct Map {
        SceneObject* spawner = nullptr;
        std::set<std::string> features;
    };

    const Map& map(const std::string& name)
    {
        // A name seen before returns the kept entry. References into a std::map stay valid when
        // others are added, so callers may hold on to them. A map without an EnemySpawnRoot is
        // kept too, with a null spawner.
        auto [known, isNew] = m_Maps.try_emplace(name);
        if (!isNew) return known->second;
        for (SceneObject* root : content.scene("Maps/" + name))
            if (root->name() == "EnemySpawnRoot") {
                known->second.spawner = root;
                for (const Ref<SceneObject>& feature : root->get<EnemySpawner>()->mapFeatures) known->second.features.insert(feature->name());
            }
        return known->second;
    }

    // What an action wants of the map, and what it tells waiting waves.
    void follow(const StageCommonActions& actions, const Map& map)
    {
        for (const MapEventAction& action : actions.mapActions) {
            // Collected rather than checked here, since the waves that wait for the name are
            // looked at after the whole script.
            if (action.actionType == MapActionEnum::PROGRAMME_CONDITION) told.insert(action.paraString);
            if (action.actionType == MapActionEnum::SPAWN_POINT_GROUP) checkGroup(action.paraString, map);
            if (action.actionType == MapActionEnum::MAP_FEATURE_ACTIVE || action.actionType == MapActionEnum::MAP_FEATURE_INACTIVE) {
                EXPECT_TRUE(map.features.contains(action.paraString)) << action.paraString;
            }
        }
    }
    void followAll(const StageProgramme& script, const Map& map)
    {
        for (const WaveActionGroup& wave : script.waveEvents) {
            for (const WaveTimeAction& event : wave.timeEvents) follow(event, map);
            // The actions for a cleared wave, like those for a unit's death below, are optional
            // and may be null.
            if (wave.clearAction) follow(*wave.clearAction, map);
        }
        for (const UnitActionGroup& group : script.unitEvents) {
            for (const UnitTimeAction& event : group.timeEvents) follow(event, map);
            for (const UnitTimeAction& event : group.lifeEvents) follow(event, map);
            if (group.dieActions) follow(*group.dieActions, map);
        }
        for (const auto& signal : script.stageSignalActions) follow(*signal, map);
    }
    // Needs a map whose spawner was found; the test asserts that before it follows anything. A
    // group must exist and have at least one spawn point somewhere below it.
    static void checkGroup(const std::string& name, const Map& map)
    {
        const SceneObject* group = map.spawner->findChild(name);
        EXPECT_TRUE(group && !group->getBelow<EnemySpawnPoint>().empty()) << "nobody can come from " << name;
    }

    std::set<std::string> told;

private:
    std::map<std::string, Map> m_Maps;
};

TEST_F(Stages, HaveEnemiesWhoCanComeAndBeBeaten)
{
    for (const StageInfo* stage : content.object("StaticTables")->getBelow<StageInfo>()) {
        SCOPED_TRACE(stage->stageId);
        const SceneObject* waves = content.object("Waves/" + std::to_string(stage->stageId));
        ASSERT_TRUE(waves);
        const EnemySpawnProgramme& programme = *waves->get<EnemySpawnProgramme>();
        const Map& place = map(stage->levelName);
        ASSERT_TRUE(place.spawner) << stage->levelName;

        // Conditions belong to one stage: a name left over from the stage before would hide a wave
        // that waits in vain.
        told.clear();
        if (const StageProgramme* script = waves->get<StageProgramme>()) followAll(*script, place);
        for (const EnemySpawnProgramme::WaveInfo& wave : programme.waveActions) {
            // An empty name means that the wave waits for no condition.
            if (const std::string& wait = wave.waitProgrammeConditionName; !wait.empty()) {
                EXPECT_TRUE(told.contains(wait)) << "wave " << wave.waveNumber << " never comes";
            }
            if (!wave.enemySpawnPointGroup.empty()) checkGroup(wave.enemySpawnPointGroup, place);
        }
        // An event can name two kinds of enemy, and an empty key is passed over. A named one needs
        // its table entry and more than 0 hit points.
        for (const EnemySpawnEvent& event : programme.spawnEvents)
            for (const std::string& key : {event.spawnNPCIndex, event.spawnNPCIndex2})
                if (!key.empty()) {
                    const auto info = programme.GetNPCSpawnInfo(key);
                    EXPECT_TRUE(info && info->npcInfo && info->unitAttrib.hpMax > 0) << key;
                }
    }
    // Read after the loop, when the waves and maps of the stages have been asked for. ADD_FAILURE
    // doesn't stop the test, so each problem is reported.
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
}
