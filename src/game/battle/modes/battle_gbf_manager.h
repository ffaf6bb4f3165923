#pragma once
#include "game/battle/modes/battle_score_manager.h"

// Against a boss of the guild's front, whom many fights wear down: he begins with what the guild has left him.
class BattleGBFManager : public BattleScoreManager {
public:
    void OnBackToGBFBtnPress() { leaveTo("GuildPanel", "GBF"); }

protected:
    void started() override;
    void onBossCame(Unit& boss, NPCAttribCPN& attrib) override;
    void report() override;
    void keep() override;

private:
    void CountHit(Unit* victim, AttackDamageEventArgs* damageArgs);

    Ref<Unit> m_Boss;

    DESCRIBED(BattleGBFManager, BattleScoreManager)
};
