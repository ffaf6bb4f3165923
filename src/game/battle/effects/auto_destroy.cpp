/*
 * Lists the delay that started() in the header hands on.
 */
#include "game/battle/effects/auto_destroy.h"

DESCRIBE(AutoDestroy) { FIELDS(delayDestroyTime); }
