/*
 * Counts today's plays and resets of a night stage from the account's history and decides whether
 * more plays may start. The counting helpers feed isSpent, which only answers, and mayPlay, which
 * also opens a dialog when it refuses. After a refusal the caller must not start; it can go on
 * through the callback it handed over for the reset.
 */
#include "game/ui/framework/night_stage.h"

#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

static constexpr int PLAYS = GameConfig::HardModeDefaultPlayCount;

bool NightStage::isOne(const StageInfo& stage) { return stage.stageType == StageType::Normal && stage.hardMode > 0; }
int NightStage::playsLeft(const NetStageInfo* history)
{
    // Without a history nothing was played yet. The lower bound keeps the result at 0 should the
    // count exceed PLAYS.
    return history ? std::max(PLAYS - history->HardModeDayPlayCount, 0) : PLAYS;
}

int NightStage::resetCost(const NetStageInfo& history) { return nightResetPrice(history.HardModeDayResetCount); }

int NightStage::resetLimit()
{
    const VIPInfo* vip = StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel);
    return vip ? vip->stageHardModeResetLimit : 0;
}

bool NightStage::isSpent(const StageInfo& stage)
{
    const auto history = account().GetStageHistory(stage.stageId);
    return isOne(stage) && playsLeft(history.get()) == 0 && history->HardModeDayResetCount >= resetLimit();
}

bool NightStage::mayPlay(const StageInfo& stage, int times, Callback<> afterReset)
{
    const auto history = account().GetStageHistory(stage.stageId);
    // With PLAYS at 3 and 1 play done, times = 2 makes 3 and passes, but times = 3 makes 4 and is
    // refused.
    if (!history || !isOne(stage) || times + history->HardModeDayPlayCount <= PLAYS) return true;
    // A reset is offered only once all plays are used: with 2 of 3 done, asking for 2 more just
    // gets the notice.
    if (history->HardModeDayPlayCount != PLAYS || history->HardModeDayResetCount >= resetLimit())
        popups().Confirm(say(PopupText::NIGHT_STAGE_DONE));
    else if (player().Pibocoin < resetCost(*history))
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else
        askForReset(*history, std::move(afterReset));
    return false;
}

void NightStage::askForReset(const NetStageInfo& history, Callback<> afterReset)
{
    popups().PopupResetHardMode(resetCost(history), history.HardModeDayResetCount, resetLimit(), std::move(afterReset));
}
