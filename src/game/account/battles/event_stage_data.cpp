/*
 * Finds out which timed events run now, from the list in the account's state. Both questions go
 * through the list and test the times at each call, so an answer can change without new data from
 * the server.
 */
#include "game/account/battles/event_stage_data.h"

#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

DESCRIBE(EventStageData)
{
    FIELDS(StartTime, EndTime, EventStageId, ExtraDropGroupId, ExtraCashModifier, ExtraExpModifier,
           ExtraDropCountModifier);
}
DESCRIBE(EventStageDropData) { FIELDS(GroupId); }
DESCRIBE(ExpeditionStrikeData) { FIELDS(Id, ExpeditionId, CharInfoIdA, BattlePoint); }

// The pointer leads into EventStageDataList itself, so it must not be kept across a change of that
// list.
const EventStageData* activeEventOf(int stageId)
{
    for (const EventStageData& event : state().EventStageDataList)
        if (event.EventStageId == stageId && isInWindow(event.StartTime, event.EndTime)) return &event;
    return nullptr;
}

bool isChallengeOpen()
{
    return std::ranges::any_of(state().EventStageDataList, [](const EventStageData& event) {
        // An event whose stage is not in the tables is passed over.
        const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(event.EventStageId);
        return stage && stage->stageType == StageType::ChallengeStage && isInWindow(event.StartTime, event.EndTime);
    });
}
