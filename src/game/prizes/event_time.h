#pragma once
#include <string>

// The line that says when an event is, or why there is nothing: not yet, or no more.
std::string eventTimeText(const std::string& startTime, const std::string& endTime);
// The same, whether it is now or not. Empty when it has no two dates.
std::string eventSpanText(const std::string& startTime, const std::string& endTime);
// Without a start it has always run, without an end it never does.
bool isEventOpen(const std::string& startTime, const std::string& endTime);
