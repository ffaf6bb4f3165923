/*
 * Makes a level 1 record with the star from the pilot's table entry.
 */
#include "game/roster/pilots/pilot_records.h"

NetPilotInfo freshPilot(const PilotInfo& pilot)
{
    NetPilotInfo fresh;
    fresh.PilotInfoId = pilot.pilotInfoId;
    fresh.Level = 1;
    fresh.Star = pilot.initStar;
    return fresh;
}
