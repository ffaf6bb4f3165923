#pragma once
#include "engine/data/date.h"

#include <string>

// "2d 3h 5m 1s", without units that are 0. Empty for less than a second.
std::string spanText(Span span);
// When somebody was last seen, in the largest unit: "3h ago". Up to five minutes count as online.
std::string agoText(Span ago);
