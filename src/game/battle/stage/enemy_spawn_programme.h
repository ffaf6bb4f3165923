#pragma once
#include "engine/scene/content.h"
#include "game/assets/loading/multi_store_asset_path.h"
#include "game/battle/units/attributes/npc_spawn_info.h"
#include "game/tables/units/npc_ai_info.h"

class ChestInfo;
class EnemySpawnProgramme;
class PilotInfo;

// What the death of a unit means for its stage. Bits, freely joined.
enum class EnemyDieEventEnum {
    NONE = 0,
    VICTORY = 1,                    // the stage is won
    VICTORY_GROUP_MEMBER = 2,       // won when all of them are dead
    VICTORY_GROUP_MEMBER_FINAL = 6, // and the last of them has come
    LOSE = 16,
    PROGRAMME_END = 32, // nobody else comes
};
ENUM_NAMES(EnemyDieEventEnum, NONE, VICTORY, VICTORY_GROUP_MEMBER, VICTORY_GROUP_MEMBER_FINAL, LOSE, PROGRAMME_END)

// Whether any bit of `asked` is set.
constexpr bool has(EnemyDieEventEnum kind, EnemyDieEventEnum asked) { return int(kind) & int(asked); }

// Who comes at one moment: up to two groups of a kind each, a chest, a programme that its units bring along.
struct EnemySpawnEvent {
    float eventSpawnTime = 0; // on the clock of the programme, which stands while the event is held back
    int mostHeadCount = 0;    // 0: as the programme says
    int mostEnemyWeight = 0;
    int waveNumber = 0; // 0: of no wave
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

// How an enemy introduces itself.
struct NPCDialogParam {
    std::string npcSubIndex;
    Ref<PilotInfo> pilotInfo;
    int appearDialogId = 0; // in PilotStageDialogMsg; 0: it says nothing

    DESCRIBED(NPCDialogParam)
};

struct ChestInfoPair {
    Ref<ChestInfo> source;
    std::vector<Ref<ChestInfo>> targets;

    DESCRIBED(ChestInfoPair)
};

// Who comes when, in a stage.
class EnemySpawnProgramme : public Component, public MultiStoreAssetPath, public IAuthoredCheck {
public:
    // Something to be fought over: an object inside a feature of the map.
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
        std::string waitProgrammeConditionName; // it waits until the script of the stage says so
        std::string enemySpawnPointGroup;
        std::shared_ptr<WaveEvent> startEvent;
        std::shared_ptr<WaveEvent> clearEvent;

        DESCRIBED(WaveInfo)
    };

    int initMostHeadCount = 16;
    int initMostEnemyWeight = 160;
    bool looping = false;
    bool reportUnitToParentSpawner = false; // of a programme that units bring along: the stage counts its units, too
    int mostChestCount = 8;                 // no rule reads it
    std::vector<std::string> initActiveMapFeatureNames;
    std::vector<std::string> initInactiveMapFeatureNames;
    std::vector<SceneObjectName> primaryTargetNames;
    std::vector<EnemySpawnEvent> spawnEvents; // in this order, one a frame
    std::vector<std::shared_ptr<NPCSpawnInfo>> spawnNPCInfoTable;
    std::vector<NPCDialogParam> spawnNPCDialogParamTable;
    std::vector<ChestInfoPair> translateChestInfoTable; // no rule reads it
    Ref<ChestInfo> defaultSpawnChestInfo;               // no rule reads it
    std::vector<WaveInfo> waveActions;
    std::vector<std::shared_ptr<NPCSpawnInfo>> helperInfoArray;
    std::vector<Ref<SceneObject>> helperSpawnPosArray; // where helpers of a fight together stand

    // Against a world boss the server says how strong everybody is; that stays in the entry.
    std::shared_ptr<NPCSpawnInfo> GetNPCSpawnInfo(const std::string& index, int hardMode = 0) const;
    std::shared_ptr<NPCSpawnInfo> GetNLNPCSpawnInfo(int index, int hardMode = 0) const; // by its row
    int GetNLNPCSpawnIndex(const std::string& indexStr) const;                          // -1: unknown
    const NPCDialogParam* GetNPCDialogParam(const std::string& index) const;
    const WaveInfo* GetWaveInfo(int waveNumber) const;
    int lastWave() const; // of its events

    Members loadResMembers() override;
    std::string whatIsWrong() const override;

private:
    std::string whatIsWrong(const EnemySpawnEvent& event) const;

    DESCRIBED(EnemySpawnProgramme, Component)
};
