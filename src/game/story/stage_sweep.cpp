/*
 * Plays a stage several times without a battle, from the check and the price to the request and
 * its outcome. mayBeSwept(), sweepPrice() and askToSweep() are separate steps for the caller, and
 * sweepStage() repeats none of them before sending. It then reports through the results popup and
 * the callbacks.
 */
#include "game/story/stage_sweep.h"

#include "game/account/battles/stage_plays.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/tables/stages/stage_info.h"
#include "game/team/ui_auto_play_result_popup.h"
#include "game/ui/framework/night_stage.h"
#include "game/ui/framework/popup_panel.h"
#include "texts/PopupText.h"

// Not a silent test: a refusal also opens a popup. A stage without history is refused like one
// that does not meet the conditions.
bool mayBeSwept(const NetStageInfo* history)
{
    if (history && canBeSwept(history->WinCount, history->StarCount())) return true;
    popups().Confirm(say(PopupText::SWEEP_NEEDS_STAR));
    return false;
}

// Works out whether the player holds enough tickets for one run and leaves the price to the
// overload that takes this as a flag.
int sweepPrice(const StageInfo& stage, int stars)
{
    return sweepPrice(stage, stars, account().GetItemQty(stage.autoTicketItemId) >= stage.autoTicketCost);
}

void askToSweep(int stars, int price, int runs, Callback<> go)
{
    // A price of 0 starts at once without a question. Otherwise go runs on confirmation; at a
    // price of 10 for 3 runs the question names 10, 3 and 30.
    if (price == 0) return go();
    const auto question = stars == 3 ? PopupText::SWEEP_WITHOUT_TICKETS : PopupText::SWEEP_PRICE;
    popups().ConfirmOk(say(question, price, runs, price * runs), std::move(go));
}

// Without a server the runs bring the same things to everybody.
static std::vector<WinStageResult> sweepAlone(const StageInfo& stage, int playCount)
{
    std::vector<WinStageResult> runs{size_t(playCount)};
    for (size_t i = 0; i < runs.size(); ++i) {
        runs[i].RewardCash = 100 * int(i);
        runs[i].RewardExp = 50 * int(i);
        runs[i].RewardItemArray = {ResourceData::of(ResourceDataEnum::CHAR_SHARD, 1004, 10),
                                   ResourceData::of(ResourceDataEnum::ENERGY, 0, 6),
                                   ResourceData::of(ResourceDataEnum::PIBOCOIN, 0, 3)};
        // The items are booked here, run by run, because no server does it in this case.
        for (const ResourceData& item : runs[i].RewardItemArray) account().UpdateInventoryByResourceData(item);
    }
    if (const auto history = account().GetStageHistory(stage.stageId)) {
        history->HardModeDayPlayCount += playCount;
        account().stageHistoryGroup.UpdateNetObject(history);
    }
    return runs;
}

Task sweepStage(const StageInfo& stage, int runs, bool usePibocoin, Ref<UIAutoPlayResultPopup> results,
                Callback<> changed, Callback<> again)
{
    Sending<CmdStartStageAuto> sweep{{.StageId = stage.stageId,
                                      .PlayCount = runs,
                                      .UsePibocoin = usePibocoin,
                                      .ShipInfoId = GameConfigManager::I()->TeamShipId}};
    co_await sweep.send([&] { sweep.result().AutoStageResultArray = sweepAlone(stage, runs); });
    // Looked up after the wait, so it is the record as it stands once the answer is in. It may be
    // null, which the reset branch checks.
    const auto history = account().GetStageHistory(stage.stageId);
    if (!sweep.failed()) {
        if (results) results->SetupItemList(sweep.result().AutoStageResultArray);
        // Called after the results are handed over; the reset branch passes the same callback on
        // instead of calling it here.
        changed();
    } else if (sweep.code() == RefusalCode::NIGHT_SPENT) {
        if (history) NightStage::askForReset(*history, changed);
    } else if (sweep.code() == RefusalCode::NO_SWEEP) {
        popups().Confirm(say(PopupText::SWEEP_REFUSED));
    } else if (sweep.code()) {
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), again);
    }
}
