#pragma once
#include "engine/event/event.h"

class StageInfo;
struct NetStageInfo;

// Stages of the story by night may be played three times a day, and again for Pibo coins, as often as the VIP level
// says.
struct NightStage {
    static bool isOne(const StageInfo& stage);
    static int playsLeft(const NetStageInfo* history);
    // False when that is too often: then the player has been told, or asked whether he pays for more.
    static bool mayPlay(const StageInfo& stage, int times, Callback<> afterReset = {});

    static int resetCost(const NetStageInfo& history);
    static int resetLimit();
    static void askForReset(const NetStageInfo& history, Callback<> afterReset = {});
};
