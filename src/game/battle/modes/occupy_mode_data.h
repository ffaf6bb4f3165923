#pragma once
#include "engine/reflect/ref.h"

#include <memory>
#include <vector>

class BattleManager;
class Cannon2;
class IHttpCommandBase;
class SceneObject;
class Task;
struct AttackDamageEventArgs;

// Battles over turrets: who destroys a turret captures it. Enemies come at the front line, and the player loses with
// his last turret. The event handlers of the battle hold the shared pointer to this object.
class OccupyModeData : public std::enable_shared_from_this<OccupyModeData> {
public:
    explicit OccupyModeData(BattleManager& manager);
    virtual ~OccupyModeData() = default;

    // False if the map lacks such turrets or spawn points for enemies.
    bool begin(SceneObject& cannonRoot);

    // ---- what a fight together adds to
    virtual void OnBattleStart();
    virtual void InitCannon(Cannon2& cannon, int index) { (void)cannon, (void)index; }
    virtual void OnCannonDie(Cannon2* cannon, int attackerSideId);
    virtual void SetOccupyModeDisplay(int time) { (void)time; }
    virtual void UpdateOccupyModeScore() {}
    virtual void WriteBattleResult(IHttpCommandBase& cmd) { (void)cmd; }
    virtual void OnCannonBeingHit(Cannon2* victim, AttackDamageEventArgs* damageArgs)
    {
        (void)victim, (void)damageArgs;
    }

    Ref<BattleManager> battleManager;
    Ref<SceneObject> CannonRoot;
    // By name: enemies come at the spawn point with the name of the turret.
    std::vector<Ref<Cannon2>> Cannons;
    std::vector<Ref<SceneObject>> EnemySpawnGroup;

protected:
    Task CannonOccupyProgress(Ref<Cannon2> cannon, int attackerSideId);

private:
    void followTheFront();
    void sendPlayersTo(Cannon2& cannon);
};
