#pragma once
#include "game/account/server_clock.h"

// What the server says of a contest; the earliest date where it says nothing that can be read.
inline Date dateOf(const std::string& text) { return readServerDate(text).value_or(Date()); }
