#include "game/account/battles/stage_plays.h"

#include "game/core/config/game_config.h"
#include "game/tables/stages/stage_info.h"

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
    if (hasTickets) return 0;
    return isStory ? GameConfig::AUTO_PLAY_TICKET_COST : GameConfig::AUTO_PLAY_TICKET_COST_EVENT_STAGE;
}
