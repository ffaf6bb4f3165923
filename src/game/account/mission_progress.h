#pragma once
#include "engine/data/date.h"

class DailyMissionInfo;
class MainMissionInfo;
class NewbieDailyMissionInfo;

// How far the player is with the missions of all kinds, and what he can claim now.

// With a step of the mission; 0 past the last one.
int GetCurrentCount(const MainMissionInfo& mission, int progress);
int currentStep(const MainMissionInfo& mission); // the first that is not claimed
bool canClaim(const MainMissionInfo& mission);

int GetCurrentCount(const DailyMissionInfo& mission);
bool isClaimed(const DailyMissionInfo& mission);
bool canClaim(const DailyMissionInfo& mission);
// Free energy at three times of the day. An unknown number counts as over.
struct CheckInTime {
    Date begin, end;
};
CheckInTime checkInTime(int meal);

int GetCurrentCount(const NewbieDailyMissionInfo& mission);
bool isClaimed(const NewbieDailyMissionInfo& mission);
bool canClaim(const NewbieDailyMissionInfo& mission); // on the day of the mission

// Notes that the prizes are taken, in a game without a server.
void markClaimed(const MainMissionInfo& mission); // a step of it
void markClaimed(const DailyMissionInfo& mission);
void markClaimed(const NewbieDailyMissionInfo& mission);
