#include "game/account/events/timed_activity.h"

#include "game/account/server_clock.h"

DESCRIBE(TimedActivity) { FIELDS(StartTime, EndTime, ImgUrl); }

bool TimedActivity::IsRunning() const { return isInWindow(StartTime, EndTime); }
