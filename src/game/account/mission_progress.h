#pragma once
#include "engine/data/date.h"

class DailyMissionInfo;
class MainMissionInfo;
class NewbieDailyMissionInfo;

// Progress of all kinds of missions, and what the player can claim now.

// Progress towards a step of the mission; 0 after the last step.
int GetCurrentCount(const MainMissionInfo& mission, int progress);
int currentStep(const MainMissionInfo& mission); // the first unclaimed step
bool canClaim(const MainMissionInfo& mission);

int GetCurrentCount(const DailyMissionInfo& mission);
bool isDone(const DailyMissionInfo& mission); // whether or not its prize can be claimed now
bool isClaimed(const DailyMissionInfo& mission);
bool canClaim(const DailyMissionInfo& mission);
// Energy can be claimed at three meals a day, numbered from 1. For another number both times are the last midnight.
struct CheckInTime {
    Date begin, end;

    bool has(Date time) const { return begin <= time && time < end; }
};
CheckInTime checkInTime(int meal, Date now);

int GetCurrentCount(const NewbieDailyMissionInfo& mission);
bool isClaimed(const NewbieDailyMissionInfo& mission);
bool canClaim(const NewbieDailyMissionInfo& mission); // only on the day of the mission

// Record a claim in a game without a server.
void markClaimed(const MainMissionInfo& mission); // the current step
void markClaimed(const DailyMissionInfo& mission);
void markClaimed(const NewbieDailyMissionInfo& mission);
