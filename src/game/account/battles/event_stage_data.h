#pragma once
#include "game/account/resource_data.h"

// A stage that is open for a limited time, or gives more for a limited time.
struct EventStageData {
    std::string StartTime;
    std::string EndTime;
    int EventStageId = 0;
    int ExtraDropGroupId = 0; // GroupId of EventStageDropData
    int ExtraCashModifier = 0;
    int ExtraExpModifier = 0;
    int ExtraDropCountModifier = 0;
    DESCRIBED(EventStageData)
};

struct EventStageDropData : ResourceData {
    int GroupId = 0;
    DESCRIBED(EventStageDropData, ResourceData)
};

inline constexpr int SORTIES_REFILLED = 3; // plays of Star Sortie that a purchase brings

inline constexpr int RAIDS_A_DAY = 5;
// Another player's expedition that can be attacked.
struct ExpeditionStrikeData {
    int Id = 0;
    int ExpeditionId = 0;
    int CharInfoIdA = 0;
    int BattlePoint = 0;
    DESCRIBED(ExpeditionStrikeData)
};

// The event that runs for this stage now; the first of several, null without one.
const EventStageData* activeEventOf(int stageId);
// Whether one of the daily challenges can be fought now.
bool isChallengeOpen();
