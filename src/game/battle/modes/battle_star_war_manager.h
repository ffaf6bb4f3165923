#pragma once
#include "game/battle/modes/battle_score_manager.h"

// Seven minutes against endless enemies; the score is the number of kills.
class BattleStarWarManager : public BattleScoreManager {
public:
    static constexpr int TIME_LIMIT_IN_SECOND = 420;

    void OnBackToStarWarBtnPress() { leaveTo("StarWarPanel"); }

protected:
    void started() override;
    void onEnemyFell(const NPCAttribCPN& enemy) override;
    bool endsSlowly() const override { return true; }
    void report() override;
    void keep() override;

private:
    int m_EnemyDieCount = 0;
    int m_BossDieCount = 0;

    DESCRIBED(BattleStarWarManager, BattleScoreManager)
};
