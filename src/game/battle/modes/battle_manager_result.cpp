/*
 * Settles the fight and carries its outcome to the account or the server. The last enemy's death
 * leads through Decide to WinningProgress, a defeat to LosingProgress; both first leave RUNNING
 * and stop the spawner and the AI, then wait, play their sound, and either send a command or
 * update the local stage history. They normally end in battleWinEvent or battleLoseEvent, but a
 * failed report leads out of the battle with a notice. Along the way, hits on bosses and the
 * killing blow are noted in fields that the stars and the report read afterwards.
 */
#include "engine/audio/sound_clip.h"
#include "engine/time/clocks.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/modes/battle_manager.h"
#include "game/battle/modes/displays.h"
#include "game/battle/stage/enemy_spawner.h"
#include "game/battle/stage/unit_spawned.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_team.h"
#include "game/core/config/game_config.h"
#include "game/core/util/battle_audio_controller.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/http_command_executer.h"
#include "game/tables/stages/battle_kind.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "texts/PopupText.h"

// ---- enemies

// The event of the killing hit comes after the death event.
void BattleManager::OnEnemyDie(UnitSpawned* unitSpawned)
{
    enemyDieEvent(unitSpawned);
    Unit* unit = unitSpawned->get<Unit>();
    // One kill is followed at a time: while m_CheckingUnitKilled is set, further deaths are
    // announced but not examined.
    if (!isUndecided() || !unit || !unitSpawned->isVictoryGroupMember() || m_CheckingUnitKilled) return;
    m_CheckingUnitKilled = unit;
    unit->beingHitEvent.add(this, &BattleManager::SetLastBossKilledBySkill);
}

void BattleManager::SetLastBossKilledBySkill(Unit* victim, AttackDamageEventArgs* damageArgs)
{
    // A hit without a skill, or without data for its level, leaves this null and counts as no
    // skill kill.
    const SkillLevelInfo* level =
        damageArgs->skillInfo ? damageArgs->skillInfo->levelInfo(damageArgs->skilllevel) : nullptr;
    const auto* attacker = dynamic_cast<const Unit*>(damageArgs->attacker.get());
    // Both flags are overwritten by each kill that is followed, so in the end they describe the
    // latest one. A skill level with an spCost of 0 doesn't count as a skill here.
    m_LastBossKilledBySkill = level && level->spCost != 0;
    m_LastBossKilledByGuest = attacker && !attacker->isPlayer();
    // Unsubscribing and clearing the field belong together: only then can OnEnemyDie follow
    // another death.
    victim->beingHitEvent.remove(this, &BattleManager::SetLastBossKilledBySkill);
    m_CheckingUnitKilled = nullptr;
}

void BattleManager::OnLastEnemyDie(UnitSpawned*, bool lastUnitDieFlag)
{
    if (!isUndecided()) return;
    m_AllEnemyKilled = lastUnitDieFlag;
    // With continueWhenAllEnemyDie the flag is still noted for the stars, but the victory has to
    // be decided elsewhere.
    if (!continueWhenAllEnemyDie) start(Decide(true));
}

Task BattleManager::Decide(bool isWon)
{
    while (m_GameState == BattleState::PAUSED) co_await nextFrame();
    // Checked again after the wait, since another decision may have come first. Both courses set
    // their PRE_ state before their first co_await, so from then on a further call does nothing.
    if (isRunning()) start(isWon ? WinningProgress() : LosingProgress());
}

void BattleManager::OnBossSpawn(UnitSpawned* unitSpawned)
{
    bossSpawnEvent();
    bossUnitSpawnedEvent(unitSpawned);
    // m_BossBgm also acts as the switch: without it, the spawner's own bossMusic isn't played
    // either.
    if (m_BossBgm && m_AudioControl) {
        const EnemySpawner* place = m_EnemySpawnerRoot.get();
        m_AudioControl->PlayMusic(place && place->bossMusic ? place->bossMusic : m_BossBgm, true);
    }
    Unit* unit = unitSpawned->get<Unit>();
    const auto* attrib = unit ? unit->get<NPCAttribCPN>() : nullptr;
    // Enemies of other types may pass through here too, but only hits on a real boss are measured.
    if (isRunning() && attrib && attrib->npcType() == NPCType::Boss)
        unit->beingHitEvent.add(this, &BattleManager::OnBossBeingHit);
}

