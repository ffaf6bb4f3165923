#pragma once
#include "engine/event/event.h"
#include "engine/object/component.h"

enum class BossPurchase { WORLD_BOSS, CROSS_BOSS, FACTION_WAR };

// One more energy against a boss, for Pibo coins: asks, pays, and tells the screen. Without a server there is none to
// be had, unless the screen has some.
void offerBossEnergy(Component& screen, BossPurchase kind, Callback<> bought, Callback<> alone = {});
// False when a blow at full power is too dear; the player has been told.
bool canPayFullPower();
