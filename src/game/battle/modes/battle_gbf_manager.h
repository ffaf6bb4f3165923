#pragma once
#include "game/battle/modes/battle_score_manager.h"

// A boss of the guild's battle front. He starts with the hit points that earlier battles of the guild have left.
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