void BattleManager::OnBossBeingHit(Unit*, AttackDamageEventArgs* damageArgs)
{
    const IAttacker* attacker = damageArgs->attacker.get();
    if (!attacker || !damageArgs->skillEvent) return;
    const bool isPlayer = attacker->isPlayer();
    // Besides the player's units only attackers with character attributes count, as guests; damage
    // from anything else is left out.
    if (!isPlayer && !dynamic_cast<const CharAttribCPN*>(attacker->UnitAttribComponent())) return;
    int* hardest = nullptr;
    if (damageArgs->skillEvent->paraDamageType == DamageType::PHY_MELEE)
        hardest = isPlayer ? &m_PlayerMaxBossDamage : &m_GuestMaxBossDamage;
    if (damageArgs->skillEvent->paraDamageType == DamageType::SP_MELEE)
        hardest = isPlayer ? &m_PlayerMaxBossSkillDamage : &m_GuestMaxBossSkillDamage;
    // Keeps the maximum, not a sum: after hits of 300 and 250 the field holds 300. Other damage
    // types leave the pointer null and change nothing.
    if (hardest) *hardest = std::max(*hardest, amountOf(damageArgs->damageResult));
}

void BattleManager::UpdateBossChainDamage(int damage) { m_BossMaxChainDamage = std::max(m_BossMaxChainDamage, damage); }

// ---- victory

// Slow motion and a close camera for the last hit.
Task BattleManager::SlowFinish()
{
    constexpr float FOR_GOOD = 3600; // turrets and boulders don't know that the fight is won
    if (m_PlayerTeam)
        for (const Ref<Unit>& unit : *m_PlayerTeam)
            if (unit) unit->addProtectFurtherDamage(FOR_GOOD);
    if (m_CameraControl) m_CameraControl->CameraZoomIn();
    clocks().setScale(0.2);
    co_await seconds(1);
    // Goes back to normal speed, not to whatever scale was set before.
    clocks().setScale(1);
    if (m_CameraControl) m_CameraControl->ReturnToDefaultZoomLevel();
}

Task BattleManager::WinningProgress()
{
    // Held by this coroutine across its waits, so that one and the same stage is used for the slow
    // motion, the stars and the report.
    const Ref<StageInfo> stage = state().battleStageInfo;
    // Set before the first wait: isRunning() and isUndecided() turn false, so later deaths can
    // neither decide the battle again nor change what the stars ask for.
    m_GameState = BattleState::PRE_WINNING;
    standStill();
    if (!stage || !kindOf(stage->stageType).isLesson) co_await SlowFinish();
    co_await seconds(0.5);
    endAs(BattleState::WINNING);
    playSound(m_WinningAudioClip);
    // Without a stage there is nothing to count or report, so the victory is announced at once.
    if (!stage) {
        battleWinEvent();
        co_return;
    }
    const int starFlag = countStars(*stage);
    // Has to be stored here, because the handler of the server's answer fills in only the rewards.
    if (const auto record = state().battleRecord) record->starFlag = starFlag;
    if (GameConfig::EnableOnlineMode)
        reportVictory(starFlag);
    else
        keepVictory(*stage, starFlag);
}

uint32_t BattleManager::recordId()
{
    const auto record = state().battleRecord;
    return record ? record->battleRecordId : 0;
}

int BattleManager::stageId()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    return stage ? stage->stageId : 0;
}

