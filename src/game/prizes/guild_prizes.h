#pragma once

// What the guild has ready for the player, for dots.
bool hasSupplyHome();       // a supply run has arrived and is to be unloaded
bool hasGuildQuestReward(); // a step of the quest is reached, or will be while the bonus runs
