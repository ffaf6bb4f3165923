#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class StageInfo;
class UIAutoPlayResultPopup;
struct NetStageInfo;

// Only stages that were won with a star can be swept. Else the player has been told.
bool mayBeSwept(const NetStageInfo* history);

// Pibo coins for one run. Three stars take tickets, and coins only when there are too few of them.
struct SweepPrices {
    int oneStar, twoStars, withoutTickets;
};
int sweepPrice(const StageInfo& stage, int stars, const SweepPrices& prices);
// Goes on at once when the runs are free, else when the player has agreed to pay.
void askToSweep(int stars, int price, int runs, Callback<> go);

// Runs through a stage without a battle and shows what each run has brought. With `usePibocoin` the player has agreed
// to pay with them. Whoever has no plays left may buy more: `changed` runs after all that changes how many there are,
// and `again` when the player wants to try once more.
Task sweepStage(const StageInfo& stage, int runs, bool usePibocoin, Ref<UIAutoPlayResultPopup> results,
                Callback<> changed, Callback<> again);
