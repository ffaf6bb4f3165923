#pragma once
#include "engine/data/date.h"

#include <string>

// How long something takes, in words: "2d 3h 5m 1s", without what is 0. Empty for less than a second.
std::string spanText(Span span);
// How long ago somebody was here, in the largest unit that fills: "3h ago". Within five minutes he still is.
std::string agoText(Span ago);
