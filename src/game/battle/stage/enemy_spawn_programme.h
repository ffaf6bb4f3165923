#pragma once
#include "engine/scene/content.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/battle/units/attributes/npc_spawn_info.h"
#include "game/tables/units/npc_ai_info.h"

class ChestInfo;
class EnemySpawnProgramme;
class PilotInfo;

// Consequences of a unit's death for the stage. Flags.
enum class EnemyDieEventEnum {
    NONE = 0,
    VICTORY = 1,                    // the stage is won
    VICTORY_GROUP_MEMBER = 2,       // won when all of them are dead
    VICTORY_GROUP_MEMBER_FINAL = 6, // and the last of them has come
    LOSE = 16,
    PROGRAMME_END = 32, // no more enemies come
};
ENUM_NAMES(EnemyDieEventEnum, NONE, VICTORY, VICTORY_GROUP_MEMBER, VICTORY_GROUP_MEMBER_FINAL, LOSE, PROGRAMME_END)

// Whether any bit of `asked` is set.
constexpr bool has(EnemyDieEventEnum kind, EnemyDieEventEnum asked) { return int(kind) & int(asked); }

// One spawn event: up to two groups of units, a chest, and a spawn programme that runs as long as these units live.
struct EnemySpawnEvent {
    float eventSpawnTime = 0; // on the programme's clock, which stops while an event has to wait
    int mostHeadCount = 0;    // 0 uses the programme's limit
    int mostEnemyWeight = 0;
    int waveNumber = 0; // 0 belongs to no wave
    float preferSpawnHotRate = 0;
    std::string spawnNPCIndex;
    int headCount = 0;
    int assignEnemyWeight = 0; // of each
    std::string spawnNPCIndex2;
    int headCount2 = 0;
    int assignEnemyWeight2 = 0;
    EnemyDieEventEnum npcDieEventEnum = EnemyDieEventEnum::NONE;
    bool spawnChest = false;
    Ref<ChestInfo> spawnChestInfo;
    Ref<EnemySpawnProgramme> extraProgramme;

    DESCRIBED(EnemySpawnEvent)
};

// What an enemy says when it appears.
struct NPCDialogParam {
    std::string npcSubIndex;
    Ref<PilotInfo> pilotInfo;
    int appearDialogId = 0; // in PilotStageDialogMsg; 0 for none

    DESCRIBED(NPCDialogParam)
};

struct ChestInfoPair {
    Ref<ChestInfo> source;
    std::vector<Ref<ChestInfo>> targets;

    DESCRIBED(ChestInfoPair)
};

// The spawn programme of a stage: which enemies come, and when.
class EnemySpawnProgramme : public Component, public MultiStoreAssetPath, public IAuthoredCheck {
public:
    // A target for enemies: an object inside a map feature.
    struct SceneObjectName {
        std::string mapFeatureName;
        std::string gameObjectName;

        DESCRIBED(SceneObjectName)
    };
    struct UnitAICommand {
        CommandEnum commandType = CommandEnum::STOP;
        std::string targetFeatureName;

        DESCRIBED(UnitAICommand)
    };
    struct WaveEvent {
        std::vector<std::string> activeMapFeatureName;
        std::vector<std::string> inactiveMapFeatureName;
        std::vector<SceneObjectName> addPrimaryTargetNames;
        std::vector<std::string> removePrimaryTargetNames;
        bool changePlayerAICommand = false;
        UnitAICommand playerAICommand;

        DESCRIBED(WaveEvent)
    };
    struct WaveInfo {
        int waveNumber = 0;
        std::string waitProgrammeConditionName; // waits until the stage script fulfils this condition
        std::string enemySpawnPointGroup;
        std::shared_ptr<WaveEvent> startEvent;
        std::shared_ptr<WaveEvent> clearEvent;

        DESCRIBED(WaveInfo)
    };

    int initMostHeadCount = 16;
    int initMostEnemyWeight = 160;
    bool looping = false;
    bool reportUnitToParentSpawner = false; // for programmes of units: the stage counts their enemies, too
    int mostChestCount = 8;                 // unused
    std::vector<std::string> initActiveMapFeatureNames;
    std::vector<std::string> initInactiveMapFeatureNames;
    std::vector<SceneObjectName> primaryTargetNames;
    std::vector<EnemySpawnEvent> spawnEvents; // executed in this order, one per frame
    std::vector<std::shared_ptr<NPCSpawnInfo>> spawnNPCInfoTable;
    std::vector<NPCDialogParam> spawnNPCDialogParamTable;
    std::vector<ChestInfoPair> translateChestInfoTable; // unused
    Ref<ChestInfo> defaultSpawnChestInfo;               // unused
    std::vector<WaveInfo> waveActions;
    std::vector<std::shared_ptr<NPCSpawnInfo>> helperInfoArray;
    std::vector<Ref<SceneObject>> helperSpawnPosArray; // start positions of helpers in cooperative battles

    // For a world boss, the attributes come from the server and are written into the entry.
    std::shared_ptr<NPCSpawnInfo> GetNPCSpawnInfo(const std::string& index, int hardMode = 0) const;
    std::shared_ptr<NPCSpawnInfo> GetNLNPCSpawnInfo(int index, int hardMode = 0) const; // by index
    int GetNLNPCSpawnIndex(const std::string& indexStr) const;                          // -1 if unknown
    const NPCDialogParam* GetNPCDialogParam(const std::string& index) const;
    const WaveInfo* GetWaveInfo(int waveNumber) const;
    int lastWave() const; // highest wave number

    Members loadResMembers() override;
    std::string whatIsWrong() const override;

private:
    std::string whatIsWrong(const EnemySpawnEvent& event) const;

    DESCRIBED(EnemySpawnProgramme, Component)
};
