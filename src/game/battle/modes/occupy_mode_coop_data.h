#pragma once
#include "game/battle/modes/occupy_mode_data.h"

class BattleCoopManager;

// Captured turrets in a cooperative battle: registers them in the room, reports each one that falls and shows how many
// the team holds.
class OccupyModeCoopData : public OccupyModeData {
public:
    explicit OccupyModeCoopData(BattleCoopManager& manager);

    void InitCannon(Cannon2& cannon, int index) override;
    void OnCannonDie(Cannon2* cannon, int attackerSideId) override;
    void SetOccupyModeDisplay(int time) override;
    void UpdateOccupyModeScore() override;
    void WriteBattleResult(IHttpCommandBase& cmd) override;
    void OnCannonBeingHit(Cannon2* victim, AttackDamageEventArgs* damageArgs) override;

private:
    int heldCount() const;

    Ref<BattleCoopManager> battleManager;
};
