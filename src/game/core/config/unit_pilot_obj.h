#pragma once

// One member of a team that is being put together.
struct UnitPilotObj {
    int tarvexId = 0; // the unit
    int pilotId = 0;  // 0 while nobody sits in it
};
