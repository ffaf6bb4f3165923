/*
 * Counts kills until a fixed time limit ends the battle. The base class calls onEnemyFell for each
 * death while the battle is counting, and later report() or keep(), depending on whether the game
 * is online.
 */
#include "game/account/battles/client_battle_result.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/battle/modes/battle_score_manager.h"
#include "game/net/commands/stage_commands.h"
#include "game/tables/stages/stage_info.h"

// Seven minutes against endless enemies; the score is the number of kills.
class BattleStarWarManager : public BattleScoreManager {
public:
    static constexpr int TIME_LIMIT_IN_SECOND = 420;

    void OnBackToStarWarBtnPress() { leaveTo("StarWarPanel"); }

protected:
    void started() override;
    void onEnemyFell(const NPCAttribCPN& enemy) override;
    // The slow finish is shown even when time runs out, where the base class would leave it out.
    bool endsSlowly() const override { return true; }
    void report() override;
    void keep() override;

private:
    int m_EnemyDieCount = 0;
    int m_BossDieCount = 0;

    DESCRIBED(BattleStarWarManager, BattleScoreManager)
};

DESCRIBE(BattleStarWarManager) { OPERATIONS(OnBackToStarWarBtnPress); }

void BattleStarWarManager::started()
{
    BattleManager::started();
    // Replaces whatever limit the base class has set, so it must come after its started().
    battleLimitDuration = TIME_LIMIT_IN_SECOND;
}

void BattleStarWarManager::onEnemyFell(const NPCAttribCPN& enemy)
{
    ++m_EnemyDieCount;
    // A boss counts in both numbers: ten kills with two bosses among them give 10 and 2.
    m_BossDieCount += isBoss(enemy);
}

void BattleStarWarManager::report()
{
    const auto command = std::make_shared<CmdWinStarWarStage>();
    WinStarWarStageData& fight = command->Data();
    fillReport(fight, false);
    fight.BattleEnemyKilled = m_EnemyDieCount;
    fight.BattleBossKilled = m_BossDieCount;
    // False if the battle ended through LosingProgress, which clears the flag before the report.
    fight.BattleResult = m_IsAllKilled;
    send(command, [](const WinStarWarStageResult& result) {
        if (const auto record = state().battleRecord) record->rewardData = result.RewardItemArray;
    });
}

void BattleStarWarManager::keep()
{
    const Ref<StageInfo> stage = state().battleStageInfo;
    if (!stage) return;
    auto history = account().GetStageHistory(stage->stageId);
    // The first time a stage is played there is no history yet, so one is made and then handed to
    // the account.
    if (!history) history = std::make_shared<NetStageInfo>();
    history->StageId = stage->stageId;
    account().stageHistoryGroup.UpdateNetObject(history);
    // Experience and cash stay in the record; the base class clears only rewardData after this
    // call.
    if (const auto record = state().battleRecord) {
        record->rewardExp = stage->rewardExp;
        record->rewardCash = stage->rewardCash;
    }
}
