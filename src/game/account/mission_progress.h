#pragma once

class MainMissionInfo;

// How far the player is with a step of the mission; 0 past the last one.
int GetCurrentCount(const MainMissionInfo& mission, int progress);
