#pragma once
#include "engine/data/date.h"

#include <optional>

// The server's time. Events, recovery and resets use it, never the clock of the device.
Date serverTime();
// Reads a date as the server writes it; nothing when it is empty or unreadable. A time without a date is today.
std::optional<Date> readServerDate(std::string_view text);
// The same, but a missing or unreadable date becomes one that is long past.
Date dateOrPast(std::string_view text);
// The first 03:00 after this time.
Date nextDailyReset(Date time);

// Whether the server's time is between these two. The start is included, the end is not.
bool isInWindow(const std::string& startTime, const std::string& endTime);
// Whether something is still to come, over or running at this time.
enum WindowState { WINDOW_AHEAD = -1, WINDOW_OVER, WINDOW_OPEN };
// Without a start or an end it is over.
WindowState windowState(const std::string& startTime, const std::string& endTime, Date time);
