#pragma once
#include "engine/data/date.h"

#include <optional>

// What the server's clock shows. All windows, recoveries and resets go by it, never by the clock of the device.
Date serverTime();
// A date as the server writes it; none when it is empty or unreadable. A time alone means today.
std::optional<Date> readServerDate(std::string_view text);
// A time that the server promised; one that is missing or cannot be read counts as long past.
Date dateOrPast(std::string_view text);
// The first 03:00 after this time.
Date nextDailyReset(Date time);

// Whether something is on now: from its start on, and no longer at its end.
bool isInWindow(const std::string& startTime, const std::string& endTime);
// 1: on; 0: over, or never; -1: still to come.
int windowState(const std::string& startTime, const std::string& endTime, Date time);
