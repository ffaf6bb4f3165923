#pragma once
#include "game/account/roster/net_pilot_info.h"
#include "game/tables/units/pilot_info.h"

using NetPilot = std::shared_ptr<NetPilotInfo>;

// A pilot on his first day.
NetPilotInfo freshPilot(const PilotInfo& pilot);
