#pragma once
#include "game/account/resource_data.h"

// A stage that is open for a while, or gives more for a while.
struct EventStageData {
    std::string StartTime;
    std::string EndTime;
    int EventStageId = 0;
    int ExtraDropGroupId = 0; // of EventStageDropData
    int ExtraCashModifier = 0;
    int ExtraExpModifier = 0;
    int ExtraDropCountModifier = 0;
    DESCRIBED(EventStageData)
};

struct EventStageDropData : ResourceData {
    int GroupId = 0;
    DESCRIBED(EventStageDropData, ResourceData)
};

// Somebody else's expedition that may be attacked.
struct ExpeditionStrikeData {
    int Id = 0;
    int ExpeditionId = 0;
    int CharInfoIdA = 0;
    int BattlePoint = 0;
    DESCRIBED(ExpeditionStrikeData)
};

// What a stage gives beyond the usual for a while; none when nothing runs. Of several the first one counts.
const EventStageData* activeEventOf(int stageId);
// Some daily challenge can be fought now.
bool isChallengeOpen();
