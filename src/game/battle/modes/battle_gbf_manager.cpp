/*
 * Runs a battle against a guild boss whose remaining hit points carry over between battles as a
 * percentage. The guild's level sets the time limit, the battle record sets the boss's starting
 * hit points, and hits on him are added up as damage. The result reaches the record in two ways:
 * report sends the damage and copies the answer into it, while keep works out the same score and
 * percentage from the fight itself.
 */
#include "game/account/battles/client_battle_result.h"
#include "game/account/guild/guild_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_score_manager.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/guild_manager.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"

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

DESCRIBE(BattleGBFManager) { OPERATIONS(OnBackToGBFBtnPress); }

// Gives null when the current record is of another kind or missing, so callers check it.
static std::shared_ptr<GuildBattleFrontResult> frontRecord()
{
    return std::dynamic_pointer_cast<GuildBattleFrontResult>(state().battleRecord);
}

void BattleGBFManager::started()
{
    constexpr int WITHOUT_RECORD = 180; // seconds
    // Calls the start of BattleManager directly, passing over BattleScoreManager. The limit can
    // still be set below, because PrepareGame waits at least a frame before it reads it.
    BattleManager::started();
    const GuildManager* guilds = GuildManager::I();
    const GuildSlot* guild = guilds ? guilds->MyGuild().get() : nullptr;
    const int level = guild && guild->m_GuildOverview ? guild->m_GuildOverview->Level : 1;
    const GuildLevelInfo* info = StaticResManager::GetInfoByID<GuildLevelInfo>(level);
    battleLimitDuration = info ? info->GBFStageTimeLimit : WITHOUT_RECORD;
}

void BattleGBFManager::onBossCame(Unit& boss, NPCAttribCPN& attrib)
{
    if (!isBoss(attrib)) return;
    const auto record = frontRecord();
    const int left = GameConfig::EnableOnlineMode && record ? record->startHpDisplay : 100; // per cent
    // Multiplied in 64 bits, since a maximum above about 21 million times 100 would overflow an
    // int. With a maximum of 5000 and 37 per cent left, he starts with 1850.
    const int hp = int(int64_t(attrib.CurAttrib().hpMax) * left / 100);
    // At least 1, because a small share can round down to 0 and he would come without hit points.
    attrib.initializeHpSp(std::max(hp, 1), 0, UnitAttribCPN::DASH_PT_MAX);
    boss.beingHitEvent.add(this, &BattleGBFManager::CountHit);
    m_Boss = &boss;
}

// Hits during the end sequence still count.
void BattleGBFManager::CountHit(Unit*, AttackDamageEventArgs* damageArgs)
{
    // Asks for PAUSED instead of RUNNING, which is what lets hits in the end states through.
    if (!m_BattleDurationPause && m_GameState != BattleState::PAUSED) addDamage(*damageArgs);
}

void BattleGBFManager::report()
{
    const auto command = std::make_shared<CmdGuildFinishBattleFrontStage>();
    GuildFinishBattleFrontStageData& fight = command->Data();
    fillReport(fight);
    const auto record = frontRecord();
    if (record) fight.BossIndex = record->bossIndex;
    fight.DamageRecord = damageDeal();
    // The lambda holds the record itself, so the answer reaches the right one even if the current
    // record has been replaced by then. Without a record the report is still sent, but its answer
    // is dropped.
    send(command, [record](const GuildFinishBattleFrontStageResult& result) {
        if (!record) return;
        record->endHpDisplay = result.BossHPDisplay;
        record->scoreGain = result.ScoreGain;
        record->rewardData = result.m_RewardItemArray;
    });
}

void BattleGBFManager::keep()
{
    const bool stands = Unit::isAlive(m_Boss);
    const int64_t share =
        stands ? int64_t(m_Boss->attrib().CurHp()) * 100 / std::max(m_Boss->attrib().CurAttrib().hpMax, 1) : 0;
    const auto record = ownRecord<GuildBattleFrontResult>();
    // A living boss never shows 0: with 30 of 5000 hit points the share rounds down to 0 and is
    // raised to 1. So 0 is left for a boss who no longer stands.
    record->endHpDisplay = stands ? std::max(int(share), 1) : 0; // per cent
    record->scoreGain = damageDeal();
}
