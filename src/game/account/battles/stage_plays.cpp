/*
 * Works out why a stage is locked, whether its plays are used up and what a reset or a sweep
 * costs. The answers come from the stage's table row, the account and GameConfig; nothing is
 * changed.
 */
#include "game/account/battles/stage_plays.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "texts/PopupText.h"

bool waitsForDay(const StageInfo& night) { return account().IsStageRequirementPass(night) == -6; }

static const StageInfo* openedBy(const StageInfo& stage)
{
    if (!waitsForDay(stage)) return StaticResManager::GetInfoByID<StageInfo>(stage.reqStageId);
    const ChapterInfo& chapter = *StaticResManager::GetInfoByID<ChapterInfo>(stage.reqChapterId);
    // The chapter must exist and have a mode with at least one stage, as front() and back() need
    // an element.
    return chapter.stageModeArray.front().stageInfoArray.back().get(); // the last one by day
}

std::string lockOf(const StageInfo& stage)
{
    const std::string& isLocked = say(PopupText::STAGE_LOCKED);
    // The level is tested first, so a player below it is not told about the stage to win.
    if (player().Level < stage.reqKingLevel)
        return isLocked + "\n" + say(PopupText::OPENS_AT_LEVEL, stage.reqKingLevel);
    const StageInfo* before = openedBy(stage);
    if (!before) return isLocked;
    return isLocked + "\n" +
           say(waitsForDay(stage) ? PopupText::WIN_BY_DAY : PopupText::WIN_TO_OPEN, before->DisplayName());
}

bool isSpentToday(const StageInfo& stage)
{
    switch (stage.stageType) {
    case StageType::CharShardStage: return today().StageCharShardPlayRemainCount < 1;
    case StageType::CashStage: return today().StageCashPlayRemainCount < 1;
    default: return false;
    }
}

// The price grows by one base price with each reset: after 0 resets it is the base, after 2 it is
// three times that.
int nightResetPrice(int resets) { return GameConfig::HardModeDefaultResetReqPibocoin * (1 + resets); }

int sweepPrice(const StageInfo& stage, int stars, bool hasTickets)
{
    const bool isStory = stage.stageType == StageType::Normal;
    if (stars == 1)
        return isStory ? GameConfig::AUTO_PLAY_MODE_ONE_STAR_COST
                       : GameConfig::AUTO_PLAY_MODE_ONE_STAR_COST_EVENT_STAGE;
    if (stars == 2)
        return isStory ? GameConfig::AUTO_PLAY_MODE_TWO_STAR_COST
                       : GameConfig::AUTO_PLAY_MODE_TWO_STAR_COST_EVENT_STAGE;
    // Tickets matter only from here on: one and two stars have returned their coin price already,
    // even to a player who has tickets.
    if (hasTickets) return 0;
    return isStory ? GameConfig::AUTO_PLAY_TICKET_COST : GameConfig::AUTO_PLAY_TICKET_COST_EVENT_STAGE;
}
