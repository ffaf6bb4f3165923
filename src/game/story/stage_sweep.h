#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

class StageInfo;
class UIAutoPlayResultPopup;

// Runs through a stage without a battle and shows what each run has brought. With `usePibocoin` the player has agreed
// to pay with them. Whoever has no plays left may buy more: `changed` runs after all that changes how many there are,
// and `again` when the player wants to try once more.
Task sweepStage(const StageInfo& stage, int runs, bool usePibocoin, Ref<UIAutoPlayResultPopup> results,
                Callback<> changed, Callback<> again);
