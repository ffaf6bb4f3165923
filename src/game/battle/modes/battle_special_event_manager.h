#pragma once
#include "game/battle/modes/battle_score_manager.h"

// A boss who can't die: the score is the damage dealt, and he is healed after each hit.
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
