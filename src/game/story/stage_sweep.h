#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class StageInfo;
class UIAutoPlayResultPopup;
struct NetStageInfo;

// Only stages that were won with a star can be swept. Else the player has been told.
bool mayBeSwept(const NetStageInfo* history);

int sweepPrice(const StageInfo& stage, int stars); // Pibo coins for one run, with the tickets that the player has
// Calls `go` at once when the runs are free, else when the player has agreed to pay.
void askToSweep(int stars, int price, int runs, Callback<> go);

// Sweeps a stage: runs through it without a battle, and shows what each run has brought. With `usePibocoin` the player
// has agreed to pay with Pibo coins. If no plays are left, he can buy more. `changed` is called whenever the number of
// plays has changed, and `again` when the player wants to repeat the sweep.
Task sweepStage(const StageInfo& stage, int runs, bool usePibocoin, Ref<UIAutoPlayResultPopup> results,
                Callback<> changed, Callback<> again);
