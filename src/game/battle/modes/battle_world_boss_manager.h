#pragma once
#include "game/battle/modes/battle_score_manager.h"

// Against the boss of the world, the one of several servers, or in the war of the factions: the record that the start
// of the fight has left tells which.
class BattleWorldBossManager : public BattleScoreManager {
public:
    void OnBackToSpecialEventBtnPress();

protected:
    void started() override;
    void onBossCame(Unit& boss, NPCAttribCPN& attrib) override;
    void onEnemyFell(const NPCAttribCPN& enemy) override;
    void report() override;
    void keep() override;

private:
    void OnSomebodyBeingHit(Unit* victim, AttackDamageEventArgs* damageArgs);
    template<class Command, class Result>
    bool reportAs();

    int m_BossKilled = 0;
    int m_MobKilled = 0;

    DESCRIBED(BattleWorldBossManager, BattleScoreManager)
};
