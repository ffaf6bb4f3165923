#pragma once

struct ShipQualityUnlockQuest;

// Whether the player's account meets this condition of a refit.
bool IsPassed(const ShipQualityUnlockQuest& quest);
