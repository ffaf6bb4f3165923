#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

enum class BossPurchase { WORLD_BOSS, CROSS_BOSS, FACTION_WAR };

// Offers one more boss energy for Pibo coins. `bought` runs after the purchase. Without a server `alone` runs in its
// place; a screen that leaves it out offers nothing there.
void offerBossEnergy(Component& screen, BossPurchase kind, Callback<> bought, Callback<> alone = {});
// Whether the player can pay for a strike at full power. If not, he has been told.
bool canPayFullPower();
