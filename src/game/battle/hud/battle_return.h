#pragma once
#include <string>

// Leaves the battle and opens this screen of the hub, or the hub's first one.
void leaveBattleFor(const std::string& panel = {}, const std::string& argument = {});
