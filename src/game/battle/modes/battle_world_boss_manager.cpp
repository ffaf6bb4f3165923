/*
 * Counts what the player achieves against a boss and sends it to the server with the command that
 * fits the battle. Damage comes in through the hit event of each boss that appears, kills through
 * onEnemyFell, and both end up in the report. The type of the battle's record makes the choice
 * each time: which command is sent, whether the record is kept, and which panel the back button
 * opens.
 */
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_score_manager.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/net/commands/boss_commands.h"
#include "game/tables/stages/stage_info.h"

#include <algorithm>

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

DESCRIBE(BattleWorldBossManager) { OPERATIONS(OnBackToSpecialEventBtnPress); }

void BattleWorldBossManager::started()
{
    BattleManager::started();
    // Without stage info the limit keeps the value it had.
    if (const Ref<StageInfo> stage = state().battleStageInfo) battleLimitDuration = stage->timeLimit;
}

void BattleWorldBossManager::onBossCame(Unit& boss, NPCAttribCPN&)
{
    boss.beingHitEvent.add(this, &BattleWorldBossManager::OnSomebodyBeingHit);
}

void BattleWorldBossManager::OnSomebodyBeingHit(Unit*, AttackDamageEventArgs* damageArgs)
{
    // Hits add nothing while isCounting is false.
    if (isCounting()) addDamage(*damageArgs);
}

void BattleWorldBossManager::onEnemyFell(const NPCAttribCPN& enemy) { ++(isBoss(enemy) ? m_BossKilled : m_MobKilled); }

// Returns false without sending if the record isn't a Result, so that report can try the next
// pair.
template<class Command, class Result>
bool BattleWorldBossManager::reportAs()
{
    const auto record = std::dynamic_pointer_cast<Result>(state().battleRecord);
    if (!record) return false;
    const auto command = std::make_shared<Command>();
    auto& fight = command->Data();
    fillReport(fight);
    fight.DamageDeal = damageDeal();
    fight.BossKilled = m_BossKilled;
    fight.MobKilled = m_MobKilled;
    // One fallen unit is enough to make this false; an empty team gives true.
    fight.UnitAlive = std::ranges::all_of(*m_PlayerTeam, Unit::isAlive);
    // The callback owns a share of the record, so the rewards still have a place to go if the
    // battle state drops it before the reply.
    send(command, [record](const auto& result) {
        record->rewardData = result.RewardItemArray;
        record->scoreGain = result.ScoreGain;
        // Decided at compile time: a Result without this field skips the line.
        if constexpr (requires { record->lastHitRewardData; })
            record->lastHitRewardData = result.LastHitRewardItemArray;
    });
    return true;
}

void BattleWorldBossManager::report()
{
    // The chain stops at the first pair that matches, so at most one command goes out.
    const bool isSent = reportAs<CmdFinishWorldBossFight, WorldBossResult>() ||
                        reportAs<CmdFinishXServerBossFight, XServerBossResult>() ||
                        reportAs<CmdFinishFactionWarFight, FactionWarResult>();
    if (!isSent) LeaveWithNotice();
}

void BattleWorldBossManager::keep()
{
    // A missing record fails both casts too and is treated as a world boss battle.
    const ClientBattleResult* record = state().battleRecord.get();
    if (!dynamic_cast<const XServerBossResult*>(record) && !dynamic_cast<const FactionWarResult*>(record))
        ownRecord<WorldBossResult>();
}

void BattleWorldBossManager::OnBackToSpecialEventBtnPress()
{
    const ClientBattleResult* record = state().battleRecord.get();
    if (dynamic_cast<const WorldBossResult*>(record) && state().WorldBossSeasonDetail)
        return leaveToEvent("WorldBossPanel", state().WorldBossSeasonDetail->StartTime,
                            state().WorldBossSeasonDetail->EndTime);
    constexpr int OPEN = 1;
    // Once the event has closed by server time, control falls through to ExitGame, as it does for
    // a world boss record without season details.
    if (dynamic_cast<const XServerBossResult*>(record) && state().XServerBossEventData &&
        state().XServerBossEventData->isEventOpen(state().ServerDateTime) == OPEN)
        return leaveTo("ServerBossPanel");
    if (dynamic_cast<const FactionWarResult*>(record)) return leaveTo("FactionWarPanel");
    ExitGame();
}
