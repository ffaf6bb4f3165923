/*
 * Answers which event stages are open, when the next one opens and how many plays the player has.
 * A table with one row per kind ties each kind to its stage type, opening level and counters, and
 * every query goes through rowOf(). The time windows come from state() and are matched to the
 * static stage records by id.
 */
#include "game/story/event_stages.h"

#include "engine/text/format.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"

// The counters are pointers to members, so one row can name a field of today's status or of a VIP
// level without holding its value. Null means that the kind has no such counter.
struct EventStageKind {
    std::optional<StageType> stage;
    int openingLevel;
    int NetDailyStatusInfo::*playsLeft = nullptr;
    int VIPInfo::*playLimit = nullptr;
};

static const EventStageKind& rowOf(EventStagePanelType kind)
{
    // Rows stand in the order of EventStagePanelType, because the kind is the index. A value
    // beyond the table gets the last row.
    static const EventStageKind KINDS[] = {
        {StageType::CharShardStage, GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL,
         &NetDailyStatusInfo::StageCharShardPlayRemainCount, &VIPInfo::stageCharShardPlayLimit},
        {StageType::CashStage, GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL, &NetDailyStatusInfo::StageCashPlayRemainCount,
         &VIPInfo::stageCashPlayLimit},
        {std::nullopt, GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL},
        {StageType::ChallengeStage, GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL},
    };
    return KINDS[std::min(size_t(kind), std::size(KINDS) - 1)];
}

int EventStages::openingLevel(EventStagePanelType kind) { return rowOf(kind).openingLevel; }

int EventStages::playsLeft(EventStagePanelType kind)
{
    const auto field = rowOf(kind).playsLeft;
    return field ? today().*field : 0;
}

// Falls back to withoutRights when the VIP level has no record or the kind has no limit field.
int EventStages::playLimit(EventStagePanelType kind, int withoutRights)
{
    const auto* rights = StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel);
    const auto field = rowOf(kind).playLimit;
    return rights && field ? rights->*field : withoutRights;
}

std::string EventStages::playsText(int left, int most)
{
    return format("({0}{1}</color>/{2})", left > 0 ? "<color=lime>" : "<color=red>", left, most);
}

static StageInfo* stageOf(const EventStageData& window, EventStagePanelType kind)
{
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(window.EventStageId);
    // A kind without a stage type matches no stage, since an empty optional never equals a value.
    // For Exp, open() is therefore empty and nextOpening() has no date.
    return stage && stage->stageType == rowOf(kind).stage ? stage : nullptr;
}

std::vector<EventStages::Open> EventStages::open(EventStagePanelType kind)
{
    std::vector<Open> stages;
    for (const EventStageData& window : state().EventStageDataList)
        if (StageInfo* stage = stageOf(window, kind); stage && isInWindow(window.StartTime, window.EndTime))
            stages.push_back({stage, window});
    return stages;
}

std::optional<Date> EventStages::nextOpening(EventStagePanelType kind)
{
    std::optional<Date> next;
    for (const EventStageData& window : state().EventStageDataList) {
        const auto start = readServerDate(window.StartTime);
        // Takes the earliest start still ahead and skips starts that cannot be read. At 12:00,
        // with starts at 11:00, 18:00 and 15:00, the result is 15:00.
        if (stageOf(window, kind) && start && *start > serverTime() && (!next || *start < *next)) next = start;
    }
    return next;
}
