/*
 * Runs the common course of battles for a score: it passes boss arrivals and enemy deaths to the
 * derived class, sums up damage and ends the battle. Defeat takes the same path as victory, with
 * only m_IsAllKilled telling them apart. Online, report() sends the score and finish() follows the
 * server's reply; offline, keep() stores the result and finish() follows directly.
 */
#include "game/battle/modes/battle_score_manager.h"

#include "game/account/battles/client_battle_result.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config.h"

#include <limits>

DESCRIBE(BattleScoreManager) {}

Task BattleScoreManager::PrepareGame()
{
    // Added before the base class prepares the game, so units that appear meanwhile are noticed
    // too.
    bossUnitSpawnedEvent.add(this, &BattleScoreManager::OnBossAppear);
    enemyDieEvent.add(this, &BattleScoreManager::OnUnitDie);
    co_await BattleManager::PrepareGame();
}

void BattleScoreManager::OnBossAppear(UnitSpawned* targetUnit)
{
    Unit* unit = targetUnit->get<Unit>();
    if (NPCAttribCPN* attrib = targetUnit->get<NPCAttribCPN>(); unit && attrib) onBossCame(*unit, *attrib);
}

void BattleScoreManager::OnUnitDie(UnitSpawned* targetUnit)
{
    if (const NPCAttribCPN* attrib = targetUnit->get<NPCAttribCPN>(); attrib && isCounting()) onEnemyFell(*attrib);
}

bool BattleScoreManager::isBoss(const NPCAttribCPN& enemy) { return enemy.npcType() == NPCType::Boss; }

void BattleScoreManager::addDamage(const AttackDamageEventArgs& damageArgs)
{
    m_DamageDeal += amountOf(damageArgs.damageResult);
}

// The sum is kept in 64 bits; anything above 2147483647 is reported as that number.
int BattleScoreManager::damageDeal() const
{
    return int(std::min<int64_t>(m_DamageDeal, std::numeric_limits<int>::max()));
}

Task BattleScoreManager::LosingProgress()
{
    // Has to be cleared first, as endsSlowly() and the derived reports read it on the way.
    m_IsAllKilled = false;
    co_await WinningProgress();
}

Task BattleScoreManager::WinningProgress()
{
    m_GameState = BattleState::PRE_WINNING;
    standStill();
    if (endsSlowly()) {
        co_await SlowFinish();
        co_await seconds(0.5);
    } else {
        co_await seconds(1);
    }
    endAs(BattleState::WINNING);
    playSound(m_WinningAudioClip);
    if (GameConfig::EnableOnlineMode) {
        report();
        // finish() isn't called here, because send() does so once the reply has been taken over.
        co_return;
    }
    keep();
    if (const auto record = state().battleRecord) record->rewardData.clear();
    finish();
}

void BattleScoreManager::finish()
{
    if (const auto record = state().battleRecord) record->isFinished = true;
    battleWinEvent();
}

void BattleScoreManager::leaveToEvent(const std::string& panel, const std::string& startTime,
                                      const std::string& endTime)
{
    const Date now = state().ServerDateTime;
    // A date that can't be parsed becomes Date(), and the event then counts as closed. The end is
    // exclusive: an event until 12:00 is closed at 12:00 sharp.
    const Date start = Date::parse(startTime, Date()), end = Date::parse(endTime, Date());
    if (start != Date() && end != Date() && start <= now && now < end)
        leaveTo(panel);
    else
        ExitGame();
}
