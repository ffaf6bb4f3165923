#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/modes/battle_pvp2_manager.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/npc_ai_info.h"

// The server has decided the winner before, so the winning side gets help: its units attack more often, and its last
// ones take less damage.

void BattlePvp2Manager::CheatOnUnitCreate(Unit& teamUnit, const PvpTeam& team, int memberIndex)
{
    constexpr int HELPED = 4; // number of last members that are helped
    constexpr float MOST_COUNTER_STEP = 0.2f, MOST_COUNTER = 0.8f;
    const NPCAiInfo* baseline = m_AttackUnitPrefab ? m_AttackUnitPrefab->get<NPCAiInfo>() : nullptr;
    NPCAiInfo* own = teamUnit.get<NPCAiInfo>();
    if (!baseline || !own) return;
    const NPCAiPara& usual = baseline->paraRec;
    NPCAiPara& temper = own->paraRec;
    const int left = team.memberCount() - memberIndex; // including this one
    const bool isLast = left <= 1;
    const float share = left > HELPED ? 0.4f : isLast ? 1 : 0.7f;
    temper.attackInitiative = glm::mix(usual.attackInitiative, 1.0f, share);
    temper.skillAttackProb = glm::mix(usual.skillAttackProb, 1.0f, share);
    if (left > HELPED) return;
    temper.wakeupDashProb = glm::mix(usual.wakeupDashProb, 1.0f, share);
    temper.hitCounterDashProbInc = glm::mix(usual.hitCounterDashProbInc, MOST_COUNTER_STEP, share);
    temper.hitCounterDashMaxProb = glm::mix(usual.hitCounterDashMaxProb, MOST_COUNTER, share);
    temper.attackKnockDown = true;

    constexpr int EXTRA_HP = 10000;
    auto& bonus = teamUnit.get<Pvp2AttribCPN>()->unitAttribBonus;
    if (!bonus) bonus.emplace();
    const int battlePoint = (*team.m_MemberList)[size_t(memberIndex)].BattlePoint;
    bonus->hpMax += battlePoint;
    if (!isLast) return;
    bonus->hpMax += EXTRA_HP;
    bonus->phyAtk += battlePoint / 4;
    bonus->spAtk += battlePoint / 2;
    teamUnit.beingHitEvent.add(this, &BattlePvp2Manager::level4Cheat);
}

// Heals as many per cent as the hit had points, so it hardly loses anything.
void BattlePvp2Manager::level4Cheat(Unit* victim, AttackDamageEventArgs* eventArgs)
{
    victim->attrib().sufferHeal(victim, 0, amountOf(eventArgs->damageResult), false, true);
}
