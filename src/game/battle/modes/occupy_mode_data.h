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

// A battle over turrets that change hands: whoever strikes one down has it. Enemies come where the front is, and the
// player has lost with the last turret of his side. The events of the battle keep this alive.
class OccupyModeData : public std::enable_shared_from_this<OccupyModeData> {
public:
    explicit OccupyModeData(BattleManager& manager);
    virtual ~OccupyModeData() = default;

    // False when the map has no such turrets, or nowhere for enemies to come from.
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
    // Both by name: enemies come at the place of the turret that they have to defend.
    std::vector<Ref<Cannon2>> Cannons;
    std::vector<Ref<SceneObject>> EnemySpawnGroup;

protected:
    Task CannonOccupyProgress(Ref<Cannon2> cannon, int attackerSideId);

private:
    void followTheFront();
    void sendPlayersTo(Cannon2& cannon);
};
