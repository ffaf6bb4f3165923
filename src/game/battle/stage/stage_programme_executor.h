#pragma once
#include "game/battle/stage/stage_programme.h"

class EnemySpawner;
class Unit;
class UnitSpawned;
struct AttackDamageEventArgs;

// Runs the script of a stage: reacts to events of the spawner and the enemies with actions on the map, the spawner and
// the enemies.
class StageProgrammeExecutor : public Component {
public:
    Ref<StageProgramme> eventInfo; // by default the one beside the spawn programme
    Ref<EnemySpawner> sourceEnemySpawner;

    void RiseStageSignal(int signalNumber);
    void DelayRiseStageSignal(int signalNumber, float delayTime);

protected:
    void started() override;

private:
    struct WaveVars {
        bool started = false;
        bool cleared = false;
    };
    // A living enemy that has events in the script.
    struct UnitVars {
        Ref<UnitSpawned> unitSpawned;
        Ref<Unit> unit;
        const UnitActionGroup* unitActionGroup = nullptr;
        float hpBelowTriggered = 100; // lowest hit points so far, in per cent
    };
    using Tracked = std::shared_ptr<UnitVars>;

    void CheckEventInfoAvailable();
    void onWaveStartCheckEventInfo(int waveNumber, int totalWaveNumber);
    void onWaveStart(int waveNumber, int totalWaveNumber);
    void onWaveClear(int waveNumber);
    void onUnitSpawned(UnitSpawned* unitSpawned);
    void onUnitDie(UnitSpawned* unitSpawned);
    void onUnitBeingHit(Unit* targetUnit, AttackDamageEventArgs* eventArgs);
    Task ExecuteWaveTimeEventRoutine(const WaveActionGroup* group);
    Task ExecuteUnitTimeEventRoutine(Tracked enemy);
    Task SignalLater(int signalNumber, double delay);
    Tracked tracked(const Referable* unitOrMarker) const;
    bool isTracked(const Tracked& enemy) const;

    void ExecuteAction(const StageCommonActions* actions);
    void ExecuteAction(const Tracked& enemy, const UnitCommonActions* actions);
    void ExecuteAction(const MapEventAction& action);
    void ExecuteSpawnerAction(const MapEventAction& action);
    void ExecuteAction(const UnitGroupEventAction& action);
    void ExecuteAction(const Tracked& enemy, const UnitEventAction& action);

    bool eventInfoCheckDone = false;
    std::vector<WaveVars> waveVarsTable; // by wave number
    std::vector<Tracked> trackedUnits;   // in the order of their coming
    std::vector<std::pair<std::string, Ref<SceneObject>>> sceneObjectCreated;

    DESCRIBED(StageProgrammeExecutor, Component)
};
