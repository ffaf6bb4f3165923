/*
 * Sets a timer, then hides its own object until the timer fires.
 */
#include "game/core/util/delay.h"

#include "engine/object/scene_object.h"

DESCRIBE(Delay) { OPTIONAL_FIELDS(delayTime); }

void Delay::started()
{
    callLater(&Delay::DelayFunc, delayTime);
    object().setOn(false);
}

void Delay::DelayFunc() { object().setOn(true); }
