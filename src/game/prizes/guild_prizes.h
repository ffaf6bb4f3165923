#pragma once

// Whether the guild has something to collect. Red dots ask this.
bool hasSupplyHome();       // a supply run has arrived and is to be unloaded
bool hasGuildQuestReward(); // a step of the quest is reached, or will be while the bonus runs
