#pragma once
#include <vector>

enum class SelectGridPanelType;

// Who cannot come along, by what the team is for: whoever is out on a trip or a supply run, or has fought enough today.
std::vector<int> busyUnits(SelectGridPanelType kind);
std::vector<int> busyPilots(SelectGridPanelType kind);
std::vector<int> busyHelpers(); // friends who are out with an expedition, by their codes
