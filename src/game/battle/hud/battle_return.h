#pragma once
#include <string>

// Out of the battle and back to a screen of the hub; without a name to its home.
void leaveBattleFor(const std::string& panel = {}, const std::string& argument = {});
