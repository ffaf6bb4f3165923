#pragma once
#include "engine/event/event.h"

class StageInfo;
struct NetStageInfo;

// Night stages, the hard mode of the story, can be played three times a day. Pibo coins reset the count, as often as
// the VIP level allows.
struct NightStage {
    static bool isOne(const StageInfo& stage);
    static int playsLeft(const NetStageInfo* history);
    static bool isSpent(const StageInfo& stage); // until tomorrow, also for Pibo coins
    // False when too few plays are left today. Then a dialog says so, or offers a reset for Pibo coins.
    static bool mayPlay(const StageInfo& stage, int times, Callback<> afterReset = {});

    static int resetCost(const NetStageInfo& history);
    static int resetLimit();
    static void askForReset(const NetStageInfo& history, Callback<> afterReset = {});
};
