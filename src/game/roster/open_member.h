#pragma once
#include "game/core/config/character_kinds.h"

#include <vector>

// Goes to the screen of a machine, pilot, ship or captain; for one whom the player does not have, to the view that
// leads to him. With a list one browses through that.
void openMember(CharacterPanelType kind, int id, const std::vector<int>& browseList = {});
