#pragma once
#include "game/battle/modes/battle_score_manager.h"

// Battles against the world boss and the server boss, and in the faction war. The battle's record tells which one it
// is.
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
