#pragma once
#include "engine/event/event.h"
#include "engine/math/vector.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/stage/enemy_spawn_programme.h"

#include <set>

class ChestSpawned;
class EnemySpawnerExtra;
class EnemySpawnPoint;
class SoundClip;
class UnitSpawned;

// Spawns the enemies of a stage by its programme and raises events about its progress. Each map has one, on the object
// "EnemySpawnRoot". Units may have further ones (EnemySpawnerExtra). By file:
//
//     enemy_spawner.cpp           start, clock and waves
//     enemy_spawner_units.cpp     spawn positions and new units
//     enemy_spawner_deaths.cpp    counts of living units, consequences of deaths
//     enemy_spawner_targets.cpp   targets of enemies, map features, commands for the player's side
class EnemySpawner : public Component, public IAttackedReferer {
public:
    using Targets = std::vector<Ref<IAttacked>>;
    using SpawnPointList = std::vector<Ref<EnemySpawnPoint>>;
    using SpawnEnemyUnitDelegate =
        std::function<SceneObject*(const std::shared_ptr<NPCSpawnInfo>& spawnInfo, const Vector3& npcPos)>;
    using SceneObjectName = EnemySpawnProgramme::SceneObjectName;
    enum class WaveStateEnum { INIT, STARTED, PROGRAMME_END, CLEARED };
    struct WaveData {
        int livingHeadCount = 0;
        WaveStateEnum executeState = WaveStateEnum::INIT;
    };

    // Half the size of the box around the player's unit in which no enemy should appear: across and along the view.
    static constexpr float SPAWN_POINT_DIST_X = 14;
    static constexpr float SPAWN_POINT_DIST_Z = 16;
    static constexpr Vector3 SPAWN_FOR_LANDING{0, 3, 0}; // units fall onto the ground

    // ---- authored
    Ref<EnemySpawnerExtra> spawnerExtraPrefab;
    Ref<SceneObject> npcUnitPrefab;
    Ref<SceneObject> npcBossUnitPrefab;
    Ref<SceneObject> chestPrefab;
    Ref<SceneObject> helperUnitPrefab;
    std::vector<Ref<SceneObject>> mapFeatures; // parts of the map that can be switched
    Ref<SoundClip> bossMusic;                  // of this place, instead of the battle's
    bool isSceneSpawner = false;
    Ref<EnemySpawnProgramme> spawnProgramme;

    // ---- set by the battle
    SpawnEnemyUnitDelegate spawnUnitExternalHandler; // creates the units instead of the spawner
    std::function<void(CommandEnum type, IAttacked* target, const Vector3& position)> playerAICommandHandler;
    bool disableSpawnHelper = false;

    // ---- what it tells
    Event<int, int> waveNumberChanged; // wave, all waves
    Event<int> waveNumberClear;
    Event<int> programmeStepChanged;
    Event<> programmeEndEvent;
    Event<UnitSpawned*> unitSpawnEvent;
    Event<UnitSpawned*> bossSpawnEvent;
    Event<UnitSpawned*> unitDieEvent;
    // The stage is won by the death of this unit, which may be null. The flag tells whether it was the last one.
    Event<UnitSpawned*, bool> lastUnitDieEvent;
    Event<UnitSpawned*> losingUnitDieEvent;
    Event<ChestSpawned*> chestSpawnEvent;
    Event<ChestSpawned*> chestDieEvent;
    Event<IAttacked*> primaryTargetDecreaseEvent;
    Event<IAttacked*> primaryTargetSurvivedEvent;
    Event<> primaryTargetEmptyEvent;
    Event<> freeResEvent; // at its end

    // ---- the programme
    bool StartupFinish() const { return startupFinish; }
    int TotalWave() const { return totalWave; }
    int CurWaveNumber() const { return curWaveNumber; }
    int ProgrammeStep() const { return programmeStep; }
    int LivingHeadCount() const { return livingHeadCount; }
    int TreeHeadCount() const { return treeHeadCount; } // including extra spawners
    const std::vector<WaveData>& Waves() const { return waveData; }
    bool isProgrammeEnd() const;
    bool canExecuteSpawnEvent(const EnemySpawnEvent& event) const;
    bool isChangeWaveNumber(const EnemySpawnEvent& event) const
    {
        return event.waveNumber && event.waveNumber != curWaveNumber;
    }
    virtual void onWaveStart(int newWaveNumber);
    virtual void onWaveProgrammeEnd();
    virtual void onWaveCleared(int waveNumber);
    virtual void onProgrammeEnd();
    virtual void restart();
    // In a cooperative battle the host reports the position in the programme, from which a new host continues.
    virtual void onProgramStep(int newProgramStep);
    void HostChangeTriggerNextStep();
    void SetProgrammeConditionName(const std::string& conditionName) { programmeConditions.insert(conditionName); }
    bool GetProgrammeConditionName(const std::string& conditionName) const
    {
        return programmeConditions.contains(conditionName);
    }

