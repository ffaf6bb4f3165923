#pragma once
#include "engine/data/date.h"
#include "game/account/battles/event_stage_data.h"
#include "game/tables/stages/stage_info.h"

// Stages beside the story. The server says when each of them is open.
enum class EventStagePanelType { Tarvex, GCoin, Exp, Challenge }; // Tarvex brings shards, GCoin cash

struct EventStages {
    static int openingLevel(EventStagePanelType kind);
    static int playsLeft(EventStagePanelType kind);
    static int playLimit(EventStagePanelType kind, int withoutRights); // of the player's VIP level
    static std::string playsText(int left, int most);                  // "(2/3)", red at 0

    struct Open {
        Ref<StageInfo> stage;
        EventStageData window;
    };
    static std::vector<Open> open(EventStagePanelType kind); // at this moment
    static std::optional<Date> nextOpening(EventStagePanelType kind);
};
