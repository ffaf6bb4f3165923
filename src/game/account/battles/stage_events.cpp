/*
 * Looks up the running event of a stage, taking the first match in list order.
 */
#include "game/account/battles/stage_events.h"

#include "game/account/battles/event_stage_data.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"

const EventStageData* activeEventOf(int stageId)
{
    // The result points into this list, so it must not be kept across a change of the list.
    for (const EventStageData& event : RuntimeDataManager::I()->EventStageDataList)
        if (event.EventStageId == stageId && isInWindow(event.StartTime, event.EndTime)) return &event;
    return nullptr;
}
