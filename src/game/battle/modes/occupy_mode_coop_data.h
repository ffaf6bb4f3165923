#pragma once
#include "game/battle/modes/occupy_mode_data.h"

class BattleCoopManager;

// Turrets that change hands in a fight together: the room knows them, hears of each that falls, and sees how many are
// held.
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
