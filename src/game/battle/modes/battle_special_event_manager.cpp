/*
 * Scores a fight by the damage dealt to a boss. When a boss appears, a handler is hung on his
 * hits; it adds each counted hit to the base class's sum and heals him. At the end the sum goes to
 * the server, whose reply fills the battle's record, or straight into the record in an offline
 * game.
 */
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/modes/battle_score_manager.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/tables/stages/stage_info.h"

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

DESCRIBE(BattleSpecialEventManager) { OPERATIONS(OnBackToSpecialEventBtnPress); }

void BattleSpecialEventManager::started()
{
    BattleManager::started();
    // Set after the base class has started, so the stage's limit has the last word. Without a
    // stage the base class's limit stays.
    if (const Ref<StageInfo> stage = state().battleStageInfo) battleLimitDuration = stage->timeLimit;
}

void BattleSpecialEventManager::onBossCame(Unit& boss, NPCAttribCPN& attrib)
{
    if (isBoss(attrib)) boss.beingHitEvent.add(this, &BattleSpecialEventManager::CountAndHeal);
}

void BattleSpecialEventManager::CountAndHeal(Unit* victim, AttackDamageEventArgs* damageArgs)
{
    // Hits after the decision or during a pause, and those without a skill event or damage type,
    // neither score nor heal.
    if (!isCounting() || !damageArgs->skillEvent || damageArgs->skillEvent->paraDamageType == DamageType::NONE) return;
    addDamage(*damageArgs);
    // Heals as many per cent as the hit had points, so he never dies.
    victim->attrib().sufferHeal(victim, 0, amountOf(damageArgs->damageResult), false, true);
}

void BattleSpecialEventManager::report()
{
    const auto command = std::make_shared<CmdFinishSpecialEventStageBattle>();
    FinishSpecialEventStageBattleData& fight = command->Data();
    fillReport(fight);
    // The capped sum, not the 64-bit one.
    fight.TotalDamage = damageDeal();
    send(command, [](const FinishSpecialEventStageBattleResult& result) {
        const auto record = std::dynamic_pointer_cast<SpecialEventResult>(state().battleRecord);
        // If the record is of another type, the reply's values are dropped, but send() still goes
        // on to finish().
        if (!record) return;
        record->scoreGain = result.ScoreGain;
        record->damageDeal = result.DamageDeal;
        record->rewardData = result.RewardItemArray;
    });
}

// ownRecord puts a new record in place if there is none or it has another type, so the pointer is
// never null here.
void BattleSpecialEventManager::keep() { ownRecord<SpecialEventResult>()->damageDeal = damageDeal(); }

void BattleSpecialEventManager::OnBackToSpecialEventBtnPress()
{
    const auto event = state().SpecialEventStageData;
    leaveToEvent("EventBattleFrontPanel", event ? event->StartTime : "", event ? event->EndTime : "");
}