void BattleManager::reportVictory(int starFlag)
{
    const auto cmd = std::make_shared<CmdWinStage>();
    WinStageData& report = cmd->Data();
    fillReport(report);
    report.BattleStarFlag = starFlag;
    // Raised after the common fields are filled and before sending, so listeners can still add to
    // the report or change it.
    writeBattleResultEvent(*cmd);
    // The lambda holds the command, which keeps its result alive until the answer has been
    // handled. Nothing announces the victory before that.
    const Callback<> ok{this, [this, cmd] {
                            const WinStageResult& result = cmd->Result();
                            if (const auto record = state().battleRecord) {
                                record->rewardExp = result.RewardExp;
                                record->rewardCash = result.RewardCash;
                                record->rewardData = result.RewardItemArray;
                                record->firstPassRewardData = result.FirstPassRewardItemArray;
                                record->isFinished = true;
                            }
                            // Must follow the block above, since it reads the first pass rewards
                            // from the record.
                            showFirstPassRewards();
                        }};
    HttpCommandExecuter::ExcuteCmd(cmd, ok, {this, &BattleManager::LeaveWithNotice});
}

// When the player closes this panel, the victory panel opens.
void BattleManager::showFirstPassRewards()
{
    const auto record = state().battleRecord;
    // With no record, no rewards or no panel there is nothing for the player to close, so the
    // victory is announced directly.
    if (!record || record->firstPassRewardData.empty() || !m_BattleFirstClearPanel) return battleWinEvent();
    m_BattleFirstClearPanel->ShowPanel(record->firstPassRewardData);
    PlayFirstClearGiftSound();
}

// Updates the account's stage record in a game without a server.
static std::shared_ptr<NetStageInfo> historyOf(const StageInfo& stage)
{
    auto history = account().GetStageHistory(stage.stageId);
    // A stage without a history gets a new record; its id is set below in either case.
    if (!history) history = std::make_shared<NetStageInfo>();
    history->StageId = stage.stageId;
    ++history->PlayCount;
    return history;
}

void BattleManager::keepVictory(const StageInfo& stage, int starFlag)
{
    const auto history = historyOf(stage);
    history->StarOne += starFlag & 1;
    history->StarTwo += starFlag & 2;
    history->StarThree += starFlag & 4;
    ++history->WinCount;
    account().stageHistoryGroup.UpdateNetObject(history);
    if (const auto record = state().battleRecord) {
        record->rewardExp = stage.rewardExp;
        record->rewardCash = stage.rewardCash;
        // Only experience and cash come from the stage table here; items left in the record would
        // otherwise appear as rewards.
        record->rewardData.clear();
        record->isFinished = true;
    }
    battleWinEvent();
}

// ---- defeat

Task BattleManager::LosingProgress()
{
    m_GameState = BattleState::PRE_LOSING;
    standStill();
    co_await seconds(3);
    endAs(BattleState::LOSING);
    playSound(m_LosingAudioClip);
    const Ref<StageInfo> stage = state().battleStageInfo;
    // Lessons end without a report or an entry in the history, just like battles without a stage.
    if (!stage || kindOf(stage->stageType).isLesson) {
        battleLoseEvent();
    } else if (GameConfig::EnableOnlineMode) {
        const auto cmd = std::make_shared<CmdLoseStage>();
        cmd->Data().BattleRecordId = recordId();
        cmd->Data().StageId = stage->stageId;
        cmd->Data().BattleDuration = wholeSeconds();
        const Callback<> ok{this, [this] { battleLoseEvent(); }};
        HttpCommandExecuter::ExcuteCmd(cmd, ok, {this, &BattleManager::LeaveWithNotice});
    } else {
        // historyOf has already counted the attempt, so a defeat raises PlayCount and leaves
        // WinCount alone.
        account().stageHistoryGroup.UpdateNetObject(historyOf(*stage));
        battleLoseEvent();
    }
}

void BattleManager::leaveTo(const std::string& panel, const std::string& param)
{
    // Set before ExitGame, so that the destination is already there when the battle is left.
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>(panel, param);
    ExitGame();
}

void BattleManager::LeaveWithNotice(int)
{
    // The error code is ignored: every failure gets the same text. Without a popup panel nobody
    // could confirm, so the battle is left at once.
    if (PopupPanel* popups = PopupPanel::Instance())
        popups->ConfirmOnlyOKBtn(say(PopupText::SERVER_REFUSED), {this, &BattleManager::ExitGame});
    else
        ExitGame();
}
