#pragma once
#include <string>

// The line with an event's dates; before and after the event it says so instead.
std::string eventTimeText(const std::string& startTime, const std::string& endTime);
// The dates alone, also before and after the event. Empty when either is missing.
std::string eventSpanText(const std::string& startTime, const std::string& endTime);
// A missing start counts as long ago, a missing end as already over.
bool isEventOpen(const std::string& startTime, const std::string& endTime);
