#pragma once

// A unit and its pilot in a team that the player is editing.
struct UnitPilotObj {
    int tarvexId = 0; // the unit
    int pilotId = 0;  // 0: no pilot
};