    // ---- units
    const SpawnPointList& SpawnPoints() const { return *spawnPointCollection; }
    EnemySpawnPoint* RandomSpawnPoint() const;
    // A unit that is summoned by a skill. It is not counted.
    SceneObject* SummonNPC(const std::string& spawnNPCIndex, const Vector3& npcPos, float spawnDirection);
    static void showOnRadar(SceneObject& unit, bool isBoss);
    void ChangeSpawnPointGroup(const std::string& spawnPointGroupName);
    void ChangeSpawnPointGroup(SceneObject* groupRoot, bool respawnUnitPos = false);
    void ChangeSpawnPointGroupTeleportAll(SceneObject* groupRoot) { ChangeSpawnPointGroup(groupRoot, true); }
    void AddSpawnPointGroup(SceneObject* groupRoot);
    void AddSpawnPointGroup(const std::string& spawnPointGroupName)
    {
        AddSpawnPointGroup(spawnPointGroup(spawnPointGroupName));
    }
    void RemoveSpawnPointGroup(SceneObject* groupRoot);
    void RemoveSpawnPointGroup(const std::string& spawnPointGroupName)
    {
        RemoveSpawnPointGroup(spawnPointGroup(spawnPointGroupName));
    }
    void addUnitBorn(UnitSpawned& unitSpawn, bool addToLiving);
    virtual void onUnitDie(UnitSpawned& unitSpawn, bool subtractLiving);
    void addChestBorn(ChestSpawned& chestSpawn, bool addToLiving);
    virtual void onChestDie(ChestSpawned& chestSpawn, bool subtractLiving);

    // ---- map and targets
    std::vector<SceneObject*> FindAllMapFeatures(const std::string& mapFeatureName) const;
    SceneObject* FindFirstMapFeatures(const std::string& mapFeatureName) const;
    void MapFeaturesSetActive(const std::string& mapFeatureName, bool activeFlag);
    void ForEachMapFeatures(const std::string& mapFeatureName, const std::function<void(SceneObject&)>& action);
    const Targets& PrimaryTargets() const { return *primaryTargets; }
    void AddPrimaryTarget(const SceneObjectName& name);
    void AddPrimaryTarget(IAttacked& target);
    void RemovePrimaryTarget(const std::string& gameObjectName) { RemovePrimaryTarget(std::vector{gameObjectName}); }
    void RemovePrimaryTarget(const std::vector<std::string>& gameObjectNames);
    void RemovePrimaryTarget(IAttacked* target);
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void ChangePlayerAICommand(const EnemySpawnProgramme::UnitAICommand& command);

protected:
    void created() override;
    void started() override;
    void frame() override;
    void destroyed() override;

    Ref<EnemySpawner> parentSpawner; // null for the stage's own spawner
    // Shared by all extra spawners.
    std::shared_ptr<SpawnPointList> spawnPointCollection = std::make_shared<SpawnPointList>();
    std::shared_ptr<Targets> primaryTargets = std::make_shared<Targets>();
    std::shared_ptr<std::vector<Ref<SceneObject>>> primaryTargetGameObjects =
        std::make_shared<std::vector<Ref<SceneObject>>>();
    bool startupFinish = false;
    double spawnTimer = 0;
    int programmeStep = 0;
    int livingHeadCount = 0; // including extra spawners that report to this one
    int livingEnemyWeight = 0;
    int treeHeadCount = 0; // including all extra spawners
    int treeChestCount = 0;
    int livingVictoryGroupCount = 0;
    bool victoryGroupMemberFinalAppear = false;
    int totalWave = 0;
    std::vector<WaveData> waveData; // by wave number
    int curWaveNumber = 0;
    std::set<std::string> programmeConditions;

private:
    struct Arrival { // common data of all units of a spawn event
        EnemySpawnPoint& point;
        Vector3 playerPosition;
        std::shared_ptr<class UnitTeam> team;
        IAttacked* objective;
        EnemySpawnerExtra* extraSpawner;
    };

    Task StartUp();
    Task FindProgramme();
    Task LoadProgramme();
    Task HelperSpawnRoutine();
    void startFirstWave();
    void endStageWithoutDeath();
    void runWaveEvent(const EnemySpawnProgramme::WaveEvent* event);
    WaveData* wave(int waveNumber);
    int eventCount() const { return spawnProgramme ? int(spawnProgramme->spawnEvents.size()) : 0; }
    void jumpTo(int newProgramStep);

    void executeSpawnEvent(const EnemySpawnEvent& event);
    EnemySpawnPoint* choosePoint(const Vector3& playerPosition, float preferSpawnHotRate) const;
    EnemySpawnerExtra* startExtraSpawner(EnemySpawnProgramme& programme);
    IAttacked* nearestTarget(const Vector3& position) const;
    // True if one of them is a boss.
    bool spawnUnit(const Arrival& arrival, const std::string& npcIndex, int weight, EnemyDieEventEnum dieEvent,
                   bool isSecondGroup, bool afterBoss);
    void placeChest(EnemySpawnPoint& point, ChestInfo* chestInfo);
    void sendToAttack(SceneObject& unit, IAttacked* objective);
    SceneObject* spawnPointGroup(const std::string& name) const;
    void tellSpawnPointsChanged();

    void onPrimaryTargetEmpty();

    DESCRIBED(EnemySpawner, Component)
};
