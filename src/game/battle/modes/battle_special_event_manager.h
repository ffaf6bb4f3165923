#pragma once
#include "game/battle/modes/battle_score_manager.h"

// How much one can deal to a boss who never falls: each blow that counts is healed at once.
class BattleSpecialEventManager : public BattleScoreManager {
public:
    void OnBackToSpecialEventBtnPress();

protected:
    void started() override;
    void onBossCame(Unit& boss, NPCAttribCPN& attrib) override;
    void report() override;
    void keep() override;

private:
    void CountAndHeal(Unit* victim, AttackDamageEventArgs* damageArgs);

    DESCRIBED(BattleSpecialEventManager, BattleScoreManager)
};
